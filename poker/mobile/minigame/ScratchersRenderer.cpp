#include "poker/mobile/minigame/ScratchersRenderer.h"

#include <algorithm>

#include "ui/core/RenderStats.h"
#include "ui/core/Renderer.h"

namespace poker {

namespace {

constexpr int CORNERS = 2 * ScratchersMesh::border;

constexpr std::string_view VERTEX = R"(
  out vec3 at;
  vec4 place() {
    at = in1.xyz;
    return project(in0.xy);
  })";
constexpr std::string_view FRAGMENT = R"(
  in vec3 at;
  vec4 shade() { return S(at.xy) * at.z; })";

}  // namespace

void ScratchersRenderer::upload(rt::GpuDevice& context, const ScratchersMesh& mesh) {
  std::vector<float> places;
  std::vector<float> texCoords;
  for (float seen : {1.0F, 0.0F}) {
    for (const rt::Point& corner : mesh.corners()) {
      const auto x = static_cast<float>(corner.x);
      const auto y = static_cast<float>(corner.y);
      places.insert(places.end(), {x, y});
      texCoords.insert(texCoords.end(), {x, y, seen});
    }
  }
  places_ = context.createVertexBuffer(CORNERS, 2 * sizeof(float));
  context.upload(*places_, 0, CORNERS, places.data());
  texCoords_ = context.createVertexBuffer(CORNERS, 3 * sizeof(float));
  context.upload(*texCoords_, 0, CORNERS, texCoords.data());
  indices_ = context.createIndexBuffer(ScratchersMesh::ENTRIES);
  uploaded_ = 0;
  context_ = &context;
}

void ScratchersRenderer::render(ui::Renderer& renderer, const ui::RenderQuad& quad, const ScratchersMesh& mesh) {
  const rt::Ref<rt::GpuDevice>& context = renderer.context3D();
  const ui::AtlasTexture* atlas = quad.atlasTexture();
  if (!atlas || context->isDisposed()) return;
  rt::GpuProgram* program = program_.get(
      "ScratchersShader", atlas->texFlag,
      [&] { return std::string(ui::Shader::sampling(atlas->premultiplied)) + std::string(FRAGMENT); }, VERTEX);
  if (!program) return;
  if (context_ != context || !places_->isAlive()) upload(*context, mesh);
  if (uploaded_ != mesh.version()) context->upload(*indices_, mesh.indices());
  uploaded_ = mesh.version();

  rt::Matrix3D matrix;
  matrix.appendScale(quad.x2 - quad.x1, quad.y2 - quad.y1, 1);
  matrix.appendTranslation(quad.x1, quad.y1, 0);
  matrix.append(renderer.transform());
  std::array<float, 16> rows;
  std::ranges::transform(matrix.rows, rows.begin(), [](double value) { return static_cast<float>(value); });

  context->setProgram(program);
  context->setVertexConstants(0, rows);
  context->setBlendFactors(ui::BlendMode3D::NORMAL.src, ui::BlendMode3D::NORMAL.dst);
  context->setTexture(0, atlas->texture());
  context->setVertexInput(0, places_.get(), 0, rt::VertexFormat::Float2);
  context->setVertexInput(1, texCoords_.get(), 0, rt::VertexFormat::Float3);
  context->drawTriangles(*indices_, 0, ScratchersMesh::ENTRIES / 3);
  ++ui::RenderStats::drwCnt;
  renderer.restoreProjection();
}

}  // namespace poker
