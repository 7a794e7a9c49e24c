#pragma once

#include <optional>

#include "ui/core/ClipRect.h"
#include "ui/core/SubTexture.h"
#include "ui/core/VertexData.h"
#include "ui/scene/Image.h"

namespace ui {

// The mesh of an image that is drawn as nine slices or as tiles. It is built in the image's own box, mirrored as the
// image says, and cut at the clip.
class Image::Grid {
 public:
  std::optional<rt::Rectangle> scale9;  // in texture pixels
  std::optional<rt::Rectangle> tiles;
  bool repeatsMiddle = false;
  bool fixedTileHeight = false;

  // All that the mesh depends on beside the grids themselves.
  struct Shape {
    const AtlasTexture* atlas;
    float u0, v0, u1, v1;
    int32_t textureWidth;
    int32_t textureHeight;
    int32_t tileHeight;
    int32_t x, y, width, height;
    bool mirroredX;
    bool mirroredY;
    std::optional<ClipRect> clip;
    bool operator==(const Shape&) const = default;
  };

  // Does nothing when it was built for the same shape already.
  void build(const Shape& shape);
  void changed() { built_.reset(); }
  const VertexData& mesh() const { return mesh_; }

 private:
  // A stretch of one axis: where it lies in the box, in pixels, and in the texture, from 0 to 1.
  struct Span {
    double from;
    double to;
    double textureFrom;
    double textureTo;
    double size() const { return to - from; }
  };

  static Span cut(Span span, int32_t origin, int32_t length, bool mirrored, double clipFrom, double clipTo);
  void buildSlices();
  void addCell(const Span& column, const Span& row);
  void addTiles(const Span& columns, const Span& rows, int32_t tileWidth, int32_t tileHeight, bool crops);

  VertexData mesh_;
  std::optional<Shape> built_;
};

}  // namespace ui
