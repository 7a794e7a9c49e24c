#include "poker/mobile/NotificationView.h"

#include <unordered_map>

namespace poker {
namespace {

std::unordered_map<int32_t, NotificationView>& views() {
  static std::unordered_map<int32_t, NotificationView> all;
  return all;
}

}  // namespace

void NotificationView::add(int32_t type, const NotificationView& view) { views()[type] = view; }

const NotificationView& NotificationView::of(int32_t type) {
  static const NotificationView NONE;
  const auto found = views().find(type);
  return found == views().end() ? NONE : found->second;
}

}  // namespace poker
