#include "poker/data/script/EvalData.h"

#include <algorithm>

#include "core/encode/Base64.h"

namespace poker {

std::string EvalData::decode(std::string_view text) {
  std::string base64(text.rbegin(), text.rend());
  std::erase(base64, '-');
  return core::Base64::decode(base64);
}

std::string EvalData::encode(std::string_view text) {
  std::string base64 = core::Base64::encode(text);
  std::erase(base64, '=');
  std::ranges::reverse(base64);
  for (size_t i = 7; i < base64.size(); i += 8) base64.insert(i, 1, '-');
  return base64;
}

rt::Value EvalData::signedContent() const {
  auto content = rt::list({source_, arguments_});
  content->items.insert(content->items.end(), condition_.begin(), condition_.end());
  for (rt::Value& part : content->items) {
    if (part.isNothing()) part = nullptr;
  }
  return content;
}

void EvalData::deserialize(const In& in) {
  DataValueObjectContainer::deserialize(in);
  environment_->readExternal(in);
  in("env", condition_[0]);
  in("environment", condition_[1]);
  in("subenvironment", condition_[2]);
  in("sign", sign_);
  std::string scrambled;
  if (in("source", scrambled)) source_ = decode(scrambled);
  in("args", arguments_);
}

}  // namespace poker
