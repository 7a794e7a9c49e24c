#include <algorithm>
#include <array>
#include <memory>

#include "tools/gallery/Pages.h"
#include "ui/core/Renderer.h"

// A bright ring and a dark one, half transparent towards their edges, in each blend mode over stripes.
void gallery::blend(Gallery& gallery) {
  auto stripes = gallery.paint("stripes", 256, [](int x, int y) -> uint32_t {
    constexpr uint32_t COLORS[] = {0xFF101418, 0xFF205080, 0xFF30A060, 0xFFE0A030, 0xFFC03030, 0xFFF0F0F0};
    auto grey = static_cast<uint32_t>(y) * 0x010101;
    return x < 192 ? COLORS[x / 32] : 0xFF000000 | grey;
  });
  auto ring = [](uint32_t color) {
    return [color](int x, int y) -> uint32_t {
      int dx = x - 128;
      int dy = y - 128;
      int distance = dx * dx + dy * dy;
      if (distance > 120 * 120) return 0;
      auto alpha = static_cast<uint32_t>(std::clamp((120 * 120 - distance) / 28, 0, 255));
      return alpha << 24 | color;
    };
  };
  auto bright = gallery.paint("bright", 256, ring(0xFFD080));
  auto dark = gallery.paint("dark", 256, ring(0x203060));

  auto all = std::make_shared<std::array<ui::RenderQuad, 12>>();
  const ui::BlendMode3D* modes[] = {&ui::BlendMode3D::NORMAL, &ui::BlendMode3D::MULTIPLY, &ui::BlendMode3D::SCREEN,
                                    &ui::BlendMode3D::OVERLAY};
  const char* names[] = {"normal", "multiply", "screen", "overlay"};
  for (int i = 0; i < 4; ++i) {
    int x = gallery.width() * i / 4;
    int side = gallery.width() / 4 - gallery.width() / 40;
    int top = gallery.height() / 2 - side;
    auto place = [&](size_t at, const ui::SubTexture& texture, int y, int height, const ui::BlendMode3D* mode) {
      (*all)[at].update(texture.atlasTexture.get(), mode, x, y, x + side, y + height, 0, 0, 1, 1, &ui::Color::WHITE);
    };
    auto first = static_cast<size_t>(i) * 3;
    x += gallery.width() / 80;
    place(first, *stripes, top, 2 * side, &ui::BlendMode3D::NORMAL);
    place(first + 1, *bright, top, side, modes[i]);
    place(first + 2, *dark, top + side, side, modes[i]);
    gallery.caption(x + side / 2, top + 2 * side + side / 20, names[i]);
  }
  gallery.draw([&gallery, all](int) {
    for (ui::RenderQuad& quad : *all) gallery.root().renderer()->render(quad);
  });
}
