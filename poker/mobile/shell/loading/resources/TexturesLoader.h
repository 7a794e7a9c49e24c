#pragma once

#include "core/event/AnyEvent.h"
#include "core/loader/MultiLoader.h"
#include "poker/mobile/shell/loading/resources/FontLoader.h"
#include "ui/core/dpi.h"

namespace poker {

// Brings the atlases of a density to the GPU, with their descriptors and fonts. After a lost context it only brings the
// pictures back: atlases, textures and fonts stay the same objects.
//
// It always ends in `COMPLETE`; an atlas that can't be read is left out. Then it tells `MobilePoker` that the textures
// are there.
class TexturesLoader : public core::MultiLoader {
  RT_CLASS(TexturesLoader, core::MultiLoader)
 public:
  using Reload = FontLoader::Reload;
  explicit TexturesLoader(double density = ui::dpi, Reload reload = Reload::No)
      : MultiLoader(true), density_(density), reload_(reload) {}

 private:
  void assemble() override;
  void addLargeFonts();
  void addFontVolume(int volume);
  void onEntryLoaded(core::AnyEvent& event);
  void onEntryFailed(core::AnyEvent& event);
  void checkLargeFonts();
  void upload(const std::string& atlas, const rt::Value& picture);
  void onCompleteImpl(bool) override { partDone(); }
  void partDone();
  void registerFonts();
  bool isReload() const { return reload_ == Reload::Yes; }

  double density_;
  Reload reload_;
  rt::Ref<FontLoader> largeFonts_;  // of languages with many signs
  int unfinished_ = 1;              // all reading, and each upload
  std::vector<rt::Value> volumes_;  // of the package's fonts
};

}  // namespace poker
