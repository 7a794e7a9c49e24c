#include "core/utils/CodePackageBytes.h"

#include <stdexcept>

namespace core {

std::string_view CodePackageBytes::take(size_t count) {
  if (count > data_.size() - position_) throw std::out_of_range("The code package ends too early");
  const std::string_view taken = std::string_view(data_).substr(position_, count);
  position_ += count;
  return taken;
}

void CodePackageBytes::setPosition(size_t value) {
  position_ = 0;
  take(value);
}

uint32_t CodePackageBytes::readNumber(int bytes) {
  uint32_t number = 0;
  int shift = 0;
  for (const char byte : take(static_cast<size_t>(bytes))) {
    number |= static_cast<uint32_t>(static_cast<uint8_t>(byte)) << shift;
    shift += 8;
  }
  return number;
}

int32_t CodePackageBytes::readVarInt() {
  uint32_t number = 0;
  uint32_t byte = 0x80;
  for (int shift = 0; byte & 0x80; shift += 7) {
    byte = readNumber(1);
    if (shift < 32) number |= (byte & 0x7F) << shift;
    if (shift > 32) shift = 32;  // later bytes are ignored, and `shift` must not overflow
  }
  return static_cast<int32_t>(number);
}

std::string_view CodePackageBytes::readText(size_t size) { return take(size); }

std::string_view CodePackageBytes::readString() {
  const size_t end = data_.find('\0', position_);
  const std::string_view text = take(end == std::string::npos ? end : end - position_);
  skip(1);
  return text;
}

uint32_t CodePackageBytes::readBits(int count, int start) {
  if (start >= 0) bit_ = start;
  uint32_t bits = 0;
  for (; count > 0; --count) {
    const size_t at = position_;
    const uint32_t byte = readNumber(1);
    bits = bits << 1 | (byte >> (7 - bit_) & 1);
    bit_ = (bit_ + 1) % 8;
    if (bit_ > 0) position_ = at;
  }
  return bits;
}

void CodePackageBytes::readRect() {
  const size_t begin = position_;
  const size_t width = readBits(5, 0);
  setPosition(begin);
  skip((5 + 4 * width + 7) / 8);
}

}  // namespace core
