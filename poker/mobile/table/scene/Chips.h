#pragma once

#include <limits>

#include "ui/scene/HGroup.h"
#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

// The sign of the chips of a kind of room, a `RoomPrototypeType`, for texts.
std::string chipIcon(int32_t gameType);

// A bunch of one to four chips. Its colour tells the kind of room.
class Chip : public ui::Image {
  RT_CLASS(Chip, Image)
 public:
  explicit Chip(int32_t gameType = 0) : gameType_(gameType) {}

  int32_t gameType() const { return gameType_; }
  void setGameType(int32_t type);
  int32_t count() const { return count_; }
  void setCount(int32_t count);  // what is out of range is the nearest bunch

  double amount = 0;  // that it carries on its way

 private:
  void assemble() override;
  void showBunch();

  int32_t gameType_;
  int32_t count_ = 1;
};

// A bunch with its amount beside it: a bet, or the pot. The bunch grows with the amount in big blinds.
class Chips : public ui::HGroup {
  RT_CLASS(Chips, HGroup)
 public:
  explicit Chips(bool isBig = false) : isBig_(isBig) {}
  static void describe(rt::Members<Chips>& members);

  static int32_t getChipsCount(double amount, double bigBlind);

  double value() const { return value_; }
  void setValue(double amount);  // whole chips; a fraction is dropped
  double bigBlind() const { return bigBlind_; }
  void setBigBlind(double blind);
  int32_t gameType() const { return chip_->gameType(); }
  void setGameType(int32_t type) { chip_->setGameType(type); }
  int32_t count() const { return chip_->count(); }
  void setCount(int32_t count) { chip_->setCount(count); }  // until amount or blind change

  void setTextLayer(int32_t layer) { label_->setLayer(layer); }
  void showAsWon();  // in gold, unlike a bet
  // Measures the group at once. It must have been on the stage.
  void validate();

 private:
  void assemble() override;
  void countChips() { setCount(getChipsCount(value_, bigBlind_)); }

  const bool isBig_;
  rt::Ref<Chip> chip_;
  rt::Ref<ui::Label> label_;
  double value_ = 0;
  double bigBlind_ = std::numeric_limits<double>::infinity();
};

// An amount behind the sign of a chip, as one text.
class ChipLabel : public ui::Label {
  RT_CLASS(ChipLabel, Label)
 public:
  explicit ChipLabel(double amount = 0, int32_t gameType = 0) : value_(amount), gameType_(gameType) {}

  double value() const { return value_; }
  void setValue(double amount);
  int32_t gameType() const { return gameType_; }
  void setGameType(int32_t type);

 private:
  void assemble() override;
  void showAmount();

  double value_;
  int32_t gameType_;
};

}  // namespace poker
