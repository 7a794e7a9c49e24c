#pragma once

#include "core/l10n/L10N.h"
#include "poker/mobile/resources/Animations.h"
#include "poker/mobile/table/TableTheme.h"
#include "runtime/Json.h"
#include "tests/poker/mobile/GameUi.h"
#include "tools/gallery/SampleTable.h"
#include "ui/scene/AnimationManager.h"

namespace poker {

using gallery::pots;
using gallery::SampleTable;

// The game's looks with its clips, fonts that measure as the real ones do, and English texts. A table has its own
// records.
class TableUiTest : public GameUiTest {
 protected:
  TableUiTest() {
    const auto font = rt::File::package().resolve("1x/descriptor/fontAtlas0.json").read();
    const rt::Value descriptor = rt::readJson(font.value()).value;
    for (const auto& entry : *descriptor["d"].map()) {
      root->assetManager()->addBitmapFont(entry.key, texture(1024, 1024), entry.value, 1);
    }
    core::L10N::lang = core::L10N::defaultLang = "en_US";
    for (const std::string name : {"client", "vorn-client"}) {
      const auto texts = rt::File::package().resolve("l10n/get/" + name + "/en_US/l.lng").read();
      core::L10N::initDictionary(name, texts.value(), "en_US");
    }
    core::L10N::defaultDictionary = "vorn-client";
    for (const std::string& pack : Animations::ALL) {
      const auto clips = rt::File::package().resolve("animation/" + pack + ".json").read();
      root->animationManager()->add(pack, rt::ClipLibrary::parse(clips.value()));
    }
    TableTheme::install();
  }
  ~TableUiTest() override {
    core::L10N::dicts.clear();
    core::L10N::lang = core::L10N::defaultLang = core::L10N::defaultDictionary = "";
  }

  // Where the middle of a node stands, in dp from the middle of the stage.
  rt::Point middle(const ui::Node& node) const {
    return {node.xGlobal() + node.width() / 2.0 - 240, node.yGlobal() + node.height() / 2.0 - 160};
  }

  // As the nearest whole milliseconds allow, one frame at a time.
  void wait(int milliseconds) {
    for (int passed = 0; passed < milliseconds; passed += 17) frame();
  }
};

}  // namespace poker
