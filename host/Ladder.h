#pragma once

#include "host/Catalogue.h"
#include "host/Player.h"

// How far players are in the ladders of tournaments, which are known by the ident of their tables.
namespace host {

int64_t ladderRound(const Player& player, std::string_view ladder);  // that he plays next, from 1
// One for each round that he has won, also when he has begun anew since that date.
int64_t ladderStars(const Player& player, std::string_view ladder, int64_t since);
void noteRound(Player& player, const TableGroup& table, bool hasWon);  // to be saved with what it pays

}  // namespace host
