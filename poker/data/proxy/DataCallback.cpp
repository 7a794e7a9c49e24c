#include "poker/data/proxy/DataCallback.h"

#include "core/utils/Hash.h"
#include "poker/data/proxy/IErrorHandler.h"

namespace poker {

void DataCallback::call_(const rt::Value& reply) {
  Callback::call_(reply);
  if (!target || targetIsErrorHandlerOnly) return;
  In in(reply);
  if (in.has("name")) {
    const rt::Ref<rt::Map> nameless = core::Hash::merge(nullptr, {reply});
    nameless->erase("name");
    in = In(nameless).note("$actionName", reply["name"]);
  }
  target->readExternal(in);
}

void DataCallback::fail_(const rt::Value& failure) {
  Callback::fail_(failure);
  auto* handler = dynamic_cast<IErrorHandler*>(target.get());
  if (handler && !error().empty()) handler->handleError(error(), failure);
}

}  // namespace poker
