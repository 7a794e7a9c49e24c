#include "runtime/gpu/RecordingDevice.h"

namespace rt {

void RecordingDevice::resetCounts() {
  std::vector<Draw> draws = std::move(counts_.draws);
  draws.clear();
  counts_ = {};
  counts_.draws = std::move(draws);
}

Ref<GpuTexture> RecordingDevice::createTexture(int width, int height, TextureFormat format, bool) {
  checkTexture(width, height);
  return make<GpuTexture>(*this, ++lastName_, width, height, format);
}
Ref<GpuVertexBuffer> RecordingDevice::createVertexBuffer(int vertices, int vertexSize) {
  return make<GpuVertexBuffer>(*this, ++lastName_, vertices, vertexSize);
}
Ref<GpuIndexBuffer> RecordingDevice::createIndexBuffer(int count) {
  return make<GpuIndexBuffer>(*this, ++lastName_, count);
}
Ref<GpuProgram> RecordingDevice::createProgram(const ProgramText&) { return make<GpuProgram>(*this, ++lastName_); }

void RecordingDevice::countUpload(int64_t bytes) {
  ++counts_.uploads;
  counts_.uploadedBytes += bytes;
}
void RecordingDevice::upload(GpuTexture&, int, int, std::span<const uint8_t> data) {
  countUpload(static_cast<int64_t>(data.size()));
}
void RecordingDevice::upload(GpuVertexBuffer& buffer, int, int vertices, const void*) {
  countUpload(int64_t{vertices} * buffer.vertexSize());
}
void RecordingDevice::upload(GpuIndexBuffer&, std::span<const uint16_t> indices) {
  countUpload(static_cast<int64_t>(indices.size_bytes()));
}

void RecordingDevice::setScissor(const std::optional<Rectangle>& area) {
  ++counts_.scissors;
  scissor_ = area;
}

void RecordingDevice::drawTriangles(GpuIndexBuffer&, int firstIndex, int triangles) {
  counts_.draws.push_back({firstIndex, triangles});
}

}  // namespace rt
