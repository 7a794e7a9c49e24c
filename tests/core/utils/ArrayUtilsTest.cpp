#include "core/utils/ArrayUtils.h"

#include <cmath>

#include "core/encode/AnyJSON.h"
#include "core/utils/ClassUtils.h"
#include "core/utils/MathUtils.h"
#include "tests/support/Support.h"

using namespace core;
using rt::Value;

namespace {

class Prize : public rt::Object, public IComparable {
  RT_CLASS(Prize, Object)
 public:
  static void describe(rt::Members<Prize>& m) {
    m.property<&Prize::amount>("amount");
    m.method<&Prize::doubled>("doubled");
  }
  explicit Prize(int amount = 0) : amount_(amount) {}
  int amount() const { return amount_; }
  int doubled() { return amount_ * 2; }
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
  EXPECT_EQ(ArrayUtils::biggest(list, "amount"), list[1]) << "the first of equals";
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
  EXPECT_TRUE(list("open", "closed").has(std::string("open")));
  EXPECT_FALSE(list(1, 2).has(3));
  auto map = rt::map({{"a", nullptr}, {"b", 2}});
  EXPECT_TRUE(any(*map, {"x", "a", "b"}).isNull());
  EXPECT_EQ(any(*map, {"x", "b"}), Value(2));
}

TEST(ClassUtils, NamesClassesAndBindsArguments) {
  auto prize = rt::make<Prize>(5);
  rt::Class::define("zelto.core.test::Prize", Prize::classOf());
  EXPECT_EQ(ClassUtils::className(prize), "Prize");
  EXPECT_EQ(ClassUtils::className(prize, true), "zelto.core.test.Prize");
  EXPECT_EQ(ClassUtils::className(rt::map()), "Object");
  EXPECT_TRUE((isOneOf<rt::Event, IComparable>(prize.get())));
  EXPECT_FALSE((isOneOf<rt::Event>(prize.get())));

  std::string heard;
  auto hear = rt::function([&heard](rt::Arguments arguments) {
    for (const Value& argument : arguments) heard += argument.toText();
    return Value(1);
  });
  EXPECT_TRUE(ClassUtils::delegate(hear, {3})->call(std::vector<Value>{1, 2}).isNothing());
  ClassUtils::redelegate(hear, {4})->call(std::vector<Value>{1, 2});
  EXPECT_EQ(heard, "1234");
}

TEST(Members, ReachWhatEachValueHas) {
  auto prize = rt::make<Prize>(5);
  EXPECT_EQ(rt::member(prize, "doubled")->function()->call({}), Value(10));
  EXPECT_EQ(rt::member("я😀", "length"), Value(3));
  EXPECT_EQ(rt::member(rt::list({1, 2}), "1"), Value(2));
  EXPECT_EQ(rt::member(rt::list({1, 2}), "2"), std::nullopt);
  EXPECT_FALSE(rt::setMember(prize, "amount", 1));
  EXPECT_FALSE(rt::setMember(rt::list(), "4000000000", 1));
}

TEST(MathUtils, RoundsAwayFromZero) {
  EXPECT_EQ(MathUtils::unsignedFloor(-2.7), -2);
  EXPECT_EQ(MathUtils::unsignedRound(-2.5), -3);
  EXPECT_EQ(MathUtils::unsignedRound(2.5), 3);
  EXPECT_EQ(MathUtils::unsignedCeil(-2.1), -3);
  for (auto* rounding : {MathUtils::unsignedFloor, MathUtils::unsignedRound, MathUtils::unsignedCeil}) {
    EXPECT_TRUE(std::isnan(rounding(-HUGE_VAL)));
  }
  EXPECT_EQ(MathUtils::sign(HUGE_VAL), 0);
}

TEST(MathUtils, MeasuresThePlane) {
  constexpr double PI = std::numbers::pi;
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {-1, -0.0}), PI);
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {0, 1}), PI / 2);
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {-1, -1}), -3 * PI / 4);
  EXPECT_TRUE(std::isnan(MathUtils::getAngleViaTwoPoints({1, 1}, {1, 1})));
  EXPECT_DOUBLE_EQ(MathUtils::distanceToRect({0, 0, 10, 10}, {5, 0}), 5);
  EXPECT_EQ(MathUtils::transformPoint({.a = 2, .b = 1, .c = 3, .d = 4, .tx = 5, .ty = 6}, 1, 2), (rt::Point{13, 15}));
}

TEST(MathUtils, FindsExtremesAndFactorials) {
  auto numbers = rt::list({1, rt::list({5, rt::list({7})}), "9", std::nan("")});
  EXPECT_EQ(MathUtils::max(numbers), 7);
  EXPECT_EQ(MathUtils::min(numbers), 1);
  EXPECT_TRUE(std::isnan(MathUtils::max(rt::list())));
  EXPECT_EQ(MathUtils::factorial(0), 1);
  EXPECT_EQ(MathUtils::factorial(5), 120);
  EXPECT_EQ(MathUtils::factorial(2.5), 2.5);
}
