#include "core/l10n/ExponentFormatter.h"

#include <stdexcept>
#include <string>

namespace core {

namespace {

int checked(int exponent) {
  if (exponent < 0 || exponent > ExponentFormatter::EXP_9 || exponent % ExponentFormatter::EXP_MULTIPLICITY != 0) {
    throw std::invalid_argument("Value " + std::to_string(exponent) +
                                " unknown. Use values from ExponentFormatter constants!");
  }
  return exponent;
}

}  // namespace

ExponentFormatter::ExponentFormatter(int leastExponent, int decimals, int longest, bool zeros, int forced, int smallest)
    : minValueExp(leastExponent),
      digitsAfterDot(decimals),
      maxResultLen(longest),
      fillZeros(zeros),
      forceExp_(checked(forced)),
      minExp_(checked(smallest)) {}

void ExponentFormatter::setForceExp(int exponent) { forceExp_ = checked(exponent); }
void ExponentFormatter::setMinExp(int exponent) { minExp_ = checked(exponent); }

}  // namespace core
