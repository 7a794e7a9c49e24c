#include "poker/data/referral/SmartsitReferralData.h"

#include <stdexcept>

#include "poker/data/room/RoomPrototypeType.h"
#include "poker/data/table/TablePrototypeType.h"
#include "runtime/Text.h"

namespace poker {
namespace {

std::vector<std::string> listed(const rt::Value& parts) {
  if (parts.isEmpty()) throw std::invalid_argument("a choice of tables without its lists");
  const std::string text = parts.toText();
  std::vector<std::string> found;
  for (std::string_view rest = text; !rest.empty();) found.emplace_back(rt::cutPart(rest, ':'));
  return found;
}

}  // namespace

void SmartsitReferralData::readSeats(const rt::Value& seats) {
  maxPlayers_.clear();
  for (const std::string& one : listed(seats)) maxPlayers_.push_back(rt::Value(one).toInt());
}

void SmartsitReferralData::readKinds(const rt::Value& kinds) {
  for (const std::string& one : listed(kinds)) {
    common_ = common_ || one == TablePrototypeType::toString(TablePrototypeType::COMMON);
    fast_ = fast_ || one == TablePrototypeType::toString(TablePrototypeType::FAST);
    flip_ = flip_ || one == TablePrototypeType::toString(TablePrototypeType::FLIP);
  }
}

void SmartsitReferralData::deserialize(const In& in) {
  ReferralData::deserialize(in);
  if (in.has("poker_type")) pokerType_ = RoomPokerType::toNumber(in["poker_type"].value());
  if (in.has("max_players")) readSeats(in["max_players"].value());
  if (in.has("tgroup_type")) readKinds(in["tgroup_type"].value());
  in("blind", blind_);
}

void SmartsitReferralData::deserializeHref(const Arguments& arguments) {
  if (type() != ReferralType::SMARTSIT) return;
  pokerType_ = RoomPokerType::toNumber(argument(arguments, 0));
  readSeats(arguments.size() > 1 ? rt::Value(arguments[1]) : rt::Value());
  readKinds(arguments.size() > 2 ? rt::Value(arguments[2]) : rt::Value());
  if (arguments.size() > 3) blind_ = rt::Value(arguments[3]).toNumber();
}

}  // namespace poker
