#pragma once

#include <array>
#include <vector>

#include "ui/scene/Node.h"

namespace ui {

class Group;

// Settles sizes and places in each frame before anything is drawn: nodes measure from the deepest level up, then place
// their children from the top down. Between frames it only collects the nodes that need it.
//
// One go does this twice at most. What is still open then goes on in the next frame; a tree that doesn't settle within
// ten frames is reported and left alone until something else changes.
class LayoutManager : public rt::Object {
  RT_CLASS(LayoutManager, Object)
 public:
  // The node must be measured and placed. Ignored off the stage.
  void invalidate(Node* node);
  // During a validation: the node must be measured, or placed, in this pass as well. Null is ignored.
  void invalidateUp(Node* node);
  void invalidateDown(Node* node);
  // Nodes that change in or out of the layout while a frame is made aren't drawn in it.
  void wasChangedIncludeInLayout(Node* node);

  // Measures and places what lies below a group at once, in the size that the group has: for lists, whose rows are as
  // large as their content.
  void settle(Group& group);

  void remove(Node* node);
  void clear();

  bool needValidate() const { return needValidate_ || unsettledFrames_ > 0; }
  void validate();

 private:
  // One list for each level. A node knows the level at which it waits; entries at other levels are out of date.
  struct Queue {
    int16_t Node::*level;
    std::vector<std::vector<rt::Ref<Node>>> levels;

    void add(Node* node);
    bool has(const Node& node, size_t atLevel) const { return node.*level == static_cast<int16_t>(atLevel); }
    bool isEmpty() const;
    void clear();
  };

  void runCycle();
  static bool measureBelow(const Group& group);
  static void placeBelow(const Group& group);
  void countUnsettled();

  Queue pending_{&Node::pendingLevel_, {}};
  Queue up_{&Node::upLevel_, {}};
  Queue down_{&Node::downLevel_, {}};
  std::vector<rt::Ref<Node>> includeChanged_;
  bool needValidate_ = false;
  int unsettledFrames_ = 0;  // in a row, without anything new
};

}  // namespace ui
