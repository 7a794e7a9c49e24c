#pragma once

#include <limits>

#include "core/unit/BaseUnit.h"
#include "poker/data/reward/RewardCollectionData.h"
#include "poker/data/stock/ITournamentResult.h"

namespace poker {

// How the own player has done at a tournament's table.
class SNGResultData : public core::BaseUnit, public ITournamentResult {
  RT_CLASS(SNGResultData, core::BaseUnit)
 public:
  using BaseUnit::BaseUnit;
  static rt::Ref<SNGResultData> create(int32_t roomType, const rt::Value& data);  // of the class for such rooms
  void setData(const rt::Value& data) override;

  bool win() const override { return reward_->allMoney() != nullptr; }
  double won() const;
  int32_t roundNumber() const override { return 1; }
  int32_t place() const override { return place_; }
  RewardCollectionData* reward() const override { return reward_.get(); }
  double delta = std::numeric_limits<double>::quiet_NaN();  // of his balance
  int32_t playersPerPlace = 1;                              // who share it
  std::string tableProtoID;                                 // the group of the table

  // ---- Promotions

  int32_t starsNum = 0;
  std::string starsIdent;
  ContentData* content() const override { return content_.get(); }  // that one has added, or null
  void setContent(const rt::Ref<ContentData>& content) override { content_ = content; }

 private:
  double won_ = std::numeric_limits<double>::quiet_NaN();
  int32_t place_ = 0;
  const rt::Ref<RewardCollectionData> reward_ = rt::make<RewardCollectionData>();
  rt::Ref<ContentData> content_;
};

// Of a tournament over several rounds.
class NRoundsResultData : public SNGResultData {
  RT_CLASS(NRoundsResultData, SNGResultData)
 public:
  using SNGResultData::SNGResultData;
  void setData(const rt::Value& data) override;

  bool win() const override { return SNGResultData::win() || wonNround != 0; }
  int32_t roundNumber() const override { return round_; }
  int32_t nextRound() const { return wonNround != 0 ? wonNround : fallbackNround; }
  int32_t wonNround = 0;       // that he may play now; 0 is none
  int32_t fallbackNround = 0;  // that he falls back to

 private:
  int32_t round_ = 0;
};

// Of one that leads to another tournament.
class QualifiersResultData : public NRoundsResultData {
  RT_CLASS(QualifiersResultData, NRoundsResultData)
 public:
  using NRoundsResultData::NRoundsResultData;
  void setData(const rt::Value& data) override;

  bool win() const override { return NRoundsResultData::win() || !userShootExport.isEmpty(); }
  rt::Value userShootExport;       // his entry there
  bool qualifiersFinished = true;  // nobody can register any more
};

}  // namespace poker
