#include "runtime/Zlib.h"

#include "tests/support/Support.h"

TEST(Zlib, UnpacksPackedDataWithinTheLimit) {
  std::string text;
  for (int i = 0; i < 100000; ++i) text += std::to_string(i * 7919);
  for (size_t size : {size_t{0}, size_t{1}, size_t{1000}, text.size()}) {
    std::string part = text.substr(0, size);
    std::string packed = rt::pack(part);
    EXPECT_EQ(rt::unpack(packed, part.size()), part);
    EXPECT_EQ(rt::unpack(packed.substr(0, packed.size() - 1)), std::nullopt);
    if (size > 0) {
      EXPECT_EQ(rt::unpack(packed, part.size() - 1), std::nullopt);
    }
  }
  EXPECT_EQ(rt::unpack(rt::pack(std::string(100 << 20, 'a')), 1 << 20), std::nullopt);
  EXPECT_TRUE(rt::unpack(rt::pack(std::string(1 << 20, 'a')), 1 << 20));
  EXPECT_EQ(rt::unpack("no zlib at all"), std::nullopt);
  EXPECT_EQ(rt::unpack(""), std::nullopt);
}
