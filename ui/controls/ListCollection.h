#pragma once

#include <ranges>
#include <vector>

#include "runtime/Event.h"

namespace ui {

class ListCollectionEvent : public rt::Event {
  RT_CLASS(ListCollectionEvent, Event)
 public:
  static constexpr const char* ITEM_UPDATED = "itemUpdated";

  explicit ListCollectionEvent(std::string_view type = {}, const rt::Value& item = {}) : Event(type), item_(item) {}
  const rt::Value& item() const { return item_; }

 private:
  rt::Value item_;
};

// The items behind a list, in order. It says `Event::CHANGE` after each change of its structure and leaves the items
// themselves alone. Objects are found by identity, plain values by equality.
//
//   list->setDataProvider(rt::make<ListCollection>(tables));
class ListCollection : public rt::EventDispatcher {
  RT_CLASS(ListCollection, EventDispatcher)
 public:
  using Items = std::vector<rt::Value>;

  ListCollection() = default;
  explicit ListCollection(Items items) : items_(std::move(items)) {}
  template <std::ranges::input_range R>
  explicit ListCollection(const R& source) : items_(std::ranges::begin(source), std::ranges::end(source)) {}
  void dispose();

  // ---- Reading

  const Items& items() const { return items_; }
  int32_t length() const { return static_cast<int32_t>(items_.size()); }
  const rt::Value& getItemAt(int32_t index) const;    // null outside the items
  int32_t getItemIndex(const rt::Value& item) const;  // of the first occurrence, -1 for none
  bool hasItem(const rt::Value& item) const { return getItemIndex(item) != -1; }
  // The neighbours; the first and the last item are their own, and an absent item stands before the first.
  const rt::Value& getNextItem(const rt::Value& item) const;
  const rt::Value& getPrevItem(const rt::Value& item) const;

  // ---- Changing

  void addItem(const rt::Value& item) { addItemAt(item, length()); }
  void addItemAt(const rt::Value& item, int32_t index);
  void removeItemAt(int32_t index);
  void removeItem(const rt::Value& item);  // throws where it is absent
  void removeAll() { update({}); }
  void update(Items items);                             // one change in all
  ListCollection& concat(const ListCollection& other);  // one change an item

  // For items that changed in place: all of them, or one.
  void notifyChange() { dispatch(rt::Event::CHANGE); }
  void updateItem(const rt::Value& item) { dispatch<ListCollectionEvent>(ListCollectionEvent::ITEM_UPDATED, item); }

 private:
  Items items_;
};

}  // namespace ui
