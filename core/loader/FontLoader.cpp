#include "core/loader/FontLoader.h"

#include <limits>
#include <map>

#include "core/application/ApplicationInitializer.h"
#include "core/l10n/L10NInitializer.h"
#include "core/l10n/L10NLocales.h"
#include "core/loader/FontProxy.h"

namespace core {

namespace {

std::map<std::string, std::string>& mappings() {
  static std::map<std::string, std::string> languages{{L10NLocales::LANG_NAME_ID, L10NLocales::LANG_NAME_EN}};
  return languages;
}

}  // namespace

FontLoader::FontLoader(rt::Value source, rt::Value query, int severity)
    : UniLoader(std::move(source), std::move(query), rt::map({{"severity", severity}, {"dataFormat", BINARY}})) {}

void FontLoader::fontMapping(const std::string& language, const std::string& fontLanguage) {
  mappings()[language] = fontLanguage;
}

void FontLoader::assemble() {
  listen(rt::Event::COMPLETE, this, &FontLoader::onFontLoaded, std::numeric_limits<int>::max());
  UniLoader::assemble();
}

void FontLoader::setRequest(const rt::Value& source, const rt::Value& query, const rt::Value& attributes) {
  auto* given = source.as<rt::UrlRequest>();
  std::string path = given ? given->url : source.toText();
  size_t slash = path.rfind('/') + 1;
  fontName_ = path.substr(slash, path.find('.', slash) - slash);
  if (L10NInitializer* l10n = ApplicationInitializer::l10n()) {
    auto mapped = mappings().find(l10n->lang);
    path = l10n->tuneURL(path, mapped == mappings().end() ? l10n->lang : mapped->second);
  }
  if (given) given->url = path;
  UniLoader::setRequest(given ? source : rt::Value(path), query, attributes);
}

void FontLoader::onFontLoaded() { FontProxy::addFont(fontName_, data().toText()); }

}  // namespace core
