#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

// Links into the game, in the order of their coming. The universe keeps those of the whole run: of the launch, of
// pushes, and those that the player has tapped in texts. Content keeps its own.
class ReferralCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ReferralCollectionData, UniverseAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<ReferralData>>;

  rt::Ref<ReferralData> getFirst() const;  // or null
  List getAll() const { return childrenAs<ReferralData>(); }
  List getByType(std::string_view type) const;

  // Makes the link that a name, a href, a JSON text or an object describes, without adding it. Null for what describes
  // none; what is malformed is reported.
  rt::Ref<ReferralData> buildReferral(const In& data, const rt::Value& entryPoint = {},
                                      const std::string& userID = {}) const;
  // Adds it, too, and asks for it to be followed.
  rt::Ref<ReferralData> addReferral(const In& data, const rt::Value& entryPoint = {}, const std::string& userID = {});

 protected:
  void deserialize(const In& in) override;
};

}  // namespace poker
