#pragma once

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/data/table/TableData.h"

namespace poker {

class AskChips_;
class GameModel;
class PokerUser;
class Result_;
class TablesEvent;

// The player's table. It opens when the tables component has entered one and closes when that is left. A jump to the
// next table leaves the screen standing: only the entry there closes the old one.
class Game : public CoreServiceComponent {
  RT_CLASS(Game, CoreServiceComponent)
 public:
  TableData* gameTable() const { return gameTable_.get(); }           // null while none is open
  const rt::Ref<TableData>& lastTable() const { return lastTable_; }  // as the lobby lists it; stays after the end
  bool tutorial() const { return tutorial_; }
  bool opened() const { return opened_; }
  bool closingForJump() const { return closingForJump_; }
  bool readyForJump() const { return opened_ && !closingForJump_; }
  bool readyForOpen() const { return !opened_ || closingForJump_; }

  virtual bool closeGame();  // false where a listener keeps it open, or none is
  bool prepareJump();        // false where the table can't be left

  GameModel& model() const;
  AskChips_& askChips() const;
  Result_& result() const;
  double getGameChips(const PokerUser* user = nullptr) const;  // by default the own player's

  // What went wrong in the game is logged and reported, and the game goes on.
  void catchError(const std::string& type, const std::exception* error = nullptr, const std::string& details = {});

 protected:
  void preinit_() override;
  void initialize_() override;
  virtual void registerParts();  // subclasses bring parts of their own

 private:
  bool createGame(const rt::Value& message);
  bool open(const rt::Ref<TableData>& table);
  void giveUp(const std::exception& error);
  rt::Ref<TableData> makeTable(const rt::Value& message);
  void onTableEntered(TablesEvent& event);
  void onTableLeft();
  void onEnterError(TablesEvent& event);
  void onRoomEntered();
  bool announce(const char* type, const rt::Ref<TableData>& table);  // false where somebody prevented it

  rt::Ref<TableData> gameTable_;
  rt::Ref<TableData> lastTable_;
  bool closing_ = false;
  bool tutorial_ = false;
  bool opened_ = false;
  bool closingForJump_ = false;
};

}  // namespace poker
