#pragma once

#include "poker/core/table/Result_.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Tables.h"

namespace poker {

// Tells the player how his tournament has ended.
class Result : public Result_ {
  RT_CLASS(Result, Result_)
 protected:
  void showSNGResult(const rt::Ref<SNGResultData>& result) override {
    constexpr double SOON = 500;
    if (I::view->show(ShowSNGResult{result})) return;
    bag.after(SOON, [this, result] { showSNGResult(result); });  // he still reads a message
  }
};

}  // namespace poker
