#include "poker/data/location/LocationData.h"

#include "poker/events/LocationDataEvent.h"

namespace poker {

void LocationData::notify(const char* type, bool bubbles) {
  rt::Ref<LocationData> self(this);
  if (type && (bubbles || hasEventListener(type))) dispatch<LocationDataEvent>(type, bubbles);
  isChangePending_ = locks_ > 0 || !willTrigger(LocationDataEvent::CHANGE);
  if (!isChangePending_) dispatch<LocationDataEvent>(LocationDataEvent::CHANGE, true);
}

void LocationData::change(std::string& field, const std::string& value, const char* type) {
  if (field == value) return;
  field = value;
  notify(type);
}

void LocationData::setBackendID(const std::string& id) { change(backendID_, id, LocationDataEvent::BACKEND_CHANGE); }
void LocationData::setRoomID(const std::string& id) { change(roomID_, id, LocationDataEvent::ROOM_CHANGE); }
void LocationData::setShootID(const std::string& id) { change(shootID_, id, LocationDataEvent::SHOOT_CHANGE); }
void LocationData::setTableID(const std::string& id) { change(tableID_, id, LocationDataEvent::TABLE_CHANGE); }

void LocationData::setPlaying(bool playing) {
  if (playing_ == playing) return;
  playing_ = playing;
  notify(LocationDataEvent::PLAYING_CHANGE);
}

void LocationData::setOnline(bool online) {
  if (online_ == online) return;
  online_ = online;
  if (!online) {
    setBackendID({});
    setRoomID({});
    setShootID({});
    setTableID({});
    setPlaying(false);
  }
  notify(LocationDataEvent::ONLINE_CHANGE, true);
}

}  // namespace poker
