#include "runtime/Random.h"

#include <random>

namespace rt {

namespace {

std::mt19937_64& generator() {
  static std::mt19937_64 numbers(std::random_device{}());
  return numbers;
}

}  // namespace

double randomReal() { return static_cast<double>(generator()() >> 11) * 0x1p-53; }

void seedRandom(uint32_t seed) { generator().seed(seed); }

}  // namespace rt
