#include "core/social/stat/DimensionStatController.h"

#include <algorithm>

#include "core/shared/SharedInstance.h"
#include "core/social/Social.h"
#include "core/social/stat/StatWrapper.h"
#include "core/utils/Platform.h"

namespace social {

namespace {

constexpr double LASTING = 20000;
constexpr double LARGEST = 2550;

int inTens(double pixels) { return static_cast<int>(std::min(pixels, LARGEST) / 10); }

}  // namespace

void DimensionStatController::setSize(double width, double height) {
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  timer_.set(LASTING, this, &DimensionStatController::report);
}

void DimensionStatController::report() {
  dispatch(RESIZE);
  auto store = rt::make<core::SharedInstance>("dimension", "/");
  rt::Map& reported = store->data();
  if (reported["width"].toInt() == rt::Value(width_).toInt() &&
      reported["height"].toInt() == rt::Value(height_).toInt()) {
    return;
  }
  bool isNewbie = core::Platform::extparams()["user"]["social_newbie"].toBool();
  Social().stat->event(
      rt::make<SocialStatEvent>("Dimension.browserGameArea", rt::map({{"uniq2", isNewbie ? "newbie" : "elder"},
                                                                      {"uniq3", inTens(width_)},
                                                                      {"uniq4", inTens(height_)},
                                                                      {"personalized", false}})));
  reported.set("width", width_);
  reported.set("height", height_);
  store->flush();
}

}  // namespace social
