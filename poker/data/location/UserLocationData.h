#pragma once

#include "poker/data/location/IChaseTargetProvider.h"
#include "poker/data/location/LocationData.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

class RoomData;
class ShootData;
class TableData;
class TablePrototypeData;

// Where a user is. It keeps the ids; rooms, tables and tournaments are looked up when they are asked for.
class UserLocationData : public LocationData, public IUserAsset, public IChaseTargetProvider {
  RT_CLASS(UserLocationData, LocationData)
 public:
  UserData* user() const override;  // of the buddy's record above, or null

  // Null where they are unknown.
  rt::Ref<RoomData> room() const;
  rt::Ref<TableData> table() const;
  rt::Ref<TablePrototypeData> tableProto() const;
  rt::Ref<ShootData> shoot() const;

  // He isn't connected to a game server, but can be reached in his network.
  bool inSite() const { return inSite_ && !online(); }
  void setInSite(bool inSite);
  void setOnline(bool online) override;
  bool mobile = false;  // he plays on a phone

  rt::Ref<ChaseTargetData> getChaseTarget() override;  // follows him

 private:
  bool inSite_ = false;
};

}  // namespace poker
