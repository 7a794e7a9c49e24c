#pragma once

#include "ui/controls/List.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// A page's well, which ends where the popup's tabs begin: they overlap the pages. `inset` is the page's padding.
rt::Ref<ui::Node> profileWell(int32_t inset = 0);

// A page of a profile: a list in a well. Before its rows come it turns, and where there are none a line says so.
class ProfileTab : public ui::Group {
  RT_CLASS(ProfileTab, Group)
 public:
  explicit ProfileTab(const char* emptyText = "") : emptyText_(emptyText) {}

 protected:
  void assemble() override;
  void onAddToStage() override;
  virtual std::string emptyText() const;
  // What is shown already may have something new to tell: then its rows are drawn anew.
  enum class Rows : bool { Kept, Renewed };
  void setRows(ui::ListCollection::Items rows, Rows former = Rows::Renewed);

  rt::Ref<ui::List> list_;
  rt::Ref<ui::VGroup> nothing_;  // where there are no rows: the line, and what a page adds to it

 private:
  const char* const emptyText_;  // a dictionary key
  rt::Ref<ui::Label> nothingToDisplayLabel_;
  rt::Ref<ui::Node> loadingClip_;
};

}  // namespace poker
