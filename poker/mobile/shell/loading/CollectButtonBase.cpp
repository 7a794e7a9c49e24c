#include "poker/mobile/shell/loading/CollectButtonBase.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/LoaderScale3Image.h"
#include "poker/mobile/shell/loading/LoaderText.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"

namespace poker {

CollectButtonBase::CollectButtonBase(rt::Ref<LoaderAssets> assets) : assets_(std::move(assets)) {}
CollectButtonBase::~CollectButtonBase() = default;

void CollectButtonBase::assemble() {
  const double width = nativePixels(236);
  const auto* ground = addChild(LoaderScale3Image::ofWidth(*assets_, LoaderAssets::name_collect_button_lt,
                                                           LoaderAssets::name_collect_button_ct, width));
  const auto label = rt::make<LoaderText>(LoaderText::Look{.size = 15, .isBold = true});
  label->setText(core::getLocale("apploader.game_loaded_lumzo"));
  label->move((width - label->width()) / 2, (ground->height() * 0.9 - label->height()) / 2);
  addChild(label);
  rt::Image* icon = addChild(assets_->getBitmap(LoaderAssets::name_collect_button_icon));
  icon->move(label->x() + label->width() + nativePixels(10), (ground->height() - icon->height()) / 2);
  LoaderButton::assemble();
}

}  // namespace poker
