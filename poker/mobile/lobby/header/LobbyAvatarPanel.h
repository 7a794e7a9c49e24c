#pragma once

#include "poker/mobile/controls/avatar/AvatarLevel.h"
#include "poker/mobile/lobby/header/ILobbyHeader.h"
#include "poker/mobile/lobby/header/LevelBarWidgetNew.h"
#include "ui/scene/HGroup.h"

namespace poker {

// The player's name. A tap on it opens his profile.
class LobbyAvatarNamePanel : public ui::Group {
  RT_CLASS(LobbyAvatarNamePanel, Group)
 public:
  void init(const rt::Ref<PokerUser>& player);
  void touchEnd(bool inside) override;

 private:
  void assemble() override;
  void showName();

  rt::Ref<PokerUser> player_;
  rt::Ref<ui::Label> nameLabel_;
};

// The player's picture, name and level. A tap beside these opens his profile, too.
class LobbyAvatarPanelBase : public ui::Group, public ILobbyHeaderAvatar {
  RT_CLASS(LobbyAvatarPanelBase, Group)
 public:
  void init(const rt::Ref<PokerUser>& player) override;
  void touchEnd(bool inside) override;

 protected:
  void assemble() override;
  virtual void showLevel() = 0;

  rt::Ref<PokerUser> player_;
  rt::Ref<AvatarLobby> avatar_;
  rt::Ref<LobbyAvatarNamePanel> namePanel_;
  rt::Ref<ui::HGroup> levelGroup_;
};

class LobbyAvatarPanel : public LobbyAvatarPanelBase {
  RT_CLASS(LobbyAvatarPanel, LobbyAvatarPanelBase)
 private:
  void assemble() override;
  void showLevel() override { levelBar_->setUser(player_); }

  rt::Ref<LevelBarWidget> levelBar_;
};

class LobbyAvatarPanelNew : public LobbyAvatarPanelBase {
  RT_CLASS(LobbyAvatarPanelNew, LobbyAvatarPanelBase)
 private:
  void assemble() override;
  void showLevel() override { levelBar_->setUser(player_); }

  rt::Ref<LevelBarWidgetNew> levelBar_;
};

}  // namespace poker
