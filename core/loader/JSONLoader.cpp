#include "core/loader/JSONLoader.h"

#include <limits>

#include "core/encode/AnyJSON.h"
#include "core/utils/Console.h"

namespace core {

void JSONLoader::assemble() {
  if (eventCompleteCallback) {
    listen(rt::Event::COMPLETE, this, &JSONLoader::parseSpecialOnComplete, std::numeric_limits<int>::max());
  }
  UniLoader::assemble();
}

void JSONLoader::parseSpecialOnComplete(rt::Event& event) {
  if (eventCompleteCallback) eventCompleteCallback(event);
}

rt::Value JSONLoader::json() { return json_.isEmpty() ? decode() : json_; }

rt::Value JSONLoader::decode() {
  rt::Value reply = data();
  try {
    rt::Value value = reply.object() && !reply.as<rt::Bytes>() ? reply : AnyJSON::decode(reply.toText());
    return value.toBool() ? value : rt::Value(rt::map());
  } catch (const std::exception& error) {
    log("JSONLoader.url=" + url());
    log(std::string("JSONLoader: JSON ERROR: ") + error.what());
    log("JSONLoader DATA: " + reply.toText());
    Console::sendType("JSONLoader.json");
    return rt::map();
  }
}

void JSONLoader::setJSONCache(bool keep) { json_ = keep ? json() : rt::Value(); }

void JSONLoader::load(const rt::Value& source, const rt::Value& query) {
  json_ = {};
  UniLoader::load(source, query);
}

void JSONLoader::setData(const rt::Value& value) {
  json_ = {};
  UniLoader::setData(value);
}

void JSONLoader::destroy() {
  json_ = {};
  UniLoader::destroy();
}

}  // namespace core
