#pragma once

#include "poker/data/user/PokerUser.h"
#include "ui/controls/BaseProgressBar.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// A player's level, and how far he is from the next one.
class LevelBarWidget : public ui::VGroup {
  RT_CLASS(LevelBarWidget, VGroup)
 public:
  // Shows what he has now; call it again when that changes.
  void setUser(const rt::Ref<PokerUser>& user);
  static void show(const PokerUser& user, ui::Label& level, ui::BaseProgressBar& experience);
  // Otherwise only the bar.
  bool showTextLevel() const { return levelTextGroup_->visible(); }
  void setShowTextLevel(bool show) { levelTextGroup_->setIncludeAndVisible(show); }

 private:
  void assemble() override;

  rt::Ref<ui::Group> levelTextGroup_;
  rt::Ref<ui::Label> levelValueLabel_;
  rt::Ref<ui::HorizontalProgressBar> progressBar_;
};

}  // namespace poker
