#pragma once

#include "poker/mobile/table/gestures/maps/GestureMap.h"

namespace poker {

// The lesson on respects, which fly from the own seat: the player reads his name there.
class RespectGestureMap : public GestureMap {
  RT_CLASS(RespectGestureMap, GestureMap)
 public:
  RespectGestureMap();

 private:
  void assemble() override;
  void onAddToStage() override;
  void slide(double side, double middle) override;

  rt::Ref<ui::Group> map_;  // its middle lies below the own chair
  rt::Ref<ui::Image> gestureImage_;
  rt::Ref<ui::Group> namePlate_;  // over the seat's amounts
  rt::Ref<ui::Label> nameLabel_;
};

}  // namespace poker
