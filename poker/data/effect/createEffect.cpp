#include "poker/data/UniverseFactory.h"
#include "poker/data/effect/EffectData.h"
#include "poker/data/effect/EffectType.h"

namespace poker {
namespace {

rt::Ref<EffectData> effectOf(const std::string& ident) {
  if (ident == EffectType::FROST) return rt::make<UserFrostEffectData>(ident);
  if (ident == EffectType::FEB23) return rt::make<User23FebEffectData>(ident);
  if (ident == EffectType::NOVEMBER_CROWN) return rt::make<UserEffectData>(ident);
  return rt::make<TableEffectData>(ident);
}

}  // namespace

rt::Ref<EffectData> UniverseFactory::createEffect(const In& data, const std::string& ident) {
  if (data.value().isEmpty()) return nullptr;
  rt::Ref<EffectData> effect = effectOf(ident.empty() ? data.get("ident", "") : ident);
  effect->readExternal(data);
  return effect;
}

}  // namespace poker
