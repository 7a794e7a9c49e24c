#include "device/ane/ExtensionContext.h"

#include "runtime/Loop.h"

namespace device {

rt::Value ExtensionContext::call(std::string_view function, rt::Arguments arguments) {
  if (function == GET_BUFFER) {
    auto payload = payloads_.extract(arguments[0].toText());
    return payload ? payload.mapped() : rt::Value();
  }
  try {
    return run(function, arguments);
  } catch (const std::exception& error) {
    failure = error.what();
    return {};
  }
}

void ExtensionContext::dispose() {
  isDisposed_ = true;
  removeAllEventListeners();
  payloads_.clear();
}

void ExtensionContext::tell(const std::string& code, const rt::Value& payload) {
  if (payload.isEmpty()) return tellLevel(code, {});
  std::string key = "payload" + std::to_string(++lastKey_);
  payloads_[key] = payload;
  tellLevel(code, key);
}

void ExtensionContext::tellLevel(const std::string& code, const std::string& level) {
  rt::Loop::get().defer([self = rt::Ref<ExtensionContext>(this), code, level] {
    if (self->isDisposed_) return;
    auto event = rt::make<ANEvent>(STATUS);
    event->code = code;
    event->level = level;
    self->dispatchEvent(*event);
  });
}

}  // namespace device
