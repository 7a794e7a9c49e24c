#include "poker/data/proxy/BackendsData.h"

namespace poker {

rt::Ref<core::XServerBackend> BackendsData::getByID(std::string_view id) const {
  for (const auto& backend : backends_) {
    if (backend->id == id) return backend;
  }
  return nullptr;
}

void BackendsData::deserialize(const In& in) {
  UniverseAssetData::deserialize(in);
  in.each([this](const In& entry) {
    auto backend = rt::make<core::XServerBackend>(entry.value());
    if (!backend->id.empty() && !has(backend->id)) backends_.push_back(backend);
  });
}

}  // namespace poker
