#pragma once

#include <string>

#include "runtime/Event.h"
#include "runtime/Value.h"

namespace poker {

// What became of a command or line of the developers' console, said on the service. So a screen does what a command
// asks of it without knowing the console.
class MobileConsoleEvent : public rt::Event {
  RT_CLASS(MobileConsoleEvent, Event)
 public:
  static constexpr const char* OUT = "mobileConsoleEvent.out";
  static constexpr const char* OUT_CUSTOM = "mobileConsoleEvent.outCustom";  // one that only the servers know

  // Nothing was sent.
  static constexpr const char* ERROR_REQUIRE_ARGUMENT = "mobileConsoleEvent.require_argument";
  static constexpr const char* ERROR_ARGUMENTS_NUMBER = "mobileConsoleEvent.command_arguments_numer_error";
  static constexpr const char* ERROR_HAS_NO_ARGUMENTS = "mobileConsoleEvent.command_has_no_arguments_error";
  static constexpr const char* ERROR_NOT_FOUND = "mobileConsoleEvent.command_not_found";
  static constexpr const char* ERROR_INVALID_JSON = "mobileConsoleEvent.invalid_json";
  static constexpr const char* ERROR_FORMAT = "mobileConsoleEvent.format";

  explicit MobileConsoleEvent(std::string_view type = {}, std::string commandName = {}, std::string argumentName = {},
                              const rt::Value& sentValues = nullptr)
      : Event(type), command(std::move(commandName)), argument(std::move(argumentName)), values(sentValues) {}

  const std::string command;   // empty where none was found
  const std::string argument;  // that is missing
  const rt::Value values;      // that were sent, as texts under the names of the arguments
};

}  // namespace poker
