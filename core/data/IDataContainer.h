#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

#include "core/data/IData.h"
#include "core/utils/ArrayUtils.h"

namespace core {

// A node with ordered children, which it owns.
class IDataContainer : public virtual IData {
 public:
  virtual int32_t numChildren() const = 0;
  virtual IData* addChild(IData* child) = 0;
  virtual IData* addChildAt(IData* child, int32_t index) = 0;
  virtual IData* removeChild(IData* child) = 0;
  virtual IData* removeChildAt(int32_t index) = 0;
  virtual void removeChildren(int32_t beginIndex = 0, int32_t endIndex = INT32_MAX) = 0;

  virtual bool contains(const IData* child) const = 0;
  virtual IData* getChildAt(int32_t index) const = 0;
  virtual IData* getChildByName(std::string_view name) const = 0;  // null when there is none
  virtual int32_t getChildIndex(const IData* child) const = 0;
  virtual std::vector<IData*> toList() const = 0;

  virtual void setChildIndex(IData* child, int32_t index) = 0;
  virtual void swapChildren(IData* one, IData* other) = 0;
  virtual void swapChildrenAt(int32_t one, int32_t other) = 0;
  virtual void sort(const std::function<bool(const IData&, const IData&)>& isBefore) = 0;
  virtual void sortOn(const std::vector<ArrayUtils::Field>& fields) = 0;  // by the first field, then by the next

 protected:
  ~IDataContainer() = default;
};

}  // namespace core
