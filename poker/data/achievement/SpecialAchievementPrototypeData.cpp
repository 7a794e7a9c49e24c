#include "poker/data/achievement/SpecialAchievementPrototypeData.h"

#include "poker/data/config/Path.h"

namespace poker {

void SpecialAchievementPrototypeData::assemble() {
  PrototypeData::assemble();
  texts_->l10n_mapDefiniion(LocaleData::MARKUP_PRE, {"ident"});
}

std::string SpecialAchievementPrototypeData::getUrl(int32_t size) const {
  return Path::getSpecialAchievementUrl(iconIdent(), size, VKImage_);
}

void SpecialAchievementPrototypeData::deserialize(const In& variants) {
  const In in(EnvironmentData::switchInput(variants.value()));
  PrototypeData::deserialize(in);
  in("vk_pic", VKImage_);
  in("img_ident", iconIdent_);
  environment_->readExternal(in);
  texts_->readExternal(in);
}

}  // namespace poker
