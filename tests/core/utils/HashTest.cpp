#include "core/utils/Hash.h"

#include <gtest/gtest.h>

#include "core/encode/AnyJSON.h"

using namespace core;

TEST(Hash, TextHashesAreStable) {
  EXPECT_EQ(Hash::fromString(""), 5381u);
  EXPECT_EQ(Hash::fromString("abc"), 193485963u);
  EXPECT_EQ(Hash::fromString("я"), (5381u * 33 + 0xD1) * 33 + 0x8F);
}

TEST(Hash, MergesMapsInPlace) {
  auto first = AnyJSON::decode(R"({"a":{"x":1},"l":[1,2]})");
  auto second = AnyJSON::decode(R"({"a":{"y":2},"l":[3]})");
  EXPECT_EQ(AnyJSON::encode(Hash::merged(first, second)), R"({"a":{"x":1,"y":2},"l":[3]})");
  auto merged = Hash::merge(nullptr, {first, nullptr, second});
  EXPECT_EQ(AnyJSON::encode(merged), R"({"a":{"x":1,"y":2},"l":[3]})");
  EXPECT_EQ((*merged)["a"], first["a"]) << "shared, not copied";
}

TEST(Hash, FindsPaths) {
  auto data = AnyJSON::decode(R"({"a":{"b":[5,null]},"n":null})");
  EXPECT_EQ(Hash::get(data, "a.b.0"), rt::Value(5));
  for (const char* path : {"a.b.1", "a.c", "a.c.d", "n", "n.x", "", "a."}) {
    EXPECT_TRUE(Hash::get(data, path).isNull()) << path;
  }
  EXPECT_TRUE(Hash::get(nullptr, "a").isNull());
}

TEST(Hash, ComparesAtEveryLevel) {
  const char* texts[] = {R"({"a":[1,{"b":"x"}]})", R"({"a":[1,{"b":"y"}]})", R"({"a":[1]})", R"({"b":[1]})", "null"};
  for (const char* a : texts) {
    for (const char* b : texts) EXPECT_EQ(Hash::compare(AnyJSON::decode(a), AnyJSON::decode(b)), a == b) << a << b;
  }
}

TEST(Hash, NumbersTheElementsOfAList) {
  EXPECT_EQ(AnyJSON::encode(Hash::fromArray({"x", "y", "x"})), R"({"x":3,"y":2})");
  EXPECT_EQ(AnyJSON::encode(Hash::fromArray({"x", "y"}, true)), R"({"x":1,"y":1})");
}
