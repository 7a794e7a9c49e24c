#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/stage/Clip.h"
#include "ui/scene/DisplayObject.h"

namespace ui {

class IScale;

class AnimationEvent : public rt::Event {
  RT_CLASS(AnimationEvent, Event)
 public:
  static constexpr const char* LOOP = "animationEvent.loop";
  static constexpr const char* FINISH = "animationEvent.finish";
  static constexpr const char* FRAME_LABEL = "animationEvent.frameLabel";

  explicit AnimationEvent(std::string_view type = {}, std::string_view label = {}) : Event(type), frameLabel(label) {}
  std::string toString() const override;

  const std::string frameLabel;  // of the frame just reached
};

// Moves nodes as the parts of a timeline clip move: in each step the position, alpha, scale or size of its named parts
// goes to the nodes of the same names. A node whose part is missing from a frame is hidden.
//
// It advances only when its owner calls `render`, once a frame.
class Animation : public rt::EventDispatcher {
  RT_CLASS(Animation, EventDispatcher)
 public:
  // The node of this name gets the size of the clip's part "sizeRect".
  static constexpr const char* MAIN_CONTAINER_KEYWORD = "_$mainContainer";
  static constexpr const char* SIZE_KEYWORD = "sizeRect";

  // The tree owns the nodes; the animation only watches them.
  struct Watched : rt::Weak<DisplayObject> {
    Watched(DisplayObject* node) : Weak(node) {}
    template <class T>
    Watched(const rt::Ref<T>& node) : Weak(node.get()) {}
  };
  // A node and what it doesn't share with the others.
  struct Target {
    std::string name;
    Watched target;
    std::optional<bool> usePosition = {};
    std::optional<bool> useAlpha = {};
    std::optional<bool> useScale = {};
    std::optional<bool> useSize = {};
  };

  Animation(const rt::Ref<rt::ClipType>& scheme, std::vector<Target> targets, bool loop = false);

  // Set them before the start.
  bool usePosition = true;
  bool useAlpha = true;
  bool useScale = true;
  bool useSize = false;  // of three-slice and nine-slice images
  double sourceDpi = 1;  // the density for which the clip was drawn

  void start();  // from where it stands
  void stop() { isPlaying_ = false; }
  void gotoFrame(int frame);  // from 1 on
  void gotoFrame(std::string_view label);
  void destroy();

  void render();
  void processFrame();  // gives the nodes what the present frame says

 private:
  // Asked once, not in each frame.
  struct Part : Target {
    const rt::ClipType::Child* track;  // null when the clip has none
    const rt::ClipType::Child* size;   // null but for the main container
    IScale* scaled;                    // the node, where it can be scaled
  };
  void apply(const rt::ClipType::Key& now, const Part& part, DisplayObject& node) const;

  rt::Ref<rt::ClipType> scheme_;
  std::vector<Part> parts_;
  int frame_ = 0;  // none before the start
  bool loop_;
  bool isPlaying_ = false;
};

}  // namespace ui
