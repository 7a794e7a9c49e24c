#pragma once

namespace poker {

// Which edition runs: the messenger's, or the standard one. Start-up settles it before anything is built, and it stays
// for the run.
inline bool isLumzo = true;

}  // namespace poker
