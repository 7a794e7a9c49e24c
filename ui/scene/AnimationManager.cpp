#include "ui/scene/AnimationManager.h"

#include <stdexcept>

namespace ui {

void AnimationManager::add(const std::string& name, const rt::Ref<rt::ClipLibrary>& library) {
  libraries_[name] = library;
}

rt::Ref<rt::ClipType> AnimationManager::getAnimationScheme(std::string_view linkage, std::string_view library) const {
  auto found = libraries_.find(library);
  if (found == libraries_.end()) {
    throw std::invalid_argument("AnimationManager has not library " + std::string(library));
  }
  return found->second->find(linkage);
}

}  // namespace ui
