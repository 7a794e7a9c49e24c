#include <algorithm>
#include <cmath>

#include "core/encode/Base64.h"
#include "host/Host.h"
#include "host/Services.h"
#include "host/Tuning.h"
#include "runtime/Json.h"
#include "runtime/Number.h"

namespace host {

namespace {

constexpr const char* SHOP = "shop";
constexpr const char* RECEIPTS = "receipts";  // that a player has been credited for
constexpr const char* ORDERS = "orders";      // what he was about to buy, by the store's name for it

// ---- The price list

rt::Value product(const char* id, int perDollar, double multiplier) {
  auto items = rt::list();
  auto extra = rt::list();
  auto prices = rt::list();
  for (const tuning::Price& price : tuning::PRICES) {
    items->items.emplace_back(rt::map({{"price", price.dollars},
                                       {"bonus", price.bonus},
                                       {"top", price.dollars == tuning::MOST_BOUGHT},
                                       {"best", price.dollars == tuning::BEST_PRICE}}));
    extra->items.emplace_back(price.coins);
  }
  auto product = rt::map({{"id", id}, {"base_price", 1.0 / perDollar}, {"discount", multiplier}, {"items", items}});
  if (std::string_view(id) == "chips") product->set("extra_bonus", rt::map({{"coins", extra}}));
  return product;
}

double multiplierOf(const Host& host, const Player& player, const std::string& promotion) {
  return host.multiplier && !promotion.empty() ? host.multiplier(player, promotion) : 1;
}

std::string textIn(const rt::Value& record, std::string_view key) { return rt::fromValue<std::string>(record[key]); }

// ---- A purchase

// What the store was paid for, such as "chips.5".
struct Goods {
  std::string product;
  const tuning::Price* price = nullptr;  // null where it isn't sold
};

Goods goodsOf(std::string_view name) {
  const size_t point = name.rfind('.');
  if (point == name.npos) return {};
  const double dollars = rt::textNumber(name.substr(point + 1));
  name.remove_suffix(name.size() - point);
  Goods goods{.product = std::string(name.substr(name.rfind('.') + 1))};
  for (const tuning::Price& price : tuning::PRICES) {
    if (price.dollars == dollars) goods.price = &price;
  }
  return goods;
}

Balance contentsOf(const Goods& goods, double multiplier) {
  const auto amount = [&](int perDollar) {
    return std::llround(perDollar * goods.price->dollars * multiplier * (1 + goods.price->bonus));
  };
  if (goods.product == "coins") return {.coins = amount(tuning::COINS_PER_DOLLAR)};
  return {.coins = std::llround(goods.price->coins * multiplier), .chips = amount(tuning::CHIPS_PER_DOLLAR)};
}

class Till {
 public:
  explicit Till(Host& host) : host_(host) {}

  // Before the store is paid: what its receipt won't say.
  void order(Player& player, const std::string& name, const rt::Value& data) {
    rt::Map& notes = player.notesOf(SHOP);
    if (!notes[ORDERS].map()) notes.set(ORDERS, rt::map());
    notes[ORDERS].map()->set(name, data);
    host_.players.save(player);
  }

  // The purchase's id, also for a receipt that was taken before: its answer may have been lost. Empty for any other.
  std::string take(const WebRequest& request, std::string_view receipt, const rt::Value& data = {}) {
    const rt::Value content = rt::readJson(receipt).value;
    const std::string id = textIn(content, "playMoney");
    const std::string name = textIn(content, "product");
    if (id.empty() || !request.player) return {};
    if (isTaken(id)) return id;
    Player& player = *request.player;
    return credit(player, name, data.isEmpty() ? player.notesOf(SHOP)[ORDERS][name] : data, id) ? id : "";
  }

 private:
  // By whomever: others play on the same device.
  bool isTaken(const std::string& id) const {
    return std::ranges::any_of(host_.players.guests(), [&id](const Player* player) {
      const rt::List* taken = (*player->notes)[SHOP][RECEIPTS].list();
      return taken && std::ranges::find(taken->items, rt::Value(id)) != taken->items.end();
    });
  }

  bool credit(Player& payer, const std::string& name, rt::Value data, const std::string& receipt) {
    const Goods goods = goodsOf(name);
    if (!goods.price) return false;
    Player* friendly = host_.players.withId(textIn(data, "receiver"));
    Player& receiver = friendly ? *friendly : payer;
    const std::string offer = textIn(data, "offer_id");
    Balance contents = contentsOf(goods, multiplierOf(host_, payer, textIn(data, "action")));
    const rt::Value news = announced(payer, offer);
    if (!news.isEmpty()) contents = Balance::from(rewardOf(news["data"], goods.price->dollars));

    // The entry of nothing brings the payer's notes along.
    const std::vector<Players::Entry> entries = {{&receiver, &Player::coins, contents.coins},
                                                 {&receiver, &Player::respects, contents.respects},
                                                 {&receiver, &Player::chips, contents.chips},
                                                 {&payer, &Player::chips, 0}};
    host_.world.pay(entries, offer.empty() ? Reason::Bought : Reason::OfferBought, [&] {
      rt::Map& notes = payer.notesOf(SHOP);
      if (!notes[RECEIPTS].list()) notes.set(RECEIPTS, rt::list());
      notes[RECEIPTS].list()->items.emplace_back(receipt);
      payer.addCount("cash_paid", goods.price->dollars);
    });
    if (!news.isEmpty()) host_.world.announcements.withdraw(payer, textIn(news, "id"));
    tell(payer, receiver, contents, goods, data);
    for (const auto& hear : std::vector(host_.onPurchase)) hear(payer, goods.price->dollars);
    return true;
  }

  void tell(Player& payer, Player& receiver, const Balance& contents, const Goods& goods, const rt::Value& data) {
    auto record = rt::map({{"values", contents.record()}, {"price", goods.price->dollars}});
    if (const std::string offer = textIn(data, "offer_id"); !offer.empty()) {
      record->set("offer", rt::map({{"ident", data["ident"]}}));
    }
    if (&payer == &receiver) {
      host_.world.announcements.tell(payer, {.type = Announcement::PURCHASE, .data = record});
      return;
    }
    host_.world.announcements.tell(receiver, {.type = Announcement::PURCHASE, .from = &payer, .data = record});
    auto receipt = rt::map({{"values", contents.record()}, {"price", goods.price->dollars}, {"reverse", true}});
    host_.world.announcements.tell(payer, {.type = Announcement::PURCHASE, .from = &receiver, .data = receipt});
  }

  // The announcement of an offer that he has.
  rt::Value announced(const Player& player, const std::string& offer) const {
    if (offer.empty()) return {};
    const rt::Ref<rt::List> news = host_.world.announcements.of(player);
    const auto found = std::ranges::find_if(news->items, [&](const rt::Value& one) {
      return one["type"].toInt() == Announcement::OFFER && textIn(one["data"], "id") == offer;
    });
    return found == news->items.end() ? rt::Value() : *found;
  }
  static const rt::Value& rewardOf(const rt::Value& offer, int dollars) {
    const rt::Value& items = offer["reward_items"];
    for (size_t i = 0; i < items.size(); ++i) {
      if (items.at(i)["price"].toNumber() == dollars) return items.at(i)["reward"];
    }
    return items.at(0)["reward"];
  }

  Host& host_;
};

std::string bytesOf(const WebRequest& request, const char* field) {
  return core::Base64::decodeBytes(request.field(field)).value_or("");
}

void exchange(Host& host, const char* command, int64_t Balance::*currency, int perCoin, Reason reason) {
  host.game.on(command, [&host, currency, perCoin, reason](Session& session, const rt::Value& message) {
    const auto coins = rt::fromValue<int64_t>(message["coins"]);
    Balance change{.coins = -coins};
    change.*currency = coins * perCoin;
    if (coins <= 0 || coins > session.player->coins || !host.world.pay(*session.player, change, reason))
      session.refuse(message, "not_enough_coins");
  });
}

}  // namespace

void serveShop(Host& host) {
  host.web.on("/social/payment/info", [&host](Player& player, const WebRequest& request) {
    const double more = multiplierOf(host, player, textIn(rt::readJson(request.field("data")).value, "action"));
    return rt::map({{"products", rt::map({{"chips", product("chips", tuning::CHIPS_PER_DOLLAR, more)},
                                          {"coins", product("coins", tuning::COINS_PER_DOLLAR, more)},
                                          {"offer", product("offer", tuning::CHIPS_PER_DOLLAR, 1)}})}});
  });

  auto till = std::make_shared<Till>(host);
  host.web.on("/social/payment/request", [till](Player& player, const WebRequest& request) -> rt::Value {
    const std::string name = request.field("product") + "." + request.field("price");
    if (!goodsOf(name).price) return rt::map({{"error", "price.unknown"}});
    till->order(player, name, rt::readJson(request.field("data")).value);
    return rt::map({{"payment_id", rt::Loop::get().wall() / 1000}});
  });
  host.web.on("/social/android/payment", [till](const WebRequest& request) {
    const rt::Value purchase = rt::readJson(request.field("purchase")).value;
    const rt::Value payload = rt::readJson(textIn(purchase, "payload")).value;
    const bool isTaken = !till->take(request, textIn(purchase, "originalJson"), payload["data"]).empty();
    return json(rt::map({{"ok", isTaken ? 1 : 0}, {"recoverable", 0}, {"message", ""}, {"purchase", purchase}}));
  });
  host.web.on("/social/ios/payment", [till](const WebRequest& request) {
    const bool isTaken = !till->take(request, bytesOf(request, "receipt_data")).empty();
    return json(rt::map(
        {{"ok", isTaken ? 1 : 0}, {"recoverable", 0}, {"message", ""}, {"transaction", request.field("transaction")}}));
  });
  host.web.on("/social/amazon/payment", [till](const WebRequest& request) {
    const std::string id = till->take(request, bytesOf(request, "receipt"));
    return json(rt::map({{"success", id.empty() ? 0 : 1}, {"receiptID", id}}));
  });

  exchange(host, "buy_chips", &Balance::chips, tuning::CHIPS_PER_COIN, Reason::ChipsForCoins);
  exchange(host, "buy_respects", &Balance::respects, tuning::RESPECTS_PER_COIN, Reason::RespectsForCoins);

  host.world.onStart.emplace_back([](Player& player, rt::Map& start) {
    start.set("monetary", rt::map({{"chip_cost", 1.0 / tuning::CHIPS_PER_COIN},
                                   {"respect_cost", 1.0 / tuning::RESPECTS_PER_COIN},
                                   {"solvency", rt::list()}}));
    start.set("mobile", rt::map({{"cash_paid", player.count("cash_paid")},
                                 {"present_payment_min_cash_paid", tuning::PRESENTS_SINCE}}));
  });
}

}  // namespace host
