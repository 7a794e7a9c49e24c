#include "core/utils/News.h"

#include <gtest/gtest.h>

using core::News;

TEST(News, KnowsWhatHasChangedSinceAQuestion) {
  News ends;
  News others;
  ends.note("ann");
  const News::Mark early = News::now();
  ends.note("bob");
  const News::Mark late = News::now();
  ends.note("ann");
  others.note("cid");
  const auto changed = [&](News::Mark question) {
    std::string ids;
    for (const char* id : {"ann", "bob", "cid"}) ids += ends.since(question, id) ? id : "";
    return ids;
  };
  EXPECT_EQ(changed(early), "annbob");
  EXPECT_EQ(changed(late), "ann");
  EXPECT_EQ(changed(News::now()), "");
}
