#pragma once

#include <string>

#include "ui/scene/Image.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// A lesson on one gesture: a page over the table with a title, a text and a picture of how the gesture goes. The hand
// goes on below a light veil; only behind words and picture it is dark.
//
// The pager moves it by the last three functions below. Where one page takes another's place, texts fade, pictures
// slide in between, and the veil of the page that leaves stays until the next one rests.
class GestureMap : public ui::Group {
  RT_CLASS(GestureMap, Group)
 public:
  struct Lesson {
    const char* id;
    const char* title;  // keys of a dictionary
    const char* text;
  };
  explicit GestureMap(const Lesson& lesson) : lesson_(lesson) {}
  const char* id() const { return lesson_.id; }

  void startNextTransition() { labelShadow_->setVisible(false); }         // it arrives
  virtual void startPrevTransition() { labelShadow_->setVisible(true); }  // it leaves
  virtual void transitionFunction(double position, const std::string& activeID);

 protected:
  void assemble() override;
  void onAddToStage() override;

  // The shadow of the picture, for pages that have one: subclasses make it before they call `assemble`.
  rt::Ref<ui::Image> contentShadow_;
  // Title and text, which subclasses put above all else.
  const rt::Ref<ui::VGroup>& texts() const { return texts_; }

  // Places what slides. Both go from 0, at rest, to 1 on either side: `side` is -1 after the first third of the way,
  // `middle` begins there and ends with the second.
  virtual void slide(double side, double middle) = 0;
  virtual void showShade(double alpha);

 private:
  Lesson lesson_;
  rt::Ref<ui::Group> labelShadow_;
  rt::Ref<ui::VGroup> texts_;
  rt::Ref<ui::Label> label_;
};

}  // namespace poker
