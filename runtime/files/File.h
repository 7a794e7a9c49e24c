#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

namespace rt {

// A file or folder in one of the program's own folders. There is no other way to name one: whatever path is resolved,
// an address of a server's included, stays below the folder that it started from.
//
//   File cached = File::storage().resolve("zelto/urlcache").resolve(key);
//   if (auto error = cached.write(bytes)) log("can't keep", key, error.message());
class File {
 public:
  static File package();    // what was installed with the program; only for reading
  static File storage();    // the program's own data
  static File documents();  // what the player may look at
  static File temporary();  // emptied by the system at will

  // ".." climbs no higher than this folder; characters that no file name can have are written as "%00".
  File resolve(std::string_view path) const;

  const std::string& path() const { return path_; }  // the machine's own
  std::string name() const;

  // ---- Asking

  bool exists() const;
  bool isFolder() const;
  int64_t size() const;            // bytes; 0 where there is no file
  int64_t modified() const;        // milliseconds since 1970
  int64_t free() const;            // bytes that its disk can still take
  std::vector<File> list() const;  // by name; empty where it is no folder

  // ---- Reading and changing. Nothing where the file can't be read; an error code where it can't be changed.

  std::optional<std::string> read() const;
  // Reads on another thread; `done` follows in a later turn.
  void read(std::function<void(std::optional<std::string>)> done) const;
  // Whoever reads meanwhile finds the old content or the new one, never a part. Missing folders are made. After a power
  // cut the same holds for what is synced, which waits milliseconds for the disk; the rest may be damaged then.
  enum class Sync : uint8_t { Yes, No };
  std::error_code write(std::string_view bytes, Sync sync = Sync::Yes) const;
  std::error_code append(std::string_view bytes) const;
  std::error_code remove() const;  // folders with all that they hold
  // Of a folder, which is made where it is missing: what it holds can be had again. Backup programs know it by a file.
  std::error_code leaveOutOfBackups() const;

  // For tests and launchers: where the four folders lie from now on, all below this one. An empty name brings back the
  // machine's own places.
  static void setHome(const std::string& folder);

 private:
  explicit File(std::string path) : path_(std::move(path)) {}
  std::string path_;
};

}  // namespace rt
