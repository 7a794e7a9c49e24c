#pragma once

#include "poker/mobile/tables/BrowseTablesRendererBase.h"
#include "ui/text/Label.h"

namespace poker {

// What a stack of weekly chips costs.
class TournamentEnterRenderer : public BrowseTablesRendererBase {
  RT_CLASS(TournamentEnterRenderer, BrowseTablesRendererBase)
 protected:
  void assemble() override;
  void commitData() override;

 private:
  rt::Ref<ui::Label> label_;
};

}  // namespace poker
