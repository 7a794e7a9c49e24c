#pragma once

#include <map>
#include <vector>

#include "ui/core/RenderQuad.h"

namespace ui {

class Renderer;

// Something that draws on the GPU context itself, after the quads of its layer. These may still be pending: one that
// must lie above them flushes the renderer first.
class IDrawer {
 public:
  virtual ~IDrawer() = default;
  virtual void draw() = 0;
};

// Quads that are set aside while a group draws its children, and drawn together afterwards: first those with a z-index,
// in its order, then the normal ones, then those with another blend mode. Quads of one colour and atlas follow one
// another, the newest first. A group owns its layers and lends them to the `LayerManager` while it draws.
class Layer {
 public:
  explicit Layer(int number);
  Layer(const Layer&) = delete;
  Layer& operator=(const Layer&) = delete;

  const int val;
  const Renderer* home = nullptr;  // the one that draws it

  void addQuad(RenderQuad& quad);
  void addDrawer(IDrawer& drawer) { drawers_.push_back(&drawer); }  // borrowed until the layer is cleared
  void render();
  void clear();

 private:
  // Quads of one colour and atlas. Emptied chains keep their room.
  struct Chain {
    uint32_t hash = 0;
    std::vector<RenderQuad*> quads;
  };
  struct Chains {
    std::vector<Chain> chains;
    size_t used = 0;
    void add(RenderQuad& quad, uint32_t hash);
    void clear();
  };

  static void draw(Renderer& renderer, const Chains& chains);

  std::map<int, Chains> indexed_;
  Chains normal_;
  Chains otherBlends_;
  std::vector<IDrawer*> drawers_;
  uint32_t turn_;  // which quads it holds
};

}  // namespace ui
