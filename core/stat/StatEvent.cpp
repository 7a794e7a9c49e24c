#include "core/stat/StatEvent.h"

#include <cmath>
#include <stdexcept>

#include "core/application/ApplicationInitializer.h"

namespace core {

void StatEvent::describe(rt::Members<StatEvent>& m) {
  m.field<&StatEvent::project>("project");
  m.field<&StatEvent::site>("site");
  m.field<&StatEvent::environment>("environment");
  m.field<&StatEvent::subenvironment>("subenvironment");
  m.field<&StatEvent::visitType>("visitType");
  m.field<&StatEvent::type>("type");
  m.field<&StatEvent::uid>("uid");
  m.field<&StatEvent::sex>("sex");
  m.field<&StatEvent::country>("country");
  m.field<&StatEvent::solvency>("solvency");
  m.field<&StatEvent::age>("age");
  m.field<&StatEvent::level>("level");
  m.field<&StatEvent::partner>("partner");
  m.field<&StatEvent::regdate>("regdate");
  m.field<&StatEvent::count>("count");
  m.field<&StatEvent::value>("value");
  m.field<&StatEvent::v>("v");
  m.field<&StatEvent::backends>("backends");
}

void StatEvent::set(std::string_view name, const rt::Value& member) {
  if (const rt::Property* field = classInfo().property(name)) return field->set(*this, member);
  members_->set(name, member);
}

rt::Value StatEvent::get(std::string_view name) const {
  const rt::Property* field = classInfo().property(name);
  return field ? field->get(*this) : (*members_)[name];
}

rt::Ref<rt::Map> StatEvent::export_() const {
  if (project.empty() || type.empty()) throw std::invalid_argument("StatEvent.export: project and type are required");
  auto orNull = [](const std::string& text) { return text.empty() ? rt::Value(nullptr) : rt::Value(text); };
  auto fields = rt::map({{"project", project + (ApplicationInitializer::DEV() ? "DEV" : "")},
                         {"env", orNull(environment)},
                         {"site", orNull(site)},
                         {"type", type},
                         {"visit_type", orNull(visitType)}});
  auto add = [&](const char* name, const rt::Value& field, bool isSet) {
    if (isSet) fields->set(name, field);
  };
  add("subenv/pd16", subenvironment, !subenvironment.empty());
  add("value", value, !std::isnan(value));
  add("count", count, count > 1);
  add("sex", sex, sex >= 0);
  add("solvency", solvency, solvency >= 0);
  add("age", age, age >= 0);
  add("level", level, level >= 0);
  add("partner", partner, !partner.empty());
  add("regdate", regdate, regdate >= 0);
  add("uid", uid, !uid.empty());
  add("v", v, v > 0);
  add("country/pd16", country, !country.empty());
  for (const auto& member : *members_) fields->set(member.key, member.value);
  return fields;
}

}  // namespace core
