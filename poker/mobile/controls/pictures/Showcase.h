#pragma once

#include "poker/mobile/controls/pictures/ImageLoader.h"

namespace poker {

// A thing on a plinth, in the light.
class Showcase : public ui::Group {
  RT_CLASS(Showcase, Group)
 public:
  explicit Showcase(double scale = 1) : scale_(scale) {}
  void setUrl(const std::string& url) { thing_->setUrl(url); }

  // Behind what somebody gets: soft light or rays, as large as for a cup where the place has no size.
  static ui::Ui<ui::Image> light(const ui::Box& place, double alpha);
  static ui::Ui<ui::Image> rays(const ui::Box& place, double alpha = 0.8);
  // Rays over a popup's whole width, cut below the header and at that height. More may stand before them.
  static ui::Ui<ui::Group> stage(int32_t height, const ui::Box& place);

 private:
  void assemble() override;

  const double scale_;
  rt::Ref<ImageLoader> thing_;
};

}  // namespace poker
