#pragma once

#include <optional>
#include <string>

#include "core/application/ApplicationParams.h"
#include "core/application/Version.h"
#include "runtime/Event.h"

namespace rt {
class Stage;
}

namespace social {
class InitUser;
class SNSInitializer;
}  // namespace social

namespace core {

class L10NInitializer;
class MultiLoader;
class PDate;
class RevisionControl;

// The state that the rest of the program reads while it runs. A start calls `init` three times, each time with more of
// the picture: at launch, with the reply to the login, and with the main dictionaries. A restart or exit calls
// `destroy`, which announces `DESTROY` to everyone who must let go of the signed-in state.
//
// Pointers are borrowed and null while there is nothing to point at.
struct ApplicationInitializer {
  ApplicationInitializer() = delete;

  // ---- Life

  static void init(const ApplicationParams& params);
  static void destroy();

  // ---- Events

  static constexpr const char* DESTROY = "globalDestroy";
  static constexpr const char* SERVER_TIME_CHANGE = "serverTimeChange";
  // `rt::Event::COMPLETE` comes when the revision list is in; inside `init` where it is in already.

  static void addEventListener(std::string_view type, const rt::Listener& listener, int priority = 0);
  static void removeEventListener(std::string_view type, const rt::Listener& listener);

  // ---- Where and what

  static bool DEV();
  static const std::string& host();        // empty before the login
  static const std::string& staticHost();  // of files that everybody gets
  static const std::string& urlScheme();   // "https" or "http"
  static bool secure();
  static const std::string& bgColor();  // "#FFFFFF"
  static rt::Container* rootVisual();   // the topmost container below the stage
  static rt::Stage* stage();

  // With "https://" until the login has allowed http, unless the host has a scheme of its own.
  static std::string safeAddress(const std::string& host);

  static const std::optional<Version>& version();
  static const std::optional<Version>& lastVersion();  // the newest that the server knows
  static const std::optional<Version>& minVersion();   // the oldest that it accepts
  static bool isUpToDate();
  static bool isDeprecated();

  static social::InitUser* user();
  static social::SNSInitializer* social();
  static L10NInitializer* l10n();
  static RevisionControl* revisionControl();
  static bool isArabic();

  // The main dictionaries, not started yet.
  static rt::Ref<MultiLoader> loadResources();

  // ---- Clocks, in whole seconds. Everybody who reads them within one second sees the same value.

  static const PDate& now();
  static const PDate& srvnow();
  static const PDate& localInitTime();
  static int64_t serverUnixTime();
  static void setServerUnixTime(int64_t seconds);

  // ---- Warnings to developers

  static void deprecate(const std::string& oldName, const std::string& newName);
  static void achtung(const std::string& message);
};

}  // namespace core
