#include <gtest/gtest.h>

#include "ui/core/VertexData.h"

namespace ui {
namespace {

std::string errorOf(std::string_view format) {
  try {
    VertexDataFormat::fromString(format);
  } catch (const std::invalid_argument& error) {
    return error.what();
  }
  return "";
}

TEST(VertexDataTest, FormatsAreParsedOnceForEachLayout) {
  const VertexDataFormat& tight = VertexDataFormat::fromString("a:float2,b:bytes4");
  EXPECT_EQ(&tight, &VertexDataFormat::fromString("  a : float2 ,\tb:  bytes4 "));
  EXPECT_EQ(tight.formatString(), "a:float2, b:bytes4");
  EXPECT_EQ(VertexDataFormat::fromString("").vertexSize(), 0);
  EXPECT_EQ(errorOf("a:b:c"), "Missing colon: a:b:c");
  EXPECT_EQ(errorOf("a:float2, "), "Missing colon:  ");
  EXPECT_EQ(errorOf(" :float2"), "Invalid format string:  :float2");
  EXPECT_EQ(errorOf("a:float5"),
            "Invalid attribute format: float5. Use one of the following: 'float1'-'float4', 'bytes4'");
}

TEST(VertexDataTest, AMeshGrowsWithItsVerticesAndKeepsItsRoom) {
  VertexData mesh;
  EXPECT_EQ(mesh.formatString(), "position:float2, texCoords:float2, color:bytes4");
  EXPECT_EQ(mesh.format().getOffset("color"), 16);
  mesh.setPositionTexCoords(7, 1, 2, 3, 4);
  EXPECT_EQ(mesh.numVertices(), 8);
  EXPECT_EQ(mesh.size(), 160);
  EXPECT_EQ(mesh.vertices[0], Vertex{});
  EXPECT_EQ(mesh.vertices[7], (Vertex{1, 2, 3, 4}));
  mesh.setNumVertices(2);
  EXPECT_EQ(mesh.vertices.size(), 8u);
}

}  // namespace
}  // namespace ui
