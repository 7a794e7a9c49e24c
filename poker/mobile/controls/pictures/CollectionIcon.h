#pragma once

#include "core/utils/Bag.h"
#include "poker/data/collection/CollectionData.h"
#include "poker/mobile/controls/pictures/ImageLoader.h"
#include "ui/controls/LiteList.h"
#include "ui/text/Label.h"

namespace poker {

// The picture of a piece of a collection.
class CollectionImage : public ImageLoader {
  RT_CLASS(CollectionImage, ImageLoader)
 public:
  void setProto(const CollectionElementPrototypeData& element);
};

// A piece of a collection in its cell, with the number that a user holds. A missing one is covered.
class CollectionIcon : public ui::Group, public ui::ILiteItemRenderer {
  RT_CLASS(CollectionIcon, Group)
 public:
  // A `CollectionElementData`, whose count is followed while the cell is seen, or the kind alone, which counts as one.
  void setData(const rt::Value& item) override;
  struct Layers {
    int32_t background;
    int32_t picture;
    int32_t count;
    int32_t cover;
  };
  void setLayers(const Layers& layers);

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  void showNumber(double count);

  rt::Ref<CollectionElementData> element_;  // or null

 private:
  void follow();
  void showCount() { showNumber(element_->count()); }

  core::Bag bag_;  // while it is seen
  rt::Ref<ui::Image> background_;
  rt::Ref<CollectionImage> icon_;
  rt::Ref<ui::Label> countLabel_;
  rt::Ref<ui::Image> cover_;
};

// With a badge, for lists of events. A tap on it is a click of the entry that holds it.
class CollectionEventIcon : public CollectionIcon {
  RT_CLASS(CollectionEventIcon, CollectionIcon)
 public:
  // Or a list: the piece, and the number to be shown instead of what is held.
  void setData(const rt::Value& item) override;
  void setLayers(const Layers& layers);
  void touchEnd(bool inside) override;

 protected:
  void assemble() override;

 private:
  rt::Ref<ui::Image> badge_;
};

}  // namespace poker
