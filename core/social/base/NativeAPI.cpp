#include "core/social/base/NativeAPI.h"

#include "core/loader/UniLoader.h"

namespace social {

void NativeAPI::getUrl(const std::string& url, const rt::Value& query, const Loaded& callback) {
  auto loader = rt::make<core::UniLoader>(url, query);
  loader->addEventListener(rt::Event::COMPLETE, rt::function([loader = loader.get(), callback](auto) {
                             if (callback) callback(loader->data());
                             return rt::Value();
                           }));
  loader->start();
}

}  // namespace social
