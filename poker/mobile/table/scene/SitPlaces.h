#pragma once

#include <array>
#include <vector>

#include "poker/data/table/TableData.h"
#include "poker/mobile/table/scene/Chips.h"
#include "poker/mobile/table/scene/SitButton.h"

namespace poker {

class SitPlace;

// Where everything on the felt stands, in dp from the middle of the view, for tables of 2 to 9 seats; and what stands
// at each seat.
//
// Three things are counted: the place of a player, from 1, as the servers know it; its index, from 0; and the slot on
// the screen, from 1, clockwise from the upper right. `updatePositions` turns the table until the player's own place is
// at the bottom centre. Chairs never turn.
//
// It dispatches `INVITE_BUTTONS_STATE` when a button to invite somebody comes or goes.
class SitPlaces : public rt::EventDispatcher {
  RT_CLASS(SitPlaces, EventDispatcher)
 public:
  static constexpr const char* INVITE_BUTTONS_STATE = "SitPlacesEvent.invite_buttons_state";

  // ---- What doesn't depend on the table

  static constexpr rt::Point TABLE_POS{0, -25};
  static constexpr rt::Point CROUPIER_POS{0, -126};
  static constexpr rt::Point POT_POS{0, -73};
  static constexpr rt::Point ANNYVERSARY_HAND_POS{0, -87};
  static rt::Point MOVE_CALLOUT_POS();  // by the density of the screen
  static constexpr int32_t TABLE_CARDS_COUNT = 5;
  static rt::Point getTableCardsPosition(int32_t index);

  static rt::Point getChairPos(int32_t slot, int32_t players);
  // Which of the nine spots around a full table a slot is. Smaller tables leave some of them free.
  static int32_t getSpot(int32_t slot, int32_t players);
  static int32_t getOffsetIndex(int32_t index, int32_t players, int32_t myIndex);  // the slot's index

  // ---- The table

  SitPlaces();
  ~SitPlaces() override;
  const rt::Ref<TableData>& tableData() const { return tableData_; }
  void setTableData(const rt::Ref<TableData>& table);  // throws for a number of seats that has no layout
  int32_t maxPlayers() const { return tableData_ ? static_cast<int32_t>(seats_.size()) : -1; }
  void updatePositions(int32_t myPlace);

  // ---- What stands at a place. One that the table hasn't throws.

  const std::vector<rt::Ref<SitPlace>>& sitPlaces() const { return sitPlaces_; }
  const rt::Ref<SitPlace>& getSitPlace(int32_t place) const;
  const rt::Ref<SitButton>& getSitButton(int32_t place) const { return at(place).button; }
  const rt::Ref<SitReserved>& getSitReserved(int32_t place) const { return at(place).reserved; }
  const rt::Ref<SitInviteButton>& getInviteButton(int32_t place) const { return at(place).invite; }
  void setInviteButtonVisibility(int32_t place, bool visible);
  rt::Ref<SitPlace> getSitPlaceByUserId(std::string_view userId) const;      // or null
  rt::Ref<SitPlace> getSitPlaceByClientId(std::string_view clientId) const;  // or null
  rt::Ref<Chips> getSitPlaceChips(int32_t place);  // its bet, which is made where there is none; the caller shows it

  // ---- Where a place is now

  rt::Point getPlayerPos(int32_t place) const;
  rt::Point getPlayersPosByIndex(int32_t index) const { return getPlayerPos(index + 1); }
  rt::Point getChipPos(int32_t place) const;
  rt::Point getCloseCardPos(int32_t place) const;

  // ---- All seats

  void clear();  // for the next hand
  void init();   // for the next table
  void hideAllStatus();

 private:
  struct Seat {
    rt::Ref<SitButton> button;
    rt::Ref<SitReserved> reserved;
    rt::Ref<SitInviteButton> invite;
  };
  const Seat& at(int32_t place) const;
  size_t check(int32_t place) const;
  int32_t spotOf(int32_t place) const;

  rt::Ref<TableData> tableData_;
  rt::Ref<RoomData> room_;  // which the table may leave while its last hand is still shown
  std::vector<rt::Ref<SitPlace>> sitPlaces_;
  std::vector<Seat> seats_;
  int32_t myPlace_ = 1;
};

}  // namespace poker
