#include "poker/mobile/controls/pictures/OfferIcon.h"

#include "poker/data/config/Path.h"
#include "poker/data/offer/OfferContentData.h"

namespace poker {

void OfferIcon::showPicture() {
  const rt::Ref<OfferGroupData> group = !offer_ ? group_ : forceGroup_ ? offer_->group() : nullptr;
  const std::string ident = group ? group->iconIdent() : offer_ ? offer_->content()->iconIdent() : "";
  if (ident.empty()) return setUrl({});
  const int32_t size = isSmall_ ? ImageSizeType::SMALL : ImageSizeType::BIG;
  loadTextureIDURL(ident + (isSmall_ ? "_1" : "_2"), Path::getOfferIconUrl(ident, size));
}

void OfferBackground::setOffer(const rt::Ref<OfferData>& offer) {
  if (std::exchange(offer_, offer) != offer) showPicture();
}

void OfferBackground::setFinish(bool finished) {
  if (std::exchange(finish_, finished) != finished) showPicture();
}

void OfferBackground::showPicture() {
  std::string ident = offer_ ? offer_->content()->backgroundIdent() : "";
  if (ident.empty()) return setUrl({});
  if (finish_) ident += "_finish";
  loadTextureIDURL(ident, Path::getOfferBackgroundUrl(ident));
}

}  // namespace poker
