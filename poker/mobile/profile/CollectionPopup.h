#pragma once

#include "poker/mobile/controls/pictures/Showcase.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Profile.h"

namespace poker {

// A collection item, and how many of it a player has. Opened from a notification or the feed, it has a button that
// leads to the collection.
class CollectionPopup : public MobilePopup {
  RT_CLASS(CollectionPopup, MobilePopup)
 public:
  void init(const ShowCollectionElement& request);
  bool closeOnTouch() const override { return !request_.hasWay; }

 private:
  void assemble() override;
  void openCollection();

  ShowCollectionElement request_;
  rt::Ref<Showcase> showcase_;
  rt::Ref<ui::Label> quantity_;
  rt::Ref<ui::Group> footer_;
};

}  // namespace poker
