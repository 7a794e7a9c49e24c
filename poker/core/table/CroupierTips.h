#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"
#include "poker/core/table/queue/CommandsQueue.h"

namespace poker {

class TipDataEvent;
class XProxyDataEvent;

// Sends the own tips to the croupier, several taps as one, and shows everybody's, one after the other. They never hold
// the table's queue, but wait while chips go to the pots.
class CroupierTips : public CoreServiceGameComponent {
  RT_CLASS(CroupierTips, CoreServiceGameComponent)
 protected:
  void initialize_() override;
  void semiDestroy_() override;
  void destroy_() override;

 private:
  void onRequest(TipDataEvent& event);
  void send();
  void settle();  // before the player leaves
  void onTip(XProxyDataEvent& event);
  void onGifts(TipDataEvent& event);
  void onChipsMove() { queue_->lock("chips"); }
  void onChipsRest() { queue_->unlock("chips"); }

  double unsent_ = 0;  // chips that he has given already
  rt::Alarm wait_;
  rt::Ref<CommandsQueue> queue_ = rt::make<CommandsQueue>();
};

}  // namespace poker
