#include "poker/data/table/TablesFilterData.h"

#include "poker/data/table/SitngoTablePrototypeData.h"
#include "poker/data/table/TablePrivateAccessData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

bool TablesFilterData::isDefault() const {
  return !availablePlayers.empty() && players == availablePlayers.front() && !availableBlinds.empty() &&
         smallBlind == availableBlinds.front() && !isOnly(TablePrototypeType::FAST);
}

bool TablesFilterData::isBelowStakes(const TablePrototypeData& group) const {
  const auto* sitngo = dynamic_cast<const SitngoTablePrototypeData*>(&group);
  return smallBlind > (sitngo ? sitngo->pureBuyin() : group.smallBlind());
}

bool TablesFilterData::compareTablePrototype(const TablePrototypeData& group) const {
  return (static_cast<uint32_t>(group.type()) & visiblePrototypes) != 0 &&
         (players == 0 || group.maxPlayers() == players) && !isBelowStakes(group);
}

bool TablesFilterData::compareTable(const TableData& table) const {
  const auto& access = table.privateSettings();
  if (access && access->creator() && access->creator()->my()) return true;
  const TablePrototypeData* group = table.proto();
  if (!group || (excludeUnsuppoted && !group->versionIsSupported()) || (!includeHidden && group->hidden()))
    return false;
  if (!compareTablePrototype(*group)) return false;
  const auto* tournament = dynamic_cast<const SNGTable*>(&table);
  if (hideFull && (tournament ? tournament->tournamentStarted() : table.playersCount() == group->maxPlayers())) {
    return false;
  }
  return !hideEmpty || table.playersCount() != 0;
}

}  // namespace poker
