#pragma once

#include <string>

#include "poker/mobile/shell/loading/LoaderButton.h"
#include "runtime/stage/Shape.h"
#include "runtime/stage/TextField.h"

namespace poker {

// Logs in as a guest. Takes the same space as the messenger's button above it, but has no background.
class LumzoConnectButtonGuest : public LoaderButton {
  RT_CLASS(LumzoConnectButtonGuest, LoaderButton)
 public:
  explicit LumzoConnectButtonGuest(double density) : density_(density) {}

  const std::string& text() const;
  void setText(const std::string& value);

 private:
  void assemble() override;
  void layout();

  double density_;
  double roomWidth_ = 0;
  double roomHeight_ = 0;
  rt::Ref<rt::TextField> label_;
  rt::Ref<rt::Shape> touchArea_;
};

}  // namespace poker
