#include "runtime/Geometry.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace rt {

namespace {

Matrix3D product(const Matrix3D& left, const Matrix3D& right) {
  Matrix3D result;
  for (size_t row = 0; row < 4; ++row) {
    for (size_t column = 0; column < 4; ++column) {
      double sum = 0;
      for (size_t i = 0; i < 4; ++i) sum += left.rows[row * 4 + i] * right.rows[i * 4 + column];
      result.rows[row * 4 + column] = sum;
    }
  }
  return result;
}

// Exact at the quarter turns, so that a card turned over lies straight.
std::pair<double, double> sineAndCosine(double degrees) {
  double quarters = degrees / 90;
  if (quarters == std::floor(quarters)) {
    constexpr double SINES[] = {0, 1, 0, -1};
    auto turn = static_cast<size_t>(std::fmod(std::fmod(quarters, 4) + 4, 4));
    return {SINES[turn], SINES[(turn + 1) % 4]};
  }
  double angle = degrees * std::numbers::pi / 180;
  return {std::sin(angle), std::cos(angle)};
}

}  // namespace

void Matrix3D::append(const Matrix3D& next) { *this = product(next, *this); }
void Matrix3D::prepend(const Matrix3D& first) { *this = product(*this, first); }

void Matrix3D::appendScale(double x, double y, double z) {
  for (size_t column = 0; column < 4; ++column) {
    rows[column] *= x;
    rows[4 + column] *= y;
    rows[8 + column] *= z;
  }
}

void Matrix3D::appendTranslation(double x, double y, double z) {
  for (size_t column = 0; column < 4; ++column) {
    double w = rows[12 + column];
    rows[column] += x * w;
    rows[4 + column] += y * w;
    rows[8 + column] += z * w;
  }
}

void Matrix3D::appendRotationY(double degrees) {
  auto [sine, cosine] = sineAndCosine(degrees);
  append({{cosine, 0, sine, 0, 0, 1, 0, 0, -sine, 0, cosine, 0, 0, 0, 0, 1}});
}

void Matrix3D::appendRotationZ(double degrees) {
  auto [sine, cosine] = sineAndCosine(degrees);
  append({{cosine, -sine, 0, 0, sine, cosine, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}});
}

bool Matrix3D::invert() {
  // Gauss-Jordan with the largest pivot of each column.
  std::array<double, 16> left = rows;
  Matrix3D right;
  for (size_t column = 0; column < 4; ++column) {
    size_t pivot = column;
    for (size_t row = column + 1; row < 4; ++row) {
      if (std::abs(left[row * 4 + column]) > std::abs(left[pivot * 4 + column])) pivot = row;
    }
    double scale = left[pivot * 4 + column];
    if (scale == 0 || !std::isfinite(scale)) return false;
    for (size_t i = 0; i < 4; ++i) {
      std::swap(left[pivot * 4 + i], left[column * 4 + i]);
      std::swap(right.rows[pivot * 4 + i], right.rows[column * 4 + i]);
    }
    for (size_t i = 0; i < 4; ++i) {
      left[column * 4 + i] /= scale;
      right.rows[column * 4 + i] /= scale;
    }
    for (size_t row = 0; row < 4; ++row) {
      double factor = left[row * 4 + column];
      if (row == column || factor == 0) continue;
      for (size_t i = 0; i < 4; ++i) {
        left[row * 4 + i] -= factor * left[column * 4 + i];
        right.rows[row * 4 + i] -= factor * right.rows[column * 4 + i];
      }
    }
  }
  *this = right;
  return true;
}

Point3D Matrix3D::transform(const Point3D& p) const {
  auto row = [&](size_t i) { return rows[i] * p.x + rows[i + 1] * p.y + rows[i + 2] * p.z + rows[i + 3]; };
  return {row(0), row(4), row(8)};
}

}  // namespace rt
