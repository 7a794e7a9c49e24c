#pragma once

#include <string>

#include "runtime/Class.h"

namespace social {

// The server's advice about an interrupted game, which the first connection asks to recover.
class SocialXClientRecoveryData : public rt::Object {
  RT_CLASS(SocialXClientRecoveryData, rt::Object)
 public:
  explicit SocialXClientRecoveryData(const rt::Value& data = {});

  std::string backendID;
  rt::Ref<rt::Map> extra;  // where on that server; null where it names none

  rt::Ref<rt::Map> export_() const;  // all that it was made from

 private:
  rt::Ref<rt::Map> data_ = rt::map();
};

}  // namespace social
