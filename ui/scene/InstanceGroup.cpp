#include "ui/scene/InstanceGroup.h"

#include <map>

namespace ui {

namespace {

std::map<std::string, rt::Ref<AtlasTexture>>& instances() {
  static std::map<std::string, rt::Ref<AtlasTexture>> textures;
  return textures;
}

}  // namespace

void InstanceGroup::clearInstances() { instances().clear(); }

rt::Ref<AbstractCachingRenderer> InstanceGroup::createRendererImpl() {
  isUpToDate_ = false;
  return TextureCachingGroup::createRendererImpl();
}

rt::Ref<AtlasTexture> InstanceGroup::createTexture(int32_t width, int32_t height) {
  rt::Ref<AtlasTexture>& shared = instances()[textureInstanceKey()];
  isUpToDate_ = shared != nullptr;
  if (!shared) shared = TextureCachingGroup::createTexture(width, height);
  return shared;
}

void InstanceGroup::disposeTexture() {
  if (hasPicture()) renderQuad().resetAtlasTexture();
}

void InstanceGroup::renderToTexture(int time) {
  if (!isUpToDate_) TextureCachingGroup::renderToTexture(time);
}

}  // namespace ui
