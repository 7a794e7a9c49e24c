#pragma once

#include <string>

namespace core {

// Masks every secret in a text that is logged or reported: the values of "AUTH", "access_token", `connectAuth` and the
// reconnect key, whether they stand in a query, in JSON, in a dump or escaped in one of these, and what the frames of
// the game server's protocol carry in their place.
void maskCredentials(std::string& text);

}  // namespace core
