#pragma once

#include <vector>

#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "ui/scene/Group.h"

namespace poker {

class SitPlaces;

// Wait signs at all seats, while the player goes from table to table.
class Loaders : public ui::Group {
  RT_CLASS(Loaders, Group)
 public:
  explicit Loaders(const SitPlaces& seats) : seats_(seats) {}
  int32_t maxPlayers() const { return static_cast<int32_t>(clips_.size()); }
  void setMaxPlayers(int32_t count);

 private:
  const SitPlaces& seats_;  // of the felt beside it
  std::vector<rt::Ref<LoadingClip>> clips_;
};

}  // namespace poker
