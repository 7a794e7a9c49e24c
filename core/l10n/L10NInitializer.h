#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/l10n/L10NParams.h"
#include "runtime/Event.h"
#include "runtime/net/UrlRequest.h"

namespace core {

class MultiLoader;

// Chooses the languages of a run and loads the dictionary files. There is one, which the start-up state owns
// (`ApplicationInitializer::l10n`); each pass of the start hands it new settings. `L10N` takes over what it has loaded.
class L10NInitializer : public rt::EventDispatcher {
  RT_CLASS(L10NInitializer, EventDispatcher)
 public:
  L10NInitializer();
  ~L10NInitializer() override;

  // Languages that the launch parameters name under "l10n" win over those of the settings.
  void initialize(const L10NParams& params);

  // A group of all dictionaries that the settings name, not started. It completes also when some of them fail; then the
  // initializer dispatches `rt::Event::COMPLETE`. The framework's own dictionary joins in for the main pass.
  enum class Framework : bool { No, Yes };
  rt::Ref<MultiLoader> loadResources(Framework framework = Framework::No);
  void destroy();

  // Whoever listens for the completion after it has come is called at once.
  void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false, int priority = 0,
                        bool weak = false) override;

  std::string lang;
  std::string defaultLang;
  std::string nativeLang;
  std::string defaultDictionary;
  bool logUsage = false;

  struct Content {
    std::string language;
    std::string bytes;  // as the file holds them
  };
  // By name, or name + "::DEF" for the copies in the default language. Throws before a load has ended.
  const std::map<std::string, Content>& dictsContent() const;
  const std::vector<std::string>& dictNames() const { return dictNames_; }  // all that were asked for so far

  // The URL of a file that there is in several languages: "image.png" becomes "image.ru_RU.png", "page?x=1"
  // "page.ru_RU?x=1". Of a request the URL is changed.
  static std::string tuneURL(std::string_view url, std::string_view language);
  static rt::Ref<rt::UrlRequest> tuneURL(const rt::Ref<rt::UrlRequest>& request, std::string_view language);

 private:
  void add(const std::string& entry, const std::string& dictionary, const std::string& language);
  void onLoaded();

  std::vector<std::string> dictionaries_;
  std::vector<std::string> dictNames_;
  rt::Ref<MultiLoader> loader_;
  std::map<std::string, std::string> languages_;  // of the loader's entries
  std::map<std::string, Content> content_;
  bool done_ = false;
};

}  // namespace core
