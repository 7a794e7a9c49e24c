#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "runtime/Event.h"
#include "runtime/Loop.h"

namespace rt {

// How a write ended that was still open when `flush` returned.
class StatusEvent : public Event {
  RT_CLASS(StatusEvent, Event)
 public:
  static constexpr const char* STATUS = "netStatus";

  explicit StatusEvent(std::string_view type = {}, std::string grade = {}, std::string what = {})
      : Event(type), level(std::move(grade)), code(std::move(what)) {}
  Ref<Event> clone() const override { return make<StatusEvent>(type(), level, code); }

  const std::string level;  // "status" or "error"
  const std::string code;
};

// A map of values that the device keeps: numbers, texts, Booleans, `Date`s, `Bytes`, lists and maps. One name and path
// is one store, however many open it. Change the map, then flush it.
//
// All stores lie in one database. A damaged one is set aside and reported, and the program begins with empty stores;
// a damaged store costs its own content only.
class Store : public EventDispatcher {
  RT_CLASS(Store, EventDispatcher)
 public:
  enum class Status : uint8_t {
    Written,
    Pending,  // the disk is full or busy; tried again, and a `StatusEvent` tells how it ended
    Failed
  };

  // Throws where the device keeps nothing.
  static Ref<Store> open(std::string_view name, std::string_view path = {});

  Map& data() const { return *data_; }
  // Once it returns `Written`, the content outlasts a power cut.
  Status flush();
  void clear();  // and removes it from the device
  size_t size() const;

  // What went wrong with the last flush.
  const std::string& error() const { return error_; }

 private:
  template <class T, class... A>
  friend auto make(A&&... arguments);

  Store(std::string key, Ref<Map> data) : key_(std::move(key)), data_(std::move(data)) {}
  ~Store() override;
  Status write();
  void retry();

  std::string key_;
  Ref<Map> data_;
  std::string error_;
  Loop::TimerId retry_ = 0;
  int retries_ = 0;
};

// The form in which stores keep values. Objects of other kinds and functions are left out; what is nested deeper than
// 100 levels, a map that holds itself among it, gives nothing.
std::optional<std::string> packValue(const Value& value);
std::optional<Value> unpackValue(std::string_view bytes);

}  // namespace rt
