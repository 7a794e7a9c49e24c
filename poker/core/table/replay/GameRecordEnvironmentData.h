#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "poker/core/table/records/ResultData.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/record/GameRecordActionTypes.h"
#include "poker/data/record/GameRecordData.h"

namespace poker {

// Plays a recorded hand again through a game model, without any server, and lets the viewer step through its betting
// rounds. Room and table are made anew from the record and hang below it, so that nothing touches the real ones.
//
// It is made by `createEnvironmentFor`, which also gives the model its table; whoever shows it then starts the model.
// It dispatches `EnvironmentDataEvent`s.
class GameRecordEnvironmentData : public UniverseAssetDataContainer {
  RT_CLASS(GameRecordEnvironmentData, UniverseAssetDataContainer)
 public:
  explicit GameRecordEnvironmentData(GameModel* model = nullptr) : model_(model) {}

  const GameRecordData& record() const { return static_cast<const GameRecordData&>(*parent()); }
  rt::Ref<PokerUser> crupier() const;  // or null

  // A `GameRecordActionTypes`; what isn't available does nothing.
  bool actionIsAvailable(const std::string& action) const { return !actions_ || actions_->contains(action); }
  void executeAction(const std::string& action);

  // ---- How the hand has ended; null and empty where the record breaks off before

  const rt::Ref<ResultData>& result() const { return result_; }
  const rt::Ref<WinData>& defaultWin() const {
    return defaultWin_;
  }                                                              // of the player who recorded it, else the main pot
  const std::string& resultText() const { return resultText_; }  // as markup
  const std::string& defaultWinResultText() const { return defaultWinResultText_; }
  std::string pureResultText() const { return pure(resultText_); }
  std::string pureDefaultResultText() const { return pure(defaultWinResultText_); }

 private:
  friend rt::Ref<GameRecordEnvironmentData> createEnvironmentFor(GameRecordData& record, GameModel& model);

  static constexpr int32_t ROUND_ZERO = 0;
  static constexpr int32_t ROUND_RESULT_SCREEN = 6;

  // A place in the record: the betting round ends with this message.
  struct Place {
    size_t group = 1;  // behind its second
    size_t message = 0;
  };
  struct Snapshot {
    Place place;
    rt::Value table;
  };

  bool prepare();
  bool makeTable();
  void addOwnClient();
  void watchHand();  // once, unseen, to know how the table stands after each round
  void readResult(GameModel& unseen, const rt::Value& message);
  void snapResult(const std::vector<Card>& board, const rt::Value& shown);
  rt::Value snap() const;

  void clean();
  void show(int32_t round);
  void say(const rt::Value& message) const;
  void playOn();
  void onQueueEmpty();
  void updateActions();
  std::set<std::string> countActions() const;
  int32_t nextRound() const;  // -1 for none
  int32_t previousRound() const;
  static std::string pure(const std::string& text);

  rt::Weak<GameModel> model_;
  rt::Ref<XProxyData> messages_;  // what the record holds
  rt::Ref<TableData> table_;
  std::optional<Snapshot> rounds_[ROUND_RESULT_SCREEN + 1];
  Place next_;
  bool isPlaying_ = false;
  bool isStepping_ = false;
  std::string lastAction_;
  std::optional<std::set<std::string>> actions_;
  rt::Ref<ResultData> result_;
  rt::Ref<WinData> defaultWin_;
  std::string resultText_;
  std::string defaultWinResultText_;
};

// Null where the record isn't in the universe, or can't be played.
rt::Ref<GameRecordEnvironmentData> createEnvironmentFor(GameRecordData& record, GameModel& model);

}  // namespace poker
