#include "poker/core/account/Flags.h"

#include "core/application/ApplicationInitializer.h"
#include "core/social/Social.h"

namespace poker {

void Flags::preinit_() {
  CoreServiceComponent::preinit_();
  supported_ = social::Social().is("Facebook") && !core::ApplicationInitializer::DEV();
}

}  // namespace poker
