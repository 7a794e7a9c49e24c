#pragma once

#include "poker/mobile/resources/Animations.h"
#include "runtime/Json.h"
#include "tests/poker/mobile/EnglishTexts.h"
#include "tests/poker/mobile/GameUi.h"
#include "tests/ui/Nodes.h"
#include "tools/gallery/SampleTable.h"
#include "ui/scene/AnimationManager.h"
#include "ui/text/Label.h"

namespace poker {

using gallery::pots;
using gallery::SampleTable;

// All nodes of a class below another, from the bottom to the top.
template <class T>
std::vector<T*> all(const ui::Group& group) {
  std::vector<T*> found;
  for (const auto& child : group.ownChildren()) {
    if (auto* wanted = dynamic_cast<T*>(child.get())) found.push_back(wanted);
    if (auto* inner = dynamic_cast<ui::Group*>(child.get())) {
      for (T* below : all<T>(*inner)) found.push_back(below);
    }
  }
  return found;
}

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
    for (const std::string& pack : Animations::ALL) {
      const auto clips = rt::File::package().resolve("animation/" + pack + ".json").read();
      root->animationManager()->add(pack, rt::ClipLibrary::parse(clips.value()));
    }
  }

  // Where the middle of a node stands, in dp from the middle of the stage.
  rt::Point middle(const ui::Node& node) const {
    return {node.xGlobal() + node.width() / 2.0 - 240, node.yGlobal() + node.height() / 2.0 - 160};
  }

  // As the nearest whole milliseconds allow, one frame at a time.
  void wait(int milliseconds) {
    for (int passed = 0; passed < milliseconds; passed += 17) frame();
  }

 private:
  EnglishTexts texts_;
};

}  // namespace poker
