#include "poker/data/table/JumpStateData.h"

#include "core/l10n/Locale.h"
#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/location/ChaseVocabulary.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TablePrototypeData.h"
#include "poker/events/JumpStateDataEvent.h"
#include "runtime/Number.h"

namespace poker {

void JumpStateData::setup(double blind, const std::string& reasonAgainst) {
  bool isAllowed = reasonAgainst.empty();
  bool isChanged = allow_ != isAllowed || blind_ != blind || disallowReason_ != reasonAgainst;
  allow_ = isAllowed;
  blind_ = blind;
  disallowReason_ = reasonAgainst;
  if (!isChanged) return;
  if (lock_) {
    isChangeHeld_ = true;
  } else {
    dispatch(rt::Event::CHANGE);
  }
}

void JumpStateData::setLock(bool lock) {
  lock_ = lock;
  if (lock || !std::exchange(isChangeHeld_, false)) return;
  dispatch(rt::Event::CHANGE);
}

void JumpStateData::request_jump() {
  if (!allow_) core::Console::catchError("force request_jump: " + disallowReason_);
  dispatch<JumpStateDataEvent>(JumpStateDataEvent::REQUEST, true);
}

std::string JumpStateData::getLocalizedState() const {
  std::string blinds = rt::numberText(blind_) + " / " + rt::numberText(blind_ * 2);
  std::string state = allow_ ? ".allow" : "." + (disallowReason_.empty() ? "null" : disallowReason_);
  std::string own = "gameControls_" + name() + state;
  return core::getLocale(core::hasLocale(own) ? own : "gameControls_jump" + state, blinds);
}

rt::Ref<ChaseTargetData> JumpStateData::getChaseTarget() {
  if (!table() || !table()->proto()) return rt::make<ChaseTargetData>();
  rt::Ref<ChaseTargetData> target = table()->proto()->getChaseTarget();
  if (room()) target->setRoomPokerType(room()->pokerType());
  EnterTableParamsData* entry = target->plainTable();
  if (!entry) return target;
  const auto& game = table()->game();
  bool isWatching =
      game && universe() && game->clients()->checkClientState(universe()->proxy()->cid(), ClientStateType::WATCHER);
  entry->setWatcher(isWatching || name() == ChaseEntryPointType::JUMP_UNDO);
  entry->minBuyin = std::numeric_limits<double>::quiet_NaN();
  entry->blind = blind_;
  return target;
}

}  // namespace poker
