#include "poker/mobile/controls/lists/Dividers.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

HorizontalDiv::HorizontalDiv() : TiledImage(I::assets->panel_div_type1()) {}
VerticalDiv::VerticalDiv() : TiledImage(I::assets->panel_div_type2()) {}

}  // namespace poker
