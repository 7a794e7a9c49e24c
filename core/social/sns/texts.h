#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/Value.h"

namespace social {

// How networks write lists, dates and what they want to be signed.

// The parts between the separators; none for an empty text.
std::vector<std::string> split(std::string_view text, std::string_view separator = ",");

// The elements of a list; none where it is no list.
std::vector<rt::Value> itemsOf(const rt::Value& list);
// Of an answer that is a list, or a record with one under that key.
std::vector<rt::Value> itemsUnder(const rt::Value& answer, std::string_view key);

// A `User`'s sex: unknown where nothing is said.
int sexIn(const rt::Value& said, std::string_view female);

// A user's birthday, of a text whose parts come in an order such as "dmy"; 0 without one.
int birthdayIn(std::string_view text, std::string_view separator, std::string_view order);

// The fields in the order of their names.
rt::Ref<rt::Map> inOrder(const rt::Map& fields);
// What networks sign of a request: name and value of each field in that order. What isn't sent must be gone already.
std::string signedText(const rt::Map& fields);
// Adds the signature that several networks want: of the player's id, the fields and the application's key.
void signAsPlayer(rt::Map& fields);

}  // namespace social
