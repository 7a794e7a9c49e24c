#include "runtime/Xml.h"

#include <gtest/gtest.h>

using namespace rt;

class XmlTest : public testing::Test {
 protected:
  ~XmlTest() override { Xml::ignoreWhitespace = true; }
};

TEST_F(XmlTest, ReadsElementsTextsAndAttributes) {
  const Ref<XmlNode> root =
      Xml::parse("<font name='a&quot;b'>one & two &lt;3<!-- no --><img src=\"x\"/> <b>three</b><![CDATA[<4>]]></font>");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->attribute("name"), "a\"b");
  EXPECT_EQ(root->attribute("color"), "");
  EXPECT_EQ(root->toString(),
            "<font name=\"a&quot;b\">one &amp; two &lt;3<img src=\"x\"/><b>three</b>&lt;4&gt;</font>");
}

TEST_F(XmlTest, KeepsWhiteSpaceWhenToldTo) {
  constexpr const char* text = "<a> x <b/> </a>";
  EXPECT_EQ(Xml::parse(text)->toString(), "<a>x<b/></a>");
  Xml::ignoreWhitespace = false;
  EXPECT_EQ(Xml::parse(text)->toString(), text);
}

TEST_F(XmlTest, RefusesMalformedText) {
  std::string deep;
  for (int i = 0; i < 100000; ++i) deep += "<b>";
  for (int i = 0; i < 100000; ++i) deep += "</b>";
  for (const std::string& text :
       {std::string(), std::string("plain"), std::string("<a>"), std::string("<a><b></a></b>"), std::string("<a>x</a"),
        std::string("<a>1 <3 </a>"), deep}) {
    EXPECT_FALSE(Xml::parse(text)) << text.substr(0, 20);
  }
}
