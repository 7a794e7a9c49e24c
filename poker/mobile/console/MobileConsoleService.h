#pragma once

#include "core/event/AnyEvent.h"
#include "core/shared/SharedInstance.h"
#include "poker/mobile/console/MobileConsoleCommand.h"

namespace poker {

// The developers' console without its screen: it knows the commands, reads typed lines, and sends what is for the
// servers. What became of a line is a `MobileConsoleEvent` on the service.
//
// There is one for the whole run (`device::ofRun`), so commands keep their values over a restart. Only development
// builds make it.
class MobileConsoleService : public rt::EventDispatcher {
  RT_CLASS(MobileConsoleService, EventDispatcher)
 public:
  static constexpr size_t MAX_HISTORY = 20;  // typed lines that the next run begins with

  // ---- Commands

  // "user.level 5" or "user.level({"level": 5})"; in that way the servers also get commands that aren't listed here.
  void applyCommand(const std::string& line);
  void send(MobileConsoleCommand& command);

  const std::vector<rt::Ref<MobileConsoleCommand>>& allCommands() const { return commands_; }
  std::vector<rt::Ref<MobileConsoleCommand>> allCommandsWithHistory() const;  // those that were sent last come first
  const std::vector<std::string>& consoleHistory() const { return consoleHistory_; }  // what was typed, the last first
  MobileConsoleCommand* find(std::string_view name) const;  // by its own name, else by the servers'; null for none

  // ---- Errors that the program has caught, until somebody shows them

  static constexpr const char* CAUGHT = "caught";
  void hearErrors();  // from now on; each start of the client begins with a new log
  std::string takeErrors() { return std::exchange(errors_, {}); }

 private:
  void assemble() override;
  void remember(const std::string& line);
  void onError(core::AnyEvent& event);

  const std::vector<rt::Ref<MobileConsoleCommand>> commands_ = makeConsoleCommands();
  std::vector<rt::Ref<MobileConsoleCommand>> sent_;  // each once, the last first
  std::vector<std::string> consoleHistory_;
  rt::Ref<core::SharedInstance> store_;
  std::string errors_;
};

}  // namespace poker
