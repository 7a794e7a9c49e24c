#pragma once

#include "core/social/xclient/SocialClient.h"

namespace poker {

// What a game server says of one connection and whose it is. A `ClientData` can be read from it.
class ZeltoClient : public social::SocialClient {
  RT_CLASS(ZeltoClient, social::SocialClient)
 public:
  using SocialClient::SocialClient;

  void setData(const rt::Value& data) override {
    SocialClient::setData(data);
    initData_ = data;
  }
  const rt::Value& initData() const { return initData_; }  // as it was given last

 private:
  rt::Value initData_;
};

}  // namespace poker
