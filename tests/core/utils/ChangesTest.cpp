#include "core/utils/Changes.h"

#include <gtest/gtest.h>

using core::Changes;

TEST(Changes, ReportsChangesSinceARequest) {
  Changes ends;
  Changes others;
  ends.note("ann");
  const Changes::Mark early = Changes::now();
  ends.note("bob");
  const Changes::Mark late = Changes::now();
  ends.note("ann");
  others.note("cid");
  const auto changed = [&](Changes::Mark question) {
    std::string ids;
    for (const char* id : {"ann", "bob", "cid"}) ids += ends.since(question, id) ? id : "";
    return ids;
  };
  EXPECT_EQ(changed(early), "annbob");
  EXPECT_EQ(changed(late), "ann");
  EXPECT_EQ(changed(Changes::now()), "");
}
