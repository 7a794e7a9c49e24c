#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

// Reads the body of a code package, low bytes first. It comes from outside: whoever reads past its end gets an error.
class CodePackageBytes {
 public:
  explicit CodePackageBytes(std::string body = {}, int version = 0) : data_(std::move(body)), version_(version) {}

  int version() const { return version_; }
  size_t position() const { return position_; }
  void setPosition(size_t value);
  bool atEnd() const { return position_ == data_.size(); }

  void skip(size_t count) { take(count); }
  uint32_t readNumber(int bytes);          // of at most four
  int32_t readVarInt();                    // seven bits a byte, as long as the eighth one is set
  std::string_view readText(size_t size);  // borrowed
  std::string_view readString();           // up to a zero
  // The highest bits first; -1 goes on where the last call ended, in the byte that holds the next bit.
  uint32_t readBits(int count, int start = -1);
  void readRect();  // past it

 private:
  std::string_view take(size_t count);

  std::string data_;
  size_t position_ = 0;
  int bit_ = 0;
  int version_;
};

}  // namespace core
