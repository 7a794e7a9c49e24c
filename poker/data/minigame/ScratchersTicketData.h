#pragma once

#include <optional>
#include <vector>

#include "core/loader/JSONLoader.h"
#include "poker/data/minigame/ScratchersCellData.h"
#include "poker/data/minigame/ScratchersLayout.h"
#include "poker/data/money/MoneyData.h"

namespace social {
struct ServerReply;
}

namespace poker {

class ScratchersData;

// The scratch cards of one kind: how many the player holds, what they cost, and the one in play with its nine cells.
//
// The server decides each card's prize and sends it along; `ScratchersLayout` puts amounts under the cells that tell
// the same. A decided card is used up at once: the server pays it and names the next one, while this one still lies
// there (`utilize(false)`). The next one comes when the player asks for it (`utilize()`).
//
// What was scratched is kept in the player's remote storage, so he finds it again after a restart.
//
// As a part of a reward the record only tells the kind and the amount.
class ScratchersTicketData : public UniverseAssetDataContainer, public IReward {
  RT_CLASS(ScratchersTicketData, UniverseAssetDataContainer)
 public:
  static constexpr int32_t MAP_SIZE = 9;
  static constexpr int32_t MATCH_CELLS = 3;  // equal amounts that win
  static constexpr int32_t FOURFOLD_CELLS = 4;
  static constexpr int32_t FAKE_PRIZE_CELLS = 5;
  static constexpr int32_t MAX_EQUAL = 2;
  static constexpr int32_t SO_VERSION = 3;  // of what is kept

  explicit ScratchersTicketData(std::string type) : type_(std::move(type)) {}

  // ---- The kind

  const std::string& type() const { return type_; }  // a `ScratchersTicketType`
  std::string name() const override;                 // "GOLDEN"
  std::string packName() const;                      // "5 x GOLDEN"
  std::string getLocalizedName() const;
  std::string rewardType() const override { return "scratches"; }
  int32_t amount() const { return amount_; }          // that the player holds, free ones included
  int32_t amountFree() const { return amountFree_; }  // of them
  int32_t purchaseAmount() const { return purchaseAmount_; }
  MoneyData* price() const { return price_.get(); }
  double maxPrize() const;                           // the highest, 0 before it is known
  static const char* getPrizeWeight(double amount);  // "small", "medium", "large", "pot"
  ScratchersData* data() const;                      // the game; null outside of it

  // ---- The card in play

  std::vector<rt::Ref<ScratchersCellData>> getCells() const { return childrenAs<ScratchersCellData>(); }
  double prize() const { return prize_; }  // 0 where it loses
  // The highest amount of which only one was missing among the cells that the player scratched; none where he has won.
  std::optional<double> nearPrize() const;
  int32_t mode() const;                             // a `ScratchersMode`: the game's, from when it was laid out
  int32_t scratched() const { return scratched_; }  // cells
  int32_t cellsToScratchCount() const;              // at most
  bool gameOver() const { return scratched_ >= cellsToScratchCount(); }
  bool wasted() const { return wasted_; }                         // it is decided
  bool utilized() const { return isUtilizing_ || nextId_ != 0; }  // and used up

  void makeSequence();  // lays out its amounts, once
  // Decides it, after scratches.
  enum class Save : bool { No, Yes };
  void check(Save save = Save::Yes);

  // ---- The next one. Each request says "open" and "complete", and its answer changes the amounts.

  bool busy() const { return request_ != nullptr; }
  void buy(const rt::Ref<ScratchersCellData>& cell = nullptr);
  void utilize(bool reset = true);
  const rt::Ref<ScratchersCellData>& cellToScratch() const { return cellToScratch_; }  // that he touched to buy one

 protected:
  void assemble() override;
  void deserialize(const In& in) override;
  void addedToUniverse() override;
  void removedFromUniverse() override;

 private:
  friend class ScratchersData;

  void load();  // what was scratched before a restart
  void onNewMode();
  void readCard(const In& in);
  void takeCard(int32_t id, double prize);
  void setAmounts(int32_t amount, int32_t free, int32_t added);
  void reset();
  void request(const char* path);
  void onReply(const social::ServerReply& reply);
  void onScratch(rt::Event& event);
  void openRest();
  void showHighlights();
  void save() const;
  void forget() const;
  std::string storageKey() const { return "scratchers_" + type_; }
  std::string stamp(int32_t mode, int32_t id) const;

  const std::string type_;
  rt::Ref<MoneyData> price_ = link<MoneyData>(MoneyType::CHIPS);
  ScratchersTables tables_;
  mutable double maxPrize_ = 0;
  int32_t amount_ = 0;
  int32_t amountFree_ = 0;
  int32_t purchaseAmount_ = 0;

  int32_t id_ = 0;  // 0 for none
  double prize_ = 0;
  int32_t mode_ = 0;         // in which it was laid out
  ScratchersLayout layout_;  // its sequence is empty before the first scratch
  int32_t scratched_ = 0;
  bool isLaidOut_ = false;
  bool wasted_ = false;

  bool isUtilizing_ = false;  // the server is asked to use the card that still lies there, or had no other one
  int32_t nextId_ = 0;
  double nextPrize_ = 0;
  rt::Ref<core::JSONLoader> request_;
  bool isAnswer_ = false;  // the record that is read answers it
  rt::Ref<ScratchersCellData> cellToScratch_;
};

}  // namespace poker
