#pragma once

#include "core/data/In.h"
#include "core/loader/JSONLoader.h"
#include "core/xclient/XServerBackend.h"
#include "poker/data/room/RoomData.h"

namespace poker {

// The answer to one request of the service over HTTP, still to come when it is handed out. It dispatches
// `rt::Event::COMPLETE` once.
class LoadedData : public rt::EventDispatcher {
  RT_CLASS(LoadedData, rt::EventDispatcher)
 public:
  explicit LoadedData(rt::Ref<core::JSONLoader> loader = nullptr) : loader_(std::move(loader)) {}

  std::string error;  // the server's, or why the load was lost; empty for a good answer
  bool success() const { return success_ && error.empty(); }
  void setSuccess(bool success) { success_ = success; }

  void applyLoadedData();  // for whoever sent the request
  void markComplete();

 protected:
  virtual void setData(const core::In&) {}

 private:
  rt::Ref<core::JSONLoader> loader_;
  bool success_ = true;
  bool isMarked_ = false;
};

// The rooms of a game server.
class BackendLoadedData : public LoadedData {
  RT_CLASS(BackendLoadedData, LoadedData)
 public:
  using LoadedData::LoadedData;

  std::string defaultRoomId;  // to enter there
  rt::Ref<core::XServerBackend> backend;
  rt::Value rooms;

 protected:
  void setData(const core::In& in) override;
};

// What rooms are asked for.
struct RoomRequest {
  int32_t pokerType = RoomPokerType::HOLDEM;
  int32_t type = RoomPrototypeType::COMMON;
  int32_t subType = 0;
  double avgBuyin = std::numeric_limits<double>::quiet_NaN();
  double smallBlind = std::numeric_limits<double>::quiet_NaN();
};

// The room that the server proposes.
class DefaultRoomLoadedData : public LoadedData {
  RT_CLASS(DefaultRoomLoadedData, LoadedData)
 public:
  explicit DefaultRoomLoadedData(rt::Ref<core::JSONLoader> loader = nullptr, const RoomRequest& asked = {})
      : LoadedData(std::move(loader)), request(asked) {}

  const RoomRequest request;
  std::string roomID;
  std::vector<std::string> roomIDs;  // all that it named
  rt::Ref<RoomData> room;            // the one that is taken; null where there is none
  void setRoom(const rt::Ref<RoomData>& chosen);

 protected:
  void setData(const core::In& in) override;
};

}  // namespace poker
