#pragma once

#include "runtime/Bitmap.h"
#include "runtime/stage/Container.h"

namespace rt {
class Image;
}

namespace poker {

class LoaderAssets;

// The bar of the load screen. It is told how much is done and moves there evenly; then it runs on ahead, ever slower,
// so that something moves while a long step is under way. It never moves back.
class LoadProgressBar : public rt::Container {
  RT_CLASS(LoadProgressBar, rt::Container)
 public:
  LoadProgressBar(int width, rt::Ref<LoaderAssets> assets);
  ~LoadProgressBar() override;

  double progress() const { return progress_; }  // 0 to 1
  void setProgress(double value);
  void catchUp();  // shows at once what is done
  void clear();    // empties the bar, until it is told something new

  double visualProgress() const { return visualProgress_; }  // how far the drawn one is

 private:
  void assemble() override;
  void drawTrack();
  void paintFill();
  void listenToFrames(bool wanted);
  void onFrame();
  void draw();

  int barWidth_;
  rt::Ref<LoaderAssets> assets_;
  rt::Ref<rt::Bitmap> fullFill_;  // as it looks at the end
  rt::Ref<rt::Image> fill_;
  double progress_ = 0;
  double visualProgress_ = 0;
  bool isMoving_ = false;
};

}  // namespace poker
