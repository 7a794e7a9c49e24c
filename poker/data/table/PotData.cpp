#include "poker/data/table/PotData.h"

#include <algorithm>
#include <cmath>

namespace poker {

bool PotData::checkUser(std::string_view clientID) const {
  return std::find(clients_.begin(), clients_.end(), clientID) != clients_.end();
}

bool PotData::isEqual(const PotData& other) const {
  return value_ == other.value_ && rake_ == other.rake_ && clients_ == other.clients_;
}

void PotData::deserialize(const In& in) {
  in("id", id_);
  in("cash", value_);
  in("rake", rake_);
  in("players", clients_);
}

void PotData::serialize(const Out& out) const {
  out("id", id_);
  out("cash", value_);
  if (!std::isnan(rake_)) out("rake", rake_);
  if (clients_.empty()) return;
  auto list = rt::list();
  for (const std::string& client : clients_) list->items.emplace_back(client);
  out("players", list);
}

}  // namespace poker
