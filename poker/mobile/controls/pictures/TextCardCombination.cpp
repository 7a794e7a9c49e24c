#include "poker/mobile/controls/pictures/TextCardCombination.h"

#include <algorithm>

#include "poker/mobile/controls/pictures/TextCard.h"
#include "runtime/Text.h"
#include "runtime/Value.h"
#include "ui/scene/HorizontalLayout.h"

namespace poker {

namespace {

std::vector<std::string_view> cardsOf(const rt::XmlNode& node, std::string_view attribute) {
  std::vector<std::string_view> cards;
  for (std::string_view rest = node.attribute(attribute); !rest.empty();) {
    if (const std::string_view card = rt::cutPart(rest, ';'); !card.empty()) cards.push_back(card);
  }
  return cards;
}

}  // namespace

void TextCardCombination::assemble() {
  TextElementGroup::assemble();
  setLayout(rt::make<ui::HorizontalLayout>());
  setHorizontalGapDp(1);
}

void TextCardCombination::setXmlNode(const rt::Ref<rt::XmlNode>& node) {
  if (xmlNode() == node) return;
  TextElementGroup::setXmlNode(node);
  removeAllChildren();
  elementWidth_ = elementHeight_ = -1;
  if (!node) return;
  const auto combination = cardsOf(*node, "combo");
  const auto kickers = cardsOf(*node, "highlight");
  const int32_t pokerType = rt::Value(node->attribute("type")).toInt();
  for (const std::string_view item : cardsOf(*node, "items")) {
    const auto isIn = [item](const auto& cards) { return std::ranges::find(cards, item) != cards.end(); };
    auto card = rt::make<TextCard>();
    card->set(item,
              isIn(combination) ? TextCard::COMBINATION
              : isIn(kickers)   ? TextCard::KICKER
                                : TextCard::OTHER,
              pokerType);
    addChild(card);
    elementWidth_ = (card->textWidth() + horizontalGap()) * numChildren() - horizontalGap();
    elementHeight_ = card->textHeight();
  }
}

}  // namespace poker
