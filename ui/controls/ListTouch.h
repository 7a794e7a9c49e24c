#pragma once

#include "ui/controls/ListItemRenderer.h"

namespace ui {

// The present touch in a list, from its beginning to its end. The row under the finger hears of it, and so does a
// control in that row until the list scrolls. A tap means the item that the finger came down on, whatever news bring
// there meanwhile.
class ListTouch {
 public:
  explicit ListTouch(List& list) : list_(list) {}

  void begin();
  void move();
  void end(bool isClick);

  bool isInProgress() const;  // something follows the finger
  void keepForRow();          // as `List::keepTouch`
  void release();             // row and control lose it, without a click
  void forget() { row_ = nullptr, control_ = nullptr; }

 private:
  Node* nodeUnderFinger() const;  // the deepest one in the list
  bool isIn(const Node& node, const rt::Value& item) const;
  void releaseControl();

  List& list_;
  rt::Ref<ListItemRenderer> row_;  // if it takes touches
  rt::Ref<Node> control_;
  rt::Value item_;                 // that the player has seen there
  bool isKept_ = false;
};

}  // namespace ui
