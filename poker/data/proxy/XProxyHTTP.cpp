#include "poker/data/proxy/XProxyHTTP.h"

#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"
#include "core/utils/Hash.h"

namespace poker {
namespace {

// Keeps itself until its answer has come.
class Request : public rt::Object {
 public:
  Request(rt::Ref<core::JSONLoader> loader, rt::Ref<Callback> callback)
      : loader_(std::move(loader)), callback_(std::move(callback)) {}

  void start() {
    self_ = rt::Ref<Request>(this);
    loader_->listen(rt::Event::COMPLETE, this, &Request::end);
    loader_->listen(core::UniLoader::LOAD_FAILED, this, &Request::end);
    loader_->load();
  }

 private:
  void end() {
    rt::Ref<Request> self = std::exchange(self_, nullptr);
    if (!self) return;
    social::ServerReply reply(*loader_);
    if (reply) {
      callback_->call(reply.data);
    } else {
      callback_->setError(reply.error);
      callback_->fail(reply.data);
    }
  }

  rt::Ref<core::JSONLoader> loader_;
  rt::Ref<Callback> callback_;
  rt::Ref<Request> self_;
};

}  // namespace

rt::Ref<Callback> XProxyHTTP::call(const std::string& path, const rt::Value& parameters,
                                   const rt::Ref<Callback>& callback) {
  const rt::Ref<rt::Map> fields = core::Hash::merge(nullptr, {parameters});
  fields->erase("attrs");
  rt::Ref<core::JSONLoader> loader = social::Social().makeLoader(path, fields, parameters["attrs"]);
  if (callback) {
    callback->setOutput(fields);
    rt::make<Request>(loader, callback)->start();
  } else {
    loader->load();
  }
  return callback;
}

}  // namespace poker
