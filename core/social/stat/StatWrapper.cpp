#include "core/social/stat/StatWrapper.h"

using core::Stat;

namespace social {

StatWrapper::StatWrapper(const std::string& project, const std::string& site, const std::string& environment,
                         const std::string& subenvironment)
    : source_(rt::make<core::StatSource>(project, site, environment, subenvironment)) {
  Stat::project = project;
  Stat::site = site;
  Stat::environment = environment;
  Stat::subenvironment = subenvironment;
}

void StatWrapper::event(const rt::Ref<SocialStatEvent>& event) const {
  if (!event->user) event->user = me;
  if (const User* user = event->user.get()) {
    event->sex = user->sex();
    event->age = user->age();
    event->partner = user->partner;
    event->solvency = user->solvency();
    if (user->regDate) event->regdate = user->regDate->epoch();
    if (user->level() >= 0) event->level = user->level();
    if (event->uid.empty()) event->uid = user->id();
  }
  if (event->uid.empty() && me) event->uid = me->id();
  source_->event(event);
}

void StatWrapper::destroy() {
  source_->destroy();
  me = nullptr;
}

}  // namespace social
