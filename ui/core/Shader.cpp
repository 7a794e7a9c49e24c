#include "ui/core/Shader.h"

#include <map>

#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

namespace {

struct Cache {
  rt::Ref<rt::GpuDevice> context;
  std::map<std::string, rt::Ref<rt::GpuProgram>> programs;  // by name and key
};

Cache& cache() {
  static auto* programs = new Cache;
  return *programs;
}

std::string idOf(std::string_view name, std::string_view key) { return std::string(name) + " " + std::string(key); }

}  // namespace

void Shader::setContext(rt::GpuDevice* context) {
  if (cache().context == context) return;
  cache().context = context;
  cache().programs.clear();
  ++version_;
}

rt::GpuProgram* Shader::getProgram(std::string_view name, std::string_view key) {
  auto found = cache().programs.find(idOf(name, key));
  return found == cache().programs.end() ? nullptr : found->second.get();
}

void Shader::deleteProgram(std::string_view name, std::string_view key) {
  auto found = cache().programs.find(idOf(name, key));
  if (found == cache().programs.end()) return;
  found->second->dispose();
  cache().programs.erase(found);
  ++version_;
}

rt::GpuProgram* Shader::fromSource(std::string_view name, std::string_view key, const rt::ProgramText& text) {
  deleteProgram(name, key);
  const rt::Ref<rt::GpuDevice>& context = cache().context;
  if (!context || context->isDisposed() || !AssetManager::isApplicationActive()) return nullptr;
  rt::Ref<rt::GpuProgram> program = create(*context, text);
  cache().programs[idOf(name, key)] = program;
  return program.get();
}

rt::Ref<rt::GpuProgram> Shader::create(rt::GpuDevice& context, const rt::ProgramText& text) {
  try {
    return context.createProgram(text);
  } catch (...) {
    if (ZeltoUI::instance) ZeltoUI::instance->log("[Error] Shader::create -- error");
    throw;
  }
}

const std::string& Shader::getImageProgramName(rt::TextureFormat format, bool premultiplied, bool smoothing) {
  static auto* names = new std::map<unsigned, std::string>;
  unsigned flags = (premultiplied ? 8u : 0u) | (smoothing ? 16u : 0u);
  if (format == rt::TextureFormat::Dxt1) flags |= 32;
  if (format == rt::TextureFormat::Dxt5) flags |= 64;
  std::string& name = (*names)[flags];
  if (name.empty()) {
    constexpr char DIGITS[] = "0123456789abcdef";
    name = "QB_i.";
    if (flags >= 16) name += DIGITS[flags / 16];
    name += DIGITS[flags % 16];
  }
  return name;
}

std::string_view Shader::sampling(bool premultiplied) {
  return premultiplied ? "vec4 S(vec2 uv) { return texture(s0, uv); }"
                       : "vec4 S(vec2 uv) { vec4 c = texture(s0, uv); return vec4(c.rgb * c.a, c.a); }";
}

}  // namespace ui
