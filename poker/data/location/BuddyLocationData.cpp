#include "poker/data/location/BuddyLocationData.h"

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "core/utils/BaseUtils.h"
#include "core/xclient/XServerBackend.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/stock/ITournamentPromotions.h"
#include "poker/data/stock/QualifiersNroundsData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"

using core::BaseUtils;

namespace poker {
namespace {

// Splits a group's name into two lines at its first space.
std::string onTwoLines(std::string name) {
  if (size_t space = name.find(' '); space != std::string::npos) name[space] = '\n';
  return name;
}

std::string amount(double value) {
  static const core::ExponentFormatter SHORT(3, 1, 4);
  return core::TextUtil::exponentFormat(value, SHORT);
}

}  // namespace

std::string BuddyLocationData::backendID() const {
  std::string known = UserLocationData::backendID();
  rt::Ref<RoomData> at = known.empty() ? room() : nullptr;
  rt::Ref<core::XServerBackend> backend = at ? at->backend() : nullptr;
  return backend ? backend->id : known;
}

void BuddyLocationData::follow(const core::XOnlineStateData* presence) {
  NotifyLock lock(*this);
  if (!presence) return setOnline(false);
  setOnline(true);
  if (In state(presence->state); !state.value().isEmpty()) {
    mobile = state.get("mobile", false);
    setRoomID(state.get("room", ""));
    setTableID(state.get("table", ""));
    setPlaying(state.get("ingame", false));
  }
  setBackendID(presence->backendID);
}

// ---- Text

std::string BuddyLocationData::word(const std::string& name, Form form) {
  if (form == Form::Full && core::hasLocale("location.full." + name)) return core::getLocale("location.full." + name);
  std::string key = "location." + name;
  return core::getLocale(core::hasLocale(key + ".wide") ? key + ".wide" : key);
}

std::string BuddyLocationData::stateText(Form form) const {
  if (inSite()) return word("inSite", form);
  if (!online()) return word("offline", form);
  return room() ? "" : word("online", form);
}

std::string BuddyLocationData::tournamentText(Form form) const {
  constexpr const char* NAME = "location_name";
  const rt::Ref<RoomData> at = room();
  if (!at || !at->proto()) return {};
  for (const auto* promotion : ask<ITournamentPromotions>().tournamentEntryPoints()) {
    const ContentData& content = *promotion->content();
    if (at->proto()->tables()->hasProtoIdent(promotion->tableIdent())) {
      const rt::Ref<TablePrototypeData> tables = form == Form::Full ? tableProto() : nullptr;
      const auto* ladder = dynamic_cast<const NRoundsTablePrototypeData*>(tables.get());
      const std::string round = ladder ? NAME + ("_" + std::to_string(ladder->round())) : "";
      return content.getLocalization(!round.empty() && content.hasLocalization(round) ? round : NAME);
    }
    const auto* qualifiers = dynamic_cast<const QualifiersNroundsData*>(&content);
    if (qualifiers && !shootID().empty() && qualifiers->shoot()->id() == shootID()) {
      return content.getLocalization(NAME);
    }
  }
  return {};
}

std::string BuddyLocationData::roomName() const {
  rt::Ref<RoomData> at = room();
  if (!at || !at->proto()) return {};
  if (at->proto()->isPrivate()) return onTwoLines(at->proto()->name());
  return at->name().find(" / ") == std::string::npos ? at->name() : at->proto()->name();
}

// The game for cash tables, otherwise the type of tournament. Hidden groups and those with rounds have their own name.
std::string BuddyLocationData::roomKind(Form form) const {
  rt::Ref<RoomData> at = room();
  const RoomPrototypeData* group = at ? at->proto() : nullptr;
  if (!group) return {};
  bool isShort = form == Form::Short;
  if (isShort && group->isPrivate()) return word("roomType.private");
  if (RoomPrototypeType::isNRoundsRules(group->type()) || group->hidden()) return onTwoLines(group->name());
  std::string kind = group->type2String();
  rt::Ref<TablePrototypeData> tables = tableProto();
  if (group->type() == RoomPrototypeType::COMMON) {
    kind = at->pokerType2String();
  } else if (tables && tables->type() == TablePrototypeType::FLIP) {
    kind = tables->type2String();
  }
  return word((isShort && core::hasLocale("location.room." + kind) ? "room." : "roomType.") + kind);
}

std::string BuddyLocationData::blindsText(const TablePrototypeData& tables, std::string_view format) {
  bool isTournament = tables.room() && RoomPrototypeType::isSNGRules(tables.room()->type());
  if (isTournament) return amount(tables.minBuyin());
  return BaseUtils::sprintf(format, amount(tables.smallBlind()), amount(tables.bigBlind()));
}

std::string BuddyLocationData::tableText(std::string_view format, std::string_view blinds) const {
  rt::Ref<TablePrototypeData> tables = tableProto();
  if (!tables) return {};
  if (tables->isPrivate()) return word("table.private");
  rt::Ref<TableData> at = table();
  return BaseUtils::sprintf(format, blindsText(*tables, blinds), at ? at->name() : tables->name());
}

// ---- Lines

std::string BuddyLocationData::getShortLocalization(std::string_view format, std::string_view blinds) const {
  if (std::string state = stateText(Form::Short); !state.empty()) return state;
  if (std::string tournament = tournamentText(Form::Short); !tournament.empty()) return tournament;
  rt::Ref<TableData> at = table();
  if (!at || !at->proto()) return roomKind(Form::Short);
  return BaseUtils::sprintf(format, roomKind(Form::Full), blindsText(*at->proto(), blinds));
}

std::string BuddyLocationData::getLocalization(std::string_view line, std::string_view table,
                                               std::string_view blinds) const {
  if (std::string state = stateText(Form::Full); !state.empty()) return state;
  if (std::string tournament = tournamentText(Form::Full); !tournament.empty()) {
    return BaseUtils::sprintf(line, word(UserLocationData::table() ? "word.table" : "word.room"), tournament);
  }
  std::string all = BaseUtils::sprintf(line, word("word.type"), roomKind(Form::Full));
  std::string name = roomName();
  if (name.empty()) return all;
  all += BaseUtils::sprintf(line, word("word.room"), name);
  std::string at = tableText(table, blinds);
  if (at.empty()) return all;
  if (room()->type() != RoomPrototypeType::NROUNDS) all += BaseUtils::sprintf(line, word("word.table"), at);
  return all + BaseUtils::sprintf(line, word("word.ingame"), word(playing() ? "word.yes" : "word.no"));
}

}  // namespace poker
