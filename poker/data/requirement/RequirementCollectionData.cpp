#include "poker/data/requirement/RequirementCollectionData.h"

#include <algorithm>

namespace poker {
namespace {

bool holdAll(const RequirementCollectionData::List& list, const UserData& user) {
  return std::ranges::all_of(list, [&user](const auto& one) { return one->check(user); });
}

}  // namespace

rt::Ref<RequirementData> RequirementCollectionData::getFirst() const {
  return children().empty() ? nullptr : static_cast<RequirementData*>(children().front().get());
}

rt::Ref<RequirementData> RequirementCollectionData::getRequirement(std::string_view type) const {
  List found = getRequirementsByType({type});
  return found.empty() ? nullptr : found.front();
}

RequirementCollectionData::List RequirementCollectionData::getRequirementsByType(Types types) const {
  List found = getAll();
  std::erase_if(found, [types](const auto& one) { return std::ranges::find(types, one->type()) == types.end(); });
  return found;
}

double RequirementCollectionData::getRequirementValue(std::string_view type) const {
  rt::Ref<RequirementData> found = getRequirement(type);
  return found ? found->value() : std::numeric_limits<double>::quiet_NaN();
}

bool RequirementCollectionData::check(const UserData& user) const { return holdAll(getAll(), user); }

bool RequirementCollectionData::checkTypes(const UserData& user, Types types) const {
  return holdAll(getRequirementsByType(types), user);
}

RequirementCollectionData::List RequirementCollectionData::fullCheck(const UserData& user) const {
  List failed = getAll();
  std::erase_if(failed, [&user](const auto& one) { return one->check(user); });
  return failed;
}

void RequirementCollectionData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  if (!in.value().list()) return;
  in.each([this](const In& triple) {
    auto requirement = rt::make<RequirementData>();
    requirement->readExternal(triple);
    if (RequirementType::isValid(requirement->type())) addChild(requirement);
  });
}

}  // namespace poker
