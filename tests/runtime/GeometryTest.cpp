#include "runtime/Geometry.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace rt;

namespace {

void expectPoint(const Point3D& point, double x, double y, double z) {
  EXPECT_NEAR(point.x, x, 1e-9);
  EXPECT_NEAR(point.y, y, 1e-9);
  EXPECT_NEAR(point.z, z, 1e-9);
}

TEST(GeometryTest, LaterStepsActOnTheResultOfEarlierOnes) {
  Matrix3D matrix;
  matrix.appendTranslation(10, 0, 0);
  matrix.appendScale(2, 3, 1);
  matrix.appendRotationZ(90);  // clockwise, since y points down
  expectPoint(matrix.transform({1, 1, 5}), -3, 22, 5);
  Matrix3D last;
  last.appendTranslation(3, 0, 0);
  matrix.append(last);
  EXPECT_EQ(matrix.transform({1, 1, 5}), (Point3D{0, 22, 5}));  // quarter turns are exact
  matrix.appendRotationY(180);
  expectPoint(matrix.transform({1, 1, 5}), 0, 22, -5);
}

TEST(GeometryTest, AnInverseUndoesItsMatrix) {
  Matrix3D matrix;
  matrix.appendRotationZ(33);
  matrix.appendTranslation(5, -7, 2);
  matrix.appendRotationY(250);
  matrix.appendScale(0.5, 4, 1);
  Point3D moved = matrix.transform({3, 4, 5});
  ASSERT_TRUE(matrix.invert());
  expectPoint(matrix.transform(moved), 3, 4, 5);

  Matrix3D shift;
  shift.appendTranslation(5, -7, 2);
  moved = shift.transform({3, 4, 5});
  ASSERT_TRUE(shift.invert());
  expectPoint(shift.transform(moved), 3, 4, 5);

  Matrix3D flat;
  flat.appendScale(1, 0, 1);
  Matrix3D before = flat;
  EXPECT_FALSE(flat.invert());
  EXPECT_EQ(flat, before);
}

}  // namespace
