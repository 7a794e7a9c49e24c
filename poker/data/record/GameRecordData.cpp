#include "poker/data/record/GameRecordData.h"

#include <charconv>
#include <iterator>

#include "core/utils/zelto/StringUtils.h"
#include "poker/data/UniverseData.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/shoot/ShootData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/GameIndexData.h"
#include "poker/data/table/ShootTablePrototypeData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/user/ICroupiers.h"
#include "poker/data/user/PokerUser.h"
#include "runtime/Json.h"

namespace poker {
namespace {

rt::Ref<rt::Map> exportOf(const DataValueObject& record) {
  auto written = rt::map();
  record.writeExternal(written);
  return written;
}

// The seated players, whose users are reduced to id and name.
rt::Ref<rt::List> playersOf(const GameData& game) {
  auto players = rt::list();
  for (const auto& client : game.clients()->getPlayers()) {
    auto player = exportOf(*client);
    rt::Value user = (*player)["user"];
    player->set("user", rt::map({{"id", user["id"]}, {"name", user["name"]}}));
    players->items.emplace_back(player);
  }
  return players;
}

}  // namespace

std::string GameRecordData::checkValue(std::string_view messages) {
  char digits[8];
  return {digits, std::to_chars(digits, std::end(digits), core::zelto::StringUtils::hash(messages), 36).ptr};
}

void GameRecordData::setMatch(const std::string& match) {
  match_ = match;
  id_ = match.empty() ? "" : getRecorId(match, spectatorID_);
}

bool GameRecordData::published() const { return published_ || (universe() && universe()->godID() != spectatorID_); }

void GameRecordData::setPrevRecord(GameRecordData* record) {
  if (prevRecord_.get() == record) return;
  prevRecord_ = record;
  dispatch(rt::Event::CHANGE);
}

void GameRecordData::setNextRecord(GameRecordData* record) {
  if (nextRecord_.get() == record) return;
  nextRecord_ = record;
  dispatch(rt::Event::CHANGE);
}

// ---- Recording

void GameRecordData::startRecord(const TableData& table, Kind kind) {
  const UniverseData* around = table.universe();
  if (!around || !table.room() || !table.room()->proto() || !table.proto() || !table.game()) return;
  const RoomData& room = *table.room();
  spectatorID_ = around->godID();
  rt::Ref<GameClientData> own = table.game()->clients()->getFirstClientByUser(spectatorID_);
  spectatorClientID_ = own ? own->id() : "";
  scrap_ = kind == Kind::Scrap;
  valid_ = true;
  commands_ = rt::list();
  lastTime_ = std::numeric_limits<double>::quiet_NaN();
  startDate_ = static_cast<double>(around->srvnow().epoch());

  auto rooms = exportOf(*room.proto());
  rooms->set("id", "record");
  rooms->set("tgroups", rt::list({exportOf(*table.proto())}));
  auto of = exportOf(room);
  of->set("id", "tutor");
  of->set("$local_group", 1);
  of->erase("chat_messages");
  of->set("group", rooms);
  of->set("tables", rt::list({rt::map({{"table", table.id()}, {"tgroup", table.protoID()}})}));
  roomExport_ = of;

  const auto* round = dynamic_cast<const ShootTablePrototypeData*>(table.proto());
  shootExport_ = round && round->shoot() ? rt::Value(exportOf(*round->shoot())) : rt::Value(nullptr);
  auto at = exportOf(table);
  at->set("clients", playersOf(*table.game()));
  tableExport_ = at;

  bool isWeek = room.type() == RoomPrototypeType::WEEK;
  const auto& croupiers = around->ask<ICroupiers>();
  const UserData* croupier = isWeek ? croupiers.leaderOfWeek() : croupiers.mainCroupier();
  crupierID_ = croupier && room.type() != RoomPrototypeType::SHOOTOUT ? croupier->id() : "";
  const auto& promotion = table.game()->gameIndex()->stock;
  milestone_ = promotion ? rt::Value(exportOf(*promotion)) : rt::Value();
}

void GameRecordData::commandRecord(double second, const rt::Value& message) {
  std::vector<rt::Value>& line = commands_.list()->items;
  if (second != lastTime_) {
    line.emplace_back(second);
    line.emplace_back(rt::list());
    lastTime_ = second;
  }
  line.back().list()->items.push_back(message);
  In in(message);
  if (in.get("name", "") != "game_end") return;
  if (in.has("match")) setMatch(in.get("match", ""));
  endDate_ = static_cast<double>(UniverseData::current()->srvnow().epoch());
}

// ---- Reading and writing

void GameRecordData::serialize(const Out& out) const {
  UniverseAssetDataContainer::serialize(out);
  if (scrap_) out("scrap", 1);
  out("match", match_);
  out("room", roomExport_);
  out("shoot", shootExport_);
  out("table", tableExport_);
  out("epoch", startDate_);
  out("end_epoch", endDate_);
  out("spectc", spectatorClientID_);
  out("spectu", spectatorID_);
  out("crupier", crupierID_);
  if (!milestone_.isEmpty()) out("milestone", milestone_);
  std::string messages = rt::writeJson(commands_);
  out("commands", messages);
  out("t", checkValue(messages));
}

void GameRecordData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  in("scrap", scrap_);
  in("room", roomExport_);
  in("shoot", shootExport_);
  in("table", tableExport_);
  in("epoch", startDate_);
  in("end_epoch", endDate_);
  in("spectc", spectatorClientID_);
  in("spectu", spectatorID_);
  in("crupier", crupierID_);
  in("milestone", milestone_);
  setMatch(in.get("match", match_));
  std::string messages = in.get("commands", "");
  rt::JsonResult read = rt::readJson(messages);
  if (read && read.value.list()) commands_ = read.value;
  if (in.has("t")) valid_ = read.value.list() && in.get("t", "") == checkValue(messages);
}

}  // namespace poker
