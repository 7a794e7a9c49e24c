#include "poker/data/prototype/PrototypeData.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/l10n/L10N.h"
#include "core/l10n/Locale.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/common/ImageStruct.h"
#include "poker/data/user/PokerUser.h"
#include "runtime/Json.h"

namespace {

using namespace poker;

rt::Value json(std::string_view text) { return rt::readJson(text).value; }

TEST(PrototypeData, IsNamedByItsIdent) {
  core::L10N::dicts["game"] = rt::map(
      {{"gift.rose", "Rose"}, {"gift.rose.descr", "Red"}, {"gift.tulip", "Tulip"}, {"gift.tulip.descr", "Dutch"}});
  core::Locale::setDictionaries({"game"});
  auto kind = rt::make<PrototypeData>(PrototypeCategoryType::GIFT);
  kind->readExternal(json(R"({"id": 5, "ident": "rose", "pos": 3, "sort_order": 7})"));
  EXPECT_EQ(kind->name() + kind->description(), "RoseRed");
  EXPECT_EQ(kind->sortOrder(), 3);
  kind->readExternal(json(R"({"ident": "tulip", "sort_order": 7})"));
  EXPECT_EQ(kind->name() + kind->description(), "TulipDutch");
  EXPECT_EQ(kind->sortOrder(), 7);
  EXPECT_EQ(kind->id(), "5");
  EXPECT_THROW(kind->getUrl(ImageSizeType::SMALL), std::logic_error);
  core::L10N::dicts.clear();
  core::Locale::setDictionaries({});
  core::Locale::forget();
}

TEST(IDExtractor, FindsTheIdInEveryFormat) {
  struct Case {
    const char* sent;
    const char* id;
  };
  for (const Case& one : {Case{R"({"id": 15})", "15"},
                          {R"("abc")", "abc"},
                          {"15.5", "15.5"},
                          {"true", ""},
                          {"{}", ""},
                          {"null", ""},
                          {R"({"id": {"id": 5}})", ""},
                          {"[5]", ""}}) {
    EXPECT_EQ(IDExtractor::get(json(one.sent)), one.id) << one.sent;
  }
  EXPECT_EQ(IDExtractor::get(rt::make<PokerUser>(json(R"({"id": 7})"))), "7");
}

TEST(ImageStruct, IsAPathOrAnObject) {
  EXPECT_EQ(ImageStruct(json(R"("a.png")")).path, "a.png");
  ImageStruct placed(json(R"({"src": "b.png", "y": 5})"));
  EXPECT_EQ(placed.path, "b.png");
  EXPECT_TRUE(std::isnan(placed.x));
  EXPECT_EQ(placed.y, 5);
}

}  // namespace
