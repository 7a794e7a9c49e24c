#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "runtime/Event.h"

// A plain TCP connection to a named host, closed when its last owner lets go of it.
//
// What arrives waits here until somebody takes it; when much is left unread, the sender is held back.
namespace rt {

class Transfer;

class Tcp : public EventDispatcher {
  RT_CLASS(Tcp, EventDispatcher)
 public:
  static constexpr const char* CONNECT = "connect";
  static constexpr const char* DATA = "socketData";   // more bytes can be read
  static constexpr const char* SENT = "sent";         // all that was written is on its way
  static constexpr const char* CLOSE = "close";       // by the peer; what came before can still be read
  static constexpr const char* IO_ERROR = "ioError";  // no connection within the limit, or it broke: see `error`

  Tcp();
  ~Tcp() override;

  // Gives up a former connection without an event.
  void connect(const std::string& host, uint16_t port, double timeLimit = 15000);
  // Takes over a socket that is connected already.
  void adopt(int socket);
  void close();  // what was written before still goes out
  void reset();  // breaks off: the peer hears an error, and what is on its way may be lost
  bool connected() const noexcept { return socket_ >= 0; }
  const std::string& error() const noexcept { return error_; }

  void write(std::string_view bytes);  // sent as the network takes them; dropped without a connection
  size_t bytesAvailable() const noexcept { return arrived_.size(); }
  std::string read();  // all that has arrived
  size_t bytesUnsent() const noexcept { return unsent_.size(); }
  int64_t heardAt() const noexcept { return heardAt_; }  // by the loop's clock, when it was connected or more arrived

 private:
  void stopConnecting();
  int letGo();
  void fail(const std::string& error);
  void watch();
  void ready(int what);
  void flush();
  void receive();

  std::unique_ptr<Transfer> connecting_;
  uint64_t limit_ = 0;
  int socket_ = -1;
  int watched_ = 0;
  int64_t heardAt_ = 0;
  std::string arrived_;
  std::string unsent_;
  std::string error_;
};

}  // namespace rt
