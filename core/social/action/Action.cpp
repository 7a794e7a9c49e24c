#include "core/social/action/Action.h"

namespace social {

void Action::readExport(const rt::Value& record) {
  if (record.isEmpty()) return;
  interval = core::PDateInt(record["interval"]);
  ident = rt::fromValue<std::string>(record["ident"]);
  status = record["status"].toInt();
  config = record["config"];
  data = record["data"];
  id = rt::fromValue<std::string>(record["id"]) + ident + std::to_string(interval->from.epoch());
}

}  // namespace social
