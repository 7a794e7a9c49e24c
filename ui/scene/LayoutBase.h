#pragma once

#include "runtime/Class.h"
#include "ui/scene/LayoutAlign.h"

namespace ui {

class Group;
class Node;

// Measures and places the children of one group. This one does neither.
//
// A layout sees the group's own children that are included in the layout; the others keep their places.
class LayoutBase : public rt::Object {
  RT_CLASS(LayoutBase, Object)
 public:
  // The group does so when it gets the layout. Borrowed: the group owns its layout.
  virtual void init(Group* group) { group_ = group; }

  // Sets the group's size from its content, and queues the parent when it changed.
  virtual void layoutUp() {}
  // Places the background skin and the children.
  virtual void layoutDown() {}
  // Places one child by its new anchors alone; false where the whole group must be laid out.
  virtual bool moveChild(Node& /*child*/) { return false; }

  Group* group() const { return group_; }

 protected:
  // The parts that layouts have in common.
  void layoutBackground();
  // The size of the background skin, which counts as content; zeros without one.
  struct Size {
    int32_t width = 0;
    int32_t height = 0;
  };
  Size measureBackground();
  // Sets the measured size where the group has none of its own.
  void finishUp(int32_t contentWidth, int32_t contentHeight);
  // A row or column whose size is the parent's affair is placed before it measures itself.
  void settleParent();
  // Where something starts that leaves that much room.
  static int32_t alignedStart(Align align, int32_t room) {
    return align == Align::Left ? 0 : align == Align::Center ? room / 2 : room;
  }

  Group* group_ = nullptr;
};

}  // namespace ui
