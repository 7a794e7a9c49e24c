#include "core/utils/ArrayUtils.h"

#include <cmath>

#include "core/encode/AnyJSON.h"
#include "tests/support/Support.h"

using namespace core;
using rt::Value;

namespace {

class Prize : public rt::Object, public IComparable {
  RT_CLASS(Prize, Object)
 public:
  static void describe(rt::Members<Prize>& m) { m.property<&Prize::amount>("amount"); }
  explicit Prize(int amount = 0) : amount_(amount) {}
  int amount() const { return amount_; }
  bool equalsTo(const Value& other) const override { return rt::member(other, "amount") == Value(amount_); }

 private:
  int amount_;
};

std::vector<rt::Ref<Prize>> prizes(std::initializer_list<int> amounts) {
  std::vector<rt::Ref<Prize>> list;
  for (int amount : amounts) list.push_back(rt::make<Prize>(amount));
  return list;
}

std::string sorted(const char* json, std::vector<ArrayUtils::Field> fields) {
  Value list = AnyJSON::decode(json);
  ArrayUtils::sortOn(list, fields);
  return AnyJSON::encode(list);
}

}  // namespace

TEST(ArrayUtils, SearchesObjectsAndMapsByProperty) {
  auto list = prizes({5, 7, 7});
  EXPECT_EQ(ArrayUtils::search(list, "amount", 7), list[1]);
  EXPECT_FALSE(ArrayUtils::search(list, "amount", "7"));
  EXPECT_EQ(ArrayUtils::searchAll(list, "amount", 7)->size(), 2u);
  EXPECT_FALSE(ArrayUtils::searchAll(list, "amount", 8));
  EXPECT_EQ(ArrayUtils::biggest(list, "amount"), list[1]) << "the first of several equal values";
  EXPECT_EQ(ArrayUtils::lowest(list, "amount"), list[0]);
  EXPECT_FALSE(ArrayUtils::lowest(prizes({}), "amount"));

  Value maps = AnyJSON::decode(R"([null,{"a":1},{"b":null},{"a":-3,"b":0}])");
  EXPECT_EQ(ArrayUtils::indexOf(maps, "b", nullptr), 2);
  EXPECT_EQ(ArrayUtils::indexOf(maps, "b", Value()), -1) << "a missing property has no value";
  EXPECT_EQ(AnyJSON::encode(rt::list(ArrayUtils::extract(maps, "a"))), "[null,1,null,-3]");
  EXPECT_THROW(ArrayUtils::indexOf(Value("text"), "b", 1), std::invalid_argument);
}

TEST(ArrayUtils, SortsByFields) {
  const char* json = R"([{"a":"10","b":1},{"a":"9","b":3},{"a":"10","b":2}])";
  EXPECT_EQ(sorted(json, {{"a"}, {"b", ArrayUtils::NUMERIC | ArrayUtils::DESCENDING}}),
            R"([{"a":"10","b":2},{"a":"10","b":1},{"a":"9","b":3}])");
  EXPECT_EQ(sorted(json, {{"a", ArrayUtils::NUMERIC}}), R"([{"a":"9","b":3},{"a":"10","b":1},{"a":"10","b":2}])");
  EXPECT_EQ(sorted(R"([{"a":"б"},{"a":"x"},{},{"a":"А"}])", {{"a", ArrayUtils::CASEINSENSITIVE}}),
            R"([{},{"a":"x"},{"a":"А"},{"a":"б"}])");
  EXPECT_EQ(sorted("[]", {{"a"}}), "[]");
}

TEST(ArrayUtils, DrawsAtRandom) {
  rt::seedRandom(1);
  std::vector<std::string> names = {"a", "b", "c"};
  int middle = 0;
  for (int i = 0; i < 10000; ++i) middle += ArrayUtils::getRandomElement(names) == "b";
  EXPECT_NEAR(middle, 5000, 300);
  EXPECT_EQ(ArrayUtils::getRandomElement(std::vector<std::string>{}), "");

  int first[3] = {};
  for (int i = 0; i < 9000; ++i) {
    std::vector<int> cards = {0, 1, 2};
    ++first[ArrayUtils::shuffle(cards)[0]];
  }
  for (int count : first) EXPECT_NEAR(count, 3000, 300);
}

TEST(ArrayUtils, ComparesCopiesAndAppends) {
  EXPECT_TRUE(ArrayUtils::isEqual(std::vector<int>{1, 2}, std::vector<std::string>{"1", "2"}));
  EXPECT_FALSE(ArrayUtils::isEqual(std::vector<int>{1, 2}, std::vector<int>{1}));
  EXPECT_FALSE(ArrayUtils::isEqual(prizes({1}), prizes({1})));
  EXPECT_TRUE(ArrayUtils::isEqualByComparable(prizes({1}), prizes({1})));
  EXPECT_FALSE(ArrayUtils::isEqualByComparable(prizes({1}), prizes({2})));

  const std::vector<int> source = {1, 2, 3, 4, 5};
  const struct {
    size_t start;
    int at;
    std::vector<int> result;
  } cases[] = {{2, -1, {8, 9, 3, 4, 5}}, {3, 0, {4, 5}}, {3, 1, {8, 4, 5}}, {5, -1, {8, 9}}, {0, 2, {8, 9}}};
  for (const auto& c : cases) {
    std::vector<int> target = {8, 9};
    ArrayUtils::append(source, target, c.start, c.at);
    EXPECT_EQ(target, c.result);
  }
}

TEST(ArrayUtils, KeepsListsUnderKeys) {
  auto map = rt::map();
  EXPECT_FALSE(ArrayUtils::addToHash(1, "", *map));
  ArrayUtils::addToHash(1, "k", *map);
  ArrayUtils::addToHash(2, "k", *map);
  EXPECT_THROW(ArrayUtils::addToHash(2, "k", *map, ArrayUtils::Unique::Yes), std::invalid_argument);
  EXPECT_THROW(ArrayUtils::removeFromHash(3, "k", *map, ArrayUtils::Strict::Yes), std::invalid_argument);
  EXPECT_EQ(ArrayUtils::removeFromHash(1, "k", *map)->size(), 1u);
  ArrayUtils::removeFromHash(2, "k", *map);
  EXPECT_FALSE(map->has("k"));
}

TEST(ArrayUtils, TestsMembership) {
  EXPECT_TRUE(setOf("open", "closed").has(std::string("open")));
  EXPECT_FALSE(setOf(1, 2).has(3));
  auto map = rt::map({{"a", nullptr}, {"b", 2}});
  EXPECT_TRUE(any(*map, {"x", "a", "b"}).isNull());
  EXPECT_EQ(any(*map, {"x", "b"}), Value(2));
}
