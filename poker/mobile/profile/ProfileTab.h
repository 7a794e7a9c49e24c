#pragma once

#include "ui/controls/List.h"
#include "ui/scene/Group.h"
#include "ui/text/Label.h"

namespace poker {

// A page of a profile: a list in a well. Before its rows come it turns, and where there are none a grey line says so.
class ProfileTab : public ui::Group {
  RT_CLASS(ProfileTab, Group)
 public:
  explicit ProfileTab(const char* emptyText = "") : emptyText_(emptyText) {}

 protected:
  void assemble() override;
  void onAddToStage() override;
  // What is shown already may have something new to tell: then its rows are drawn anew.
  enum class Rows : bool { Kept, Renewed };
  void setRows(ui::ListCollection::Items rows, Rows former = Rows::Renewed);

  rt::Ref<ui::List> list_;

 private:
  const char* const emptyText_;  // a dictionary key
  rt::Ref<ui::Label> nothingToDisplayLabel_;
  rt::Ref<ui::Node> loadingClip_;
};

}  // namespace poker
