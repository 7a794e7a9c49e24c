#include "poker/data/notification/SystemMessageNotificationData.h"

#include "core/l10n/L10N.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {
namespace {

In textsIn(const In& data) {
  const In texts = data["pure_text"];
  for (const std::string& language : {core::L10N::lang, core::L10N::defaultLang, std::string("default")}) {
    if (texts.has(language)) return texts[language];
  }
  return texts;
}

}  // namespace

void SystemMessageNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  content_->readExternal(data());
  enviroment_->readExternal(data());
}

std::string SystemMessageNotificationData::title() const {
  std::string sent = textsIn(data()).get("title", "");
  return sent.empty() && content_->hasLocalization("title") ? content_->getLocalization("title") : sent;
}

std::string SystemMessageNotificationData::text() const {
  std::string sent = textsIn(data()).get("text", "");
  if (!sent.empty() || !content_->hasLocalization("text")) return sent;
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  return content_->getLocalization("text", player ? player->htmlEscapedName() : "", player ? player->sex() : 0);
}

}  // namespace poker
