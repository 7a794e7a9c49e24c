#pragma once

#include <array>

// Points, rectangles and matrices of real numbers.
namespace rt {

struct Point {
  double x = 0;
  double y = 0;
  bool operator==(const Point&) const = default;
};

struct Point3D {
  double x = 0;
  double y = 0;
  double z = 0;
  bool operator==(const Point3D&) const = default;
};

struct Rectangle {
  double x = 0;
  double y = 0;
  double width = 0;
  double height = 0;

  double right() const { return x + width; }
  double bottom() const { return y + height; }
  bool isEmpty() const { return !(width > 0 && height > 0); }
  bool contains(const Point& point) const {
    return point.x >= x && point.y >= y && point.x < right() && point.y < bottom();
  }
  // The smallest rectangle around both; an empty one counts for nothing.
  Rectangle united(const Rectangle& other) const;
  Rectangle intersected(const Rectangle& other) const;
  bool operator==(const Rectangle&) const = default;
};

// Moves points of the plane: x' = a*x + c*y + tx, y' = b*x + d*y + ty.
struct Matrix {
  double a = 1;
  double b = 0;
  double c = 0;
  double d = 1;
  double tx = 0;
  double ty = 0;

  // Scales, turns and then moves.
  static Matrix placing(double x, double y, double scaleX, double scaleY, double degrees);
  // This one first, then the other.
  Matrix then(const Matrix& next) const;
  Matrix inverted() const;  // all zeros when the matrix flattens the plane
  Point transform(const Point& point) const;
  Rectangle transform(const Rectangle& area) const;  // the smallest upright rectangle around the moved one
  bool operator==(const Matrix&) const = default;
};

// Moves points of space. In a chain of `append...` calls each later step acts on the result of the one before it.
class Matrix3D {
 public:
  // Four rows of four; a column of (x, y, z, 1) stands to their right. Row 0 gives the new x.
  std::array<double, 16> rows = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  void identity() { *this = {}; }
  void append(const Matrix3D& next);
  void appendScale(double x, double y, double z);
  void appendTranslation(double x, double y, double z);
  void appendRotationY(double degrees);
  void appendRotationZ(double degrees);

  // False, and nothing changes, when the matrix flattens space.
  bool invert();

  Point3D transform(const Point3D& point) const;

  bool operator==(const Matrix3D&) const = default;
};

}  // namespace rt
