#pragma once

#include "core/social/base/Component.h"

namespace social {

// NaszaKlasa's own part of a start: the player's profile comes from the network and is checked. Without it the start
// goes on.
class ExtraTasks : public Component {
  RT_CLASS(ExtraTasks, Component)
 protected:
  void assemble() override;

 private:
  void finish(const rt::Value& user, const char* step);
};

}  // namespace social
