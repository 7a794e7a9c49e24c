#include "poker/mobile/shell/service/Chats.h"

#include "core/l10n/Locale.h"
#include "poker/events/XProxyDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"

namespace poker {

void Chats::initializeOnConnectionEstablised_() {
  Chats_::initializeOnConnectionEstablised_();
  xlisten("@chat_abuse_too_frequent", this, &Chats::onTooFrequent);
}

void Chats::onTooFrequent(XProxyDataEvent& event) {
  if (checkBack(event) && I::view) I::view->showNotify(core::getLocale("chat.notify.frequent_abuse"));
}

}  // namespace poker
