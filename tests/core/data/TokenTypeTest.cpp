#include "core/data/common/TokenType.h"

#include <gtest/gtest.h>

using core::TokenType;
using rt::Value;

TEST(TokenType, ComparesValues) {
  const struct {
    const char* token;
    Value a;
    Value b;
    bool result;
  } cases[] = {
      {">=", 5, 5, true},
      {">", 5, 5, false},
      {"<", 9, "10", true},
      {"=", 5, "5", true},
      {"!=", 5, "5", false},
      {"||", 3, rt::list({1, 2, 3}), true},
      {"||", 3, rt::list(), false},
      {"||", 3, 3, false},
      {"&&", 2, rt::list({2, 2}), true},
      {"&&", 2, rt::list({2, 3}), false},
      {"&&", 2, rt::list(), true},
      {"&&", 2, 3, true},
      {"+", 1, 1, false},
      {";", 1, 1, false},
  };
  for (const auto& c : cases) EXPECT_EQ(TokenType::compare(c.token, c.a, c.b), c.result) << c.token << c.b.toText();
  EXPECT_TRUE(TokenType::comparable("<="));
  EXPECT_FALSE(TokenType::comparable("||"));
}

TEST(TokenType, ShowsItself) {
  EXPECT_EQ(TokenType::getText("="), "");
  EXPECT_EQ(TokenType::getText("+"), "+");
  EXPECT_EQ(TokenType::getText(";"), "");
  EXPECT_EQ(TokenType::getText(">="), "token.greater_or_equal") << "the key, without a dictionary";
}
