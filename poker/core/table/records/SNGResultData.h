#pragma once

#include "core/unit/BaseUnit.h"
#include "poker/data/content/ContentData.h"
#include "poker/data/money/RewardData.h"

namespace poker {

// How the own player has done at a tournament's table.
class SNGResultData : public core::BaseUnit {
  RT_CLASS(SNGResultData, core::BaseUnit)
 public:
  using BaseUnit::BaseUnit;
  static rt::Ref<SNGResultData> create(int32_t roomType, const rt::Value& data);  // of the class for such rooms
  void setData(const rt::Value& data) override;

  virtual bool win() const { return reward->hasType(RewardData::MONEY); }
  double won() const;
  virtual int32_t roundNumber() const { return 1; }
  double delta = std::numeric_limits<double>::quiet_NaN();  // of his balance
  int32_t place = 0;
  int32_t playersPerPlace = 1;  // who share it
  const rt::Ref<RewardData> reward = rt::make<RewardData>();
  std::string tableProtoID;  // the group of the table

  // ---- Promotions

  int32_t starsNum = 0;
  std::string starsIdent;
  const rt::Ref<ContentData>& content() const { return content_; }  // that one has added, or null
  void setContent(const rt::Ref<ContentData>& content) { content_ = content; }

 private:
  double won_ = std::numeric_limits<double>::quiet_NaN();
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
