#pragma once

#include <limits>
#include <map>
#include <vector>

#include "poker/data/client/GameClientCollectionData.h"

namespace poker {

class EffectCollectionData;
class GameIndexData;
class JumpStateCollectionData;
class PotCollectionData;
class PotData;
class TipCollectionData;

// The hand that is played at a table which the player has opened, and what lies on that table besides.
//
// It reads and writes its keys in the table's own record. The game model changes it from hand to hand. It dispatches
// `GameDataEvent`s.
class GameData : public TableAssetDataContainer {
  RT_CLASS(GameData, TableAssetDataContainer)
 public:
  using Cards = std::vector<Card>;

  GameData();
  ~GameData() override;

  // ---- Its parts

  GameClientCollectionData* clients() const { return clients_.get(); }  // everybody at the table
  PotCollectionData* pots() const { return pots_.get(); }
  GameIndexData* gameIndex() const { return gameIndex_.get(); }
  TipCollectionData* tips() const { return tips_.get(); }
  EffectCollectionData* effects() const { return effects_.get(); }
  JumpStateCollectionData* jumpState() const { return jumpState_.get(); }  // null at tables of a tutorial or replay
  void setJumpState(const rt::Ref<JumpStateCollectionData>& state);

  // ---- The table

  bool needFillupOnEnter = false;  // the player must buy in first
  rt::Value initChatMessages;      // that came with the table
  bool isTutorial() const { return isTutorial_; }
  bool isReplay() const;  // its room is none of the universe's
  bool isReal() const { return !isTutorial() && !isReplay(); }

  double smallBlind() const;  // of this hand, else that of the table's group
  void setSmallBlind(double blind);
  double bigBlind() const { return smallBlind() * 2; }
  bool canWaitNextHand() const;  // the blinds are high enough for it

  // ---- The hand

  const Cards& tableCards() const { return tableCards_; }
  void updateTableCards(const Cards& cards);  // puts them beside the others; none clears the table
  Cards allinWaitingCards;                    // that the servers sent ahead, for the end of the hand
  bool gameStartEmulated = false;             // the player came in the middle of it
  bool betDuringRound = false;                // somebody has bet in this betting round
  using Pots = std::vector<rt::Ref<PotData>>;
  const Pots& tablePots() const { return tablePots_; }  // for display
  void setTablePots(const Pots& pots);

  void reset();  // for the next hand

  // ---- Where seats stand on the screen, both counted from 1

  int32_t localMaxPlaces() const;
  void setLocalMaxPlaces(int32_t count) { localMaxPlaces_ = count; }
  void placesShift(int32_t shift);  // turns the table; 1 leaves it
  void placesMap(int32_t realPlace, int32_t localPlace) { places_[localPlace] = realPlace; }
  int32_t getRealPlace(int32_t localPlace) const;  // 0 where there is none

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  rt::Ref<GameClientCollectionData> clients_;
  rt::Ref<PotCollectionData> pots_;
  rt::Ref<GameIndexData> gameIndex_;
  rt::Ref<TipCollectionData> tips_;
  rt::Ref<EffectCollectionData> effects_;
  rt::Ref<JumpStateCollectionData> jumpState_;
  bool isTutorial_ = false;
  double smallBlind_ = std::numeric_limits<double>::quiet_NaN();
  Cards tableCards_;
  Pots tablePots_;
  int32_t localMaxPlaces_ = 0;
  std::map<int32_t, int32_t> places_;  // the real one of each local one
};

}  // namespace poker
