#pragma once

namespace poker {

// The running client after the login.
class MobilePoker {
 public:
  static inline bool resourcesLoaded = false;  // they outlive restarts

  // Whether all textures are with the GPU.
  static void setTexturesLoaded(bool loaded) { texturesLoaded_ = loaded; }

 private:
  static inline bool texturesLoaded_ = false;
};

}  // namespace poker
