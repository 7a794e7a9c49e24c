#pragma once

#include <initializer_list>
#include <optional>

#include "poker/mobile/I.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/Button.h"
#include "ui/controls/SliderBase.h"
#include "ui/scene/Image.h"
#include "ui/scene/Scale3ImageHor.h"
#include "ui/scene/ThemeManager.h"

// Looks as data: a row says how a button is dressed, and names its textures by their accessors, so that the compiler
// finds a wrong one. A folder with buttons of its own adds its rows in the same way:
//
//   addLook<RewardButton>({.skins = {stretched<&Assets::button_glassBig_up>, stretched<&Assets::button_glassBig_down>},
//                          .text = BOLD});
//
// Textures are taken when a button is dressed: looks outlive a restart, the textures don't.
namespace poker {

// Makes a part of a button. Each button gets its own.
using Skin = rt::Ref<ui::DisplayObject> (*)();

template <auto TEXTURE>
rt::Ref<ui::DisplayObject> plain() {
  return rt::make<ui::Image>((I::assets->*TEXTURE)());
}
// Between its caps the texture is stretched, or shown beside its mirror image.
template <auto TEXTURE>
rt::Ref<ui::DisplayObject> stretched() {
  return rt::make<ui::Scale3ImageHor>((I::assets->*TEXTURE)());
}
template <auto TEXTURE>
rt::Ref<ui::DisplayObject> mirrored() {
  return rt::make<ui::Scale3ImageHorMirror>((I::assets->*TEXTURE)());
}
// Textures with one centre, the last one on top.
template <auto... TEXTURES>
rt::Ref<ui::DisplayObject> stacked() {
  auto group = rt::make<ui::Group>();
  group->add({ui::Group::ui<ui::Image>({.centerX = 0, .centerY = 0}).image((I::assets->*TEXTURES)())...});
  return group;
}
// A texture moved by that many dp.
template <auto TEXTURE, int32_t X, int32_t Y>
rt::Ref<ui::DisplayObject> moved() {
  auto group = rt::make<ui::Group>();
  group->setPaddingLeftDp(X);
  group->setPaddingTopDp(Y);
  group->add({ui::Group::ui<ui::Image>().image((I::assets->*TEXTURE)())});
  return group;
}
inline rt::Ref<ui::DisplayObject> nothing() { return rt::make<ui::Group>(); }

// ---- Texts

struct Caption {
  const Font* font = nullptr;
  uint32_t color = Fonts::COLOR_WHITE;

  explicit operator bool() const { return font; }
  rt::Ref<ui::ZeltoTextFormat> format() const { return rt::make<ui::ZeltoTextFormat>(font->name(), color); }
};
constexpr Caption BOLD{&Fonts::FONT_13b};
constexpr Caption REGULAR{&Fonts::FONT_13};
constexpr Caption DISABLED{&Fonts::FONT_13, Fonts::COLOR_GRAY};
Caption brownOnGold();  // as large as the language needs it

// Gives a label its renderer, without which it draws nothing. For plain labels and those subclasses that register it.
void dressLabel(ui::Label& label);

void dressThumb(ui::SliderThumb& thumb, Skin up, Skin down, Skin disabled = nullptr);

// ---- Buttons

struct ButtonLook {
  // Without a skin, icon or text of its own a state shows that of `up`.
  struct Skins {
    Skin up = nullptr;
    Skin down = nullptr;
    Skin disabled = nullptr;
  };

  const char* name = "";  // one of `ComponentNames`; empty for the plain look of a class
  bool isLumzoOnly = false;
  Skins skins;
  Skin icon = nullptr;
  Skin selectedIcon = nullptr;
  Caption text;
  Caption disabledText;
  // In dp, 0 for what stays as it is.
  int32_t width = 0;
  int32_t height = 0;
  int32_t minWidth = 0;
  int32_t minHeight = 0;
  int32_t leastWidth = 0;  // for buttons that have no least width yet
  int32_t paddingLeft = 0;
  int32_t paddingRight = 0;
  int32_t downOffset = 0;        // how far the content goes down with the button
  std::optional<ui::Align> row;  // the icon stands before the text, and both at that side
  int32_t gap = 0;
  bool isToggle = false;
  bool isMultiline = false;
  void (*more)(ui::Button& button) = nullptr;  // what fits no column
};

void dress(ui::Button& button, const ButtonLook& look);

template <class... Buttons>
void addLook(const ButtonLook& look) {
  (ui::ThemeManager::setInitializerForClass<Buttons>(look.name, [look](Buttons& button) { dress(button, look); }), ...);
}

}  // namespace poker
