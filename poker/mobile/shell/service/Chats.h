#pragma once

#include "poker/core/chats/Chats_.h"

namespace poker {

// Tells the player when they report chat messages too often.
class Chats : public Chats_ {
  RT_CLASS(Chats, Chats_)
 protected:
  void initializeOnConnectionEstablised_() override;

 private:
  void onTooFrequent(XProxyDataEvent& event);
};

}  // namespace poker
