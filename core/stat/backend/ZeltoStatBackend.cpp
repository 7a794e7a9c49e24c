#include "core/stat/backend/ZeltoStatBackend.h"

#include "core/application/ApplicationInitializer.h"
#include "core/encode/AnyJSON.h"
#include "core/utils/Console.h"

namespace core {

void ZeltoStatBackend::sendEvents(const Events& events) {
  static uint32_t counter = 0;
  rt::Ref<rt::List> list = rt::list();
  std::string types;
  for (const rt::Ref<StatEvent>& event : events) {
    list->items.emplace_back(event->export_());
    types += (types.empty() ? "" : ", ") + event->type;
  }
  const std::string& address = ApplicationInitializer::DEV() ? devHost : host;
  if (address.empty()) return;
  auto attributes = rt::map({{"body", JSONLight::encode(list)}});
  loader_ = rt::make<UniLoader>("//" + address + "/event", rt::Value(), attributes);
  loader_->quiet = hasFailed_;
  loader_->id = "'ZeltoStatBackend._sendEvents: counter=" + std::to_string(counter++) + "'";
  log("Send stat events: " + types + " id=" + loader_->id);
  loader_->listen(rt::Event::COMPLETE, this, &ZeltoStatBackend::onComplete);
  loader_->listen(UniLoader::LOAD_FAILED, this, &ZeltoStatBackend::onError);
  ++running_;
  self_ = this;
  loader_->load();
}

void ZeltoStatBackend::onComplete(rt::Event& event) {
  hasFailed_ = false;
  finish(event);
}

void ZeltoStatBackend::onError(rt::Event& event) {
  hasFailed_ = true;
  log("ZeltoStatBackend.onError: " + event.toString() + "id=" + static_cast<UniLoader*>(event.target())->id);
  finish(event);
}

void ZeltoStatBackend::finish(const rt::Event& event) {
  rt::Ref<UniLoader> loader(static_cast<UniLoader*>(event.target()));
  loader->unlisten(rt::Event::COMPLETE, this, &ZeltoStatBackend::onComplete);
  loader->unlisten(UniLoader::LOAD_FAILED, this, &ZeltoStatBackend::onError);
  loader->destroy();
  if (loader_ == loader) loader_ = nullptr;
  if (--running_ == 0) self_ = nullptr;
}

void ZeltoStatBackend::destroy() {
  rt::Ref<ZeltoStatBackend> alive(this);
  if (loader_) {
    loader_->unlisten(rt::Event::COMPLETE, this, &ZeltoStatBackend::onComplete);
    loader_->unlisten(UniLoader::LOAD_FAILED, this, &ZeltoStatBackend::onError);
    loader_->destroy();
    loader_ = nullptr;
    if (--running_ == 0) self_ = nullptr;
  }
  StatBackend::destroy();
}

}  // namespace core
