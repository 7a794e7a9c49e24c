#pragma once

#include <vector>

#include "runtime/stage/Container.h"
#include "runtime/stage/Shape.h"

namespace poker {

class LoaderAssets;

// A page of the load screen whose content lies in a lit band near the bottom, with everything else in the shade.
class BandScreen : public rt::Container {
  RT_CLASS(BandScreen, rt::Container)
 public:
  ~BandScreen() override;

 protected:
  BandScreen(int width, int height, rt::Ref<LoaderAssets> assets);
  void assemble() override;

  int screenWidth() const { return screenWidth_; }
  const rt::Ref<LoaderAssets>& assets() const { return assets_; }
  double bandHeight() const;

  // The band with what belongs to it; its top is the content's.
  rt::Container& content() { return *content_; }
  // Centres the parts in the band.
  void addRow(const std::vector<rt::Ref<rt::DisplayObject>>& parts, double gap);
  // Lays the band there, and the shades around it.
  void placeBand(double top);
  double restingTop() const;

 private:
  int screenWidth_;
  int screenHeight_;
  rt::Ref<LoaderAssets> assets_;
  rt::Ref<rt::Shape> shades_ = rt::make<rt::Shape>();
  rt::Ref<rt::Container> content_ = rt::make<rt::Container>();
};

}  // namespace poker
