#include "device/application/AirApplicationOrientation.h"

#include "device/application/Run.h"

namespace device {

namespace {

using rt::Orientation;
using rt::OrientationEvent;

constexpr std::pair<std::string_view, Orientation> FIXED[] = {
    {AirApplicationOrientation::ORIENTATION_DEFAULT, Orientation::Default},
    {AirApplicationOrientation::ORIENTATION_LEFT, Orientation::RotatedLeft},
    {AirApplicationOrientation::ORIENTATION_RIGHT, Orientation::RotatedRight},
    {AirApplicationOrientation::ORIENTATION_UPSIDEDOWN, Orientation::UpsideDown}};

class Controller : public rt::Object {
 public:
  void init(rt::Stage* on, std::string wanted) {
    destroy();
    stage = on;
    mode = wanted.empty() ? AirApplicationOrientation::ORIENTATION_DEFAULT : std::move(wanted);
    stage->setAutoOrients(true);
    if (mode == AirApplicationOrientation::ORIENTATION_HORIZONTAL) stage->setOrientation(Orientation::RotatedLeft);
    if (mode == AirApplicationOrientation::ORIENTATION_VERTICAL) stage->setOrientation(Orientation::Default);
    for (auto& [name, orientation] : FIXED) {
      if (name != mode) continue;
      stage->setAutoOrients(false);
      stage->setOrientation(orientation);
    }
    stage->listen(OrientationEvent::CHANGING, this, &Controller::onChanging);
  }

  void destroy() {
    if (stage) stage->unlisten(OrientationEvent::CHANGING, this, &Controller::onChanging);
    stage = nullptr;
  }

 private:
  void onChanging(OrientationEvent& event) {
    bool isUpright = event.after == Orientation::Default || event.after == Orientation::UpsideDown;
    if (mode == AirApplicationOrientation::ORIENTATION_HORIZONTAL && isUpright) event.preventDefault();
    if (mode == AirApplicationOrientation::ORIENTATION_VERTICAL && !isUpright) event.preventDefault();
  }

  rt::Weak<rt::Stage> stage;
  std::string mode;
};

}  // namespace

void AirApplicationOrientation::init(rt::Stage* stage, const std::string& mode) {
  ofRun<Controller>().init(stage, mode);
}
void AirApplicationOrientation::destroy() { ofRun<Controller>().destroy(); }

}  // namespace device
