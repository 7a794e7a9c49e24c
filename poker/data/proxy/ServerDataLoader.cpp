#include "poker/data/proxy/ServerDataLoader.h"

#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"

namespace poker {

ServerDataLoader::ServerDataLoader(const std::string& path, const rt::Value& fields, const rt::Value& options) {
  if (!path.empty()) makeLoader(path, fields, options);
}

void ServerDataLoader::makeLoader(const std::string& path, const rt::Value& fields, const rt::Value& options) {
  loader_ = social::Social().makeLoader(path, fields, options);
  loader_->listen(rt::Event::COMPLETE, this, &ServerDataLoader::onLoaded);
  loader_->listen(core::UniLoader::LOAD_FAILED, this, &ServerDataLoader::onLoaded);
}

void ServerDataLoader::start() {
  if (!loader_ || started_) return;
  reset();
  started_ = true;
  loader_->load();
}

void ServerDataLoader::reset() {
  success_ = true;
  started_ = finished_ = false;
  errorCode_.clear();
  if (loader_) loader_->destroy();
}

void ServerDataLoader::onLoaded() {
  rt::Ref<ServerDataLoader> self(this);
  started_ = false;
  finished_ = true;
  social::ServerReply reply(*loader_);
  if (loader_->loaded()) errorCode_ = reply.error;
  bool isRecord = reply.data.map() || reply.data.list();
  rt::guarded([&] { deserialize(isRecord ? reply.data : rt::Value(rt::map({{"id", reply.data}}))); });
  dispatch(rt::Event::COMPLETE);
}

}  // namespace poker
