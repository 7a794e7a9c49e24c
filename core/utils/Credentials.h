#pragma once

#include <string>

namespace core {

// Masks every secret in a text that is logged or reported: the values of "AUTH", `connectAuth`, the reconnect key and
// the tokens and keys of social networks, and what the frames of the game server's protocol carry in their place. They
// may stand in a query, in JSON, in a dump or escaped in one of these.
void maskCredentials(std::string& text);

}  // namespace core
