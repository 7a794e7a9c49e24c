#pragma once

#include <cstdint>

namespace host {

class World;
struct Player;

// Kinds of scratch cards, numbered as clients know them.
enum class ScratchCard : uint8_t { Bronze, Silver, Gold };

// Puts cards into a player's hands, without a word to his client.
void giveScratchCards(World& world, Player& player, ScratchCard type, int64_t count, bool isFree = true);

}  // namespace host
