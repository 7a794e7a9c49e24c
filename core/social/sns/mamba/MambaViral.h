#pragma once

#include "core/social/base/ExtAPIEvent.h"
#include "core/social/viral/Viral.h"
#include "runtime/Loop.h"

namespace social {

// Writes to people on Mamba in a dialog of its page, to some friends a day, and posts through its interface.
class MambaViral : public Viral {
  RT_CLASS(MambaViral, Viral)
 public:
  static constexpr int FREQUESTS_PER_DAY = 10;

 protected:
  void assemble() override;
  void publishInvite(ViralRequest& request) override;
  void publishStream(ViralRequest& request) override;
  void publishRequest(ViralRequest& request) override;

 private:
  static bool countRequest();  // false where today's are used up
  void openDialog(ViralRequest& request, const std::vector<std::string>& userIDs = {});
  void onComplete(ExtAPIEvent& event);
  void onCancel() { endDialog(REQUEST_CLOSED); }
  void endDialog(const char* outcome);
  void tellEnd() { viralNotify(outcome_); }

  bool isOpen_ = false;  // the page has a dialog that it hasn't told the end of
  const char* outcome_ = nullptr;
  rt::Alarm soon_;
};

}  // namespace social
