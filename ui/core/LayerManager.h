#pragma once

#include <span>
#include <vector>

#include "ui/core/Layer.h"

namespace ui {

// The layers that are open to quads at this point of the frame, by number. A group that declares a number in use takes
// it over while it draws its children and hands it back.
class LayerManager {
 public:
  void defineLayers(std::span<Layer* const> layers);
  Layer* getLayer(int number) const;  // null where none is defined
  // Dropped when no such layer is defined, unless it is drawn into a cache of its own.
  void addQuad(RenderQuad& quad, int number);

  // Draws the layers in ascending order and closes them. The list is sorted in place.
  void undefineLayersWithCleanup(std::span<int> numbers);
  std::vector<int> currentLayers() const;  // ascending

  // Forgets the layers beyond that many without drawing them: after a drawing that broke off.
  size_t openLayers() const { return layers_.size(); }
  void closeTo(size_t count);

 private:
  void forget(const Layer* layer);

  std::vector<Layer*> layers_;  // the last of a number is the open one
};

}  // namespace ui
