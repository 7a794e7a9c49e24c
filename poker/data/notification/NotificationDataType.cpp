#include "poker/data/notification/NotificationDataType.h"

#include "poker/data/notification/NotificationKind.h"

namespace poker {

std::string NotificationDataType::toString(int32_t type) { return NotificationKind::of(type).name; }

}  // namespace poker
