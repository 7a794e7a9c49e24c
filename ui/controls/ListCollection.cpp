#include "ui/controls/ListCollection.h"

#include <algorithm>
#include <stdexcept>

namespace ui {

namespace {
const rt::Value NO_ITEM(nullptr);
}

void ListCollection::dispose() { Items().swap(items_); }

const rt::Value& ListCollection::getItemAt(int32_t index) const {
  return index >= 0 && index < length() ? items_[static_cast<size_t>(index)] : NO_ITEM;
}

int32_t ListCollection::getItemIndex(const rt::Value& item) const {
  auto found = std::find(items_.begin(), items_.end(), item);
  return found == items_.end() ? -1 : static_cast<int32_t>(found - items_.begin());
}

const rt::Value& ListCollection::getNextItem(const rt::Value& item) const {
  return getItemAt(std::min(getItemIndex(item) + 1, length() - 1));
}

const rt::Value& ListCollection::getPrevItem(const rt::Value& item) const {
  return getItemAt(std::max(getItemIndex(item) - 1, 0));
}

void ListCollection::addItemAt(const rt::Value& item, int32_t index) {
  items_.insert(items_.begin() + std::clamp(index, 0, length()), item);
  notifyChange();
}

void ListCollection::removeItemAt(int32_t index) {
  if (index >= 0 && index < length()) items_.erase(items_.begin() + index);
  notifyChange();
}

void ListCollection::removeItem(const rt::Value& item) {
  int32_t index = getItemIndex(item);
  if (index < 0) throw std::invalid_argument(toString() + " don't contain " + item.toText());
  removeItemAt(index);
}

void ListCollection::update(Items items) {
  items_.swap(items);
  notifyChange();
}

ListCollection& ListCollection::concat(const ListCollection& other) {
  Items added = other.items_;  // a collection may be appended to itself
  for (const rt::Value& item : added) addItem(item);
  return *this;
}

}  // namespace ui
