#pragma once

#include "poker/mobile/controls/popups/NotifyPopup.h"
#include "ui/text/Label.h"

namespace poker {

// A notice of a few words.
class NotifyTextPopup : public NotifyPopup {
  RT_CLASS(NotifyTextPopup, NotifyPopup)
 public:
  explicit NotifyTextPopup(std::string text = {}) : text_(std::move(text)) {}

 protected:
  void assemble() override;

 private:
  std::string text_;
};

}  // namespace poker
