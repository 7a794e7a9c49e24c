#pragma once

#include "poker/core/service/LoadedData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// The answer to "/user/info".
class LoadUserData : public LoadedData {
  RT_CLASS(LoadUserData, LoadedData)
 public:
  rt::Ref<PokerUser> user;           // null after a failure
  std::optional<core::In> ownGifts;  // all that the player has, for whoever knows what he had when he asked

 protected:
  void setData(const core::In& in) override;
};

}  // namespace poker
