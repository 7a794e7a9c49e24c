#pragma once

#include "runtime/Event.h"

namespace poker {

// One running promotion. Its class says what it offers.
class StockUnit : public rt::EventDispatcher {
  RT_CLASS(StockUnit, EventDispatcher)
};

// ---- Cheaper money

class StockUnitFPay : public StockUnit {  // the first payment brings more
  RT_CLASS(StockUnitFPay, StockUnit)
};
class StockUnitMoney : public StockUnit {
  RT_CLASS(StockUnitMoney, StockUnit)
 public:
  double multiplier = 2;  // of what a payment brings
};

// ---- Bonuses, games and tasks

class StockUnitInvite : public StockUnit {
  RT_CLASS(StockUnitInvite, StockUnit)
};
class StockUnitSupersonic : public StockUnit {  // for watching advertisements
  RT_CLASS(StockUnitSupersonic, StockUnit)
};
class StockUnitOffer : public StockUnit {
  RT_CLASS(StockUnitOffer, StockUnit)
};
class StockUnitHand : public StockUnit {  // the next milestone of all hands played
  RT_CLASS(StockUnitHand, StockUnit)
};
class StockUnitScratch : public StockUnit {
  RT_CLASS(StockUnitScratch, StockUnit)
};
class StockUnitNRounds : public StockUnit {
  RT_CLASS(StockUnitNRounds, StockUnit)
};
class StockUnitQuestPack : public StockUnit {
  RT_CLASS(StockUnitQuestPack, StockUnit)
};
class StockUnitTournPack : public StockUnit {
  RT_CLASS(StockUnitTournPack, StockUnit)
};

}  // namespace poker
