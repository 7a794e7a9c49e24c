#pragma once

#include "poker/mobile/controls/popups/NotifyPopup.h"
#include "ui/text/Label.h"

namespace poker {

// A notice of a few words.
class NotifyTextPopup : public NotifyPopup {
  RT_CLASS(NotifyTextPopup, NotifyPopup)
 public:
  static constexpr int32_t LONG = 10000;  // milliseconds
  static constexpr int32_t SHORT = 3000;

  explicit NotifyTextPopup(std::string text = {}, int32_t lifeTime = LONG) : text_(std::move(text)) {
    lifeTime_ = lifeTime;
  }

 protected:
  void assemble() override;

 private:
  std::string text_;
};

}  // namespace poker
