#pragma once

#include "poker/data/money/MoneyData.h"
#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

// What an offer gives: a heap of the currency with the amount on it.
class CurrencyOfferMoneyIcon : public ui::Group {
  RT_CLASS(CurrencyOfferMoneyIcon, Group)
 public:
  const rt::Ref<MoneyData>& money() const { return money_; }
  void setMoney(const rt::Ref<MoneyData>& money);  // null for nothing
  // What comes on top of a purchase is smaller and says so.
  bool isBonus() const { return isBonus_; }
  void setIsBonus(bool isBonus);
  // In place of the amount, until the next one.
  const std::string& text() const { return amount_->text(); }
  void setText(std::string_view text) { amount_->setText(text); }

 private:
  void assemble() override;
  void showMoney();

  rt::Ref<ui::Image> icon_;
  rt::Ref<ui::Label> amount_;
  rt::Ref<ui::Label> bonus_;
  rt::Ref<MoneyData> money_;
  bool isBonus_ = false;
};

}  // namespace poker
