#pragma once

#include <map>

#include "core/event/AnyEvent.h"
#include "core/loader/MultiLoader.h"

namespace poker {

// Loads all that the game needs before the lobby can be built, once a run: textures with their fonts, sounds, masks and
// timeline clips. They go into the registries of the GPU user interface, which must have its context. Missing textures
// fail nobody here; any other missing file ends the load in `LOAD_FAILED`.
class ResourceLoader : public core::MultiLoader {
  RT_CLASS(ResourceLoader, core::MultiLoader)
 private:
  // What becomes of a file's content.
  using Register = void (*)(const std::string& name, const rt::Value& content);
  struct File {
    std::string name;
    Register apply;
  };

  void assemble() override;
  void addFiles(const std::string& kind, const std::vector<std::string>& names, const std::string& folder,
                const std::string& extension, const char* format, Register apply);
  void onEntryLoaded(core::AnyEvent& event);
  void onCompleteImpl(bool hasFails) override;

  std::map<std::string, File, std::less<>> files_;  // by the name of their entry
  int64_t startTime_ = 0;
};

}  // namespace poker
