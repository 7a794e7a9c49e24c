#include "poker/mobile/popups/events/EventNotifyPopupFactory.h"

#include "poker/mobile/NotificationView.h"

namespace poker {

const rt::Class* EventNotifyPopupFactory::getClass(const EventCenterData& item) {
  const auto choose = NotificationView::of(item.type()).toast;
  return choose ? &choose(*item.getNotification()) : nullptr;
}

rt::Ref<EventNotifyPopup> EventNotifyPopupFactory::get(const rt::Ref<EventCenterData>& item) {
  const rt::Class* kind = getClass(*item);
  if (!kind) return nullptr;
  const rt::Ref<EventNotifyPopup> toast(static_cast<EventNotifyPopup*>(kind->create().get()));
  toast->setEventData(item);
  return toast;
}

}  // namespace poker
