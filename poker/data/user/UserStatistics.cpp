#include "poker/data/user/UserStatistics.h"

#include <algorithm>

#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/config/CoreConfig.h"

namespace poker {

void UserStatistics::setCashPaid(double amount) {
  if (amount == cashPaid_) return;
  cashPaid_ = amount;
  cashSolvency_ = static_cast<int32_t>(std::ranges::count_if(
      CoreConfig::SOLVENCY, [amount](double threshold) { return amount > 0 && amount >= threshold; }));
  announce();
}

double UserStatistics::normalized(double amount) const {
  return universe() ? amount / universe()->config()->coefEnv2sns() : amount;
}

double UserStatistics::mobileCashPaidNormalized() const { return normalized(mobileCashPaid_); }
double UserStatistics::medianCashPaidNormalized() const { return normalized(medianCashPaid_); }

void UserStatistics::updateWeeklyPosition(double position, double percent) {
  currentWeeklyPosition_ = position;
  currentWeeklyPositionPercent_ = percent;
  announce();
}

void UserStatistics::announce() {
  isChanged_ = !isAnnouncing_;
  if (isAnnouncing_) dispatch(rt::Event::CHANGE);
}

void UserStatistics::deserialize(const In& in) {
  UserAssetData::deserialize(in);
  isAnnouncing_ = false;
  using Self = UserStatistics;
  in("cash_paid", this, &Self::setCashPaid);
  in("mobile_cash_paid", mobileCashPaid_);
  in("median_cash_paid", medianCashPaid_);
  in("coins_gifted", this, &Self::setCoinsGifted);
  in("matches", this, &Self::setMatchesPlayed);
  in("matches_mobile", this, &Self::setMatchesMobile);
  in("matches_win", this, &Self::setMatchesWon);
  in("max_chips", this, &Self::setChipsMax);
  in("chips_week", this, &Self::setChipsWeek);
  in("chips_month", this, &Self::setChipsMonth);
  in("max_win", this, &Self::setChipsMaxWinPerGame);
  in("tour_sitngo_cnt", this, &Self::setTourSNGMatches);
  in("tour_sitngo_wins", this, &Self::setTourSNGMatchesWin);
  in("tourn_sitngo_nrounds_wins", this, &Self::setTournNRoundsWins);
  in("tour_weekly_cnt", this, &Self::setTourWKMatches);
  in("tour_weekly_wins", this, &Self::setTourWKMatchesWin);
  in("max_combo_wins", this, &Self::setMaxComboWins);
  in("twopairs_wins", this, &Self::setComboTwoPairs);
  in("set_wins", this, &Self::setComboSet);
  in("straight_wins", this, &Self::setComboStrait);
  in("flash_wins", this, &Self::setComboFlash);
  in("fullhouse_wins", this, &Self::setComboFullHouse);
  in("quad_wins", this, &Self::setComboQuad);
  in("straight_flash_wins", this, &Self::setComboStraitFlash);
  in("royal_flash_wins", this, &Self::setComboRoyalFlash);
  in("invite_count", this, &Self::setInvitesCount);
  in("daily_bonus_days", this, &Self::setDailyBonusDays);
  in("daily_bonus_days_max", this, &Self::setDailyBonusDaysMax);
  in("tourn_shootout_cnt", this, &Self::setShootoutCount);
  in("tourn_shootout_wins", this, &Self::setShootoutWins);
  in("om_group", omGroup);
  in("matches_win_weekly", matchesWinWeekly);
  in("mathces_win_monthly", mathcesWinMonthly);
  in("gift_present_cnt", giftPresentCnt);
  in("gift_present_cnt_weekly", giftPresentCntWeekly);
  in("gift_present_cnt_monthly", giftPresentCntMonthly);
  in("gift_got_cnt", giftGotCnt);
  in("gift_got_cnt_weekly", giftGotCntWeekly);
  in("gift_got_cnt_monthly", giftGotCntMonthly);
  in("move_fold_pct", moveFoldCnt);
  in("move_allin_pct", moveAllinPct);
  isAnnouncing_ = true;
  if (std::exchange(isChanged_, false)) dispatch(rt::Event::CHANGE);
}

}  // namespace poker
