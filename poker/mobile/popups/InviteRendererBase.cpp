#include "poker/mobile/popups/InviteRendererBase.h"

#include "core/utils/HTMLUtils.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/controls/List.h"

namespace poker {

void InviteRendererBase::assemble() {
  using ui::List;
  ListItemRenderer::assemble();
  const Assets& assets = *I::assets;
  auto background = rt::make<ui::Scale9Image>(assets.bkg_list());
  background->setLayer(List::BACK_LAYER_0);
  selection_ = rt::make<ui::Scale9Image>(assets.bkg_listSelector());
  selection_->setLayer(List::BACK_LAYER_1);
  avatar_ = rt::make<InviteAvatar>();
  avatar_->setLayers(List::TEXT_LAYER, List::OVER_LAYER, List::OVER_LAYER_1, List::OVER_LAYER_1);
  add({
      ui(background, {.wide = 100, .high = 100}),
      ui(selection_, {.wide = 100, .high = 100}),
      ui(avatar_, {.left = 4, .centerY = 0}),
      ui(name_, {.left = 58, .centerY = 0, .width = 116})
          .font(Fonts::FONT_13)
          .multiline()
          .set(&ui::Label::setLayer, List::TEXT_LAYER),
      ui<ui::Group>({.left = 176, .centerY = 0})
          .add({
              ui<ui::Image>().image(assets.checkBox_bg()).set(&ui::Image::setLayer, List::BACK_LAYER_2),
              ui(tick_, {.centerX = 0, .centerY = 0})
                  .image(assets.checkBox_inner_up())
                  .set(&ui::Image::setLayer, List::BACK_LAYER_3),
          }),
  });
  setIsSelected(false);
}

void InviteRendererBase::setIsSelected(bool selected) {
  ListItemRenderer::setIsSelected(selected);
  selection_->setVisible(selected);
  tick_->setVisible(selected);
}

void InviteRendererBase::setPerson(const rt::Ref<PokerUser>& user) {
  avatar_->setUser(user);
  name_->setText(user ? twoLines(user->name()) : "");
}

std::string InviteRendererBase::twoLines(std::string_view name) {
  const auto shorten = [](std::string_view part) {
    constexpr int32_t LONGEST = 10;
    return core::HTMLUtils::escape(Str::truncName(part, LONGEST));
  };
  const size_t blank = name.find(' ');
  if (blank == std::string_view::npos) return shorten(name);
  return shorten(name.substr(0, blank)) + "\n" + shorten(name.substr(blank + 1));
}

}  // namespace poker
