#pragma once

#include "ui/scene/CachingGroup.h"

namespace ui {

// A group that is drawn into a texture of its own size and shown as one quad: it can turn like a card, fade as a whole
// and be drawn through a program of its own.
class TextureCachingGroup : public CachingGroup {
  RT_CLASS(TextureCachingGroup, CachingGroup)
 public:
  explicit TextureCachingGroup(int32_t maxSpriteCount = 0);
  ~TextureCachingGroup() override;

  // Frees the renderer that all these groups share. It comes back when it is needed.
  static void disposeCaches();

  // Tints the whole picture. A change in place shows at the next frame.
  Color& commonMultiplyColor();
  void setCommonMultiplyColor(const Color& color) { commonMultiplyColor() = color; }
  // Shows the texture.
  RenderQuad& renderQuad();

  void preRender(int time) override;
  void render(int time) override;
  using Resting = TextureCachingGroup;
  void dispose() override;

 protected:
  void onAddToStage() override;
  void onRemoveFromStage() override;
  rt::Ref<AbstractCachingRenderer> createRendererImpl() override;
  void disposeRenderer() override {}

  // Throws where the GPU can't make it.
  virtual rt::Ref<AtlasTexture> createTexture(int32_t width, int32_t height);
  virtual void disposeTexture();
  virtual void renderToTexture(int time);
  bool hasPicture() const { return picture_ != nullptr; }

 private:
  struct Picture;
  Picture& picture();
  void updateQuad();

  std::unique_ptr<Picture> picture_;
};

}  // namespace ui
