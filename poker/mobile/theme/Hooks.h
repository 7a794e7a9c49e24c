#pragma once

namespace poker {

// Sets whatever the floors below leave to the game: the source file is their list, one line a hook. Called once, before
// the program makes its `ZeltoUI`.
void setHooks();

}  // namespace poker
