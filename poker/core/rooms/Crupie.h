#pragma once

#include <vector>

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/room/CrupieData.h"
#include "poker/data/user/ICroupiers.h"

namespace poker {

class RoomsEvent;
class TablesEvent;
class XProxyDataEvent;

// Who deals in the player's room. Players bid respects for it; the three who bid most share the tips, and the first one
// stands at the tables. It tells of changes by `CrupieEvent`s.
class Crupie : public CoreServiceComponent, public ICroupiers {
  RT_CLASS(Crupie, CoreServiceComponent)
 public:
  using Ranking = std::vector<rt::Ref<CrupieData>>;

  const Ranking& crupies() const { return crupies_; }
  Ranking significantCrupies() const;
  UserData* mainCroupier() const override;  // the hostess where nobody has bid
  UserData* leaderOfWeek() const override;

  double minRespectsForCrupie() const;  // to get among the first three
  double maxRespectsForCrupie() const;
  void setRespects(double value);  // bids

 protected:
  void initialize_() override;

 private:
  static constexpr size_t SIGNIF_LIMIT = 3;

  void onRoomEntered(RoomsEvent& event);
  void onRoomLeft();
  void onList(XProxyDataEvent& event);
  void onLobby(XProxyDataEvent& event);
  void onTableUpdate(XProxyDataEvent& event);
  void onTableEntered(TablesEvent& event);
  void read(const core::In& list);
  rt::Ref<PokerUser> userOf(const core::In& entry) const;

  Ranking crupies_;
  core::Bag room_;
};

}  // namespace poker
