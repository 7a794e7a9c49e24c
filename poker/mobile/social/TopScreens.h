#pragma once

#include <map>

#include "poker/data/notification/EventCenterData.h"
#include "poker/mobile/controls/buttons/LeverRadioSwitch.h"
#include "poker/mobile/controls/lists/ListTextCaptionRenderer.h"
#include "poker/mobile/controls/pictures/GiftSamples.h"
#include "poker/mobile/social/BaseTopScreen.h"

// The three views of the lobby's social screen.
namespace poker {

// Who wants to be the player's friend, whom he has asked, and how he and his friends stand.
class TopScreenFriends : public BaseTopScreen {
  RT_CLASS(TopScreenFriends, BaseTopScreen)
 public:
  static constexpr const char* ID = "friends";

 protected:
  void assemble() override;
  void onAddToStage() override;
  void showPlayers(const TopsEvent::Rows& players) override;
  std::string emptyText() const override;
  int32_t rowCount() const override;

 private:
  void addTable();
  void playNow();
  void onBuddies();
  void onRequests();
  void collectRequests();
  void showSections();

  TopsEvent::Rows players_;                           // of the latest answer
  std::vector<rt::Ref<EventCenterData>> requests_;    // the oldest that was seen here comes first
  std::map<std::string, rt::Ref<TopUserData>> sent_;  // by user
  rt::Ref<ListTextCaptionItemData> requestsTitle_;
  rt::Ref<ListTextCaptionItemData> sentTitle_;
  rt::Ref<ListTextCaptionItemData> playersTitle_;
  rt::Ref<ui::Group> table_;  // where a player without friends finds some
  bool isWaiting_ = false;    // for the end of a change in the collections
};

// What others did for the player.
class TopScreenActivity : public ui::Group {
  RT_CLASS(TopScreenActivity, Group)
 public:
  static constexpr const char* ID = "activity";

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  void refresh();
  void playNow();

  rt::Ref<ui::List> list_;
  rt::Ref<ui::VGroup> empty_;
  rt::Ref<GiftSamples> samples_;  // what may come, for whoever has nothing yet
  core::Bag seen_;
};

// This week's tournament, and the one before.
class TopScreenWeekly : public BaseTopScreen {
  RT_CLASS(TopScreenWeekly, BaseTopScreen)
 public:
  static constexpr const char* ID = "tournament";

 protected:
  void assemble() override;
  void showPlayers(const TopsEvent::Rows& players) override;
  std::string emptyText() const override;

 private:
  void showTournament();
  void onLever() { setTopType(lever_->selectedItem().type); }

  rt::Ref<LeverRadioSwitch> lever_;
};

}  // namespace poker
