#include "poker/mobile/controls/buttons/AchievementsButton.h"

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

// Guests may also have the provider of a game service, but no achievements.
bool AchievementsButton::isAvailable() {
  return gameService() && device::ZirizuVizApplication::provider()->loginProviderName() != "Guest";
}

void AchievementsButton::assemble() {
  Button::assemble();
  const Assets& assets = *I::assets;
  const bool isAmazon = dynamic_cast<device::AmazonGameCircle*>(device::ZirizuVizApplication::provider().get());
  if (place_ == Place::Lobby) {
    setName(ComponentNames::BUTTON_GLASS_32x30);
    setIcon(isAmazon ? assets.assets_AmazonIcon() : assets.assets_ggIconPad());
  } else {
    setName(ComponentNames::BUTTON_GREY_32x32);
    setIcon(isAmazon ? assets.assets_AmazonAchiev() : assets.assets_ggIconAchiev());
  }
  listen(rt::MouseEvent::CLICK, this, &AchievementsButton::showAchievements);
}

void AchievementsButton::showAchievements() {
  if (auto* service = gameService()) service->showAchievements();
}

}  // namespace poker
