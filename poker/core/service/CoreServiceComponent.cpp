#include "poker/core/service/CoreServiceComponent.h"

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/data/UniverseData.h"
#include "poker/data/proxy/XProxyData.h"

namespace poker {

CoreServiceComponent::CoreServiceComponent() = default;
CoreServiceComponent::~CoreServiceComponent() = default;

void CoreServiceComponent::assemble() {
  EvDispatcher::assemble();
  subcomponents_ = createCollection();
}

std::unique_ptr<CoreServiceComponentCollection> CoreServiceComponent::createCollection() const {
  return std::make_unique<CoreServiceComponentCollection>();
}

// ---- Phases

void CoreServiceComponent::preinit() {
  preinit_();
  subcomponents_->preinit();
}

void CoreServiceComponent::initialize() {
  initialize_();
  subcomponents_->initialize();
}

void CoreServiceComponent::initializeOnConnectionEstablised() {
  initializeOnConnectionEstablised_();
  subcomponents_->initializeOnConnectionEstablished();
}

void CoreServiceComponent::initializeLately() {
  initializeLately_();
  subcomponents_->initializeLately();
}

void CoreServiceComponent::destroy() {
  if (std::exchange(destroyed_, true)) return;
  destroy_();
}

void CoreServiceComponent::destroy_() {
  bag.empty();
  subcomponents_->destroy();
}

// ---- Accessors

Service& CoreServiceComponent::core() const { return Service::core(); }
UniverseData* CoreServiceComponent::universe() const { return core().universe(); }
XProxyData* CoreServiceComponent::xproxy() const { return universe()->proxy(); }
RoomData* CoreServiceComponent::room() const { return core().room(); }
rt::EventDispatcher* CoreServiceComponent::proxyEvents() const { return xproxy(); }

}  // namespace poker
