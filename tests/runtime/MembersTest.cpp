#include "runtime/Members.h"

#include <gtest/gtest.h>

#include "runtime/Class.h"

using namespace rt;

namespace {

class Prize : public Object {
  RT_CLASS(Prize, Object)
 public:
  static void describe(Members<Prize>& m) {
    m.property<&Prize::amount>("amount");
    m.method<&Prize::doubled>("doubled");
  }
  int amount() const { return 5; }
  int doubled() { return 10; }
};

}  // namespace

TEST(Members, AreReadFromEveryKindOfValue) {
  auto prize = make<Prize>();
  EXPECT_EQ(member(prize, "doubled")->function()->call({}), Value(10));
  EXPECT_EQ(member("я😀", "length"), Value(3));
  EXPECT_EQ(member(list({1, 2}), "1"), Value(2));
  EXPECT_EQ(member(list({1, 2}), "2"), std::nullopt);
  EXPECT_FALSE(setMember(prize, "amount", 1));
  EXPECT_FALSE(setMember(list(), "4000000000", 1));
}
