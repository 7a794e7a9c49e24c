#include "poker/mobile/controls/screens/EmptyPanel.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/ParallaxGroup.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void EmptyPanel::assemble() {
  constexpr int32_t HEADER_HEIGHT = 44;
  LobbyScreen::assemble();
  rt::Ref<ui::Group> room = ui<ui::Group>({.height = HEADER_HEIGHT})
                                .add({ui(titleBar_, {.top = 0, .height = HEADER_HEIGHT, .wide = 100})
                                          .look(ComponentNames::HEADER_TOP)
                                          .set(&ui::Header::setTitle, title_)});
  header = room;
  left_->setLeft(0);
  left_->setBottom(0);
  right_->setRight(0);
  right_->setBottom(0);
  add({
      ui(content_, {.left = 0, .wide = 100, .high = 100})
          .add({
              ui<ui::ParallaxGroup>({.wide = 100, .high = 100}).add({left_, right_}),
              ui<Group>({.centerX = 0, .centerY = 0, .padding = 20})
                  .set(&Group::setBackgroundSkin, rt::make<ui::Scale9Image>(I::assets->bkg_content()))
                  .add(
                      {ui<ui::Label>().font(Fonts::FONT_13.name(), Fonts::COLOR_GRAY_2).text("ui.PopupRouter.notYet")}),
          }),
  });
}

void EmptyPanel::moveTo(double position) {
  content_->setLeft(static_cast<int32_t>(position * ui::ZeltoUI::instance->stageWidth()));
}

}  // namespace poker
