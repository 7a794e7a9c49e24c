#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

// One transfer of the HTTP library, which shares the loop's single wait. Only `runtime/net/` includes this.
namespace rt {

class Transfers;

class Transfer {
 public:
  Transfer();
  ~Transfer();  // ends it silently; not from inside the library's own callbacks
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  void* handle() const noexcept { return handle_; }
  void addHeader(const std::string& line);

  // `moved` follows whenever bytes went in or out, `ended` once, with the error's text or an empty one. Either may
  // delete the transfer.
  void start(std::function<void()> moved, std::function<void(const std::string& error)> ended);

  // The network may have changed without a word: what starts from now on uses no connection that stands already.
  static void distrustConnections();

 private:
  friend Transfers;

  const std::shared_ptr<Transfers> transfers_;
  void* handle_;
  void* headers_ = nullptr;
  std::function<void()> moved_;
  std::function<void(const std::string& error)> ended_;
  int64_t bytes_ = 0;  // in and out
  bool hasMoved_ = false;
  std::optional<std::string> result_;  // the error's text, once the library is done with it
};

}  // namespace rt
