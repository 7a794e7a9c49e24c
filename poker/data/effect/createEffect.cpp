#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseFactory.h"

using core::quarnzelto::NotImplementedError;

namespace poker {

rt::Ref<DataValueObject> UniverseFactory::createEffect(const In&, std::string_view) {
  throw NotImplementedError("createEffect");
}

}  // namespace poker
