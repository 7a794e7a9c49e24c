#pragma once

#include "core/utils/News.h"
#include "poker/core/service/LoadedData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// The answer to "/user/info".
class LoadUserData : public LoadedData {
  RT_CLASS(LoadUserData, LoadedData)
 public:
  rt::Ref<PokerUser> user;  // null after a failure

 protected:
  void setData(const core::In& in) override;

 private:
  const core::News::Mark asked_ = core::News::now();
};

}  // namespace poker
