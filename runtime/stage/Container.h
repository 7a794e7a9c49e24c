#pragma once

#include <span>

#include "runtime/stage/DisplayObject.h"

namespace rt {

// An object with children, drawn in their order: the first one lies at the bottom.
class Container : public InteractiveObject {
  RT_CLASS(Container, InteractiveObject)
 public:
  ~Container() override;

  // Whether the children take touches themselves; else the container takes them all.
  bool mouseChildren() const { return mouseChildren_; }
  void setMouseChildren(bool value) { mouseChildren_ = value; }

  int numChildren() const { return static_cast<int>(children_.size()); }
  std::span<const Ref<DisplayObject>> children() const { return children_; }
  DisplayObject* childAt(int index) const;
  DisplayObject* childByName(std::string_view name) const;  // the first of that name, or null
  int childIndex(const DisplayObject& child) const;         // -1 for what is no child
  bool contains(const DisplayObject* object) const;         // itself included

  // A child leaves its former parent first. Throws when the container lies inside the child.
  template <class T>
  T* addChild(const Ref<T>& child) {
    insert(child, numChildren());
    return child.get();
  }
  void addChildAt(const Ref<DisplayObject>& child, int index) { insert(child, index); }
  void setChildIndex(DisplayObject& child, int index);
  void removeChild(DisplayObject& child);  // no matter whose child it is
  void removeChildren();

 private:
  friend class DisplayObject;
  friend class Stage;

  void insert(Ref<DisplayObject> child, int index);  // a copy, since the caller's may lie in a list that changes here
  Rectangle boundsThrough(const Matrix& matrix) const override;
  void drawAll(Painter& painter) const override;

  std::vector<Ref<DisplayObject>> children_;
  bool mouseChildren_ = true;
  bool childChanged_ = true;
};

}  // namespace rt
