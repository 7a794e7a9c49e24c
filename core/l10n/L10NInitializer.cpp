#include "core/l10n/L10NInitializer.h"

#include <algorithm>
#include <stdexcept>

#include "core/application/ApplicationInitializer.h"
#include "core/l10n/L10N.h"
#include "core/loader/MultiLoader.h"
#include "core/utils/Console.h"
#include "core/utils/Platform.h"
#include "runtime/Text.h"

using namespace rt;

namespace core {

namespace {

constexpr const char* FRAMEWORK_DICTIONARY = "vorn-client";
constexpr std::string_view IN_DEFAULT_LANGUAGE = "::DEF";

}  // namespace

L10NInitializer::L10NInitializer() = default;
L10NInitializer::~L10NInitializer() = default;

void L10NInitializer::initialize(const L10NParams& params) {
  const Value& launch = Platform::extparams()["l10n"];
  auto choose = [&launch](const char* key, const std::string& otherwise) {
    return launch[key].toBool() ? launch[key].toText() : otherwise;
  };
  lang = choose("locale", params.locale);
  defaultLang = choose("default_locale", params.defaultLocale);
  nativeLang = choose("native_locale", params.nativeLocale);
  dictionaries_ = params.dictionaries;
  defaultDictionary = params.defaultDictionary;
  logUsage = params.logUsage;
  if (lang.empty()) Console::catchError("L10NInitializer.initialize(); lang == null");
}

Ref<MultiLoader> L10NInitializer::loadResources(Framework framework) {
  if (framework == Framework::Yes) dictionaries_.emplace_back(FRAMEWORK_DICTIONARY);
  destroy();
  done_ = false;
  languages_.clear();
  loader_ = make<MultiLoader>(true);
  loader_->ignoreChunk = true;
  loader_->listen(Event::COMPLETE, this, &L10NInitializer::onLoaded);
  for (const std::string& spec : dictionaries_) {
    size_t mark = std::min(spec.find("::"), spec.size());
    std::string name = spec.substr(0, mark);
    std::string language = mark < spec.size() ? spec.substr(mark + 2) : lang;
    if (language == "DEF") language = defaultLang;
    if (defaultDictionary.empty()) defaultDictionary = name;
    add(name, name, language);
    if (language != defaultLang) add(name + std::string(IN_DEFAULT_LANGUAGE), name, defaultLang);
    dictNames_.push_back(name);
  }
  return loader_;
}

void L10NInitializer::add(const std::string& entry, const std::string& dictionary, const std::string& language) {
  auto file = make<UniLoader>();
  file->appFileOnly = !ApplicationInitializer::revisionControl() || ApplicationInitializer::host().empty();
  file->setRequest("/l10n/get/" + dictionary + "/" + language + "/l.lng", nullptr,
                   map({{"severity", UniLoader::SEVERITY_CRITICAL}, {"dataFormat", UniLoader::BINARY}}));
  loader_->add(entry, file);
  languages_[entry] = language;
}

void L10NInitializer::onLoaded() {
  content_.clear();
  for (const auto& [name, entry] : loader_->entries()) {
    if (!entry->success || !entry->loader) continue;
    const auto* bytes = entry->loader->data().as<Bytes>();
    content_[name] = {languages_[name], bytes ? bytes->data : std::string()};
  }
  done_ = true;
  dispatch(Event::COMPLETE);
}

void L10NInitializer::destroy() {
  if (loader_) std::exchange(loader_, nullptr)->destroy();
}

void L10NInitializer::addEventListener(std::string_view type, const Listener& listener, bool capture, int priority,
                                       bool weak) {
  EventDispatcher::addEventListener(type, listener, capture, priority, weak);
  if (done_ && type == Event::COMPLETE) dispatch(Event::COMPLETE);
}

const std::map<std::string, L10NInitializer::Content>& L10NInitializer::dictsContent() const {
  if (!done_) throw std::runtime_error("L10NInitializer: cannot get dictionaries until they are loaded");
  return content_;
}

std::string L10NInitializer::tuneURL(std::string_view url, std::string_view language) {
  // The language goes before the last dot or, if that comes first, before a "?"; both only count after a word.
  size_t place = url.rfind('.');
  if (place == url.npos || place == 0 || place + 1 == url.size() || !isWord(url[place - 1])) place = url.npos;
  for (size_t mark = url.find('?', 1); mark < place; mark = url.find('?', mark + 1)) {
    if (isWord(url[mark - 1])) place = mark;
  }
  std::string tuned(url);
  if (place != url.npos) tuned.insert(place, "." + std::string(language));
  return tuned;
}

Ref<UrlRequest> L10NInitializer::tuneURL(const Ref<UrlRequest>& request, std::string_view language) {
  if (request) request->url = tuneURL(request->url, language);
  return request;
}

}  // namespace core
