#pragma once

#include "poker/mobile/minigame/ScratchersMesh.h"
#include "ui/core/RenderQuad.h"
#include "ui/core/Shader.h"

namespace ui {
class Renderer;
}

namespace poker {

// Draws a picture through a mesh, in one draw call. Scratching changes nothing on the GPU but the list of triangles.
class ScratchersRenderer {
 public:
  // Of the picture's quad only place and texture count. After a lost context everything is made anew.
  void render(ui::Renderer& renderer, const ui::RenderQuad& quad, const ScratchersMesh& mesh);

 private:
  void upload(rt::GpuDevice& context, const ScratchersMesh& mesh);

  const rt::GpuDevice* context_ = nullptr;  // that holds the buffers
  ui::ShaderSlot program_;
  rt::Ref<rt::GpuIndexBuffer> indices_;
  rt::Ref<rt::GpuVertexBuffer> places_;
  rt::Ref<rt::GpuVertexBuffer> texCoords_;
  uint32_t uploaded_ = 0;  // the mesh's version
};

}  // namespace poker
