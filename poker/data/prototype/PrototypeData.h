#pragma once

#include <optional>

#include "core/unit/IIDUnit.h"
#include "poker/data/common/ImageSizeType.h"
#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

struct PrototypeCategoryType {
  PrototypeCategoryType() = delete;

  static constexpr const char* GIFT = "gift";
  static constexpr const char* COLLECTION = "col";
  static constexpr const char* ROOM = "room_group";
  static constexpr const char* TABLE = "table_group";
  static constexpr const char* ACHIEVEMENT = "achievement";
  static constexpr const char* SPECIAL_ACHIEVEMENT = "spec_achieve";
};

// A kind of things, such as a gift or a group of rooms, apart from the single ones that a player meets. Category and
// ident name its texts and its pictures.
class PrototypeData : public UniverseAssetDataContainer, public core::IIDUnit, public IComplexGraphicsAsset {
  RT_CLASS(PrototypeData, UniverseAssetDataContainer)
 public:
  explicit PrototypeData(std::string category) : category_(std::move(category)) {}

  const std::string& id() const override { return id_; }
  const std::string& ident() const override { return ident_; }
  const std::string& category() const { return category_; }
  std::string name() const override;        // as the player reads it
  virtual std::string description() const;  // the same
  virtual int32_t sortOrder() const { return sortOrder_; }

  // Kinds that are shown as a picture have an address; the others throw.
  std::string getUrl(int32_t size) const override;

 protected:
  virtual void setIdent(const std::string& ident);  // forgets the texts
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  std::string id_;
  std::string ident_;
  std::string category_;
  int32_t sortOrder_ = 0;
  mutable std::optional<std::string> name_;
  mutable std::optional<std::string> description_;
};

}  // namespace poker
