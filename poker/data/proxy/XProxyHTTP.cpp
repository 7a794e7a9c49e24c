#include "poker/data/proxy/XProxyHTTP.h"

#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"
#include "core/utils/Hash.h"

namespace poker {

rt::Ref<Callback> XProxyHTTP::call(const std::string& path, const rt::Value& parameters,
                                   const rt::Ref<Callback>& callback) {
  const rt::Ref<rt::Map> fields = core::Hash::merge(nullptr, {parameters});
  fields->erase("attrs");
  rt::Ref<core::JSONLoader> loader = social::Social().makeLoader(path, fields, parameters["attrs"]);
  if (callback) {
    callback->setOutput(fields);
    social::onReply(*loader, [callback](const social::ServerReply& reply) {
      callback->asked = reply.asked;
      if (reply) return callback->call(reply.data);
      callback->setError(reply.error);
      callback->fail(reply.data);
    });
  }
  loader->load();
  return callback;
}

}  // namespace poker
