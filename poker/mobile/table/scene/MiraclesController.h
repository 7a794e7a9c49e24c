#pragma once

#include <string_view>

#include "poker/data/effect/EffectData.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/table/scene/TableLightMiracle.h"

namespace poker {

class GameBackground;
class GameTableView;
class MiraclesView;

// Begins and ends the effects of the feasts at one table. Those that come while the player is there are heard, too.
class MiraclesController : public AbstractController {
  RT_CLASS(MiraclesController, AbstractController)
 public:
  // The lights lie in a layer of their own, below the felt view.
  MiraclesController(GameTableView& table, MiraclesView& screen, ui::Group& lights, const GameBackground& ground)
      : table_(table), screen_(screen), lightLayer_(lights), ground_(ground) {}
  void destruct() override;  // ends them all

  void miracle(bool show, const rt::Ref<EffectData>& effect, bool live = false);
  void update(const rt::Ref<EffectData>& effect);                              // its grade has changed
  void test(bool show, std::string_view ident) { show_(ident, show, false); }  // as if it came now, for whoever tries

 private:
  void show_(std::string_view ident, bool show, bool silent);
  void showLights(bool show, bool silent);
  void destroyLights();
  void freeze(const EffectData& effect);
  void rank(const EffectData& effect, bool show);

  GameTableView& table_;
  MiraclesView& screen_;
  ui::Group& lightLayer_;
  const GameBackground& ground_;
  rt::Ref<TableLightMiracle> lights_;  // null while there are none
};

}  // namespace poker
