#pragma once

#include <array>
#include <cmath>
#include <vector>

#include "ui/core/Color.h"
#include "ui/core/Shader.h"
#include "ui/core/SubTexture.h"

namespace ui {

// Draws a thousand small shards that fall away on parabolas and twinkle. All motion is worked out on the GPU from each
// shard's birth, so a frame costs one draw and no work per particle. The newest takes the place of the oldest.
//
// It draws on the context itself: flush the renderer's batch first.
class ParticlesRenderer : public rt::Object {
 public:
  static constexpr int MAX_QUADS_COUNT = 1000;

  // Shards are cut from this picture.
  explicit ParticlesRenderer(const rt::Ref<SubTexture>& texture);

  // Makes what lives on the GPU; call it again after a lost context.
  void init(const rt::Ref<SubTexture>& texture, const rt::Ref<rt::GpuDevice>& context);

  // Around a point in clip space: -1 to 1 spans the stage, y upwards.
  void addParticles(double x, double y, int count);
  bool isFlying() const;  // some of them can still be seen
  void render(int time);

  // Of particles to come, in clip space.
  double generateDeviation = 0.03;  // how far from the point
  double coeffDeviation = 0.2;      // how fast sideways
  double particleSize = 0.003;

  const Color& multiplyColor() const { return multiplyColor_; }
  void setMultiplyColor(const Color& color);  // plain white changes nothing

 private:
  struct Corner {
    float x, y;
    float drift;
    float birth;  // seconds
  };
  void place(int quad, double x, double y, double drift, double birth);

  std::vector<Corner> corners_;
  std::vector<float> texCoords_;
  Color multiplyColor_;
  int nextQuad_ = 0;
  bool changed_ = false;
  double ratio_ = 1;              // of the stage's sides
  double lastBirth_ = -INFINITY;  // seconds

  rt::Ref<AtlasTexture> atlas_;
  rt::Ref<rt::GpuDevice> context_;
  ShaderSlot program_;
  rt::Ref<rt::GpuIndexBuffer> indices_;
  rt::Ref<rt::GpuVertexBuffer> cornerBuffer_;
  rt::Ref<rt::GpuVertexBuffer> texCoordBuffer_;
};

}  // namespace ui
