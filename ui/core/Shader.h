#pragma once

#include <span>
#include <string>
#include <string_view>

#include "runtime/gpu/GpuDevice.h"

namespace ui {

class AtlasTexture;

// The GPU programs of the present context, by shader name and program key. A key stands for one kind of texture.
//
// All programs for quads agree on what lies where:
//   in0.xy  position in stage pixels       vc[0] to vc[3]  the projection, one row each; vc[4] and up are free
//   in1.xy  texture coordinate             fc[0]           the multiply colour, or whatever a custom program puts there
//   s0      the quad's atlas               s1 and up       further textures of a custom program
class Shader {
 public:
  // Another context than the present one empties the cache.
  static void setContext(rt::GpuDevice* context);

  // Null where there is none.
  static rt::GpuProgram* getProgram(std::string_view name, std::string_view key);
  // Builds the program and keeps it in place of a former one. Null, and nothing is kept, while the application is in
  // the background or the context unusable.
  static rt::GpuProgram* fromSource(std::string_view name, std::string_view key, const rt::ProgramText& text);
  static void deleteProgram(std::string_view name, std::string_view key);
  // Not kept. What the context refuses is logged and thrown on.
  static rt::Ref<rt::GpuProgram> create(rt::GpuDevice& context, const rt::ProgramText& text);

  // The key of a kind of texture: always the same text object for the same kind.
  static const std::string& getImageProgramName(rt::TextureFormat format, bool premultiplied, bool smoothing);

  // Moves on with every change of the cache, so that a program found once can be kept until then.
  static uint32_t version() { return version_; }

  // ---- Texts to compose programs from

  // Passes the texture coordinate on as `uv`.
  static constexpr std::string_view STD_VERTEX_SHADER = R"(
    out vec2 uv;
    vec4 place() {
      uv = in1.xy;
      return project(in0.xy);
    })";
  // `vec4 S(vec2 uv)`: texture 0 as premultiplied colour.
  static std::string_view sampling(bool premultiplied);

 private:
  static inline uint32_t version_ = 1;
};

// A program that its owner looks up once for each kind of texture, not at every draw.
class ShaderSlot {
 public:
  // `compose` gives the fragment text; it runs only when the program must be built.
  template <class Compose>
  rt::GpuProgram* get(std::string_view name, const std::string& key, Compose&& compose,
                      std::string_view vertex = Shader::STD_VERTEX_SHADER,
                      std::span<const rt::Sampling> sampling = {}) {
    if (program_ && key_ == &key && version_ == Shader::version()) return program_;
    program_ = Shader::getProgram(name, key);
    if (!program_) {
      const std::string fragment = compose();
      program_ = Shader::fromSource(name, key, {vertex, fragment, sampling});
    }
    key_ = &key;
    version_ = Shader::version();
    return program_;
  }

 private:
  rt::GpuProgram* program_ = nullptr;
  const std::string* key_ = nullptr;
  uint32_t version_ = 0;
};

}  // namespace ui
