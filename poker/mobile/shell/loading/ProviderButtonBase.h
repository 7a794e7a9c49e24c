#pragma once

#include <string>

#include "poker/mobile/shell/loading/LoaderButton.h"

namespace poker {

// A way to log in.
class ProviderButtonBase : public LoaderButton {
  RT_CLASS(ProviderButtonBase, LoaderButton)
 public:
  const std::string& provider() const { return provider_; }  // one of `Providers`

 protected:
  explicit ProviderButtonBase(std::string provider) : provider_(std::move(provider)) {}

 private:
  std::string provider_;
};

}  // namespace poker
