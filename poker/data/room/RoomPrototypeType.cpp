#include "poker/data/room/RoomPrototypeType.h"

#include "poker/data/common/CodeNames.h"

namespace poker {
namespace {

constexpr CodeNames::Entry KINDS[] = {
    {RoomPrototypeType::COMMON, "common"},   {RoomPrototypeType::SITNGO, "sitngo"},
    {RoomPrototypeType::WEEK, "week"},       {RoomPrototypeType::SHOOTOUT, "shootout"},
    {RoomPrototypeType::NROUNDS, "nrounds"}, {RoomPrototypeType::QUALIFIERS, "qualifiers"},
};
constexpr CodeNames::Entry GAMES[] = {{RoomPokerType::HOLDEM, "holdem"}, {RoomPokerType::OMAHA, "omaha"}};
constexpr CodeNames kinds(KINDS);
constexpr CodeNames games(GAMES);

}  // namespace

std::string RoomPrototypeType::toString(const rt::Value& type) { return kinds.toString(type); }
int32_t RoomPrototypeType::toNumber(const rt::Value& type) { return kinds.toNumber(type).value_or(COMMON); }

bool RoomPrototypeType::isSNGRules(const rt::Value& type) { return toNumber(type) == SITNGO || isNRoundsRules(type); }

bool RoomPrototypeType::isNRoundsRules(const rt::Value& type) {
  int32_t number = toNumber(type);
  return number == NROUNDS || number == QUALIFIERS;
}

std::string RoomPokerType::toString(const rt::Value& type) { return games.toString(type); }
int32_t RoomPokerType::toNumber(const rt::Value& type) { return games.toNumber(type).value_or(HOLDEM); }

}  // namespace poker
