#include "core/xclient/plugins/XOnlineStateData.h"

#include "core/encode/AnyJSON.h"

namespace core {

XOnlineStateData::XOnlineStateData(const rt::Value& entry)
    : uid(rt::fromValue<std::string>(entry.at(0))),
      instanceID(rt::fromValue<std::string>(entry.at(1))),
      state(entry.at(2)),
      backendID(rt::fromValue<std::string>(entry.at(3))) {}

std::string XOnlineStateData::toString() const {
  return "uid:" + uid + "; instID:" + instanceID + "; back:" + backendID + "; state" +
         (state.object() ? AnyJSON::encode(state) : state.toText());
}

}  // namespace core
