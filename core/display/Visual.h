#pragma once

#include <string>
#include <vector>

#include "core/display/IDestroyable.h"
#include "core/event/AnyEvent.h"
#include "runtime/stage/Container.h"
#include "runtime/stage/TextField.h"
#include "runtime/stage/TouchEvent.h"

namespace core {

// The base of views on the 2D display list. It can drop the listeners to its events by their types, answers who asks
// for help about it or its parts, and can be dragged by a handle. Its static functions serve any object.
class Visual : public rt::Container, public IDestroyable {
  RT_CLASS(Visual, rt::Container)
 public:
  // "width" and "height" are the size that it was designed for, which is no number where they are missing.
  explicit Visual(const rt::Value& options = {});
  void destroy() override;  // its parent and children stay

  const double myWidth;
  const double myHeight;
  bool destroyed = false;

  // ---- Children

  using Objects = std::vector<rt::DisplayObject*>;
  static void removeAllChildren(rt::Container& container) { container.removeChildren(); }
  void removeAllChildren() { removeChildren(); }
  // In their order; `deep` looks at all that lies below, too.
  static Objects getChildrenByName(std::string_view name, const rt::Container& container, bool deep = false);
  Objects getChildrenByName(std::string_view name, bool deep = false) const {
    return getChildrenByName(name, *this, deep);
  }
  // From the last one to the first, so that each may be removed.
  void forEachChild(const std::function<void(rt::DisplayObject&)>& visit, const rt::Container* container = nullptr);
  void inspectChildren(const rt::Container* container = nullptr) const;  // writes them into the log

  static void mouseActivate(rt::DisplayObject& object);  // with its children
  static void mouseDeactivate(rt::DisplayObject& object);
  void mouseActivate() { mouseActivate(*this); }
  void mouseDeactivate() { mouseDeactivate(*this); }

  // ---- Places and texts

  // Where a point of the object lies in an ancestor. Neither scales nor turns count.
  static rt::Point parentPoint(const rt::DisplayObject* ancestor, const rt::DisplayObject& object,
                               rt::Point point = {});
  static void roundCoords(rt::DisplayObject& object);  // to whole pixels of the stage
  static void stopAllAnimationAndSounds(const rt::Container& container);

  // See `TextUtil::fix`. An empty text leaves the present one.
  static void fixTF(rt::TextField* field, bool autoSize = false, std::string_view text = {}, bool html = false);
  static void fixBold(rt::TextField& field);

  // ---- Help: an `AnyEvent` "helpBubble" at the target brings the text back

  static constexpr const char* HELP_BUBBLE = "helpBubble";
  void registerHelp(const std::string& text) { registerHelp(text, this); }
  void registerHelp(const std::string& text, rt::DisplayObject* target);  // throws without a target

  // ---- Dragging

  rt::InteractiveObject* dragObject() const { return dragObject_.get(); }  // the handle
  void setDragObject(const rt::Ref<rt::InteractiveObject>& handle);

  // ---- Events

  // What the listeners left as the answer.
  template <class E = AnyEvent>
  rt::Value event(std::string_view type, const rt::Value& data = {}, bool bubbles = false, bool cancelable = false) {
    auto request = rt::make<E>(type, bubbles, cancelable);
    request->data = data;
    dispatchEvent(*request);
    return request->retval;
  }
  template <class E = AnyEvent>
  rt::Value bubbleEvent(std::string_view type, const rt::Value& data = {}) {
    return event<E>(type, data, true);
  }

  void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false, int priority = 0,
                        bool weak = false) override;
  void removeEventListener(std::string_view type, const rt::Listener& listener, bool capture = false) override;
  // Weak ones stay.
  void removeEventListenersByPattern(const std::string& pattern);  // a regular expression for types
  void removeAllEventListeners();

  std::string toString() const override { return std::string(classInfo().name()); }

 private:
  struct Registration {
    std::string type;
    rt::Listener listener;
    bool capture;
    bool operator==(const Registration&) const = default;
  };

  void onHelpBubbleRequest(AnyEvent& event);
  void onDragBegin(rt::TouchEvent& event);
  void onDrag(rt::TouchEvent& event);
  void onDragEnd(rt::TouchEvent& event);
  void stopDrag();

  std::vector<Registration> listeners_;
  std::vector<std::pair<rt::Weak<rt::DisplayObject>, std::string>> helpTexts_;
  rt::Ref<rt::InteractiveObject> dragObject_;
  rt::Weak<rt::Stage> draggedOn_;  // while a finger drags
  int finger_ = 0;
  rt::Point grip_;  // of the finger, from the view's place
};

}  // namespace core
