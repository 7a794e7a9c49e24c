#include "host/GameHost.h"

#include <algorithm>
#include <charconv>

#include "core/encode/Base64.h"
#include "runtime/Json.h"
#include "runtime/Zlib.h"

namespace host {

namespace {

// The words of a frame; the last one holds the rest.
std::vector<std::string> split(const std::string& text, size_t count) {
  std::vector<std::string> words;
  size_t at = 0;
  while (words.size() + 1 < count) {
    size_t space = text.find(' ', at);
    if (space == std::string::npos) break;
    words.push_back(text.substr(at, space - at));
    at = space + 1;
  }
  words.push_back(text.substr(at));
  words.resize(count);
  return words;
}

}  // namespace

std::string packText(std::string_view text) { return "D" + core::Base64::encode(rt::pack(text)); }

// One socket. It belongs to a session from the authorisation or restore on.
class Session::Link : public rt::EventDispatcher {
 public:
  Link(GameHost& host, rt::Ref<rt::Tcp> connection) : host_(&host), connection_(std::move(connection)) {
    connection_->listen(rt::Tcp::DATA, this, &Link::onData);
    connection_->listen(rt::Tcp::CLOSE, this, &Link::leave);
    connection_->listen(rt::Tcp::IO_ERROR, this, &Link::leave);
  }

  void write(std::string_view frame) {
    writeBytes(frame);
    writeBytes(std::string_view("\0", 1));
  }

  void writeBytes(std::string_view bytes) {
    if (!host_) return;
    if (host_->pieceSize == 0 && pieces_.empty()) {
      connection_->write(bytes);
      return;
    }
    pieces_ += bytes;
    if (!isCutting_) writePiece();
  }

  void leave() {
    connection_->close();
    rt::Loop::get().cancel(timer_);
    if (auto session = std::exchange(session_, nullptr)) {
      session->link_ = nullptr;
      if (host_) session->endTimer_.set(host_->sessionLife, session.get(), &Session::end);
    }
    if (host_) std::erase(std::exchange(host_, nullptr)->links_, this);
  }

 private:
  void writePiece() {
    size_t size = host_ && host_->pieceSize > 0 ? host_->pieceSize : pieces_.size();
    connection_->write(std::string_view(pieces_).substr(0, size));
    pieces_.erase(0, size);
    isCutting_ = !pieces_.empty();
    if (isCutting_) rt::Loop::get().after(0, [self = rt::Ref<Link>(this)] { self->writePiece(); });
  }

  void onData() {
    received_ += connection_->read();
    size_t from = 0;
    for (size_t end; (end = received_.find('\0', from)) != std::string::npos; from = end + 1) {
      onFrame(received_.substr(from, end - from));
    }
    received_.erase(0, from);
  }

  void onFrame(const std::string& frame) {
    if (!host_) return;
    if (host_->isRecording) host_->received.push_back(frame);
    if (host_->isSilent || frame == "NOOP") return;
    if (frame == "HELO") {
      write("HI");
    } else if (frame.starts_with("SYN QUE ")) {
      authorize(frame);
    } else if (frame.starts_with("RSY ")) {
      restore(frame);
    } else if (session_) {
      onMessage(frame);
    } else {
      write("ERR unauthorized");
    }
  }

  void authorize(const std::string& frame) {
    auto words = split(frame, 5);
    rt::Value extra = rt::readJson(core::Base64::decodeBytes(words[4]).value_or("")).value;
    auto session = rt::make<Session>(host_->sessionsMade_ + 1, words[2], words[3], extra);
    Admission admission = host_->onAuthorize ? host_->onAuthorize(*session) : host_->admit(*session);
    if (!admission.refusal.empty()) {
      write("ERR " + admission.refusal);
      return;
    }
    ++host_->sessionsMade_;
    session->host_ = host_;
    host_->sessions_.push_back(session);
    take(session);
    std::string answer = rt::writeJson(admission.answer);
    write("ACK " + session->key + " " + (host_->isStartupPacked ? packText(answer) : answer));
    if (host_->onSession) host_->onSession(*session);
  }

  void restore(const std::string& frame) {
    auto words = split(frame, 3);
    auto found = std::find_if(host_->sessions_.begin(), host_->sessions_.end(),
                              [&](const rt::Ref<Session>& session) { return session->key == words[1]; });
    if (found == host_->sessions_.end()) {
      write("ERR session.unknown");
      return;
    }
    take(*found);
    write("RSY " + std::to_string(session_->lastReceived));
    auto& frames = session_->unconfirmed_;
    int confirmed = std::atoi(words[2].c_str());
    std::erase_if(frames, [&](const Session::Frame& sent) { return sent.number <= confirmed; });
    for (auto& sent : frames) write(sent.text);
  }

  void take(const rt::Ref<Session>& session) {
    if (session->link_) session->link_->leave();
    if (session_) session_->link_ = nullptr;  // it signs in again on the same line
    rt::Loop::get().cancel(timer_);
    session_ = session;
    session_->link_ = this;
    session_->endTimer_.stop();
    tellTime();
  }

  void tellTime() {
    if (!host_ || host_->timeInterval <= 0) return;
    timer_ = rt::Loop::get().after(host_->timeInterval, [this] {
      write("POON " + std::to_string(rt::Loop::get().wall() / 1000));
      tellTime();
    });
  }

  void onMessage(const std::string& frame) {
    int number = 0;
    auto [end, error] = std::from_chars(frame.data(), frame.data() + frame.size(), number);
    if (error != std::errc() || *end != '>') {
      write("ERR frame.bad");
      return;
    }
    if (number <= session_->lastReceived) return;  // sent again after a restore
    if (number != session_->lastReceived + 1) {
      write("ERR frame.lost");
      return;
    }
    session_->lastReceived = number;
    auto message = rt::readJson(std::string_view(frame).substr(std::min(frame.find('{'), frame.size())));
    host_->handle(*rt::Ref<Session>(session_), message.value);
  }

  GameHost* host_;
  rt::Ref<rt::Tcp> connection_;
  rt::Ref<Session> session_;
  std::string received_;
  std::string pieces_;
  bool isCutting_ = false;
  rt::Loop::TimerId timer_ = 0;
};

std::string Session::text(const rt::Value& message) { return rt::writeJson(message); }

void Session::sendPacked(const rt::Value& message) { sendText(packText(text(message))); }

void Session::sendText(const std::string& body) {
  ++lastSent;
  unconfirmed_.push_back({lastSent, std::to_string(lastSent) + ">" + body});
  if (unconfirmed_.size() > 1000) unconfirmed_.pop_front();
  if (link_) link_->write(unconfirmed_.back().text);
}

void Session::drop() {
  if (link_) link_->leave();
}

void Session::end() {
  rt::Ref<Session> alive(this);
  GameHost* host = std::exchange(host_, nullptr);
  drop();
  endTimer_.stop();
  if (!host) return;
  std::erase(host->sessions_, this);
  if (host->onEnd) host->onEnd(*this);
}

GameHost::GameHost(int port, const Players* players)
    : players_(players),
      server_(
          [this](const rt::Ref<rt::Tcp>& connection) {
            ++connections;
            links_.push_back(rt::make<Link>(*this, connection));
          },
          port) {}

GameHost::~GameHost() {
  onEnd = nullptr;
  while (!sessions_.empty()) sessions_.back()->end();
  dropAll();
}

Admission GameHost::admit(Session& session) const {
  session.player = players_ ? players_->withCredential(session.credential) : nullptr;
  if (players_ && !session.player) return {.refusal = "auth.unknown"};
  auto user = session.player ? session.player->user() : rt::map({{"id", session.credential}});
  return {.answer = rt::map(
              {{"client", rt::map({{"id", session.id}, {"env", session.extra["environment"]}, {"user", user}})}})};
}

void GameHost::handle(Session& session, const rt::Value& message) {
  std::string command = rt::fromValue<std::string>(message["name"]);
  auto found = handlers_.find(command);
  if (found == handlers_.end()) {
    unknown.insert(command);
  } else {
    Handler(found->second)(session, message);  // a copy: it may be replaced meanwhile
  }
}

rt::Value GameHost::backend() const {
  return rt::map({{"id", "b1"}, {"host", "127.0.0.1"}, {"port", rt::list({port()})}});
}

void GameHost::dropAll() {
  while (!links_.empty()) rt::Ref<Link>(links_.back())->leave();
}

void GameHost::tellAll(const std::string& frame) { writeAll(frame + std::string(1, '\0')); }

void GameHost::writeAll(std::string_view bytes) {
  for (auto& link : links_) link->writeBytes(bytes);
}

}  // namespace host
