#pragma once

#include "poker/core/promotion/StockUnit.h"
#include "poker/data/content/IStockTournamentEntryPoint.h"

namespace poker {

class EventAccessNotificationData;
class GameSNGResultEvent;
class NroundsData;
class OfferNotificationData;
class StockUnitOffer;

// A chain of tasks, each an offer of its own, and a final one for whoever has fulfilled them all. Tournaments that a
// task asks for are shown with texts of the pack, which repeats their results like a ladder.
class StockUnitQuestPack : public StockUnit, public IStockTournamentEntryPoint {
  RT_CLASS(StockUnitQuestPack, StockUnit)
 public:
  static constexpr const char* IDENT = "quest_offer_pack";

  explicit StockUnitQuestPack(std::string ident = IDENT) : StockUnit(std::move(ident)) {}

  const std::string& finalQuestIdent() const { return finalQuestIdent_; }
  bool ready() const;                           // the final one is open
  rt::Ref<StockUnitOffer> activeOffer() const;  // the present task, or null
  std::string tableIdent() const override;      // where it is fulfilled; "nope" for one without a tournament

 protected:
  void updateProto() override;
  void activate() override;
  void deactivate() override;

 private:
  bool isQuest(const std::string& offerIdent) const;
  void showCompletion();
  void onAccess(const EventAccessNotificationData& access);
  void onOffer(const OfferNotificationData& announcement);
  void onOfferEnd(const OfferNotificationData& announcement);
  void onResult(GameSNGResultEvent& event);
  void onTableClosed() { isResultShown_ = false; }

  std::string questIdentPrefix_;
  std::string finalQuestIdent_;
  bool isResultShown_ = false;       // the offer's own popup tells of the running tournament
  rt::Ref<NroundsData> lastResult_;  // its texts, while the result may be shown
  core::Bag bag_;
};

}  // namespace poker
