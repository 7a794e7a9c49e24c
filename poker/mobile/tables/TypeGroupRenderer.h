#pragma once

#include "poker/mobile/tables/BrowseTablesRendererBase.h"
#include "ui/text/Label.h"

namespace poker {

// A game of the browser's first list, such as "Cash tables, Omaha".
class TypeGroupRenderer : public BrowseTablesRendererBase {
  RT_CLASS(TypeGroupRenderer, BrowseTablesRendererBase)
 public:
  static constexpr int32_t HEIGHT = 49;

  void setIsSelected(bool selected) override;

 protected:
  void assemble() override;
  void commitData() override { showText(); }

 private:
  void showText();

  rt::Ref<ui::Label> label_;
};

}  // namespace poker
