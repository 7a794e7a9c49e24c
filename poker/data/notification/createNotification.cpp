#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseFactory.h"

using core::quarnzelto::NotImplementedError;

namespace poker {

rt::Ref<NotificationData> UniverseFactory::createNotification(const In&) {
  throw NotImplementedError("createNotification");
}

}  // namespace poker
