#pragma once

#include <string>

#include "runtime/Value.h"
#include "runtime/store/Store.h"

namespace core {

// Small data that the device keeps between runs, as a map of values. Two instances of one name and path share it.
// A store that can't be opened works in memory for this run; no failure reaches the caller, all are logged.
//
//   auto launches = rt::make<SharedInstance>("launches", "/");
//   launches->data().set("count", launches->data()["count"].toInt() + 1);
//   launches->flush();
class SharedInstance : public rt::Object {
  RT_CLASS(SharedInstance, rt::Object)
 public:
  explicit SharedInstance(std::string name, std::string localPath = {});

  rt::Map& data();
  rt::Store::Status flush();
  void clear();
  size_t size() const;  // bytes

  std::string toString() const override { return "SharedInstance"; }

 private:
  void onStatus(rt::StatusEvent& event);

  std::string name_;
  std::string path_;
  rt::Ref<rt::Store> so_;  // null where opening failed
  rt::Ref<rt::Map> memory_;
};

}  // namespace core
