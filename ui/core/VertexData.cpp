#include "ui/core/VertexData.h"

namespace ui {

const VertexDataFormat& VertexData::defaultFormat() {
  static const VertexDataFormat& format =
      VertexDataFormat::fromString("position:float2").extend("texCoords:float2").extend("color:bytes4");
  return format;
}

void VertexData::setNumVertices(int count) {
  auto needed = static_cast<size_t>(count);
  if (needed > vertices.size()) vertices.resize(needed);
  numVertices_ = count;
}

void VertexData::setPositionTexCoords(int index, double x, double y, double u, double v) {
  if (index >= numVertices_) setNumVertices(index + 1);
  vertices[static_cast<size_t>(index)] = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(u),
                                          static_cast<float>(v)};
}

void VertexData::clear() {
  vertices.clear();
  numVertices_ = 0;
  tinted_ = false;
}

}  // namespace ui
