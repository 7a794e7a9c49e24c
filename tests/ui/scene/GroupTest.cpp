#include "ui/scene/Group.h"

#include "tests/ui/Ui.h"
#include "ui/scene/Image.h"

using namespace ui;

namespace {
class GroupTest : public UiTest {};
}  // namespace

TEST_F(GroupTest, WritesATreeAndDrawsIt) {
  auto group = rt::make<Group>();
  rt::Ref<Image> icon;
  group->add({
      Group::ui(icon, {.left = 10, .top = 20}).set(&Image::setScaleX, 2),
      Group::ui<Group>({.right = 5, .wide = 50}).add({Group::ui<Image>({.centerX = 0}).image(texture(30, 10))}),
  });
  icon->setTexture(texture(20, 20));
  root->scene()->addChild(group);
  frame();
  EXPECT_EQ(icon->width(), 40);
  EXPECT_EQ(icon->xGlobal(), 10);
  EXPECT_EQ(device->counts().draws.size(), 1u);
}
