#pragma once

#include "core/utils/Bag.h"
#include "poker/events/TopsEvent.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "ui/controls/List.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// A leaderboard. It is asked for when the player looks at it, and again every few seconds until it comes. Meanwhile he
// goes on reading the former one; where that was another, it stays for a moment, and then a clip turns. In the end a
// line says that nothing came.
class BaseTopScreen : public ui::Group {
  RT_CLASS(BaseTopScreen, Group)
 public:
  static constexpr int32_t SCROLL_BAR = 5;  // beside the rows
  static constexpr int32_t LIST_WIDTH = 376 + SCROLL_BAR;

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

  virtual void showPlayers(const TopsEvent::Rows& players) = 0;
  virtual std::string emptyText() const = 0;
  virtual int32_t rowCount() const;  // at most

  void setTopType(std::string type);  // and ask for it
  void ask();
  void askUnlessLoading();  // but then after the answer: it may be older than what has changed
  bool isLoading() const { return isLoading_; }
  void showRows();  // or that there are none

  ui::List& list() const { return *list_; }
  ui::Group& listGroup() const { return *listGroup_; }  // for what is seen together with the list
  ui::VGroup& empty() const { return *empty_; }         // what says that there are none
  core::Bag seen;                                       // emptied when the player looks elsewhere

 private:
  void onTop(TopsEvent& event);
  void onRow(ui::ListEvent& event);
  void askAgain();
  bool hasRows() const;  // of its type
  void showOnly(const ui::Node& node);

  rt::Ref<ui::Group> listGroup_;
  rt::Ref<ui::List> list_;
  rt::Ref<LoadingClip> loadingClip_;
  rt::Ref<ui::VGroup> empty_;  // this and the next one instead of the list
  rt::Ref<ui::Label> emptyLine_;
  rt::Ref<ui::Label> error_;
  core::Bag request_;
  std::string topType_ = TopType::FRIENDS_ALL;
  int32_t tries_ = 0;
  bool isLoading_ = false;
  bool isForeign_ = false;   // the rows are those of another type
  bool isOutdated_ = false;  // something has changed since the request
};

}  // namespace poker
