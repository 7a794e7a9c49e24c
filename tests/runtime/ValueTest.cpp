#include "runtime/Value.h"

#include <cmath>
#include <limits>

#include "runtime/Number.h"
#include "tests/support/Support.h"

using namespace rt;

TEST(Number, TextIsTheShortestThatReadsBack) {
  const std::pair<double, const char*> cases[] = {{5, "5"},
                                                  {0.1, "0.1"},
                                                  {-0.0, "0"},
                                                  {100000, "100000"},
                                                  {1e20, "100000000000000000000"},
                                                  {1e21, "1e+21"},
                                                  {1.5e300, "1.5e+300"},
                                                  {0.000001, "0.000001"},
                                                  {1.25e-7, "1.25e-7"},
                                                  {-12.5, "-12.5"},
                                                  {1e15, "1000000000000000"},
                                                  {123456789012345678.0, "123456789012345680"},
                                                  {0.1 + 0.2, "0.30000000000000004"},
                                                  {NAN, "NaN"},
                                                  {-INFINITY, "-Infinity"}};
  for (auto& [number, text] : cases) EXPECT_EQ(numberText(number), text);
}

TEST(Number, TextsBecomeNumbers) {
  const std::pair<const char*, double> cases[] = {
      {"", 0},   {" 12 ", 12},   {"-0x1F", -31},      {".5", 0.5},
      {"5.", 5}, {"+1e3", 1000}, {"1e999", INFINITY}, {"-Infinity", -INFINITY}};
  for (auto& [text, number] : cases) EXPECT_EQ(textNumber(text), number) << text;
  for (const char* text : {"abc", "12px", "inf", "nan", "--1", "0x", "0xg", "1 2", "-"}) {
    EXPECT_TRUE(std::isnan(textNumber(text))) << text;
  }
}

TEST(Number, WholeNumbersCutAndWrap) {
  const std::pair<double, int32_t> cases[] = {
      {2.9, 2},      {-2.9, -2}, {2147483648.0, INT32_MIN}, {4294967297.0, 1}, {-2147483649.0, INT32_MAX}, {NAN, 0},
      {INFINITY, 0}, {1e300, 0}};
  for (auto& [number, whole] : cases) EXPECT_EQ(toInt32(number), whole) << number;
}

TEST(Value, ConvertsByOneSetOfRules) {
  struct Case {
    Value value;
    bool truth;
    double number;
    const char* text;
  };
  const Case cases[] = {
      {{}, false, NAN, "undefined"}, {nullptr, false, 0, "null"},
      {true, true, 1, "true"},       {0, false, 0, "0"},
      {NAN, false, NAN, "NaN"},      {"", false, 0, ""},
      {"0", true, 0, "0"},           {list({1, nullptr, "a"}), true, NAN, "1,,a"},
      {list({7}), true, 7, "7"},     {map(), true, NAN, "[object Object]"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(c.value.toBool(), c.truth) << c.text;
    EXPECT_EQ(c.value.toText(), c.text);
    if (std::isnan(c.number)) {
      EXPECT_TRUE(std::isnan(c.value.toNumber())) << c.text;
    } else {
      EXPECT_EQ(c.value.toNumber(), c.number) << c.text;
    }
  }
}

TEST(Value, EqualsLooselyAndStrictly) {
  auto shared = list({5});
  EXPECT_TRUE(Value("5").looselyEquals(5));
  EXPECT_TRUE(Value(true).looselyEquals("1"));
  EXPECT_TRUE(Value(nullptr).looselyEquals({}));
  EXPECT_FALSE(Value(nullptr).looselyEquals(0));
  EXPECT_TRUE(Value(shared).looselyEquals(5));
  EXPECT_FALSE(Value(NAN).looselyEquals(NAN));
  EXPECT_FALSE(Value("5") == Value(5));
  EXPECT_TRUE(Value(shared) == Value(shared));
  EXPECT_FALSE(Value(shared) == Value(list({5})));
}

TEST(Value, ListsAndMapsAreShared) {
  auto inner = map({{"a", 1}});
  Value first(inner), second = first;
  second.map()->set("b", "two");
  EXPECT_EQ(first["b"].toText(), "two");
  EXPECT_TRUE(first["none"]["deeper"].isNothing());
  auto endless = list({1, 2});
  for (Value& item : endless->items) item = endless;
  EXPECT_EQ(Value(endless).toText(), ",");
  endless->items.clear();
}

TEST(Map, KeepsOrderThroughErasingAndGrowth) {
  auto m = map();
  for (int i = 0; i < 1000; ++i) m->set("k" + std::to_string(i), i);
  for (int i = 0; i < 1000; ++i) {
    if (i % 10) m->erase("k" + std::to_string(i));
  }
  m->set("k0", "again");
  m->set("k1", "new");
  EXPECT_EQ(m->size(), 101u);
  std::string order;
  for (const Map::Entry& entry : *m) {
    if (order.size() < 10) order += entry.key + " ";
  }
  EXPECT_EQ(order, "k0 k10 k20 ");
  EXPECT_EQ((*m)["k990"].toInt(), 990);
  EXPECT_TRUE((*m)["k991"].isNothing());
}

TEST(Map, MayChangeDuringAnIteration) {
  auto m = map();
  for (int i = 0; i < 20; ++i) m->set(std::to_string(i), i);
  int walked = 0;
  for (auto& entry : *m) {
    int i = entry.value.toInt();
    ++walked;
    m->erase(std::to_string(i));
    m->erase(std::to_string(i + 1));
    if (i < 20) m->set(std::to_string(i + 100), i + 100);
  }
  EXPECT_EQ(walked, 20);
  EXPECT_EQ(m->size(), 0u);
}
