#include "core/display/utils/DisplayObjectUtils.h"

#include "core/ui/KeyboardCode.h"
#include "runtime/Random.h"
#include "runtime/stage/Shape.h"
#include "runtime/stage/Stage.h"
#include "runtime/stage/TextField.h"
#include "tests/support/Support.h"

using namespace rt;
using core::Align;
using core::Direction;
using Utils = core::DisplayObjectUtils;

namespace {

Ref<Shape> box(double width, double height, double x = 0, double y = 0, double left = 0, double top = 0) {
  auto shape = make<Shape>();
  shape->rectangle({left, top, width, height}, 0xFF808080);
  shape->move(x, y);
  return shape;
}

std::vector<double> xs(const Utils::Objects& objects) {
  std::vector<double> all;
  for (const auto& object : objects) all.push_back(object->x());
  return all;
}

using Numbers = std::vector<double>;

}  // namespace

TEST(DisplayObjectUtilsTest, LaysOutRowsAndColumns) {
  struct Case {
    std::vector<double> widths;
    Rectangle area;
    int alignment;
    int gap;
    Numbers expected;
  };
  for (const Case& c :
       {Case{{30.2, 80.5}, {0, 0, 300, 60}, -1, 6, {91, 128}}, Case{{112}, {0, 0, 301, 60}, -1, 0, {95}},
        Case{{105}, {0, 0, 100, 60}, -1, 0, {-2}}, Case{{20.2}, {10.5, 0, 100, 0}, Align::RIGHT, 0, {89.5}},
        Case{{10}, {40, 0, 200, 50}, Align::LEFT, 0, {40}},
        Case{{10}, {40, 0, 200, 50}, Align::MIDDLE_CENTER, 0, {40}}}) {
    Utils::Objects children;
    for (double width : c.widths) children.push_back(box(width, 10, 7, 3));
    Utils::alignTo(children, c.area, Direction::HORIZONTAL, c.alignment, c.gap);
    EXPECT_EQ(xs(children), c.expected);
    EXPECT_EQ(children[0]->y(), 3);
  }
  const auto first = box(10, 10);
  const auto last = box(10, 20);
  Utils::alignTo({first, nullptr, last}, {0, 5, 0, 100}, "column", Align::BOTTOM, 2);
  EXPECT_EQ(first->y(), 73);
  EXPECT_EQ(last->y(), 85) << "an empty entry takes up no space";
}

TEST(DisplayObjectUtilsTest, FindsWhereABoxAligns) {
  struct Case {
    Rectangle box;
    Rectangle target;
    int alignment;
    Point expected;
  };
  for (Case c :
       {Case{{7, 8, 50, 10}, {0, 0, 101, 20}, Align::CENTER, {26, 8}},
        Case{{0, 0, 50, 10}, {10.5, 3.25, 90, 90}, Align::TOP_LEFT, {10.5, 3.25}},
        Case{{0, 0, 50, 10}, {10, 0, 90, 90}, Align::LEFT | Align::RIGHT, {10, 0}},
        Case{{7, 8, 50, 10}, {0, 0, 90, 90}, Align::NONE, {7, 8}}, Case{{7, 8, 50, 10}, {0, 0, 90, 90}, -1, {20, 40}},
        Case{{7, 8, 50, 10}, {0, 0, 90, 90}, Align::BOTTOM_RIGHT, {40, 80}}}) {
    EXPECT_EQ(Utils::getAlignPoint(c.box, c.target, c.alignment), c.expected);
  }
  EXPECT_THROW(Utils::getAlignPoint(nullptr, box(1, 1)), std::invalid_argument);
  EXPECT_THROW(Utils::getAlignPoint(box(1, 1), nullptr), std::invalid_argument);
}

TEST(DisplayObjectUtilsTest, AnchorsItemsAndGroups) {
  Rectangle item{0, 0, 30, 10};
  Utils::anchor(Align::MIDDLE_CENTER, 100.0, {{item}});
  EXPECT_EQ(item, (Rectangle{35, 45, 30, 10}));
  Rectangle area{0, 0, 100, 100};
  Rectangle first{10, 10, 20, 20};
  Rectangle thin{50, 10, 0, 5};
  Utils::anchor(Align::LEFT, area, {{first, nullptr, thin}, {nullptr, item}});
  EXPECT_EQ(first, (Rectangle{0, 10, 20, 20}));
  EXPECT_EQ(thin.x, 40);
  EXPECT_EQ(item.x, 35) << "a group without a first entry is skipped";
  const auto parent = make<Container>();
  parent->addChild(box(100, 100));
  parent->move(30, 0);
  const auto child = parent->addChild(box(20, 20));
  Utils::anchor(Align::RIGHT, parent, {{child}});
  EXPECT_EQ(child->x(), 80) << "the container's own position doesn't affect its children";
}

TEST(DisplayObjectUtilsTest, DistributesOneAfterAnother) {
  Utils::Objects two{box(10.2, 1, 12.7), box(5, 1)};
  Utils::distribute(two, Direction::HORIZONTAL, 2);
  EXPECT_EQ(xs(two), (Numbers{12.7, 25}));
  Utils::Objects three{box(10, 1), box(10, 1), box(10, 1)};
  Utils::distribute(three, "any", 2, 0, {5});
  EXPECT_EQ(xs(three), (Numbers{0, 15, 27}));

  const auto container = make<Container>();
  for (const auto& [x, width] : {std::pair(50, 5), std::pair(10, 6), std::pair(30, 7)}) {
    container->addChild(box(width, 1, x));
  }
  Utils::distributeChildren(*container, Direction::HORIZONTAL, 1);
  EXPECT_EQ(xs({container->children().begin(), container->children().end()}), (Numbers{15, 0, 7}));
  Utils::distributeChildren(*container, Direction::HORIZONTAL, 1, true);
  EXPECT_EQ(xs({container->children().begin(), container->children().end()}), (Numbers{0, 6, 13}));
}

TEST(DisplayObjectUtilsTest, FitsObjectsIntoRectangles) {
  const auto wide = box(200, 100);
  const Rectangle target{10, 20, 100, 100};
  Utils::alignWithRect(wide.get(), &target);
  EXPECT_EQ((Rectangle{wide->x(), wide->y(), wide->width(), wide->height()}), (Rectangle{10, 45, 100, 50}));
  const auto shifted = box(10, 10, 99, 99, -4, 6);
  Utils::alignWithRect(shifted.get());
  EXPECT_EQ(shifted->x(), 4);
  EXPECT_EQ(shifted->y(), -6);

  const auto flat = box(100, 10);
  EXPECT_EQ(Utils::displayObjectToRect(flat, {0, 0, 200, 50}), flat);
  EXPECT_EQ(flat->scaleX(), 5);
  const auto square = box(100, 100);
  const auto snapshot = Utils::displayObjectToRect(square, {0, 0, 200, 150}, true);
  EXPECT_EQ(square->scaleY(), 1.5);
  EXPECT_NE(snapshot, square);
  EXPECT_EQ(snapshot->width(), 150);
}

TEST(DisplayObjectUtilsTest, MeasuresOnlyCountedChildren) {
  const auto parent = make<Container>();
  const auto inner = parent->addChild(make<Container>());
  inner->addChild(box(10, 10));
  inner->addChild(box(90, 90))->setVisible(false);
  parent->addChild(box(5, 30));
  EXPECT_EQ(Utils::getBounds(*parent, parent.get(), "visible"), (Rectangle{0, 0, 10, 30}));
  EXPECT_EQ(Utils::getBounds(*parent, parent.get(),
                             [&](DisplayObject& child, const DisplayObject*) -> Utils::Counted {
                               if (&child == inner) return Rectangle{1, 2, 3, 4};
                               return false;
                             }),
            (Rectangle{1, 2, 3, 4}));
  EXPECT_EQ(Utils::getBounds(*make<Container>(), nullptr, "visible"), Rectangle{});

  const auto scaled = box(20, 10, 100, 50, -10, -5);
  scaled->setScaleX(2);
  scaled->setScaleY(2);
  EXPECT_EQ(Utils::getGlobalBounds(*scaled), (Rectangle{90, 45, 20, 10}));
}

TEST(DisplayObjectUtilsTest, TakesPictures) {
  const auto object = box(10.7, 4, 50, 50, -5, -5);
  const Rectangle place{3.7, 4, 9, 9};
  const auto picture = Utils::draw(object.get(), true, 0, &place);
  ASSERT_EQ(picture->width(), 10);
  EXPECT_EQ(picture->height(), 4);
  EXPECT_EQ(picture->at(0, 0), 0xFF808080u);
  auto* taken = dynamic_cast<core::DisplayBitmapData*>(picture.get());
  ASSERT_NE(taken, nullptr);
  taken->x = 70;
  EXPECT_EQ(taken->boundRect, (Rectangle{3, 4, 10, 4}));
  EXPECT_EQ(Utils::draw(make<Container>().get()), nullptr);
  EXPECT_EQ(make<core::DisplayBitmapData>(0, 0, 1, 1, false)->at(0, 0), 0xFFFFFFFFu);
}

TEST(DisplayObjectUtilsTest, FindsTheTargetsOfTouchesAndDrops) {
  const auto stage = make<Stage>(100, 100);
  const auto outer = stage->addChild(make<Container>());
  const auto inner = outer->addChild(make<Container>());
  const auto shape = inner->addChild(box(20, 20));
  const auto field = inner->addChild(make<TextField>());
  field->setWidth(20);
  field->setHeight(20);
  field->move(30, 0);

  EXPECT_EQ(Utils::getActiveInteractiveObject(shape), inner);
  outer->setMouseChildren(false);
  EXPECT_EQ(Utils::getActiveInteractiveObject(shape), outer);
  outer->setMouseChildren(true);
  EXPECT_EQ(Utils::getDropTarget(*outer, {35, 5}), field);
  field->setMouseEnabled(false);
  EXPECT_EQ(Utils::getDropTarget(*outer, {35, 5}), inner);
  EXPECT_EQ(Utils::getDropTarget(*outer, {90, 90}), outer);

  using Found = std::vector<DisplayObject*>;
  EXPECT_EQ(Utils::getObjectsUnderPoint(*outer, {5, 5}), Found{shape});
  EXPECT_EQ(Utils::getObjectsUnderPoint(*outer, {5, 5}, true, &Container::classOf()), Found{inner});
  EXPECT_EQ(Utils::getObjectsUnderPoint(*inner, {5, 5}, false, &Stage::classOf()), Found{});
  Utils::setMouseEnabled(outer, false);
  EXPECT_FALSE(inner->mouseEnabled() || inner->mouseChildren());
  EXPECT_TRUE(outer->mouseEnabled());
  EXPECT_THROW(Utils::getObjectsUnderPoint(*make<Container>(), {0, 0}), std::invalid_argument);
}

TEST(DisplayObjectUtilsTest, WalksTheTreeByNames) {
  const auto root = make<Container>();
  const auto a = root->addChild(make<Container>());
  a->setName("a");
  const auto b = a->addChild(box(1, 1, 10, 10));
  b->setName("b");
  EXPECT_EQ(Utils::getPath(*b, root.get()), "a.b");
  EXPECT_EQ(Utils::getPath(*b), "a.b");
  EXPECT_EQ(Utils::getChildByName(root.get(), "a.b"), b);
  EXPECT_EQ(Utils::getChildByName(root.get(), "a.b.c"), nullptr);
  EXPECT_THROW(Utils::getPath(*root, a), std::invalid_argument);

  std::string order;
  root->addChild(box(1, 1))->setName("c");
  Utils::forEachRecursive(root.get(), [&](DisplayObject& child) { order += child.name(); });
  EXPECT_EQ(order, "cab");
  order.clear();
  Utils::forEachRecursive(root.get(), [&](DisplayObject& child) { order += child.name(); }, {a});
  EXPECT_EQ(order, "c");

  a->move(100, 0);
  const auto home = root->addChild(make<Container>());
  home->move(40, 20);
  Utils::swapTo(b, *home);
  EXPECT_EQ(b->x(), 70);
  EXPECT_EQ(b->y(), -10);
}

TEST(DisplayObjectUtilsTest, DrivesClips) {
  const auto library = ClipLibrary::parse(R"({"two": {"frames": 2, "labels": {"end": 2}}, "one": {"frames": 1}})");
  const auto root = make<Container>();
  const auto still = root->addChild(make<Clip>(library->find("one")));
  EXPECT_FALSE(Utils::isAnimated(root.get()));
  const auto clip = still->addChild(make<Clip>(library->find("two")));
  EXPECT_TRUE(Utils::isAnimated(root.get()));

  clip->gotoAndStop(2);
  clip->play();
  Utils::stop(root.get());
  EXPECT_EQ(clip->currentFrame(), 2);
  EXPECT_FALSE(clip->playing());
  EXPECT_TRUE(still->playing()) << "a clip of one frame is left alone";
  Utils::play(root.get());
  EXPECT_TRUE(clip->playing());
  for (uint32_t seed = 0; seed < 20; ++seed) {
    seedRandom(seed);
    clip->gotoAndStop(2);
    clip->play();
    Utils::stop(root.get(), 0);
    EXPECT_EQ(clip->currentFrame(), 1) << "never the last frame";
  }

  EXPECT_TRUE(Utils::hasFrame(*clip, "end"));
  EXPECT_FALSE(Utils::hasFrame(*clip, "En"));
  EXPECT_FALSE(Utils::hasFrame(*clip, 0));
  EXPECT_THROW(Utils::hasFrame(*clip, -1), std::invalid_argument);
  std::string runs;
  Utils::addFrameScript(*clip,
                        {{1, [&] { runs += "1"; }}, {"end", [&] { runs += "2"; }}, {"none", [&] { runs += "!"; }}});
  clip->play();
  clip->advance();
  clip->advance();
  EXPECT_EQ(runs, "21");
}

TEST(KeyboardCodeTest, NamesCodesByTheirKeys) {
  using core::KeyboardCode;
  EXPECT_EQ(KeyboardCode::Z, uint32_t{'Z'});
  EXPECT_EQ(KeyboardCode::NUMBER_9, uint32_t{'9'});
  EXPECT_EQ(KeyboardCode::NUMPAD_9, 105u);
  EXPECT_EQ(KeyboardCode::F15, 126u);
  EXPECT_EQ(KeyboardCode::ENTER, Key::ENTER);
  EXPECT_EQ(KeyboardCode::TILDE, KeyboardCode::BACKQUOTE);
}
