#include "poker/data/content/ContentData.h"

#include "poker/data/config/EnvironmentData.h"

namespace poker {

void ContentData::setIdent(const std::string& ident) {
  if (ident == ident_) return;
  ident_ = ident;
  locale_->l10n_setOverride(IDENT, ident);
}

void ContentData::setNamespace(const std::string& name) {
  if (name == family_) return;
  family_ = name;
  iconIdent_ = backgroundIdent_ = name;
  setLocaleIdent(name);
}

std::string ContentData::makeText(std::string_view name, rt::Arguments arguments) const {
  return locale_->makeText(name, arguments);
}

void ContentData::assemble() {
  UniverseAssetDataContainer::assemble();
  buildLocaleKeysList();
}

void ContentData::buildLocaleKeysList() {
  l10n_mapDefiniion(LocaleData::MARKUP_PRE, {IDENT, LOCALE_IDENT});
  l10n_mapDefiniion(LocaleData::MARKUP_POST, {L10N_MARKUP_LOCALE_POSTFIX});
  for (const char* variable : {IDENT, LOCALE_IDENT, L10N_MARKUP_LOCALE_POSTFIX}) l10n_setOverride(variable, nullptr);
}

void ContentData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  readContent(EnvironmentData::switchInput(in.value()));
}

void ContentData::readContent(const In& in) {
  in("namespace", this, &ContentData::setNamespace);
  locale_->readExternal(in);
  in("ident", this, &ContentData::setIdent);
  in("icon_ident", iconIdent_);
  in("bg_ident", backgroundIdent_);
}

void ContentData::serialize(const Out& out) const {
  UniverseAssetDataContainer::serialize(out);
  locale_->writeExternal(out.target());
}

}  // namespace poker
