#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/Class.h"
#include "runtime/Value.h"

namespace poker {

// One thing that a command must or may be told.
class MobileConsoleCommandArgument : public rt::Object {
  RT_CLASS(MobileConsoleCommandArgument, Object)
 public:
  explicit MobileConsoleCommandArgument(std::string ident = {}, std::string text = {}, bool isOptional = false)
      : name(std::move(ident)), description(std::move(text)), optional(isOptional) {}

  const std::string name;
  const std::string description;
  const bool optional;
  std::string value;  // empty for none; the next use begins with it
};

// A command of the developers' console: it does something here, tells it to the servers, or both.
class MobileConsoleCommand : public rt::Object {
  RT_CLASS(MobileConsoleCommand, Object)
 public:
  using Arguments = std::vector<rt::Ref<MobileConsoleCommandArgument>>;
  using Action = std::function<void(MobileConsoleCommand& command)>;

  explicit MobileConsoleCommand(std::string ident = {}, std::string serverCommand = {}, std::string text = {},
                                Arguments needed = {}, Action action = {})
      : name(std::move(ident)),
        tcpCommand(std::move(serverCommand)),
        description(std::move(text)),
        arguments(std::move(needed)),
        prepareToSendFunc(std::move(action)) {}

  const std::string name;
  const std::string tcpCommand;  // empty for one that the servers don't hear of
  const std::string description;
  const Arguments arguments;
  const Action prepareToSendFunc;   // what it does here
  rt::Ref<rt::Map> additionalArgs;  // for the servers, beside the arguments

  size_t requireArgumentsNumber() const;
  std::string& valueOf(std::string_view argument) const;  // throws where it has none of that name
  rt::Ref<rt::Map> serverObject() const;                  // what the servers are told
  std::string getFullString() const;                      // as it could be typed
};

// All that there are, in the order in which they are listed.
std::vector<rt::Ref<MobileConsoleCommand>> makeConsoleCommands();

}  // namespace poker
