#pragma once

#include <string>

#include "runtime/Event.h"

namespace poker {

// One atlas of the static host: fetches and keeps it, or reads what was kept, and brings it to the GPU. `COMPLETE`
// tells that its files are in; an atlas that can't be had never completes.
class SyncRemoteAtlas : public rt::EventDispatcher {
  RT_CLASS(SyncRemoteAtlas, rt::EventDispatcher)
 public:
  // After a lost context only the picture is wanted.
  enum class Reload : bool { No, Yes };
  // Both paths end with "/".
  SyncRemoteAtlas(std::string name, std::string remotePath, std::string localPath, Reload reload = Reload::No);

  void loadRemote();
  void loadLocal();

 private:
  void fetch(const std::string& file);
  void read(const std::string& file);
  void onFetched(rt::Event& event);
  void onFetchFailed();
  void onRead(rt::Event& event);
  void take(const rt::EventDispatcher* source, const std::string& bytes);
  void partDone();
  void upload();
  std::string atlas() const { return "atlas_remote_" + name_; }

  std::string name_;
  std::string remotePath_;
  std::string localPath_;
  std::string pictureFile_;  // below either path; the descriptor's is the name
  Reload reload_;
  rt::Ref<rt::EventDispatcher> pictureSource_;  // what loads it
  int expected_;                                // files
  std::string picture_;
};

}  // namespace poker
