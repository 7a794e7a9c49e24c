#pragma once

#include <span>

#include "host/poker/Cards.h"

namespace host {

// The chance to win with these two cards in Hold'em, as `equity` says it, against one to eight strangers.
double preflopEquity(std::span<const Card> own, int opponents);

// The chance to win with these four in Omaha against one stranger. Usually within 0.03 of what `equity` says.
double omahaEquity(std::span<const Card> own);

}  // namespace host
