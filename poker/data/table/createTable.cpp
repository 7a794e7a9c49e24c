#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/table/TablePrototypeType.h"

using core::quarnzelto::NotImplementedError;

namespace poker {

std::string UniverseFactory::createTableID(const std::string& groupID, int32_t tableType, const std::string& index) {
  const UniverseData* universe = UniverseData::current();
  if (universe && universe->config()->newTableIndex()) return groupID + "-" + index;
  return groupID + (tableType == TablePrototypeType::FAST ? "-f" : "-s") + index;
}

rt::Ref<TableData> UniverseFactory::createTable(int32_t, const In&) { throw NotImplementedError("createTable"); }

rt::Ref<TablePrototypeData> UniverseFactory::createTablePrototype(const DataValueObject&, const In&) {
  throw NotImplementedError("createTablePrototype");
}

rt::Ref<TableData> UniverseFactory::createGameTable(int32_t, const In&) {
  throw NotImplementedError("createGameTable");
}

rt::Ref<TableData> UniverseFactory::createTutorialGameTable(const rt::Ref<RoomData>&) {
  throw NotImplementedError("Tables of the tutorial are made by its own factory");
}

}  // namespace poker
