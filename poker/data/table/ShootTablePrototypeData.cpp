#include "poker/data/table/ShootTablePrototypeData.h"

#include <charconv>

#include "poker/data/UniverseData.h"
#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/shoot/ShootCollectionData.h"

namespace poker {

std::pair<std::string, int32_t> ShootTablePrototypeData::parts() const {
  std::string_view rest = ident();
  for (int piece = 0; piece < 2; ++piece) {
    size_t dash = rest.find('-');
    if (dash == std::string_view::npos) return {};
    rest.remove_prefix(dash + 1);
  }
  rest = rest.substr(0, rest.find('-'));
  size_t mark = rest.find('r');
  if (mark == std::string_view::npos) return {};
  int32_t round = 0;
  std::from_chars(rest.data() + mark + 1, rest.data() + rest.size(), round);
  return {std::string(rest.substr(0, mark)), round};
}

std::string ShootTablePrototypeData::shootID() const { return parts().first; }
int32_t ShootTablePrototypeData::round() const { return parts().second; }

rt::Ref<ShootData> ShootTablePrototypeData::shoot() const {
  return shoot_ || !universe() ? shoot_ : universe()->shootouts()->getById(shootID());
}

void ShootTablePrototypeData::setShoot(const rt::Ref<ShootData>& shoot) { shoot_ = shoot; }

bool ShootTablePrototypeData::hidden() const {
  rt::Ref<ShootData> of = shoot();
  return of ? of->hidden() : TablePrototypeData::hidden();
}

int32_t ShootTablePrototypeData::tableColor() const {
  constexpr int32_t MEGA_COLOR = 0x18385E;
  constexpr int32_t QUALIFIERS_COLOR = 0x5D321A;
  if (int32_t own = TablePrototypeData::tableColor(); own != 0) return own;
  rt::Ref<ShootData> of = shoot();
  uint32_t type = of ? of->type() : static_cast<uint32_t>(ShootType::REGULAR);
  return type == ShootType::MEGA ? MEGA_COLOR : type == ShootType::MEGA_QUALIFIERS ? QUALIFIERS_COLOR : 0;
}

rt::Ref<ChaseTargetData> ShootTablePrototypeData::getChaseTarget() {
  auto target = TablePrototypeData::getChaseTarget();
  if (backend_) target->setBackendID(backend_->id);
  target->setShootID(shootID());
  return target;
}

void ShootTablePrototypeData::deserialize(const In& in) {
  TablePrototypeData::deserialize(in);
  if (in.has("backend")) backend_ = rt::make<core::XServerBackend>(in["backend"].value());
  in("date_start", roundStartDate_);
  in("date_force_end", forceEndDate_);
  in("final_round", finalRound_);
}

}  // namespace poker
