#include "poker/core/table/records/ModelRelatedData.h"

#include "poker/core/service/Service.h"
#include "poker/core/table/Game.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/table/GameData.h"

namespace poker {

GameModel& ModelRelatedData::model() const {
  if (!model_.get()) model_ = &Service::core().game()->model();
  return *model_.get();
}

void PlayerRelatedData::setData(const rt::Value& data) {
  ModelRelatedData::setData(data);
  if (!data["id"].isEmpty()) setId(IDExtractor::get(data["id"]));
  clientID_ = data["client"].isEmpty() ? id() : IDExtractor::get(data["client"]);
  client();
}

rt::Ref<GameClientData> PlayerRelatedData::client() const {
  const TableData* table = model().table();
  rt::Ref<GameClientData> present = table ? table->game()->clients()->getIngamePlayer(clientID_) : nullptr;
  if (present) client_ = present;
  return client_;
}

}  // namespace poker
