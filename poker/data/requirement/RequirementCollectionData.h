#pragma once

#include "poker/data/requirement/RequirementData.h"

namespace poker {

// Conditions that must all hold, in their order. Reading adds to them; those that nobody knows are left out.
class RequirementCollectionData : public UniverseAssetDataContainer, public IRequirement {
  RT_CLASS(RequirementCollectionData, UniverseAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<RequirementData>>;
  using Types = std::initializer_list<std::string_view>;

  List getAll() const { return childrenAs<RequirementData>(); }
  rt::Ref<RequirementData> getFirst() const;                             // or null
  rt::Ref<RequirementData> getRequirement(std::string_view type) const;  // the first of them, or null
  List getRequirementsByType(Types types) const;
  double getRequirementValue(std::string_view type) const;  // of the first one; not a number without one

  bool check(const UserData& user) const override;  // true when there are none
  bool checkTypes(const UserData& user, Types types) const;
  List fullCheck(const UserData& user) const;  // those that don't hold

 protected:
  void deserialize(const In& in) override;
};

}  // namespace poker
