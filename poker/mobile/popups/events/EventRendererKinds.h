#pragma once

#include "poker/mobile/controls/events/EventRendererBase.h"
#include "poker/mobile/controls/pictures/AchievementIcon.h"
#include "poker/mobile/controls/pictures/CollectionIcon.h"
#include "poker/mobile/controls/pictures/GiftCounter.h"
#include "poker/mobile/controls/pictures/GiftIcon.h"
#include "ui/controls/LiteList.h"
#include "ui/scene/Scale3ImageHor.h"

// The kinds of events that rows show.
namespace poker {

// Somebody has given the player a gift. He can look at it, at the giver, and give something back.
class EventRendererReceiveGift : public EventRendererActivityBase {
  RT_CLASS(EventRendererReceiveGift, EventRendererActivityBase)
 protected:
  void assemble() override;
  void update() override;
  void onLeftButton() override;
  void onRightButton() override;

 private:
  void openGift();

  rt::Ref<GiftEventIcon> icon_;
  rt::Ref<GiftCounter> counter_;
};

// Somebody has bought money for him.
class EventRendererFillup : public EventRendererActivityBase {
  RT_CLASS(EventRendererFillup, EventRendererActivityBase)
 protected:
  void update() override;
  void onRightButton() override;
};

// Somebody plays because he has invited him.
class EventRendererInviteBonus : public EventRendererActivityBase {
  RT_CLASS(EventRendererInviteBonus, EventRendererActivityBase)
 protected:
  void update() override;
};

// Somebody respects him.
class EventRendererRespectsPresent : public EventRendererActivityBase {
  RT_CLASS(EventRendererRespectsPresent, EventRendererActivityBase)
 protected:
  void update() override;
  void onRightButton() override;
};

// He has exchanged a piece of a collection with somebody.
class EventRendererCollectionItemTraded : public EventRendererActivityBase {
  RT_CLASS(EventRendererCollectionItemTraded, EventRendererActivityBase)
 protected:
  void assemble() override;
  void update() override;
  void onRightButton() override;

 private:
  void openPiece();

  rt::Ref<CollectionEventIcon> icon_;
};

// Somebody wants to be his buddy.
class EventRendererBuddy : public EventRendererActivityBase {
  RT_CLASS(EventRendererBuddy, EventRendererActivityBase)
 public:
  void refuse(NotificationData& request) override { Helper::answer(request, Helper::Answer::Refuse); }

 protected:
  void update() override;
  void onLeftButton() override { refuse(*notification()); }
  void onRightButton() override { Helper::answer(*notification(), Helper::Answer::Agree); }

 private:
  using Helper = EventRendererHelper;
};

// ---- What the player has reached. A tap shows more and takes the event away.

class EventRendererAchievement : public EventRendererActivityBase {
  RT_CLASS(EventRendererAchievement, EventRendererActivityBase)
 public:
  void showInfo() override;
  bool removeOnTap() const override { return true; }

 protected:
  void assemble() override;
  void update() override;

 private:
  rt::Ref<AchievementEventIcon> icon_;
};

class EventRendererLevelUp : public EventRendererActivityBase {
  RT_CLASS(EventRendererLevelUp, EventRendererActivityBase)
 public:
  bool removeOnTap() const override { return true; }

 protected:
  void assemble() override;
  void update() override;
};

// A milestone hand at his table. Its rows have a ground of their own.
class EventRendererAnnyversaryHand : public EventRendererActivityBase {
  RT_CLASS(EventRendererAnnyversaryHand, EventRendererActivityBase)
 public:
  bool removeOnTap() const override { return true; }
  void setPositionInList(int32_t index, int32_t total) override;

 protected:
  void assemble() override;
  void update() override;

 private:
  rt::Ref<ui::Scale3ImageHor> top_;
  rt::Ref<ui::Scale3ImageHor> middle_;
  rt::Ref<ui::Scale3ImageHor> bottom_;
};

// Several pieces of a collection, in a higher row. More may join them.
class EventRendererMultipleCollectionItemsGiven : public EventRendererBase {
  RT_CLASS(EventRendererMultipleCollectionItemsGiven, EventRendererBase)
 public:
  void showInfo() override;
  bool removeOnTap() const override { return true; }

 protected:
  void assemble() override;
  void update() override;

 private:
  rt::Ref<ui::LiteList> pieces_;
  rt::Ref<ui::Label> label_;
};

}  // namespace poker
