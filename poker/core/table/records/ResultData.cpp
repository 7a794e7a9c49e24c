#include "poker/core/table/records/ResultData.h"

#include <algorithm>

#include "core/data/In.h"

namespace poker {

void WinnerData::setData(const rt::Value& data) {
  PlayerRelatedData::setData(data);
  core::In in(data);
  in("cash", cash_);
  if (in.has("hand")) hand_ = rt::make<WinHand>(data["hand"]);
}

void WinData::setData(const rt::Value& data) {
  ModelRelatedData::setData(data);
  core::In in(data);
  in["pots"].each([this](const core::In& pot) {
    pots_.push_back(pot.value().map() ? pot.get("id", 0) : pot.as<int32_t>().value_or(0));
  });
  in("each_value", eachValue_);
  if (in.has("extra_value")) extraValues_ = data["extra_value"];
  in["winners"].each(
      [this](const core::In& winner) { winners_.push_back(rt::make<WinnerData>(&model(), winner.value())); });
}

void WinData::setModel(GameModel* model) {
  ModelRelatedData::setModel(model);
  for (const auto& winner : winners_) winner->setModel(model);
}

void ResultData::setData(const rt::Value& data) {
  ModelRelatedData::setData(data);
  usersUpdate_ = data["users_update"];
  core::In(data)["wins"].each([this](const core::In& entry) {
    auto win = rt::make<WinData>(&model(), entry.value());
    if (win->winners().empty()) {
      returnPots_.insert(returnPots_.end(), win->pots().begin(), win->pots().end());
    } else {
      wins_.push_back(win);
    }
  });
  auto firstPot = [](const auto& win) { return win->pots().empty() ? -1 : win->pots().front(); };
  std::ranges::stable_sort(wins_, std::greater(), firstPot);
}

void ResultData::setModel(GameModel* model) {
  ModelRelatedData::setModel(model);
  for (const auto& win : wins_) win->setModel(model);
}

double ResultData::getNewCashForWinner(std::string_view clientID) const {
  for (const auto& win : wins_) {
    for (const auto& winner : win->winners()) {
      if (winner->id() == clientID) return winner->cash();
    }
  }
  return std::numeric_limits<double>::quiet_NaN();
}

}  // namespace poker
