#include "core/utils/ClassUtils.h"

#include <gtest/gtest.h>

#include "core/data/IComparable.h"
#include "runtime/Event.h"

using namespace core;
using rt::Value;

namespace {

class NamedPrize : public rt::Object, public IComparable {
  RT_CLASS(NamedPrize, Object)
 public:
  bool equalsTo(const Value&) const override { return false; }
};

}  // namespace

TEST(ClassUtils, NamesClassesAndBindsArguments) {
  auto prize = rt::make<NamedPrize>();
  rt::Class::define("zelto.core.test::NamedPrize", NamedPrize::classOf());
  EXPECT_EQ(ClassUtils::className(prize), "NamedPrize");
  EXPECT_EQ(ClassUtils::className(prize, true), "zelto.core.test.NamedPrize");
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
