#pragma once

#include "poker/core/service/MasterVersionControl_.h"

namespace poker {

// Tells the player that the client must be loaded anew.
class MasterVersionControl : public MasterVersionControl_ {
  RT_CLASS(MasterVersionControl, MasterVersionControl_)
 public:
  bool globalReload() const { return globalReload_; }  // it has begun, and whatever else is wrong no longer matters

 protected:
  void preinit_() override;

 private:
  void onGlobalReload();

  bool globalReload_ = false;
};

}  // namespace poker
