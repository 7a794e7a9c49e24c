#pragma once

#include "ui/controls/ListItemRenderer.h"

namespace poker {

// A row on glass: the rows of a list make one pane, with round corners at its ends.
class GlassRenderer : public ui::ListItemRenderer {
  RT_CLASS(GlassRenderer, ListItemRenderer)
 public:
  void setData(const rt::Value& item, int32_t index, int32_t total) override;

  static void setGlass(ui::Group& row, bool isFirst, bool isLast);  // of its pane

 protected:
  // What gets the glass.
  virtual ui::Group* getSkinnableGroup() { return this; }
  bool isFirst() const { return isFirst_; }

 private:
  bool isFirst_ = false;
};

}  // namespace poker
