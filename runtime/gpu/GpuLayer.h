#pragma once

#include <functional>
#include <string_view>

#include "runtime/Event.h"
#include "runtime/gpu/GpuDevice.h"

// The GPU-drawn layer at the bottom of the window: it makes the GPU context, and makes it again when it is lost.
namespace rt {

// The feature levels that can be asked for, from the richest down.
enum class GpuLevel : uint8_t {
  StandardExtended,
  Standard,
  StandardConstrained,
  BaselineExtended,
  Baseline,
  BaselineConstrained,
};

enum class RenderMode : uint8_t { Automatic, Software };

class GpuErrorEvent : public Event {
  RT_CLASS(GpuErrorEvent, Event)
 public:
  static constexpr const char* ERROR = "error";

  explicit GpuErrorEvent(std::string_view type = ERROR, int code = 0, std::string text = {})
      : Event(type, false, true), code_(code), text_(std::move(text)) {}
  int errorCode() const { return code_; }
  const std::string& text() const { return text_; }
  std::string toString() const override;

 private:
  int code_;
  std::string text_;
};

class GpuLayer : public EventDispatcher {
  RT_CLASS(GpuLayer, EventDispatcher)
 public:
  static constexpr const char* CONTEXT_CREATED = "contextCreated";  // for the first context and each later one

  // Makes a device on the platform's context, or throws.
  using Maker = std::function<Ref<GpuDevice>(RenderMode, GpuLevel)>;
  explicit GpuLayer(Maker maker) : maker_(std::move(maker)) {}

  // A later turn dispatches `CONTEXT_CREATED`, or an error event when there is no such context.
  void requestContext(RenderMode mode, GpuLevel level);
  // The present context; null before the first one.
  const Ref<GpuDevice>& device() const { return device_; }

  bool visible() const { return visible_; }
  void setVisible(bool value);

  // Gives the context up as the system does when it takes the GPU away, and makes a new one in a later turn.
  void loseContext();

 private:
  void create();

  Maker maker_;
  Ref<GpuDevice> device_;
  RenderMode mode_ = RenderMode::Automatic;
  GpuLevel level_ = GpuLevel::StandardExtended;
  bool pending_ = false;
  bool visible_ = true;
};

}  // namespace rt
