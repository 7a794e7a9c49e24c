#include "ui/text/ArabicProcessor.h"

#include <gtest/gtest.h>

using ui::ArabicProcessor;

TEST(ArabicProcessor, GivesLettersTheFormsThatTheirNeighboursAskFor) {
  const struct {
    const char* what;
    std::u16string_view line, shaped;
  } cases[] = {
      {"one letter is isolated", u"\u0644", u"\uFEDD"},
      {"initial and final", u"\u0628\u0627", u"\uFE91\uFE8E"},
      {"medial", u"\u0628\u0628\u0628", u"\uFE91\uFE92\uFE90"},
      {"alef alone stays, and joins nothing after it", u"\u0627\u0628", u"\u0627\uFE8F"},
      {"lam and alef", u"\u0644\u0627", u"\uFEFB"},
      {"lam and alef after a joining letter", u"\u0628\u0644\u0627", u"\uFE91\uFEFC"},
      {"lam and alef after lam", u"\u0644\u0644\u0627\u0639\u0628", u"\uFEDF\uFEFC\uFECB\uFE90"},
      {"lam and alef twice", u"\u0628\u0644\u0627\u0644\u0627", u"\uFE91\uFEFC\uFEFB"},
      {"a mark between lam and alef comes after the ligature", u"\u0644\u064E\u0627", u"\uFEFB\u064E"},
      {"Allah", u"\u0627\u0644\u0644\u0647", u"\uFDF2"},
      {"Allah in a longer word", u"\u0648\u0627\u0644\u0644\u0647", u"\uFEED\u0627\uFEDF\uFEE0\uFEEA"},
      {"hamza and tatweel don't break the joining", u"\u0628\u0640\u0628\u0621\u0628",
       u"\uFE91\u0640\uFE92\u0621\uFE90"},
      {"Latin letters and spaces break the joining", u"\u0628\u0628x\u0628 \u0628", u"\uFE91\uFE90x\uFE8F \uFE8F"},
      {"nothing Arabic", u"All in (5)", u"All in (5)"},
      {"nothing", u"", u""},
  };
  for (const auto& c : cases) EXPECT_EQ(ArabicProcessor::reshape_sentence(c.line), c.shaped) << c.what;
}
