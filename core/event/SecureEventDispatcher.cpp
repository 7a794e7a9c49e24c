#include "core/event/SecureEventDispatcher.h"

#include "core/errors/quarnzelto/Errors.h"

namespace core {

bool SecureEventDispatcher::dispatchEvent(rt::Event&) { throw quarnzelto::NotImplementedError("dispatchEvent", 1001); }

}  // namespace core
