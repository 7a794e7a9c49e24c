#include "poker/core/service/Links.h"

#include <algorithm>

#include "core/encode/Base64.h"
#include "core/l10n/Locale.h"
#include "poker/data/record/GameRecordData.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/user/generateHrefProfile.h"
#include "runtime/Text.h"
#include "runtime/device/Device.h"

namespace poker {

std::vector<std::string> Links::parce(std::string_view link) {
  constexpr std::string_view PREFIX = "event:";
  if (link.starts_with(PREFIX)) link.remove_prefix(PREFIX.size());
  std::vector<std::string> parts;
  while (!link.empty() || !parts.empty()) {
    size_t end = link.find(';');
    parts.emplace_back(link.substr(0, end));
    if (end == std::string_view::npos) break;
    link.remove_prefix(end + 1);
  }
  return parts;
}

bool Links::handleLink(const std::string& link) {
  std::vector<std::string> parts = parce(link);
  if (parts.size() < 2 || parts[0] != "navigate") return false;
  return rt::Device::openUrl(parts[1], "https") || rt::Device::openUrl(parts[1], "http");
}

bool Links::hasLinkLocale(std::string_view link) {
  std::vector<std::string> parts = parce(link);
  return !parts.empty() && core::Locale::hasLocale("link." + parts[0]);
}

std::string Links::getLinkLocale(std::string_view link) {
  std::vector<std::string> parts = parce(link);
  if (parts.empty()) return {};
  std::vector<rt::Value> arguments(parts.begin() + 1, parts.end());
  return core::Locale::getLocale("link." + parts[0], arguments);
}

std::string Links::generateHrefChaseTable(const TableData& table) {
  const RoomData* room = table.room();
  if (!room || table.isPrivate() || room->type() == RoomPrototypeType::SHOOTOUT ||
      room->type() == RoomPrototypeType::WEEK || table.id().empty()) {
    return {};
  }
  return "event:table;" + table.id() + ";" + room->id();
}

std::string Links::generateHrefChaseShoot(const std::string& shootID) {
  return shootID.empty() ? std::string() : "event:shoot;" + shootID;
}

std::string Links::generateHrefGameRecord(const GameRecordData& record) {
  const std::string& spectator = record.spectatorID();
  if (record.match().empty() || spectator.empty()) return {};
  bool isNumber = std::ranges::all_of(spectator, rt::isDigit);
  return "event:rec;" + record.match() + ";" + (isNumber ? spectator : core::Base64::encode(spectator));
}

std::string Links::generateHrefProfile(const UserData* user) { return poker::generateHrefProfile(user); }

}  // namespace poker
