#pragma once

namespace poker {

struct ShowHelp {};  // the rules, at the table

}  // namespace poker
