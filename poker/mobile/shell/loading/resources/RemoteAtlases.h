#pragma once

#include <string>
#include <vector>

#include "core/loader/UniLoader.h"

namespace poker {

class FileLoader;
class SyncRemoteAtlas;

// Further textures, which the static host offers: views that show a picture by its id find it here and needn't load it
// alone. The device keeps copies and fetches all of them anew, over Wi-Fi only, when the host's list of them changes.
class RemoteAtlases : public rt::EventDispatcher {
  RT_CLASS(RemoteAtlases, rt::EventDispatcher)
 public:
  RemoteAtlases();
  ~RemoteAtlases() override;

  void sync();            // once a run
  void restoreContext();  // brings what the device keeps back to the GPU

 private:
  struct Atlas {
    std::string file;
    std::string hash;  // another one means another content
    bool operator==(const Atlas&) const = default;
  };
  struct List {
    std::vector<Atlas> atlases;
    std::string text;  // as it was received
    bool isLoaded = false;
  };

  void onLocalList();
  void onRemoteList();
  void onRemoteHashLoadFail();
  void read(List& list, const std::string& text);
  void compare();
  void loadStored(bool isReload);
  void downloadNext();
  void onStored(rt::Event& event);
  void syncComplete();
  void onListNotSaved();

  std::string remotePath_;
  List local_;
  List remote_;
  size_t downloaded_ = 0;
  rt::Ref<FileLoader> localLoader_;
  rt::Ref<core::UniLoader> remoteLoader_;
  std::vector<rt::Ref<SyncRemoteAtlas>> running_;
};

}  // namespace poker
