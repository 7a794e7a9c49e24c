#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseFactory.h"

using core::quarnzelto::NotImplementedError;

namespace poker {

rt::Ref<OfferRequirementData> UniverseFactory::createOfferRequirementData(std::string_view) {
  throw NotImplementedError("createOfferRequirementData");
}

}  // namespace poker
