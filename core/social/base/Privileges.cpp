#include "core/social/base/Privileges.h"

#include "core/errors/nirb/Errors.h"
#include "core/social/Social.h"

namespace social {

void Privileges::describe(rt::Members<Privileges>& m) {
  m.property<&Privileges::notifications>(NOTIFICATIONS);
  m.property<&Privileges::friends>(FRIENDS);
  m.property<&Privileges::friends_change>(FRIENDS_CHANGE);
  m.property<&Privileges::shortcut>(SHORTCUT);
  m.property<&Privileges::wall>(WALL);
  m.property<&Privileges::stream>(STREAM);
  m.property<&Privileges::widget>(WIDGET);
  m.property<&Privileges::photos>(PHOTOS);
  m.property<&Privileges::audio>(AUDIO);
  m.property<&Privileges::groups>(GROUPS);
  m.property<&Privileges::action>("action");
}

void Privileges::initPrivileges() { Social().async->done(SNS::INIT_ASYNC_PRIVILEGES); }

void Privileges::showBox(const std::vector<std::string>&) { throw core::nirb::NotImplementedError("not implemented"); }

std::vector<std::string> Privileges::autoInstallLeft(bool required) const {
  std::vector<std::string> left = required ? autoInstallRequired : autoInstallOptional;
  std::erase_if(left, [this](const std::string& name) {
    const rt::Property* granted = classInfo().property(name);
    return granted && granted->get(*this).toBool();
  });
  return left;
}

}  // namespace social
