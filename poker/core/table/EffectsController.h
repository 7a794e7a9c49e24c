#pragma once

#include <map>

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

class EffectCollectionData;

// Tells the screen which effects begin, change and end, around the table and around each player whose cards or chips
// are there. Those of a player who sits down are begun by the commands that seat him.
class EffectsController : public CoreServiceGameComponent {
  RT_CLASS(EffectsController, CoreServiceGameComponent)
 protected:
  void initializeLately_() override;
  void destroy_() override;

 private:
  void begin();
  void onClientAdded(rt::Event& event);
  void onClientRemoved(rt::Event& event);
  void onState(rt::Event& event);
  void onEffect(rt::Event& event);

  enum class Start : uint8_t { ByOthers, Now, InTurn };
  void follow(const rt::Ref<GameClientData>& client, Start how);
  void start(const EffectCollectionData& effects, Start how);
  void giveBadge(GameClientData& client);  // of the promotion that runs
  void watch(core::Bag& life, EffectCollectionData* effects);

  std::map<std::string, core::Bag> followed_;  // by client
};

}  // namespace poker
