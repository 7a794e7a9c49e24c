#pragma once

#include <functional>
#include <limits>
#include <string_view>
#include <variant>
#include <vector>

#include "core/display/DisplayBitmapData.h"
#include "core/geom/Align.h"
#include "core/geom/Direction.h"
#include "runtime/stage/Clip.h"

namespace core {

// Something with a place and a size: a display object or a rectangle. Borrowed for the length of a call.
class Placed {
 public:
  Placed(std::nullptr_t) {}
  Placed(rt::DisplayObject* object) : object_(object) {}
  template <class T>
  Placed(const rt::Ref<T>& object) : object_(object.get()) {}
  Placed(rt::Rectangle& rectangle) : rectangle_(&rectangle) {}

  bool isEmpty() const { return !object_ && !rectangle_; }
  rt::DisplayObject* object() const { return object_; }
  rt::Rectangle area() const;
  void setX(double x) const;
  void setY(double y) const;

 private:
  rt::DisplayObject* object_ = nullptr;
  rt::Rectangle* rectangle_ = nullptr;
};

// Tools for the display list: measuring, aligning, finding and walking.
//
// Empty entries of lists are passed over. Where an alignment is asked for, -1 means the middle. Rounding takes halves
// up.
struct DisplayObjectUtils {
  DisplayObjectUtils() = delete;

  using Objects = std::vector<rt::Ref<rt::DisplayObject>>;

  // ---- Aligning

  // Lays the objects out in the rectangle as a row, or as a column for any other direction. Only x or y changes.
  static void alignTo(const Objects& children, const rt::Rectangle& rectangle,
                      std::string_view direction = Direction::HORIZONTAL, int alignment = -1, int gap = 0);
  // Throws std::invalid_argument without a target.
  static void alignToRect(const std::vector<Placed>& objects, Placed target, int alignment = -1);
  // The place of the top left corner.
  static rt::Point getAlignPoint(Placed object, Placed target, int alignment = -1);
  // Each group keeps its shape. The area of a container lies at (0, 0) for what it contains.
  static void anchor(int alignment, Placed area, const std::vector<std::vector<Placed>>& groups);
  static void anchor(int alignment, double square, const std::vector<std::vector<Placed>>& groups);
  // Centres the object in the rectangle by what it draws and, when asked to, scales it to fit. Without a rectangle its
  // drawing moves to the parent's origin.
  static void alignWithRect(rt::DisplayObject* object, const rt::Rectangle* rectangle = nullptr, bool scale = true,
                            bool keepAspect = true);
  // Scales the object toward the rectangle's size. With a snapshot, the result is a picture of it at that scale.
  static rt::Ref<rt::DisplayObject> displayObjectToRect(const rt::Ref<rt::DisplayObject>& object,
                                                        const rt::Rectangle& rectangle, bool snapshot = false);

  // Places the objects one after another from the start on, or from where the first one stands. Each further gap
  // replaces the common one once. A column only for "vertical".
  static void distribute(const Objects& children, std::string_view direction = Direction::HORIZONTAL, int gap = 0,
                         double start = std::numeric_limits<double>::quiet_NaN(), const std::vector<double>& gaps = {});
  // Packs the children in the order of their places or of their indices; a row only for "horizontal".
  static void distributeChildren(const rt::Container& container, std::string_view direction = Direction::HORIZONTAL,
                                 double gap = 0, bool byIndex = false);

  static double round(double value);
  static rt::DisplayObject* roundCoords(rt::DisplayObject* object, double (*function)(double) = round);

  // ---- Measuring

  // What a filter says of a child: that it counts, that it doesn't, or which area it takes.
  using Counted = std::variant<bool, rt::Rectangle>;
  using Filter = std::function<Counted(rt::DisplayObject& child, const rt::DisplayObject* space)>;

  static rt::Rectangle getBounds(rt::DisplayObject& object, const rt::DisplayObject* space, const Filter& filter = {});
  // Leaves out, at every depth, what has a property of that name whose value is false.
  static rt::Rectangle getBounds(rt::DisplayObject& object, const rt::DisplayObject* space, std::string_view property);
  // The object's own bounds moved to where its origin lies on the stage; no scale counts.
  static rt::Rectangle getGlobalBounds(const rt::DisplayObject& object);

  // ---- Pictures

  // What the object shows, or null where that is less than a pixel. With a place the picture is a `DisplayBitmapData`.
  static rt::Ref<rt::Bitmap> draw(const rt::DisplayObject* object, bool transparent = true, uint32_t fillColor = 0,
                                  const rt::Rectangle* placement = nullptr);
  static void displayObjectForcedUpdate(const rt::DisplayObject& object);

  // ---- Who is hit

  // Who takes touches on the object's behalf, or null.
  static rt::InteractiveObject* getActiveInteractiveObject(rt::DisplayObject* object);
  // Replaces each object by its active one and returns a copy.
  static std::vector<rt::DisplayObject*> filterMouseDisregardObjects(std::vector<rt::DisplayObject*>& objects);
  // What something lands on that is dropped at a point of the stage. Given candidates take the place of what lies under
  // the point, and are used up; null ones stand for objects that take no touches.
  static rt::DisplayObject* getDropTarget(rt::Container& container, const rt::Point& point,
                                          std::vector<rt::DisplayObject*>* candidates = nullptr);
  // Bottom-most first. With the filter, only what takes touches inside the container. With a class, each object's
  // nearest ancestor of that class inside the container. Throws std::invalid_argument off the stage.
  static std::vector<rt::DisplayObject*> getObjectsUnderPoint(const rt::Container& container, const rt::Point& point,
                                                              bool interactiveFilter = false,
                                                              const rt::Class* type = nullptr);

  static void setMouseEnabled(const rt::Container* container, bool enabled, const Objects& exceptions = {});
  static void setMouseEnabled(const Objects& objects, bool enabled, const Objects& exceptions = {});
  static void setMouseEnabledSingle(rt::DisplayObject* object, bool enabled);

  // ---- The tree

  // The object itself or its nearest ancestor of the class, or null.
  static rt::DisplayObject* findObject(rt::DisplayObject* object, const rt::Class& type);
  // Names joined by points lead down the tree.
  static rt::DisplayObject* getChildByName(const rt::Container* container, std::string_view name);
  // Throws std::invalid_argument for a root that doesn't contain the object.
  static std::string getPath(const rt::DisplayObject& object, const rt::Container* root = nullptr);
  // Puts the object into another parent and keeps its origin where that of the reference, or its own, was on the stage.
  static rt::DisplayObject* swapTo(const rt::Ref<rt::DisplayObject>& object, rt::Container& newParent, int index = -1,
                                   const rt::DisplayObject* reference = nullptr);

  // From the last child to the first.
  using Visit = std::function<void(rt::DisplayObject&)>;
  static void forEach(const rt::Container* container, const Visit& visit, const Objects& exceptions = {});
  static void forEachRecursive(const rt::Container* container, const Visit& visit, const Objects& exceptions = {});

  // ---- Timeline clips

  static bool isAnimated(const rt::DisplayObject* object);
  // Stops every clip of more than one frame: on a random frame for 0, on the first above, where it is below.
  static void stop(rt::DisplayObject* object, int mode = -1);
  static void play(rt::DisplayObject* object);

  static bool hasFrame(const rt::Clip& clip, std::string_view label);
  static bool hasFrame(const rt::Clip& clip, int frame);  // throws std::invalid_argument below 0
  struct FrameScript {
    std::variant<int, std::string_view> frame;  // labels that the clip lacks are left out
    std::function<void()> run;
  };
  static void addFrameScript(rt::Clip& clip, const std::vector<FrameScript>& scripts);
};

}  // namespace core
