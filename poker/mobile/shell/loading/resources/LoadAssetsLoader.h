#pragma once

#include "core/loader/MultiLoader.h"

namespace poker {

// Reads the pictures of the load screens, which `LoaderAssets` then takes over. It ends well whatever is missing.
class LoadAssetsLoader : public core::MultiLoader {
  RT_CLASS(LoadAssetsLoader, core::MultiLoader)
 public:
  // The providers are those that have a picture of their own.
  LoadAssetsLoader(double nativeDensity, std::vector<std::string> providers)
      : MultiLoader(true), density_(nativeDensity), providers_(std::move(providers)) {}

 private:
  static constexpr double RETRY_DELAY = 2500;  // milliseconds

  void assemble() override;
  void addFile(const std::string& entry, const std::string& path);

  double density_;
  std::vector<std::string> providers_;
};

}  // namespace poker
