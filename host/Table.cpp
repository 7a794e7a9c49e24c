#include "host/Table.h"

#include <algorithm>
#include <cmath>

#include "host/Ladder.h"
#include "host/World.h"

namespace host {

namespace {

constexpr int EQUITY_TRIALS = 200;

constexpr double TIME_TO_SIT_DOWN = 0.5;

rt::Value valueOf(std::span<const Card> cards) {
  auto list = rt::list();
  for (Card card : cards) list->items.emplace_back(card);
  return list;
}

template <class Enum>
int numberOf(Enum value) {
  return static_cast<int>(value);
}

rt::Value valueOf(std::span<const Pot> pots, const std::function<std::string(const std::string&)>& clientOf) {
  auto list = rt::list();
  for (const Pot& pot : pots) {
    auto players = rt::list();
    for (const std::string& player : pot.players) players->items.emplace_back(clientOf(player));
    auto record = rt::map({{"id", pot.id}, {"cash", pot.cash}, {"players", players}});
    if (pot.rake > 0) record->set("rake", pot.rake);
    list->items.emplace_back(record);
  }
  return list;
}

// A winner's hand: all five cards, with the kickers named.
rt::Value valueOf(const Hand& hand) {
  return rt::map({{"type", numberOf(hand.type)}, {"cards", valueOf(hand.cards)}, {"descr", valueOf(hand.kickers())}});
}

}  // namespace

Table::Table(Room& owner, const TableGroup& kind, int index)
    : room(owner), group(kind), number(index), id(kind.id + "-" + std::to_string(index)) {
  TableRules rules = group.rules;
  rules.game = room.game;
  uint64_t seed = room.world.chance.below(UINT32_MAX);
  TableListener& listener = *this;
  if (group.isSitAndGo()) {
    game_ = std::make_unique<SitAndGo>(rules, group.tournament, seed, listener);
  } else {
    game_ = std::make_unique<PokerTable>(rules, seed, listener);
    game_->setResting(true);
  }
}

Table::~Table() { rt::Loop::get().cancel(timer_); }

bool Table::isCash() const { return room.group.type == RoomType::Cash; }
bool Table::isWeekly() const { return room.group.type == RoomType::Weekly; }

bool Table::isTournamentRunning() const {
  return isTournament() && std::ranges::any_of(game_->seats(), [](const Seat& seat) { return seat.cashBefore > 0; });
}

// ---- People

std::string Table::enter(Session& session, const Entry& entry) {
  if (session.table) session.table->leave(session);
  invite();
  const std::string& player = session.player->id;
  int place = entry.place > 0 ? entry.place : game_->freePlace();
  const Chips cash = isWeekly() ? session.player->freeWeeklyChips() : entry.cash;
  const bool isPoor = isWeekly() && cash < Weekly::leastFor(group);
  // Nobody chooses his seat in a ladder; elsewhere he agrees to the price at the table.
  const bool isLadder = group.round > 0;
  const bool canSit = !isPoor && (!isTournament() || (isLadder && entry.mustSit));
  if (!entry.wantsSeat || !canSit || game_->seatOf(player) || (place == 0 && !entry.mustSit)) {
    welcome(session, entry.request);
    look();
    return {};
  }
  if (place == 0) return "table_is_full";
  // The next hand may begin at once; so the player is welcomed as soon as he has his seat.
  entering_.emplace(session, entry.request);
  std::string refusal = cash > 0 || isLadder ? sitDown(session, place, cash) : reserve(session, place);
  entering_.reset();
  return refusal;
}

void Table::welcome(Session& session, const rt::Value& request) {
  const std::string& player = session.player->id;
  clients_[player] = session.id;
  session.table = this;
  audience_.add(session);
  room.world.presence.follow(*session.player);
  auto message = rt::map({{"name", "room_table_entered"},
                          {"table", tableRecord(session)},
                          {"crupie", room.world.croupiers.record(room).at(0)}});
  if (!request.isEmpty()) message->set("#", request);
  session.send(message);
  tellOthers("table_user_entered", {{"client", clientRecord(player, nullptr)}}, player);
}

void Table::leave(Session& session) {
  if (session.table != this) return;
  const std::string& player = session.player->id;
  audience_.remove(session);
  session.table = nullptr;
  room.world.presence.follow(*session.player);
  if (game_->seatOf(player)) {
    play([&](PokerTable& game) { return game.standUp(player); });
  } else {
    tell("table_user_left", {{"client", clientOf(player)}});
    clients_.erase(player);
    look();
  }
}

void Table::replace(Session& former, Session& present) {
  const std::string& player = present.player->id;
  audience_.remove(former);
  audience_.add(present);
  former.table = nullptr;
  present.table = this;
  if (game_->seatOf(player)) {
    clients_[player] = present.id;
    tellOthers("table_user_update", {{"client", clientRecord(player, nullptr)}}, player);
  } else {
    tellOthers("table_user_left", {{"client", former.id}}, player);
    clients_[player] = present.id;
    tellOthers("table_user_entered", {{"client", clientRecord(player, nullptr)}}, player);
  }
}

void Table::showAgain(Session& session) {
  session.send(rt::map({{"name", "room_table_entered"}, {"table", tableRecord(session)}}));
  const Seat* mover = game_->mover();
  if (mover && mover->player == session.player->id) session.send(turnRecord());
}

std::string Table::sitDown(Session& session, int place, Chips cash) {
  const std::string& player = session.player->id;
  if (isWeekly()) cash = session.player->freeWeeklyChips();
  if (isWeekly() && cash < Weekly::leastFor(group)) return "not_enough_chips";
  if (isTournament() && session.player->freeChips() < group.price()) return "not_enough_chips";
  if (group.round > 1 && ladderRound(*session.player, group.ident) != group.round) return "not_allowed";
  return std::string(codeOf(play([&](PokerTable& game) { return game.sitDown(player, place, cash); })));
}

std::string Table::reserve(Session& session, int place) {
  return std::string(codeOf(play([&](PokerTable& game) { return game.reserve(session.player->id, place); })));
}

void Table::chat(const std::string& playerId, const std::string& text) {
  const Player* player = room.world.players.withId(playerId);
  tell("chat_message", {{"msg", room.world.chatMessage(*player, text)}, {"game", 1}, {"client", clientOf(playerId)}});
}

void Table::showGuest(const std::string& playerId) const {
  tell("table_user_update", {{"client", clientRecord(playerId, nullptr)}});
}

void Table::showRespect(const std::string& from, const std::string& to, int amount) const {
  if (!clients_.contains(to) && !game_->seatOf(to)) return;
  tell("game_respects_present", {{"from", clientOf(from)}, {"to", clientOf(to)}, {"value", amount}});
}

// The croupiers share it. The larger it is, the warmer are the thanks.
std::string Table::tip(const std::string& playerId, Chips amount) {
  Player* player = room.world.players.withId(playerId);
  if (!isCash() || amount < leastTip()) return "not_allowed";
  if (!room.world.croupiers.tip(*player, room, amount)) return "not_enough_chips";
  const int warmth = amount < 10 * leastTip() ? 0 : amount < 50 * leastTip() ? 1 : 2;
  const auto thanks = rt::map({{"type", warmth}, {"idx", static_cast<int>(room.world.chance.below(3))}});
  tell("table_tips_given", {{"client", clientOf(playerId)}, {"amount", amount}, {"hint", thanks}});
  return {};
}

// ---- Time

double Table::now() const {
  return (awake_ + (since_ ? static_cast<double>(rt::Loop::get().now()) - *since_ : 0)) / 1000;
}

void Table::catchUp() {
  if (!since_) since_ = static_cast<double>(rt::Loop::get().now());
  game_->advance(now());
}

// A tournament that the opponents play among themselves isn't missed by anybody.
bool Table::isNeeded() const {
  const bool isTheirOwn = room.companyAt(group, number) == group.rules.seats && !hasGuests();
  return !audience_.empty() || room.isWatched() || isWithGuests_ || (isTournamentRunning() && !isTheirOwn);
}

bool Table::hasGuests() const {
  return !audience_.empty() || std::ranges::any_of(game_->seats(), [this](const Seat& seat) {
    return !seat.isFree() && !room.world.players.withId(seat.player)->isBot;
  });
}

// Without guests the company rests between hands, so whoever sits down is in the next one at once. The weekly
// tournament has an end.
void Table::rest() {
  if (isTournament()) return;
  if (audience_.empty() || (isWeekly() && room.world.weekly.isPlayLocked())) {
    dealAt_ = NEVER;
    game_->setResting(true);
  } else if (game_->isResting()) {
    if (dealAt_ == NEVER) dealAt_ = now() + TIME_TO_SIT_DOWN;
    if (now() >= dealAt_) game_->setResting(false);
  }
}

void Table::settle() {
  rest();
  if (company_) company_->advance(now());
  rt::Loop::get().cancel(std::exchange(timer_, 0));
  if (!isNeeded()) {
    awake_ = now() * 1000;
    since_.reset();
    return;
  }
  double next = std::min(game_->deadline(), company_ ? company_->deadline() : NEVER);
  if (game_->isResting()) next = std::min(next, dealAt_);
  if (next == NEVER) return;
  // In whole milliseconds, as the loop's clock is read: the timer never comes too early.
  timer_ = rt::Loop::get().after(std::max(0.0, std::ceil((next - now()) * 1000)), [this] { look(); });
}

std::vector<Company::Member> Table::recruit(size_t count) const {
  if (isWeekly()) return room.world.weekly.opponents.recruit(group, count);
  std::vector<Company::Member> members(count);
  for (Company::Member& member : members) member = room.world.recruit();
  return members;
}

void Table::invite() {
  if (company_) return;
  const int seats = companySize();
  WeeklyOpponents& weekly = room.world.weekly.opponents;
  std::vector<Company::Member> members = recruit(static_cast<size_t>(seats) + 1);
  company_ = std::make_unique<Company>(*game_, std::move(members), seats, room.world.chance.below(UINT32_MAX));
  company_->onChat = [this](const std::string& player, const std::string& line) { chat(player, line); };
  if (isWeekly()) company_->stackOf = [&weekly](const std::string& player) { return weekly.chipsOf(player); };
  look();
}

void Table::dismiss() {
  company_ = nullptr;
  play([this](PokerTable& game) {
    const std::vector<Seat> seats(game.seats().begin(), game.seats().end());
    for (const Seat& seat : seats) {
      if (!seat.isFree() && !sessionOf(seat.player)) game.standUp(seat.player);
    }
    return true;
  });
}

void Table::close() {
  rt::Loop::get().cancel(std::exchange(timer_, 0));
  for (const auto& [player, chips] : std::map(tied_)) tie(player, 0);
  for (const Seat& seat : game_->seats()) {
    if (!seat.isFree()) room.world.presence.standUp(*room.world.players.withId(seat.player));
  }
  for (const rt::Ref<Session>& session : audience_.sessions()) {
    session->table = nullptr;
    room.world.presence.follow(*session->player);
  }
}

void Table::addOpponent(int place) {
  invite();
  catchUp();
  for (Company::Member& member : recruit(1)) company_->bring(std::move(member), place);
  settle();
}

void Table::removeOpponent(int place) {
  if (!company_) return;
  catchUp();
  company_->sendAway(place);
  settle();
}

void Table::stir() {
  if (!company_) return;
  catchUp();
  company_->stir();
  settle();
}

int Table::companySize() const {
  const int present = room.companyAt(group, number);
  if (room.world.isAtHome && room.group.type == RoomType::SitAndGo) return std::max(present, group.rules.seats - 2);
  return present > 0 ? present : companyOf(group);
}

int Table::companyOf(const TableGroup& group) {
  int seats = group.rules.seats;
  return group.isSitAndGo() ? seats - 1 : seats - 1 - seats / 4;
}

// ---- Telling

void Table::tell(const char* name, Fields fields, const Session* except) const {
  if (audience_.empty()) return;
  auto message = rt::map({{"name", name}});
  for (auto& [key, value] : fields) message->set(key, value);
  audience_.tell(message, except);
}

void Table::tellOthers(const char* name, Fields fields, const std::string& playerId) const {
  tell(name, fields, sessionOf(playerId));
}

Session* Table::sessionOf(const std::string& playerId) const {
  for (auto& session : audience_.sessions()) {
    if (session->player->id == playerId) return session.get();
  }
  return nullptr;
}

std::string Table::clientOf(const std::string& playerId) const {
  auto found = clients_.find(playerId);
  return found == clients_.end() ? playerId : found->second;
}

// What everybody may know of a guest; more for the reader himself.
rt::Value Table::clientRecord(const std::string& playerId, const Session* reader) const {
  const Player* player = room.world.players.withId(playerId);
  auto user = player->user();
  user->set("chips", player->chips);
  if (isWeekly()) user->set(currency(), balanceOf(playerId));
  auto record = rt::map({{"id", clientOf(playerId)}, {"user", user}});
  const Seat* seat = game_->seatOf(playerId);
  if (!seat) return record;
  record->set("player", 1);
  record->set("place", seat->place);
  record->set("cash", seat->cash);
  if (seat->isReserved) record->set("reserved", 1);
  if (seat->pausedSince) {
    record->set("paused", rt::Loop::get().wall() / 1000 - static_cast<int64_t>(now() - *seat->pausedSince));
  }
  if (!seat->isPlaying) return record;
  record->set("in_game", 1);
  record->set("got_cards", 1);
  if (seat->hasFolded) record->set("folded", 1);
  record->set("current_bet", seat->bet);
  record->set("allRoundsBet", seat->earlierBets);
  if (seat->lastMove != Move::None) record->set("last_move_type", numberOf(seat->lastMove));
  if (seat->hasShown || (reader && reader->player->id == playerId)) {
    record->set("cards", valueOf(game_->cardsOf(playerId)));
  }
  return record;
}

// Whatever an opponent has in the weekly tournament lies before him.
Chips Table::balanceOf(const std::string& playerId) const {
  const Player& player = *room.world.players.withId(playerId);
  const Seat* seat = game_->seatOf(playerId);
  if (!isWeekly()) return player.chips;
  return player.isBot && seat ? seat->cash : player.weeklyChips;
}

rt::Value Table::tableRecord(const Session& reader) const {
  auto clients = rt::list();
  for (const Seat& seat : game_->seats()) {
    if (!seat.isFree()) clients->items.push_back(clientRecord(seat.player, &reader));
  }
  for (auto& session : audience_.sessions()) {
    if (!game_->seatOf(session->player->id)) clients->items.push_back(clientRecord(session->player->id, &reader));
  }
  auto record = rt::map({{"id", id}, {"tgroup", group.id}, {"players", game_->players()}, {"clients", clients}});
  const Seat* own = game_->seatOf(reader.player->id);
  if (own && own->isReserved) record->set("need_fillup", 1);
  if (isCash()) record->set("crupie_tips", rt::map({{"min_amount", leastTip()}}));
  if (!game_->isHandRunning()) return record;
  record->set("in_game", 1);
  record->set("round", numberOf(game_->round()));
  record->set("dealer", game_->dealer());
  record->set("small_blind", game_->smallBlindPlace());
  record->set("big_blind", game_->bigBlindPlace());
  if (game_->mover()) record->set("current_mover", game_->mover()->place);
  record->set("sb_value", game_->smallBlind());
  record->set("cards", valueOf(game_->board()));
  record->set("pot_info", valueOf(game_->pots(), [this](auto& player) { return clientOf(player); }));
  return record;
}

// Empty for whoever doesn't play.
rt::Value Table::ownHand(const std::string& playerId) {
  std::optional<Hand> hand = game_->handOf(playerId);
  if (!hand) return {};
  auto record = rt::map({{"type", numberOf(hand->type)}, {"cards", valueOf(hand->made())}});
  auto ranks = rt::list();
  for (int rank : hand->ranks()) ranks->items.emplace_back(rank);
  record->set("descr", ranks);
  if (hasEquity() && game_->round() != Round::Showdown) record->set("equity", equityOf(playerId));
  return record;
}

double Table::equityOf(const std::string& playerId) {
  auto others =
      std::ranges::count_if(game_->seats(), [&](auto& seat) { return seat.isIn() && seat.player != playerId; });
  double share = equity(room.game, game_->cardsOf(playerId), game_->board(), static_cast<int>(others), EQUITY_TRIALS,
                        room.world.chance);
  return std::round(1000 * share) / 10;
}

void Table::tellLobby(const Seat& seat, bool hasSatDown) const {
  if (!room.isWatched()) return;
  auto message = rt::map({{"name", "room_table_update"}, {"table", id}, {"players", game_->players()}});
  std::string place = std::to_string(seat.place);
  if (hasSatDown) {
    const Player* player = room.world.players.withId(seat.player);
    message->set("entered", rt::map({{place, rt::map({{"id", player->id}, {"sex", player->sex}})}}));
  } else {
    message->set("leaved", seat.place);
  }
  room.tellLobby(message);
}

void Table::tellTournament(bool isRunning) {
  if (!isTournament() || std::exchange(isToldRunning_, isRunning) == isRunning) return;
  room.tellLobby(rt::map(
      {{"name", "room_table_update"}, {"table", id}, {"players", game_->players()}, {"in_tournament", isRunning}}));
}

// ---- What happens in the game

void Table::onHandStarted() {
  tellTournament(true);
  auto players = rt::list();
  for (const Seat& seat : game_->seats()) {
    if (!seat.isPlaying) continue;
    players->items.emplace_back(clientOf(seat.player));
    isWithGuests_ |= !room.world.players.withId(seat.player)->isBot;
  }
  milestone_ = isWithGuests_ && isCash() ? room.world.milestones.number() : 0;
  for (auto& session : audience_.sessions()) {
    const Seat* seat = game_->seatOf(session->player->id);
    auto message = rt::map({{"name", "game_started"},
                            {"players", players},
                            {"dealer", game_->dealer()},
                            {"small_blind", game_->smallBlindPlace()},
                            {"big_blind", game_->bigBlindPlace()},
                            {"sb_value", game_->smallBlind()},
                            {"round", 1},
                            {"cash", seat ? seat->cash : 0}});
    if (seat && seat->isPlaying) {
      message->set("my_cards", valueOf(game_->cardsOf(seat->player)));
      message->set("my_hand", ownHand(seat->player));
    }
    session->send(message);
  }
}

void Table::onBlind(const Seat& seat, Blind blind) {
  tell("game_move_finished", {{"id", clientOf(seat.player)},
                              {blind == Blind::Forced ? "force_blind" : "blind", true},
                              {"total_coins", seat.bet},
                              {"cash", seat.cash}});
}

rt::Value Table::turnRecord() const {
  const Offer& offer = game_->offer();
  return rt::map({{"name", "game_start_move"},
                  {"id", clientOf(game_->mover()->player)},
                  {"allowed", offer.allowed},
                  {"call_value", offer.call},
                  {"raise_value", offer.raise}});
}

void Table::onTurn(const Seat&, const Offer&) { audience_.tell(turnRecord()); }

void Table::onMove(const Seat& seat, Move move, MoveReason reason) {
  hasFewerPlayers_ |= move == Move::Fold;
  tell("game_move_finished", {{"id", clientOf(seat.player)},
                              {"type", numberOf(move)},
                              {"total_coins", seat.bet},
                              {"cash", seat.cash},
                              {"reason", numberOf(reason)}});
}

void Table::onRoundFinished(const RoundEnd& end) {
  auto message = rt::map({{"name", "game_round_finished"},
                          {"round", numberOf(end.round)},
                          {"pot_info", valueOf(end.pots, [this](auto& player) { return clientOf(player); })}});
  if (end.returned) {
    message->set("return_pot", rt::map({{"id", clientOf(end.returned->seat->player)},
                                        {"pot_id", end.returned->pot},
                                        {"value", end.returned->value},
                                        {"cash", end.returned->seat->cash}}));
  }
  audience_.tell(message);
  if (std::exchange(hasFewerPlayers_, false) && hasEquity() && end.round < Round::River) tellEquities();
}

void Table::tellEquities() {
  auto players = std::ranges::count_if(game_->seats(), &Seat::isIn);
  for (auto& session : audience_.sessions()) {
    const Seat* seat = game_->seatOf(session->player->id);
    if (players < 2 || !seat || !seat->isIn()) continue;
    session->send(rt::map({{"name", "game_hand_equity_update"}, {"equity", equityOf(seat->player)}}));
  }
}

void Table::onRoundStarted(Round round, std::span<const Card> newCards, bool isAllIn) {
  for (auto& session : audience_.sessions()) {
    auto message = rt::map({{"name", "game_round_started"}, {"round", numberOf(round)}});
    if (!newCards.empty()) message->set("table_cards", valueOf(newCards));
    const Seat* seat = game_->seatOf(session->player->id);
    if (seat && seat->isIn()) message->set("my_hand", ownHand(seat->player));
    if (isAllIn) message->set("allin_mode", true);
    if (milestone_ != 0) message->set("game_idx", milestone_);
    session->send(message);
  }
}

void Table::onCardsShown(const Seat& seat, std::span<const Card> cards) {
  tell("game_show_player_cards", {{"id", clientOf(seat.player)}, {"cards", valueOf(cards)}});
}

void Table::onHandEnded(const HandEnd& end) {
  room.world.players.atOnce([&] { finishHand(end); });
}

void Table::finishHand(const HandEnd& end) {
  World& world = room.world;
  const PlayedHand hand = played(end);
  settleBalances(end, hand);

  auto wins = rt::list();
  for (const HandEnd::Win& win : end.wins) {
    auto pots = rt::list();
    for (int pot : win.pots) pots->items.emplace_back(pot);
    auto winners = rt::list();
    for (const HandEnd::Winner& winner : win.winners) {
      auto record = rt::map({{"id", clientOf(winner.seat->player)}, {"cash", winner.seat->cash}});
      if (winner.hand) record->set("hand", valueOf(*winner.hand));
      winners->items.emplace_back(record);
    }
    wins->items.emplace_back(rt::map({{"pots", pots}, {"each_value", win.each}, {"winners", winners}}));
  }
  auto message = rt::map({{"name", "game_end"}, {"match", end.number}, {"wins", wins}});
  if (!isTournament()) {
    auto updates = rt::map();
    for (const Seat& seat : game_->seats()) {
      if (!seat.isPlaying) continue;
      updates->set(clientOf(seat.player), rt::map({{currency(), balanceOf(seat.player)}}));
    }
    message->set("users_update", updates);
  }
  if (milestone_ != 0) message->set("milestone_hand", world.milestones.finish(hand, milestone_));
  audience_.tell(message);
  if (isWithGuests_ && world.onHand) world.onHand(summary(end));
  isWithGuests_ = false;
  world.finish(hand);
}

PlayedHand Table::played(const HandEnd& end) {
  PlayedHand hand{.table = *this, .number = end.number};
  for (const HandEnd::Change& change : end.changes) {
    PlayedHand::Share share{.player = *room.world.players.withId(change.player), .change = isCash() ? change.chips : 0};
    for (const HandEnd::Win& win : end.wins) {
      for (const HandEnd::Winner& winner : win.winners) {
        if (winner.seat->player != change.player) continue;
        share.won += win.each;
        share.shown = winner.hand;
      }
    }
    hand.shares.push_back(std::move(share));
  }
  return hand;
}

void Table::settleBalances(const HandEnd& end, const PlayedHand& hand) {
  World& world = room.world;
  std::vector<Players::Entry> entries;
  for (const PlayedHand::Share& share : hand.shares) entries.push_back({&share.player, &Player::chips, share.change});
  for (const HandEnd::Change& change : end.changes) {
    Player* player = world.players.withId(change.player);
    if (isWeekly() && !player->isBot) entries.push_back({player, &Player::weeklyChips, change.chips});
  }
  world.players.book(entries, [&] { world.count(hand); });
  if (isTournament()) return;
  for (const PlayedHand::Share& share : hand.shares) {
    const Seat* seat = game_->seatOf(share.player.id);
    tie(share.player.id, seat ? seat->cash : 0);
    if (seat) continue;
    world.tellBalance(share.player, Reason::Cash);
  }
}

// As a poker player would tell it: "Garden 21-0, hand 17: Ann wins 240 with a pair of kings. Board: Ks 7d 2c 9h 3s".
std::string Table::summary(const HandEnd& end) const {
  std::string text = room.group.ident + " " + id + ", hand " + std::to_string(end.number) + ": ";
  for (size_t i = 0; i < end.wins.size(); ++i) {
    const HandEnd::Win& win = end.wins[i];
    if (i > 0) text += "; ";
    for (size_t j = 0; j < win.winners.size(); ++j) {
      if (j > 0) text += " and ";
      text += room.world.players.withId(win.winners[j].seat->player)->name;
    }
    text += (win.winners.size() > 1 ? " win " : " wins ") + std::to_string(win.each);
    if (win.winners.size() > 1) text += " each";
    if (win.winners[0].hand) text += " with " + nameOf(*win.winners[0].hand);
  }
  if (!game_->board().empty()) text += ". Board: " + cardsText(game_->board());
  return text;
}

// ---- Seats

void Table::onSeated(const Seat& seat) {
  room.world.presence.sit(*room.world.players.withId(seat.player), *this);
  tie(seat.player, isTournament() ? group.price() : seat.cash + game_->stakeLeftBy(seat.player));
  tellLobby(seat, true);
  // Whoever was missing comes when a guest has sat down.
  const bool isGuest = !room.world.players.withId(seat.player)->isBot;
  if (isTournament() && company_ && isGuest) company_->setSeats(companyOf(group));
  if (entering_ && entering_->session.player->id == seat.player) {
    welcome(entering_->session, entering_->request);
    return;
  }
  if (Session* session = sessionOf(seat.player)) {
    session->send(rt::map({{"name", "table_satdown"}, {"place", seat.place}, {"cash", seat.cash}}));
    tellOthers("table_user_left", {{"client", session->id}}, seat.player);  // he was a watcher to them
  }
  tellOthers("table_user_entered", {{"client", clientRecord(seat.player, nullptr)}}, seat.player);
}

void Table::onCashSet(const Seat& seat, Chips) {
  tie(seat.player, seat.cash + game_->stakeLeftBy(seat.player));
  tell("game_cash_set", {{"client", clientOf(seat.player)}, {"value", seat.cash}});
}

void Table::onStackLost(const Seat& seat) {
  if (Session* session = sessionOf(seat.player)) {
    session->send(rt::map({{"name", "table_satdown"}, {"place", seat.place}, {"cash", 0}}));
  }
}

void Table::onPauseChanged(const Seat& seat) {
  tell(seat.pausedSince ? "game_player_paused" : "game_player_resumed", {{"client", clientOf(seat.player)}});
}

void Table::onStoodUp(const Seat& seat) {
  room.world.presence.standUp(*room.world.players.withId(seat.player));
  Chips stake = isTournament() ? 0 : game_->stakeLeftBy(seat.player);  // still to be lost
  tie(seat.player, stake);
  tellLobby(seat, false);
  tellOthers("table_user_left", {{"client", clientOf(seat.player)}}, seat.player);
  if (Session* session = sessionOf(seat.player)) {
    session->send(rt::map({{"name", "table_stoodup"}}));
    tellOthers("table_user_entered", {{"client", clientRecord(seat.player, nullptr)}}, seat.player);
  } else {
    // His client may have closed the table before the last hand ended there.
    if (stake == 0 && !isTournament()) room.world.tellBalance(*room.world.players.withId(seat.player), Reason::Cash);
    clients_.erase(seat.player);
  }
}

void Table::onPlaced(const Seat& seat, int place, Chips prize) {
  World& world = room.world;
  Player& player = *world.players.withId(seat.player);
  Chips change = prize - group.price();
  const bool goesOn = place == 1 && group.round > 0 && !group.isFinal();
  world.players.book({{&player, &Player::chips, change}}, [&] {
    player.addCount("tour_sitngo_cnt");
    if (place == 1) player.addCount("tour_sitngo_wins");
    if (place == 1 && group.round > 0 && !goesOn) player.addCount("tourn_sitngo_nrounds_wins");
    if (group.round > 0) noteRound(player, group, place == 1);
  });
  auto award = rt::list();
  if (prize > 0) award->items = {"chips", prize};
  if (Session* session = player.session.get()) {
    auto result = rt::map({{"name", "room_sitngo_result"},
                           {"place", place},
                           {"tgroup", group.id},
                           {"award", award},
                           {"won", prize},
                           {"delta", change}});
    if (group.round > 0) result->set("round", group.round);
    if (goesOn) result->set("won_nround", group.round + 1);
    if (place == 1 && group.round > 0) result->set("ny", rt::map({{"stars", group.round}}));
    session->send(result);
  }
  world.tellBalance(player, Reason::SitAndGo);
  world.tellCounts(player, Reason::SitAndGo);
}

void Table::onTournamentEnded() {
  tell("tournament_ended", {});
  tellTournament(false);
  if (company_) company_->setSeats(companySize());
}

Chips Table::purseOf(const std::string& playerId) const {
  const Player& player = *room.world.players.withId(playerId);
  if (player.isBot) return INT64_MAX;
  return isWeekly() ? player.freeWeeklyChips() : player.freeChips();
}

// Notes how much of a player's chips lies here.
void Table::tie(const std::string& playerId, Chips chips) {
  World& world = room.world;
  Player& player = *world.players.withId(playerId);
  (isWeekly() ? player.weeklyChipsOnTable : player.chipsOnTable) += chips - std::exchange(tied_[playerId], chips);
  if (chips == 0) tied_.erase(playerId);
  // The house's own players never run dry.
  if (player.isBot && player.freeChips() < 0) world.players.book({{&player, &Player::chips, -player.freeChips()}});
}

}  // namespace host
