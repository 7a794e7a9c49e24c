#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Whether players can choose the flag of a country.
class Flags : public CoreServiceComponent {
  RT_CLASS(Flags, CoreServiceComponent)
 public:
  bool supported() const { return supported_; }

 protected:
  void preinit_() override;

 private:
  bool supported_ = false;
};

}  // namespace poker
