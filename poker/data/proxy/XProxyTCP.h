#pragma once

#include <map>
#include <vector>

#include "core/social/xclient/SocialXClient.h"
#include "core/utils/Bag.h"
#include "poker/data/proxy/Callback.h"

namespace poker {

// One line of the server proxy. It sends commands by their names, leads each reply to the callback of its request, and
// has two gates that the proxy closes while lines open: what would be sent is refused, what arrives waits.
class XProxyTCP : public social::SocialXClient {
  RT_CLASS(XProxyTCP, social::SocialXClient)
 public:
  explicit XProxyTCP(std::string serverIdent) : SocialXClient(std::move(serverIdent)) {}

  const std::string& ident() const { return server; }

  core::Bag heard;  // by the proxy

  // ---- Life

  void open(const rt::Ref<core::XServerBackend>& backend = nullptr) override;
  void close() override;
  bool establishing() const { return establishing_; }
  bool restoring() const { return restoring_; }

  // ---- Commands. One that can't be sent now fails in the next turn, with "unknown.error".

  rt::Ref<Callback> call(const std::string& command, const rt::Value& parameters = {},
                         const rt::Ref<Callback>& callback = nullptr);
  // The options may hold a "callback".
  void send(const rt::Value& message, const rt::Value& options = {}) override;

  // ---- Gates

  bool sendLocked = false;
  bool receiveLocked() const { return receiveLocked_; }
  void setReceiveLocked(bool value);  // opening it lets the messages in that wait, in their order

 protected:
  void assemble() override;

 private:
  struct Request {
    rt::Ref<Callback> callback;
    int64_t sentAt;
  };

  void onEstablished();
  void onRestoring() { restoring_ = true; }
  void onRestored() { restoring_ = false; }
  void onClosed() { restoring_ = false; }
  void onConnectError();
  void holdBack(core::XEvent& event);
  void onReply(core::XEvent& event);
  void loseRequests();

  std::map<int32_t, Request> requests_;  // by their tokens
  std::vector<rt::Ref<core::XEvent>> waiting_;
  int32_t lastToken_ = 0;
  bool opened_ = false;
  bool establishing_ = false;
  bool restoring_ = false;
  bool receiveLocked_ = false;
};

}  // namespace poker
