#include <SDL.h>

#include <stdexcept>

#include "runtime/device/Input.h"
#include "runtime/window/GlPlatform.h"

namespace rt {

namespace {

class SdlPlatform : public GlPlatform {
 public:
  SdlPlatform(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl+C ends the program
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("No display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) fail("No window");
    SDL_AddEventWatch(watchLoss, this);
  }

  ~SdlPlatform() override {
    SDL_DelEventWatch(watchLoss, this);
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  void renewContext() override {
    SDL_GL_DeleteContext(context_);
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) fail("No OpenGL ES 3 context");
    lost_ = false;
    SDL_GL_SetSwapInterval(0);  // the loop keeps the frames' time; waiting here would hold the sockets up
  }

  bool isLost() const override { return lost_; }
  void swap() override { SDL_GL_SwapWindow(window_); }
  int width() const override { return size().first; }
  int height() const override { return size().second; }
  void pumpInput(Stage& stage) override { rt::pumpInput(stage); }

 private:
  // Phones may take the GPU from a program in the background.
  static int watchLoss(void* self, SDL_Event* event) {
    if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<SdlPlatform*>(self)->lost_ = true;
    return 0;
  }
  [[noreturn]] static void fail(const char* what) {
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
  }
  std::pair<int, int> size() const {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {width, height};
  }

  SDL_Window* window_ = nullptr;
  SDL_GLContext context_ = nullptr;
  bool lost_ = false;
};

}  // namespace

std::unique_ptr<GlPlatform> openWindow(const std::string& title, int width, int height) {
  return std::make_unique<SdlPlatform>(title, width, height);
}

double screenDotsPerInch() {
  float diagonal = 0;
  bool known = SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayDPI(0, &diagonal, nullptr, nullptr) == 0;
  return known ? diagonal : 0;
}

}  // namespace rt
