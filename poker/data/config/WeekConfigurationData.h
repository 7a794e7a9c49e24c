#pragma once

#include "poker/data/money/MoneyData.h"

namespace poker {

// A way to buy weekly chips. Servers write it as [cost, chips, whether the cost is in chips]. It dispatches "change".
class RoomPlayPriceVariant : public DataValueObject {
  RT_CLASS(RoomPlayPriceVariant, DataValueObject)
 public:
  explicit RoomPlayPriceVariant(int32_t idx = 0) : idx_(idx) {}

  int32_t idx() const { return idx_; }  // by which the server knows it
  double costValue() const { return costValue_; }
  int32_t costCurrency() const { return costCurrency_; }
  double value() const { return value_; }  // the weekly chips

 protected:
  void deserialize(const In& in) override;

 private:
  int32_t idx_;
  double costValue_ = 0;
  double value_ = 0;
  int32_t costCurrency_ = MoneyType::COINS;
};

// What each of several neighbouring places wins.
class WKRoomAward : public DataValueObject {
  RT_CLASS(WKRoomAward, DataValueObject)
 public:
  using Rewards = std::vector<rt::Ref<MoneyData>>;
  WKRoomAward(int32_t first, int32_t last, Rewards money)
      : fromPlace(first), toPlace(last), rewards(std::move(money)) {}

  bool hasPlace(int32_t place) const { return fromPlace <= place && place <= toPlace; }

  int32_t fromPlace;
  int32_t toPlace;
  Rewards rewards;  // coins before respects
};

// The settings of the weekly tournament.
class WeekConfigurationData : public UniverseAssetData {
  RT_CLASS(WeekConfigurationData, UniverseAssetData)
 public:
  static constexpr int32_t MAX_VARIANTS = 6;

  int32_t regStop() const { return regStop_; }    // seconds before its end
  int32_t playStop() const { return playStop_; }  // the same
  const std::vector<double>& blindsList() const { return blindsList_; }

  using Awards = std::vector<rt::Ref<WKRoomAward>>;
  const Awards& getAwards() const { return awards_; }         // from the first place on
  rt::Ref<WKRoomAward> getAwardByPlace(int32_t place) const;  // null where nothing is won

  // What a player can buy who takes part already, or who enters.
  enum class Player : bool { Entering, Continuing };
  using Variants = std::vector<rt::Ref<RoomPlayPriceVariant>>;
  Variants getPriceVariants(Player player = Player::Entering) const;

 protected:
  void deserialize(const In& in) override;

 private:
  void readAwards(const In& in);
  void readVariants(const In& in);

  int32_t regStop_ = 0;
  int32_t playStop_ = 0;
  std::vector<double> blindsList_;
  Awards awards_;
  Variants variants_;
};

}  // namespace poker
