#include "ui/text/StageInputField.h"

#include "runtime/Loop.h"
#include "ui/core/ZeltoUI.h"
#include "ui/text/NativeTextFormat.h"
#include "ui/text/ZeltoTextFormat.h"

namespace ui {

namespace {

constexpr double KEYBOARD_DELAY = 100;

}  // namespace

void StageInputField::assemble() {
  if (!field_) field_ = rt::make<rt::TextField>();
  field_->setEditable(true);
  field_->setVisible(false);
  field_->listen(rt::Event::CHANGE, this, &StageInputField::onChange);
  field_->listen(rt::FocusEvent::FOCUS_OUT, this, &StageInputField::onFocusOut);
  field_->listen(rt::KeyEvent::DOWN, this, &StageInputField::onKeyDown);
}

void StageInputField::attach() { ZeltoUI::instance->addTextField(field_); }

void StageInputField::detach() { ZeltoUI::instance->removeTextField(field_); }

void StageInputField::place(const Box& box) {
  const ZeltoUI& root = *ZeltoUI::instance;
  const double scale = static_cast<double>(root.screenWidth()) / root.stageWidth();
  const double textHeight = field_->textHeight() + 2 * rt::TextField::GUTTER;
  field_->move(scale * (box.x + box.paddingLeft), scale * (box.y + (box.height - textHeight) / 2));
  field_->setScaleX(scale);
  field_->setScaleY(scale);
  field_->setWidth(scale * (box.width - box.paddingLeft - box.paddingRight));
  field_->setHeight(scale * textHeight);
}

void StageInputField::begin() {
  field_->setVisible(true);
  assignFocus();
  rt::after(KEYBOARD_DELAY, this, &StageInputField::onKeyboardOpened);
}

void StageInputField::end() {
  field_->setVisible(false);
  if (ZeltoUI::instance->nativeStage->focus() == field_.get()) ZeltoUI::instance->clearFocus();
  field_->setText({});
  rt::after(KEYBOARD_DELAY, this, &StageInputField::onKeyboardClosed);
}

void StageInputField::assignFocus() { ZeltoUI::instance->setFocus(field_.get()); }

void StageInputField::moveCaretToEnd() { field_->setSelection(field_->length(), field_->length()); }

void StageInputField::setFormat(const ZeltoTextFormat& format) {
  const NativeTextFormat native = ZeltoUI::instance->textFormatFactory(format);
  field_->setDefaultTextFormat(native.textFormat);
  field_->setTextFormat(native.textFormat);
  field_->setShadows(native.filters);
}

// Editing may have ended, or begun again, in the meantime.
void StageInputField::onKeyboardOpened() {
  if (field_->visible()) dispatch(KEYBOARD_OPENED);
}

void StageInputField::onKeyboardClosed() {
  if (!field_->visible()) dispatch(KEYBOARD_CLOSED);
}

void StageInputField::onKeyDown(rt::KeyEvent& event) {
  if (event.key.code != rt::Key::ENTER && event.key.character != rt::Key::ENTER) return;
  if (!hideOnDone_) event.preventDefault();
  dispatch(DONE);
  dispatch(FOCUS_LOST);
}

}  // namespace ui
