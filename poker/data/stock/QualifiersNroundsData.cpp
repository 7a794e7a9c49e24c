#include "poker/data/stock/QualifiersNroundsData.h"

#include <algorithm>

#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/notification/ShootRoundResultNotificationData.h"
#include "poker/data/shoot/ShootCollectionData.h"
#include "poker/data/table/SNGResultData.h"

namespace poker {
namespace {

constexpr const char* MAX_Q_ROUNDS = "max_q_rounds";
constexpr const char* MAX_SHOOT_ROUNDS = "max_shoot_rounds";
constexpr const char* RESULT_PLACE = "result_place";

std::string counted(const char* name, int32_t count) { return std::string(name) + "_" + std::to_string(count); }

}  // namespace

void QualifiersNroundsData::buildLocaleKeysList() {
  NroundsData::buildLocaleKeysList();
  l10n_mapDefiniion(LocaleData::MARKUP_POST2, {DIRECTION, RESULT_TYPE, MAX_Q_ROUNDS});
  l10n_mapDefiniion(LocaleData::MARKUP_POST3, {ENTRY_TYPE, MAX_SHOOT_ROUNDS, RESULT_PLACE});
  l10n_setOverride(RESULT_PLACE, nullptr);
}

void QualifiersNroundsData::readContent(const In& in) {
  bool isOpen = false;
  if (in("registration_enabled", isOpen)) qualifiersFinished_ = !isOpen;
  in("max_shoot_rounds", maxShootRounds_);
  in("table_group_list", tableGroupList_);
  in("tourn_export", *ownShoot_);
  in("utourn_export", *ownShoot_->userTourn());
  NroundsData::readContent(in);
  l10n_setOverride(MAX_SHOOT_ROUNDS, counted(MAX_SHOOT_ROUNDS, maxShootRounds_));
  updateRoundName();
  chooseFirstRounds();
}

// ---- Shoot-out tournament

bool QualifiersNroundsData::semifinalTicket() const {
  const int32_t state = ownShoot_->userTourn()->state();
  return state == ShootUserState::REGISTERED || state == ShootUserState::PLAYER ||
         state == ShootUserState::ROUND_WINNER;
}

rt::Ref<ShootData> QualifiersNroundsData::shoot() const {
  const rt::Ref<ShootData> known = universe() ? universe()->shootouts()->getById(ownShoot_->id()) : nullptr;
  return known ? known : ownShoot_;
}

rt::Ref<MoneyData> QualifiersNroundsData::buyin() const { return semifinalTicket() ? nullptr : NroundsData::buyin(); }

rt::Ref<ChaseTargetData> QualifiersNroundsData::getChaseTarget() {
  return semifinalTicket() ? shoot()->getChaseTarget() : NroundsData::getChaseTarget();
}

std::string QualifiersNroundsData::shootRoundName(int32_t round) const {
  constexpr const char* NAMES[] = {"round_quarterfinal", "round_semifinal", "round_final"};
  const int32_t place = round + 2 - maxShootRounds_;  // the final is always the last one
  const bool hasName = (maxShootRounds_ == 2 || maxShootRounds_ == 3) && round >= 1 && round <= maxShootRounds_;
  return hasName ? NAMES[place] : "";
}

void QualifiersNroundsData::updateRoundName() {
  if (!semifinalTicket()) return NroundsData::updateRoundName();
  const UserShootData& player = *ownShoot_->userTourn();
  const int32_t next = std::max(player.round(), 1) + (player.state() == ShootUserState::ROUND_WINNER ? 1 : 0);
  const std::string name = shootRoundName(next);
  core::log("[nrounds] qualifiers round name: " + name);
  setLocalePostfix(name.empty() ? rt::Value() : rt::Value(name));
}

// ---- Tables

void QualifiersNroundsData::updateTableProto() {
  NroundsData::updateTableProto();
  l10n_setOverride(MAX_Q_ROUNDS, counted(MAX_Q_ROUNDS, finalRound()));
}

// The tables of the first rounds depend on the number of players in the shoot-out tournament.
void QualifiersNroundsData::chooseFirstRounds() {
  const double players = shoot()->playersCount();
  std::string chosen;
  for (size_t i = 1; i < tableGroupList_.size(); i += 2) {
    chosen = tableGroupList_.at(i).toText();
    const rt::Value& limit = tableGroupList_.at(i + 1);
    if (limit.isNothing() || limit.toNumber() > players) break;
  }
  if (chosen.empty() || chosen == firstRoundsTableIdent_) return;
  firstRoundsTableIdent_ = chosen;
  updateTableProto();
  dispatch(rt::Event::CHANGE);
}

// ---- Results

bool QualifiersNroundsData::validateResult(const ITournamentResult& result) const {
  const auto* round = dynamic_cast<const ShootRoundResultNotificationData*>(&result);
  return round ? round->shoot()->id() == ownShoot_->id() : NroundsData::validateResult(result);
}

bool QualifiersNroundsData::handleResult(ITournamentResult& result) {
  if (!NroundsData::handleResult(result)) return false;
  if (auto* round = dynamic_cast<ShootRoundResultNotificationData*>(&result)) {
    core::log("[nrounds] qualifiers data handle ntf");
    ownShoot_->userTourn()->readExternal(round->userTournRawData());
    updateRoundName();
    l10n_setOverride(RESULT_PLACE, counted(RESULT_PLACE, round->place()));
    const std::string name = shootRoundName(round->roundNumber());
    l10n_setOverride(RESULT_ROUND, "result_" + name);
    round->roundIdent = name;
    l10n_setOverride(DIRECTION, round->notPlayed() ? "not_played" : "out");
  } else if (const auto* played = dynamic_cast<const QualifiersResultData*>(&result)) {
    core::log("[nrounds] qualifiers data handle sngresult");
    if (!played->userShootExport.isEmpty()) ownShoot_->userTourn()->readExternal(played->userShootExport);
    qualifiersFinished_ = played->qualifiersFinished;
    if (qualifiersFinished_ && played->userShootExport.isEmpty()) {
      core::log("[nrounds] qualifiers timeout");
      timeoutCase_ = true;
      l10n_setOverride(DIRECTION, "timeout");
    }
    updateRoundName();
  }
  return true;
}

}  // namespace poker
