#include "poker/data/location/FindTableCallback.h"

#include "core/xclient/XServerBackend.h"

namespace poker {

void FindTableCallback::call_(const rt::Value& reply) {
  DataCallback::call_(reply);
  if (!target_) return;
  In in(reply);
  In found = in.has("dest") ? in["dest"] : in;
  if (found.has("backend")) target_->setBackendID(found["backend"].get("id", ""));
  const rt::Value& place = found["table"].value();  // [room, group, index]
  if (!place.list() || place.size() < 3) return;
  target_->setRoomID(place.at(0).toText());
  EnterTableParamsData* entry = target_->plainTable();
  if (!entry) return;
  entry->tableID = place.at(1).toText() + "-" + place.at(2).toText();
  if (entry->watcher()) return;
  entry->place = found.get("place", 0);
  entry->enterChips = found.get("enter_chips", std::numeric_limits<double>::quiet_NaN());
}

}  // namespace poker
