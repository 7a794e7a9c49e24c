#include "core/data/In.h"

#include <gtest/gtest.h>

#include "core/data/IExternalizableObject.h"
#include "core/data/Out.h"
#include "runtime/Json.h"

namespace {

using core::In;

rt::Value json(std::string_view text) { return rt::readJson(text).value; }

struct Field {
  const char* sent;
  double number;
  int32_t whole;
  uint64_t large;
  const char* text;
  bool truth;
};

TEST(In, LeavesAFieldUnchangedIfTheShapeIsWrong) {
  const Field cases[] = {
      {"{}", 7, 7, 7, "7", true},
      {R"({"x": null})", 0, 0, 0, "", false},
      {R"({"x": 5.5})", 5.5, 5, 5, "5.5", true},
      {R"({"x": "12"})", 12, 12, 12, "12", true},
      {R"({"x": "18446744073709551615"})", 18446744073709551615.0, 7, UINT64_MAX, "18446744073709551615", true},
      {R"({"x": -1})", -1, -1, 7, "-1", true},
      {R"({"x": 3000000000})", 3e9, 7, 3000000000, "3000000000", true},
      {R"({"x": "abc"})", 7, 7, 7, "abc", true},
      {R"({"x": [1]})", 7, 7, 7, "7", true},
      {R"({"x": {"id": 1}})", 7, 7, 7, "7", true},
  };
  for (const Field& one : cases) {
    In in(json(one.sent));
    double number = 7;
    int32_t whole = 7;
    uint64_t large = 7;
    std::string text = "7";
    bool truth = true;
    in("x", number);
    in("x", whole);
    in("x", large);
    in("x", text);
    in("x", truth);
    EXPECT_EQ(number, one.number) << one.sent;
    EXPECT_EQ(whole, one.whole) << one.sent;
    EXPECT_EQ(large, one.large) << one.sent;
    EXPECT_EQ(text, one.text) << one.sent;
    EXPECT_EQ(truth, one.truth) << one.sent;
  }
}

TEST(In, NotesBelongOnlyToTheirValue) {
  rt::Value message = json(R"({"list": [{"a": 1}], "$idx": 3})");
  In noted = In(message).note("$config");
  EXPECT_TRUE(noted.noted("$config").toBool());
  EXPECT_TRUE(noted["list"].noted("$config").isNothing());
  EXPECT_FALSE(message.map()->has("$config"));
  EXPECT_EQ(noted.get("$idx", 0), 3);
  EXPECT_EQ(noted.note("$idx", 4).get("$idx", 0), 4);
  EXPECT_TRUE(noted.noted("$idx").isNothing());
}

}  // namespace
