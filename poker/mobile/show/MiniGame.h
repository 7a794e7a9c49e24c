#pragma once

namespace poker {

struct ShowScratchers {};

}  // namespace poker
