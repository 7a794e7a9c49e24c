#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/loader/RevisionControlEntry.h"
#include "runtime/Loop.h"
#include "runtime/net/UrlRequest.h"

namespace core {

class UniLoader;

// The static host's list of files with their revisions and sizes. Loaders put the revision into the path, so that a new
// content is a new URL for every cache on the way. A short form of the list is looked at every minute.
class RevisionControl : public rt::EventDispatcher {
  RT_CLASS(RevisionControl, rt::EventDispatcher)
 public:
  static constexpr const char* RELOAD_REVISION_CHANGED = "RevisionControl.reload.changed";  // the client shall restart
  static constexpr const char* DATA_LOADED = "RevisionControl.data.loaded";  // after each list, failed ones too
  static constexpr const char* REVISION_FILE_URL = "/s/revision";
  static constexpr const char* SHORT_FILE_URL = "/s/revision.short";
  static inline bool SUPPORT_SHORT = false;

  RevisionControl();
  ~RevisionControl() override;

  void start();
  void reload();
  void destroy();
  bool loaded() const { return loaded_; }  // the first list is in, or has failed

  // ---- Looking up

  rt::Ref<RevisionControlEntry> getEntry(std::string_view path);  // of a path or URL; may be null
  bool hasEntry(std::string_view path) const { return entries_.contains(path); }
  void setEntry(const rt::Ref<RevisionControlEntry>& entry) { entries_[entry->url] = entry; }
  std::string url(const std::string& path);  // with the revision; unlisted paths are reported
  rt::Ref<rt::UrlRequest> request(const rt::Ref<rt::UrlRequest>& urlRequest);

  using Entries = std::map<std::string, rt::Ref<RevisionControlEntry>, std::less<>>;
  Entries searchBySubpath(std::string_view part) const;  // throws for an empty text

  // The static host served another size than the list says: from now on the file is asked for under another revision,
  // until the list gives it a new one.
  void reportSizeMismatch(const rt::Ref<RevisionControlEntry>& entry);

 private:
  void onList();
  void onListFailed();
  void onShort();
  void substitute();
  void finish();

  rt::Ref<UniLoader> loader_;
  rt::Ref<UniLoader> shortLoader_;
  rt::Ref<rt::Timer> timer_;
  rt::Alarm finishTimer_;
  int totalRevision_ = 0;
  int reloadRevision_ = 0;
  bool loaded_ = false;
  Entries entries_;
};

}  // namespace core
