#pragma once

#include <functional>

#include "poker/mobile/resources/Assets.h"
#include "tools/gallery/Gallery.h"
#include "ui/scene/Group.h"

namespace gallery {

// Loads the fonts and the baked atlases of the page's density. They come back by themselves after a lost context.
rt::Ref<poker::Assets> loadArt(Gallery& gallery);

// A texture of whatever kind as a node.
rt::Ref<ui::Node> image(const rt::Ref<ui::SubTexture>& texture);
rt::Ref<ui::Node> image(const rt::Ref<ui::Scale9Textures>& texture);
rt::Ref<ui::Node> image(const rt::Ref<ui::IScale3TextureHor>& texture);
rt::Ref<ui::Node> image(const rt::Ref<ui::IScale3TextureVer>& texture);

// A page of several parts, beginning with the one that the command line names; a tap leads to the next.
void showParts(Gallery& gallery, int count, std::function<void(ui::Group& page, int part)> build);

}  // namespace gallery
