#pragma once

#include "poker/core/table/commands/CoreGameCommandFactory.h"

namespace poker {

// The commands of a hand, with what the mobile client does besides: its own words in the log, notices, and the steps of
// a new player.
class MobileGameCommandFactory : public CoreGameCommandFactory {
 public:
  Made createShowSingleResultCommand(const rt::Ref<WinData>& win) const override;
  Made createShowRebuyCommand() const override;
  Made createShowRebuyCommand(const std::string& clientID, double cash) const override;
  Made createSendRebuyCommand(const rt::Ref<ResultData>& result = nullptr) const override;
};

}  // namespace poker
