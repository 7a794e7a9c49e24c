#pragma once

#include "core/unit/IIDUnit.h"
#include "core/utils/Console.h"
#include "runtime/Event.h"

namespace core {

// The base of identified data: users, rooms, offers. Subclasses extend `setData`, calling the base first; it runs when
// a unit is made from data, too.
class BaseUnit : public rt::EventDispatcher, public IIDUnit {
  RT_CLASS(BaseUnit, rt::EventDispatcher)
 public:
  // A map, or the bare id as a text or number. Nothing, 0, false and an empty text leave the unit empty.
  explicit BaseUnit(rt::Value data = {}) : initial_(std::move(data)) {}

  const std::string& id() const override { return id_; }
  void setId(std::string value) { id_ = std::move(value); }

  virtual void setData(const rt::Value& data);

  template <class... T>
  void globalTrace(const T&... values) const {
    Console::log(values...);
  }
  std::string toString() const override { return std::string(classInfo().name()); }

 protected:
  void assemble() override;

 private:
  rt::Value initial_;  // until it is assembled
  std::string id_;
};

}  // namespace core
