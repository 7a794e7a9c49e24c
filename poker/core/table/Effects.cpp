#include "poker/core/table/Effects.h"

#include "poker/data/effect/EffectCollectionData.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

void Effects::initialize_() {
  CoreServiceGameComponent::initialize_();
  xlisten(TCPCommand::EFFECTS_ADDED_IN, this, &Effects::onAdded);
  xlisten(TCPCommand::EFFECTS_UPDATE_IN, this, &Effects::onAdded);
  xlisten(TCPCommand::EFFECTS_REMOVED_IN, this, &Effects::onRemoved);
  xlisten(TCPCommand::CLIENT_EFFECTS_UPDATE_IN, this, &Effects::onClientsUpdated);
}

void Effects::onAdded(XProxyDataEvent& event) { table()->game()->effects()->addByObject(event.data); }

void Effects::onRemoved(XProxyDataEvent& event) {
  EffectCollectionData* effects = table()->game()->effects();
  if (rt::Ref<EffectData> effect = effects->getByIdent(event.data["ident"].toText()))
    effects->removeChild(effect.get());
}

void Effects::onClientsUpdated(XProxyDataEvent& event) {
  core::In(event.data)["clients"].eachWithKey([this](const std::string& id, const core::In& effects) {
    rt::Ref<GameClientData> client = table() ? table()->game()->clients()->getByID(id) : nullptr;
    if (client) client->user()->effects()->readExternal(effects);
  });
}

}  // namespace poker
