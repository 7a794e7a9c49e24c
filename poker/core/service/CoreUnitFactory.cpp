#include "poker/core/service/CoreUnitFactory.h"

namespace poker {

rt::Ref<TopUserData> CoreUnitFactory::createTopUserData(const core::In& row, const std::string& type) const {
  if (type == TopType::TOURNAMENT_CURRENT || type == TopType::TOURNAMENT_PREVIOUS) {
    return rt::make<WKTopUserData>(row, type);
  }
  if (type == TopType::SHOOTOUT) return rt::make<ShootTopUserData>(row, type);
  return rt::make<TopUserData>(row, type);
}

}  // namespace poker
