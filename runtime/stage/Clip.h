#pragma once

#include <functional>
#include <map>

#include "runtime/stage/Container.h"

// Timeline clips: named children that move, fade and change their size from frame to frame. Whoever owns a clip
// advances it; it never moves by itself.
//
// A library is a JSON text of clips by name. Frames count from 1. A child's key holds from its frame to the next key:
// [frame, x, y, alpha, scaleX, scaleY], where alpha and the scales may be left out and are 1 then, or [frame] from
// where on the child is gone.
//
//   {"winHand": {
//     "frames": 20,
//     "labels": {"loop": 5},
//     "children": {"hand": {"width": 40, "height": 20, "keys": [[1, 0, 0], [2, 3, 1, 0.5], [20]]}}}}
//
// A child that says "tween": true moves evenly from key to key instead of jumping.
namespace rt {

// What all clips of one name share.
class ClipType : public Object {
 public:
  struct Key {
    int frame = 1;
    bool present = true;
    double x = 0;
    double y = 0;
    double alpha = 1;
    double scaleX = 1;
    double scaleY = 1;
  };
  struct Child {
    std::string name;
    double width;  // unscaled
    double height;
    bool tween;
    std::vector<Key> keys;

    Key at(int frame) const;
  };
  struct Label {
    std::string name;
    int frame;
  };

  std::string name;
  int frames = 1;
  std::vector<Label> labels;
  std::vector<Child> children;

  const Child* child(std::string_view wanted) const;  // null when there is none
};

class ClipLibrary : public Object {
 public:
  // Throws std::runtime_error, whose text says what is wrong with the library.
  static Ref<ClipLibrary> parse(std::string_view json);
  Ref<ClipType> find(std::string_view name) const;

 private:
  std::map<std::string, Ref<ClipType>, std::less<>> types_;
};

class Clip : public Container {
  RT_CLASS(Clip, Container)
 public:
  explicit Clip(Ref<ClipType> type = nullptr) : type_(std::move(type)) {}

  int totalFrames() const { return type_ ? type_->frames : 1; }
  int currentFrame() const { return currentFrame_; }
  const std::string* currentFrameLabel() const;  // null when the frame has none
  std::span<const ClipType::Label> labels() const;

  bool playing() const { return playing_; }
  void play() { playing_ = true; }
  void stop() { playing_ = false; }
  void gotoAndStop(int frame);               // the nearest one that exists
  bool gotoAndStop(std::string_view label);  // false when there is no such label
  void nextFrame() { gotoAndStop(currentFrame_ + 1); }
  // One step of a playing clip, back to the first frame after the last.
  void advance();

  // Runs whenever the clip comes to the frame; an empty function takes it back.
  void setFrameScript(int frame, std::function<void()> script);

 private:
  void assemble() override { show(1); }
  void show(int frame);

  Ref<ClipType> type_;
  std::map<int, std::function<void()>> scripts_;
  int currentFrame_ = 0;
  bool playing_ = true;
};

}  // namespace rt
