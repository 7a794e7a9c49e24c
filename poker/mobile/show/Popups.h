#pragma once

// Notices and small questions.
namespace poker {

struct ShowRate {};
struct ShowDuplicate {};   // the same player has logged in elsewhere
struct ShowDeprecated {};  // the servers want a newer program

}  // namespace poker
