#pragma once

#include "poker/core/table/Result_.h"
#include "poker/mobile/show/Tables.h"
#include "poker/mobile/showResult.h"

namespace poker {

// Tells the player how his tournament has ended.
class Result : public Result_ {
  RT_CLASS(Result, Result_)
 protected:
  void showSNGResult(const rt::Ref<SNGResultData>& result) override { showResult(bag, ShowSNGResult{result}); }
};

}  // namespace poker
