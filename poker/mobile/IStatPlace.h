#pragma once

#include <string>

namespace poker {

// A popup whose taps count under a name that depends on what it shows: "bank_chips" or "bank_coins". An empty name
// counts none. Popups that always count alike have their line in `StatsController_Heatmap`.
class IStatPlace {
 public:
  virtual std::string statPlace() const = 0;

 protected:
  ~IStatPlace() = default;
};

}  // namespace poker
