#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "host/Host.h"

namespace host {

// What a player was told before he paid. A payment may be credited days later, when other prices hold: so its own date
// says what he gets, and for whom he has bought it. All this lies in his notes, which the caller saves.
class Promises {
 public:
  explicit Promises(Player& player) : notes_(player.notesOf("shop")) {}

  static double now();  // seconds since 1970, with their parts: he may order again within the same one

  // The price list has been asked for in the name of a promotion, or of none. Says whether it told something new.
  bool list(const std::string& asked, const Host::Multiplier& told);
  double timesAt(double date, const std::string& promotion) const;  // 1 where nothing more was promised

  void order(const std::string& product, int dollars, const std::string& device, const rt::Value& data);
  // Those that haven't been "paid" yet, each with its "date", "device" and "data".
  std::vector<rt::Value> ordersAt(double date, const std::string& product, int dollars) const;

  bool offer(const rt::Value& announcement);  // says whether it is one for money that wasn't known yet
  rt::Value rewardAt(double date, std::string_view offer, int dollars) const;  // nothing where it isn't sold for that

 private:
  void add(const char* kind, const rt::Ref<rt::Map>& note);
  template <class Fits>
  rt::Value last(const char* kind, double date, const Fits& fits) const;

  rt::Map& notes_;
};

}  // namespace host
