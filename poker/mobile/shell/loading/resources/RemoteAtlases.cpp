#include "poker/mobile/shell/loading/resources/RemoteAtlases.h"

#include <algorithm>

#include "core/utils/Console.h"
#include "device/application/Device.h"
#include "device/loader/LocalPath.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/shell/loading/resources/FileLoader.h"
#include "poker/mobile/shell/loading/resources/FileSaver.h"
#include "poker/mobile/shell/loading/resources/PackageFile.h"
#include "poker/mobile/shell/loading/resources/SyncRemoteAtlas.h"
#include "runtime/Json.h"
#include "runtime/files/File.h"
#include "runtime/net/LoadEvents.h"
#include "ui/core/dpi.h"

namespace poker {

namespace {

constexpr const char* LOCAL_PATH = "zelto/remoteAtlas/";
constexpr const char* LIST = "hash.json";

}  // namespace

RemoteAtlases::RemoteAtlases() = default;
RemoteAtlases::~RemoteAtlases() = default;

// ---- Lists

void RemoteAtlases::sync() {
  remotePath_ = std::string("/s/client/mobile/atlases/v") + Assets::REMOTE_ATLAS_VERSION + "/" + densityFolder(ui::dpi);
  local_ = remote_ = {};
  if (const std::string path = std::string(LOCAL_PATH) + LIST; rt::File::storage().resolve(path).exists()) {
    localLoader_ = rt::make<FileLoader>(path);
    localLoader_->listen(rt::Event::COMPLETE, this, &RemoteAtlases::onLocalList);
    localLoader_->load();
  } else {
    local_.isLoaded = true;
  }
  remoteLoader_ = rt::make<core::UniLoader>(remotePath_ + LIST);
  remoteLoader_->listen(rt::Event::COMPLETE, this, &RemoteAtlases::onRemoteList);
  remoteLoader_->listen(core::UniLoader::LOAD_FAILED, this, &RemoteAtlases::onRemoteHashLoadFail);
  remoteLoader_->start();
}

void RemoteAtlases::onLocalList() { read(local_, std::exchange(localLoader_, nullptr)->content()); }
void RemoteAtlases::onRemoteList() { read(remote_, std::exchange(remoteLoader_, nullptr)->data().toText()); }
void RemoteAtlases::onRemoteHashLoadFail() { core::log("RemoteAtlas::onRemoteHashLoadFail"); }

void RemoteAtlases::read(List& list, const std::string& text) {
  const rt::JsonResult json = rt::readJson(text);
  if (!json) {
    core::Console::catchError("JSONParse error" + text);
    return;
  }
  const auto add = [&list](const rt::Value& record) {
    const std::string* file = record["file"].text();
    if (file && device::isPlainPath(*file)) list.atlases.push_back({*file, record["hash"].toText()});
  };
  if (json.value.list()) std::ranges::for_each(json.value.list()->items, add);
  if (json.value.map()) {
    for (const rt::Map::Entry& entry : *json.value.map()) add(entry.value);
  }
  list.text = text;
  list.isLoaded = true;
  if (local_.isLoaded && remote_.isLoaded) compare();
}

void RemoteAtlases::compare() {
  const bool isSame =
      local_.atlases.size() == remote_.atlases.size() && std::ranges::all_of(remote_.atlases, [&](const Atlas& atlas) {
        return std::ranges::count(local_.atlases, atlas) > 0;
      });
  if (isSame) {
    loadStored(false);
  } else if (device::Device::isWiFiConnected()) {
    downloaded_ = 0;
    downloadNext();
  }
}

// ---- Atlases

void RemoteAtlases::restoreContext() { loadStored(true); }

void RemoteAtlases::loadStored(bool isReload) {
  using Reload = SyncRemoteAtlas::Reload;
  for (const Atlas& atlas : local_.atlases) {
    running_.push_back(
        rt::make<SyncRemoteAtlas>(atlas.file, remotePath_, LOCAL_PATH, isReload ? Reload::Yes : Reload::No));
    running_.back()->listen(rt::Event::COMPLETE, this, &RemoteAtlases::onStored);
    running_.back()->loadLocal();
  }
}

void RemoteAtlases::onStored(rt::Event& event) { std::erase(running_, static_cast<SyncRemoteAtlas*>(event.target())); }

void RemoteAtlases::downloadNext() {
  if (downloaded_ == remote_.atlases.size()) return syncComplete();
  const std::string& name = remote_.atlases[downloaded_++].file;
  const auto atlas = rt::make<SyncRemoteAtlas>(name, remotePath_, LOCAL_PATH);
  running_.push_back(atlas);
  atlas->listen(rt::Event::COMPLETE, this, &RemoteAtlases::onStored);
  atlas->listen(rt::Event::COMPLETE, this, &RemoteAtlases::downloadNext);
  atlas->loadRemote();
}

void RemoteAtlases::syncComplete() {
  local_ = remote_;
  const auto saver = rt::make<FileSaver>(std::string(LOCAL_PATH) + LIST, local_.text);
  saver->listen(rt::ErrorEvent::IO_ERROR, this, &RemoteAtlases::onListNotSaved);
  saver->save();
}

void RemoteAtlases::onListNotSaved() {
  core::Console::catchError("RemoteAtlases::syncComplete - can't save hash.json (Available space: " +
                            std::to_string(rt::File::storage().free()) + ")");
}

}  // namespace poker
