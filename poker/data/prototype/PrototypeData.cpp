#include "poker/data/prototype/PrototypeData.h"

#include <stdexcept>

#include "core/l10n/Locale.h"

namespace poker {

std::string PrototypeData::name() const {
  if (!name_) name_ = core::getLocale(category_ + "." + ident_);
  return *name_;
}

std::string PrototypeData::description() const {
  if (!description_) description_ = core::getLocale(category_ + "." + ident_ + ".descr");
  return *description_;
}

std::string PrototypeData::getUrl(int32_t) const {
  throw std::logic_error(std::string(classInfo().name()) + " has no picture");
}

void PrototypeData::setIdent(const std::string& ident) {
  ident_ = ident;
  name_.reset();
  description_.reset();
}

void PrototypeData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  in("id", id_);
  std::string ident = in.get("ident", ident_);
  if (ident != ident_) setIdent(ident);
  if (!in("pos", sortOrder_)) in("sort_order", sortOrder_);
}

void PrototypeData::serialize(const Out& out) const {
  UniverseAssetDataContainer::serialize(out);
  out("id", id_);
  out("ident", ident_);
}

}  // namespace poker
