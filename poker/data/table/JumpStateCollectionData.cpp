#include "poker/data/table/JumpStateCollectionData.h"

#include <algorithm>
#include <cmath>

#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/location/ChaseVocabulary.h"
#include "poker/data/location/IWhereabouts.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/room/WeekRoomData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"
#include "poker/events/UserMoneyDataEvent.h"
#include "poker/events/WeekRoomDataEvent.h"

namespace poker {

JumpStateCollectionData::JumpStateCollectionData()
    : current_(link<JumpStateData>(ChaseEntryPointType::JUMP)),
      up_(link<JumpStateData>(ChaseEntryPointType::JUMP_UP)),
      down_(link<JumpStateData>(ChaseEntryPointType::JUMP_DOWN)),
      undo_(link<JumpStateData>(ChaseEntryPointType::JUMP_UNDO)) {}

JumpStateData* JumpStateCollectionData::known(const rt::Ref<JumpStateData>& option) {
  if (!std::exchange(isComputed_, true)) updateAllows();
  return option.get();
}

void JumpStateCollectionData::addedToUniverse() {
  TableAssetDataContainer::addedToUniverse();
  if (!universe()->god()) return;
  bag().listen(universe()->god()->money(), UserMoneyDataEvent::MONEY_CHANGE, this,
               &JumpStateCollectionData::updateAllows);
}

// ---- Blinds

// The blinds of all tables of this type and size, in rooms of this game and type.
JumpStateCollectionData::Blinds JumpStateCollectionData::getBlinds() {
  const TablePrototypeData* here = table()->proto();
  if (minBuyins_.empty() && here) {
    for (const auto& rooms : universe()->roomPrototypes()->getPrototypes(room()->pokerType(), room()->type())) {
      for (const auto& tables : rooms->tables()->getAll()) {
        bool isAlike = tables->type() == here->type() && tables->maxPlayers() == here->maxPlayers();
        if (isAlike && !std::isnan(tables->smallBlind()))
          minBuyins_.try_emplace(tables->smallBlind(), tables->minBuyin());
      }
    }
  }
  Blinds blinds;
  for (const auto& [blind, buyin] : minBuyins_) blinds.push_back(blind);
  return blinds;
}

double JumpStateCollectionData::getMinBuyinBySmallBlind(double blind) const {
  if (!own_) return std::numeric_limits<double>::quiet_NaN();
  auto found = minBuyins_.find(blind);
  bool isFree = own_->isWatcher() || found == minBuyins_.begin() || found == minBuyins_.end();
  return isFree ? 0 : found->second;
}

double JumpStateCollectionData::getMaxBankBySmallBlind(double) const { return std::numeric_limits<double>::max(); }

double JumpStateCollectionData::getChips() const {
  if (!own_) return std::numeric_limits<double>::quiet_NaN();
  return universe()->god()->money()->getValue(room()->currencyType()) - own_->allRoundsBet - own_->currentBet;
}

bool JumpStateCollectionData::isValid(double blind) const {
  return getChips() >= getMinBuyinBySmallBlind(blind) && getChips() <= getMaxBankBySmallBlind(blind);
}

// ---- Options

JumpStateCollectionData::Way JumpStateCollectionData::wayUp(const Blinds& blinds, size_t from) const {
  for (size_t i = from + 1; i < blinds.size(); ++i) {
    if (isValid(blinds[i])) return {blinds[i], ""};
  }
  return from + 1 < blinds.size() ? Way{blinds[from + 1], fewChips()} : Way{.reasonAgainst = DISALLOW_REASON_TOP_BLIND};
}

JumpStateCollectionData::Way JumpStateCollectionData::wayDown(const Blinds& blinds, size_t from) const {
  for (size_t i = from; i > 0; --i) {
    if (isValid(blinds[i - 1])) return {blinds[i - 1], ""};
  }
  if (from == 0) return {.reasonAgainst = DISALLOW_REASON_BOTTOM_BLIND};
  double next = blinds[from - 1];
  return {next, getChips() >= getMaxBankBySmallBlind(next) ? DISALLOW_REASON_TOO_MUCH_CHIPS : fewChips()};
}

// The table's own blind, otherwise the next higher one that the player's chips allow, otherwise the next lower one.
JumpStateCollectionData::Way JumpStateCollectionData::wayHere(const Blinds& blinds, size_t from) const {
  if (isValid(blinds[from])) return {blinds[from], ""};
  for (const Way& way : {wayUp(blinds, from), wayDown(blinds, from)}) {
    if (!std::isnan(way.blind) && isValid(way.blind)) return way;
  }
  return {blinds[from], fewChips()};
}

void JumpStateCollectionData::setup(const Way& current, const Way& up, const Way& down, const Way& undo) {
  rt::Ref<JumpStateCollectionData> self(this);
  for (const auto& option : {current_, up_, down_}) option->setLock(true);
  current_->setup(current.blind, current.reasonAgainst);
  up_->setup(up.blind, up.reasonAgainst);
  down_->setup(down.blind, down.reasonAgainst);
  undo_->setup(undo.blind, undo.reasonAgainst);
  for (const auto& option : {up_, down_, current_}) option->setLock(false);
}

void JumpStateCollectionData::updateAllows() {
  if (!universe() || !table() || !table()->game() || !room() || !room()->proto() || room()->proto()->isPrivate())
    return;
  own_ = table()->game()->clients()->getFirstClientByUser(universe()->godID());
  if (!own_ || !universe()->god()) return;
  Blinds blinds = getBlinds();
  auto here = std::find(blinds.begin(), blinds.end(), table()->proto() ? table()->proto()->smallBlind() : 0);
  if (here == blinds.end()) {
    core::Console::catchError("incotrrect blind");
    return;
  }
  auto at = static_cast<size_t>(here - blinds.begin());
  bool canUndo = ask<IWhereabouts>().undoIsAvalible();
  setup(wayHere(blinds, at), wayUp(blinds, at), wayDown(blinds, at),
        {.reasonAgainst = canUndo ? "" : DISALLOW_REASON_UNDO_IMPOSSIBLE});
}

// ---- Weekly tournament

WeekRoomData* WeekJumpStateCollectionData::week() const { return dynamic_cast<WeekRoomData*>(room()); }

JumpStateCollectionData::Blinds WeekJumpStateCollectionData::getBlinds() {
  return universe()->config()->weekTournament()->blindsList();
}

double WeekJumpStateCollectionData::getMinBuyinBySmallBlind(double blind) const {
  const auto& blinds = universe()->config()->weekTournament()->blindsList();
  if (!blinds.empty() && blind == blinds.front()) return 1;
  return week() ? blind * week()->minBuyinCoef() : std::numeric_limits<double>::quiet_NaN();
}

void WeekJumpStateCollectionData::updateAllows() {
  if (!week()) return;
  bag().once(week(), WeekRoomDataEvent::PLAY_LOCK_CHANGE, this, &WeekJumpStateCollectionData::updateAllows);
  if (!week()->playLocked()) return JumpStateCollectionData::updateAllows();
  Way closed{.reasonAgainst = DISALLOW_REASON_PLAY_LOCKED};
  setup(closed, closed, closed, closed);
}

}  // namespace poker
