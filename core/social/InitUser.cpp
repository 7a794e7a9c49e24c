#include "core/social/InitUser.h"

#include <stdexcept>

namespace social {

void InitUser::initialize(const rt::Value& user) {
  if (!user.map()) throw std::invalid_argument("InitUser.initialize: no user");
  auto text = [&](const char* key) { return rt::fromValue<std::string>(user[key]); };
  id = text("id");
  ident = text("ident");
  newbie = user["social_newbie"].toBool();
  name = text("name");
  partner = text("partner");
  birthday = user["birthday"].toInt();
  sex = user["sex"].toInt();
  level = user["level"].toInt();
  email = text("email");
  country = text("country");
  rawData = user;
}

}  // namespace social
