#include "poker/mobile/lobby/header/AchievementsButton.h"

#include "device/social/IAchievementsAndTopsProvider.h"
#include "device/social/ZirizuVizApplication.h"
#include "device/social/amazon/AmazonGameCircle.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "ui/scene/Image.h"

namespace poker {

namespace {

device::IAchievementsAndTopsProvider* gameService() {
  return dynamic_cast<device::IAchievementsAndTopsProvider*>(device::ZirizuVizApplication::provider().get());
}

}  // namespace

// A guest's login has the same class.
bool AchievementsButton::isAvailable() {
  return gameService() && device::ZirizuVizApplication::provider()->loginProviderName() != "Guest";
}

void AchievementsButton::assemble() {
  Button::assemble();
  setName(ComponentNames::BUTTON_GLASS_32x30);
  const bool isAmazon = dynamic_cast<device::AmazonGameCircle*>(device::ZirizuVizApplication::provider().get());
  setUpIcon(rt::make<ui::Image>(isAmazon ? I::assets->assets_AmazonIcon() : I::assets->assets_ggIconPad()));
  listen(rt::MouseEvent::CLICK, this, &AchievementsButton::showAchievements);
}

void AchievementsButton::showAchievements() {
  if (auto* service = gameService()) service->showAchievements();
}

}  // namespace poker
