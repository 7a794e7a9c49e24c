#pragma once

#include "ui/text/TextElementGroup.h"

namespace poker {

// A row of small cards in text, as `Str::cards` writes it. It also takes a `RoomPokerType` as `type`.
//
//   <cards items="12-3;11-3;0-0" combo="12-3;11-3" highlight="0-0" xOffset="4" yOffset="8"/>
class TextCardCombination : public ui::TextElementGroup {
  RT_CLASS(TextCardCombination, TextElementGroup)
 public:
  void setXmlNode(const rt::Ref<rt::XmlNode>& xmlNode) override;

 private:
  void assemble() override;
};

}  // namespace poker
