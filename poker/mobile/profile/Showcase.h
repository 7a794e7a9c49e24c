#pragma once

#include "poker/mobile/controls/pictures/ImageLoader.h"

namespace poker {

// A thing on a plinth, in the light.
class Showcase : public ui::Group {
  RT_CLASS(Showcase, Group)
 public:
  void setUrl(const std::string& url) { thing_->setUrl(url); }

 private:
  void assemble() override;

  rt::Ref<ImageLoader> thing_;
};

}  // namespace poker
