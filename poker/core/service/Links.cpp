#include "poker/core/service/Links.h"

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/location/ChaseVocabulary.h"
#include "poker/data/referral/GameRecordReferralData.h"
#include "poker/data/referral/ReferralCollectionData.h"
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
  if (parts.empty()) return false;
  if (parts[0] == "navigate") {
    return parts.size() > 1 && (rt::Device::openUrl(parts[1], "https") || rt::Device::openUrl(parts[1], "http"));
  }
  return universe()->referral()->addReferral(rt::Value(link), ChaseEntryPointType::CHAT_LINK) != nullptr;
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
  auto link = rt::make<GameRecordReferralData>();
  link->setRecord(record);
  return link->getHref();
}

std::string Links::generateHrefProfile(const UserData* user) { return poker::generateHrefProfile(user); }

}  // namespace poker
