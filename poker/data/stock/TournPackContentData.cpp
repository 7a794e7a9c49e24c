#include "poker/data/stock/TournPackContentData.h"

#include <algorithm>

#include "core/utils/Hash.h"
#include "runtime/Number.h"

namespace poker {

// Of two with one name the last counts.
rt::Ref<StarsNroundsData> TournPackContentData::getByIdent(std::string_view name) const {
  const auto found = std::find_if(ladders_.rbegin(), ladders_.rend(),
                                  [name](const auto& ladder) { return ladder->namespace_() == name; });
  return found == ladders_.rend() ? nullptr : *found;
}

void TournPackContentData::setActiveTourn(const rt::Ref<StarsNroundsData>& ladder) {
  if (ladder == current_) return;
  const auto chosen = std::ranges::find(ladders_, ladder);
  for (auto one = ladders_.begin(); one != ladders_.end(); ++one) {
    (*one)->setState(one < chosen    ? NroundsDataState::PASSED
                     : one == chosen ? NroundsDataState::ACTIVE
                                     : NroundsDataState::ANNOUNCED);
  }
  if (chosen == ladders_.end()) return;
  current_ = ladder;
  dispatch(rt::Event::CHANGE, true);
}

int32_t TournPackContentData::getStars() const {
  int32_t sum = 0;
  for (const auto& ladder : ladders_) sum += rt::toInt32(ladder->stars());
  return sum;
}

std::string TournPackContentData::iconIdent() const {
  return current_ ? current_->iconIdent() : StockContentData::iconIdent();
}

void TournPackContentData::readContent(const In& in) {
  StockContentData::readContent(in);
  if (!in.has("list")) return;
  for (const auto& ladder : std::exchange(ladders_, {})) removeChild(ladder.get());
  current_ = nullptr;
  in["list"].each([&](const In& entry) {
    auto ladder = rt::make<StarsNroundsData>();
    ladder->readExternal(core::Hash::merged(entry.value(), in["common_data"].value()));
    ladders_.push_back(ladder);
    addChild(ladder);
  });
}

}  // namespace poker
