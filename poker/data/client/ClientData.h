#pragma once

#include "core/unit/IIDUnit.h"
#include "poker/data/client/ZeltoClient.h"
#include "poker/data/room/RoomAssetData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

// One presence of a user on the game servers. Each connection has an id of its own, so a user can have several.
class ClientData : public RoomAssetDataContainer, public core::IIDUnit {
  RT_CLASS(ClientData, RoomAssetDataContainer)
 public:
  explicit ClientData(In data = rt::Value()) : initial_(std::move(data)) {}

  const std::string& id() const override { return id_; }
  ZeltoClient* proxy() const { return proxy_.get(); }  // null before anything was read
  // From the people of the universe; null outside of it.
  rt::Ref<PokerUser> user() const;

 protected:
  void assemble() override;
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  In initial_;  // until it is assembled
  std::string id_;
  rt::Ref<ZeltoClient> proxy_;
  mutable rt::Ref<PokerUser> user_;
};

}  // namespace poker
