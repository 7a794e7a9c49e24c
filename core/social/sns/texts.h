#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace social {

// How networks write lists and dates.

// The parts between the separators; none for an empty text.
std::vector<std::string> split(std::string_view text, std::string_view separator = ",");

// A user's birthday, of a text whose parts come in an order such as "dmy"; 0 without one.
int birthdayIn(std::string_view text, std::string_view separator, std::string_view order);

}  // namespace social
