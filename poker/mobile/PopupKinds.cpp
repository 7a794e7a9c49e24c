#include "poker/mobile/PopupKinds.h"

#include <typeindex>
#include <unordered_map>

#include "poker/mobile/PopupTurns.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

namespace {

std::unordered_map<std::type_index, PopupKinds::Show>& kinds() {
  static std::unordered_map<std::type_index, PopupKinds::Show> all;
  return all;
}

ui::PopupNavigator& popups() { return *ui::ZeltoUI::instance->scene()->popups(); }

}  // namespace

void PopupKinds::add(const std::type_info& kind, Show show) { kinds()[kind] = std::move(show); }

const PopupKinds::Show* PopupKinds::find(const std::type_info& kind) {
  const auto found = kinds().find(kind);
  return found == kinds().end() ? nullptr : &found->second;
}

void PopupKinds::closeWithTable() { popups().closeAllPopups(ui::PopupNavigator::SYSTEM - 1, kept_); }

bool PopupKinds::isBlocked() { return popups().getBlockingPopup(); }

std::vector<rt::Ref<ui::Popup>> PopupKinds::opened(const rt::Class& type, WhenOpen whenOpen) {
  if (whenOpen == WhenOpen::Another) return {};
  std::vector<rt::Ref<ui::Popup>> open = popups().getPopupsByClass(type);
  if (whenOpen == WhenOpen::Renew) {
    std::erase_if(open, [](const auto& popup) { return popups().isCovered(popup.get()); });
  }
  if (whenOpen != WhenOpen::Replace) return open;
  for (const auto& popup : open) popup->close();
  return {};
}

bool PopupKinds::openPopup(const rt::Ref<ui::Popup>& popup, PopupLayer layer) {
  if (layer != PopupLayer::Stack) {
    return openPopup(popup, {.closeOnBgTouch = layer == PopupLayer::Top,
                             .depthPriority = layer == PopupLayer::System ? ui::PopupNavigator::SYSTEM : 0});
  }
  if (!PopupTurns::admits(popup)) return false;
  popups().showPopup(popup);
  return popups().hasPopup(popup.get());
}

bool PopupKinds::openPopup(const rt::Ref<ui::Popup>& popup, const ui::TopPopup& how) {
  if (!PopupTurns::admits(popup)) return false;
  popups().showTopPopup(popup, how);
  return popups().hasPopup(popup.get());
}

}  // namespace poker
