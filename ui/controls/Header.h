#pragma once

#include "ui/scene/Group.h"
#include "ui/text/Label.h"

namespace ui {

// The bar on top of a panel or screen: a title in the middle, and room for buttons on its left, beside it and on its
// right. The middle doesn't move for what stands at the sides. Whoever makes a header gives it a height and paddings.
class Header : public Group {
  RT_CLASS(Header, Group)
 public:
  Label* titleLabel() const { return titleLabel_.get(); }
  void setTitle(std::string_view title) { titleLabel_->setText(title); }
  void setTitleTextFormat(const rt::Ref<ZeltoTextFormat>& format) { titleLabel_->setTextFormat(format); }

  // What is there already stays.
  void addLeftItem(const rt::Ref<Node>& node) { leftGroup_->addChild(node); }
  void addCenterItem(const rt::Ref<Node>& node) { centerGroup_->addChild(node); }
  void addRightItem(const rt::Ref<Node>& node) { rightGroup_->addChild(node); }

  Group* rightGroup() const { return rightGroup_.get(); }
  void setRightVerticalAlign(Align align) { rightGroup_->setVerticalAlign(align); }

 protected:
  void assemble() override;

 private:
  rt::Ref<Group> leftGroup_;
  rt::Ref<Group> centerGroup_;
  rt::Ref<Group> rightGroup_;
  rt::Ref<Label> titleLabel_;
};

}  // namespace ui
