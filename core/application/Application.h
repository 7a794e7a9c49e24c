#pragma once

#include <span>
#include <string>

#include "core/application/ApplicationInitializer.h"

namespace core {

// The start-up state as the rest of the program reads it.
struct Application {
  Application() = delete;

  static bool DEV() { return ApplicationInitializer::DEV(); }
  static const std::string& host() { return ApplicationInitializer::host(); }
  static const std::string& staticHost() { return ApplicationInitializer::staticHost(); }
  static const std::string& bgColor() { return ApplicationInitializer::bgColor(); }
  static const std::string& urlScheme() { return ApplicationInitializer::urlScheme(); }
  static bool secure() { return ApplicationInitializer::secure(); }
  // The whole URL of a file for everybody, which is given as a path on the static host, or as a URL with or without its
  // scheme.
  static std::string staticURL(const std::string& address);
  static rt::Container* rootVisual() { return ApplicationInitializer::rootVisual(); }
  static rt::Stage* stage() { return ApplicationInitializer::stage(); }
  static const PDate& now() { return ApplicationInitializer::now(); }
  static const PDate& srvnow() { return ApplicationInitializer::srvnow(); }

  static void deprecate(const std::string& oldName, const std::string& newName) {
    ApplicationInitializer::deprecate(oldName, newName);
  }
  static void achtung(const std::string& message) { ApplicationInitializer::achtung(message); }

  // Makes the texts available as soon as the dictionaries are in, and lets the page that hosts the game, where one
  // does, ask for pictures and pass the mouse wheel on. Called once a start, by the social layer.
  static void init();

  // Lengths in characters.
  static std::string truncateLog(const std::string& text, int maximum);
  static std::string truncate(const std::string& text, int maximum);
  // Every element as a key, true as its value.
  static rt::Ref<rt::Map> indexArray(std::span<const rt::Value> list);
};

}  // namespace core
