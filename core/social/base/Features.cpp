#include "core/social/base/Features.h"

#include "core/social/Social.h"

namespace social {

bool Features::photos() const { return Social().photos != nullptr; }

}  // namespace social
