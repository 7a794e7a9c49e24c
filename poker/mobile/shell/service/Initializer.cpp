#include "poker/mobile/shell/service/Initializer.h"

#include <cctype>

#include "core/utils/Platform.h"
#include "device/application/AirApplication.h"
#include "device/application/Device.h"
#include "device/social/dev/Dev.h"
#include "poker/data/gift/GiftPrototypeData.h"

namespace poker {

namespace {

std::string systemVersion() {
  std::string version = device::Device::osVersion();
  const size_t begin = version.find_first_not_of(" \t\r\n");
  const bool isNumber = begin != std::string::npos && std::isdigit(static_cast<unsigned char>(version[begin]));
  return core::Platform::ios() && isNumber ? "IOS " + version : version;
}

}  // namespace

Initializer::Initializer() { GiftPrototypeData::defineFixedCategories({"1", "2", "3", "4", "5"}, "2"); }

void Initializer::customizeSendStartData(rt::Map& fields) {
  fields.set("vendor", device::Device::model());
  fields.set("model", device::Device::model());
  fields.set("os_version", systemVersion());
  if (device::AirApplication::DEV()) fields.set("zelto_dsand", device::Dev::installation());
}

}  // namespace poker
