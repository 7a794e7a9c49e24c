#include "core/social/RemoteStorage.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"

namespace social {

RemoteStorage::RemoteStorage(const rt::Value& contents) : data(contents), loaded_(true) {
  if (contents.isText()) read(contents);
}

void RemoteStorage::loadData() {
  rt::Ref<core::JSONLoader> loader = replaceRequest("/social/clientstorage/get");
  onReply(*loader, [self = rt::Ref<RemoteStorage>(this)](const ServerReply& reply) {
    self->request_ = nullptr;
    if (reply && !reply.isEmpty) {
      self->loaded_ = true;
      self->read(reply.data["data"]);
    } else {
      if (self->data.isEmpty()) self->data = rt::map();
      self->event(LOAD_ERROR);
    }
    self->event(LOADED);
  });
}

void RemoteStorage::read(const rt::Value& stored) {
  data = rt::map();
  const std::string text = rt::fromValue<std::string>(stored);
  if (text.empty()) return;
  try {
    if (rt::Value content = core::AnyJSON::decode(text); content.map()) data = content;
  } catch (const core::SyntaxError& error) {
    core::Console::catchError("Parse clientStorage fail", &error);
    save();
  }
}

void RemoteStorage::save() {
  if (loaded_) replaceRequest("/social/clientstorage/set", rt::map({{"data", core::AnyJSON::encode(data)}}));
}

rt::Ref<core::JSONLoader> RemoteStorage::replaceRequest(const char* path, const rt::Value& fields) {
  if (rt::Ref<core::JSONLoader> former = request_.lock()) {
    former->removeAllEventListeners();
    former->destroy();
  }
  rt::Ref<core::JSONLoader> loader = Social().load(path, fields, rt::map({{"outlivesLogin", fields.map() != nullptr}}));
  request_ = loader;
  return loader;
}

}  // namespace social
