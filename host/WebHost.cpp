#include "host/WebHost.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "runtime/Json.h"
#include "runtime/Loop.h"

namespace host {

std::string WebRequest::field(std::string_view name) const {
  for (auto& [key, value] : fields) {
    if (key == name) return value;
  }
  return {};
}

// One connection, whose requests are answered in turn.
class WebHost::Visitor : public rt::EventDispatcher {
 public:
  Visitor(WebHost& host, rt::Ref<rt::Tcp> connection) : host_(&host), connection_(std::move(connection)) {
    connection_->listen(rt::Tcp::DATA, this, &Visitor::onData);
    connection_->listen(rt::Tcp::CLOSE, this, &Visitor::leave);
    connection_->listen(rt::Tcp::IO_ERROR, this, &Visitor::leave);
  }

  void leave() {
    connection_->close();
    if (host_) std::erase(std::exchange(host_, nullptr)->visitors_, this);
  }
  void hostGone() {
    host_ = nullptr;
    connection_->close();
  }

 private:
  void onData() {
    received_ += connection_->read();
    answerNext();
  }

  void answerNext() {
    if (isBusy_ || !host_) return;
    size_t end = received_.find("\r\n\r\n");
    if (end == std::string::npos) return;
    WebRequest request;
    std::istringstream head(received_.substr(0, end));
    std::string line;
    std::string target;
    head >> request.method >> target;
    std::getline(head, line);
    while (std::getline(head, line)) {
      size_t colon = line.find(':');
      if (colon == std::string::npos) continue;
      std::string name = line.substr(0, colon);
      std::transform(name.begin(), name.end(), name.begin(), [](char c) { return static_cast<char>(std::tolower(c)); });
      size_t from = line.find_first_not_of(' ', colon + 1);
      size_t to = line.find_last_not_of("\r ");
      request.headers[name] = from == std::string::npos || to < from ? "" : line.substr(from, to - from + 1);
    }
    size_t length = std::strtoul(request.headers["content-length"].c_str(), nullptr, 10);
    if (received_.size() < end + 4 + length) return;
    request.body = received_.substr(end + 4, length);
    received_.erase(0, end + 4 + length);

    size_t question = std::min(target.find('?'), target.size());
    request.path = target.substr(0, question);
    request.fields = rt::decodeFields(std::string_view(target).substr(std::min(question + 1, target.size())));
    if (request.headers["content-type"].starts_with("application/x-www-form-urlencoded")) {
      for (auto& field : rt::decodeFields(request.body)) request.fields.push_back(std::move(field));
    }
    isBusy_ = true;
    WebReply reply = host_->answer(request);
    if (reply.delay > 0) {
      rt::Loop::get().after(reply.delay, [self = rt::Ref<Visitor>(this), reply] { self->send(reply); });
    } else {
      send(reply);
    }
  }

  void send(const WebReply& reply) {
    isBusy_ = false;
    if (reply.isDropped) {
      leave();
      return;
    }
    connection_->write("HTTP/1.1 " + std::to_string(reply.status) + " -\r\nContent-Type: " + reply.type +
                       "\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n\r\n" + reply.body);
    answerNext();
  }

  WebHost* host_;
  rt::Ref<rt::Tcp> connection_;
  std::string received_;
  bool isBusy_ = false;
};

WebHost::WebHost(int port)
    : server_([this](const rt::Ref<rt::Tcp>& connection) { visitors_.push_back(rt::make<Visitor>(*this, connection)); },
              port) {}

WebHost::~WebHost() {
  for (auto& visitor : visitors_) visitor->hostGone();
}

WebReply WebHost::answer(const WebRequest& request) {
  paths.push_back(request.path);
  if (onRequest) {
    if (auto reply = onRequest(request)) return *reply;
  }
  const std::string& path = request.path;
  if (path == "/s/revision") return {.body = revisionList()};
  if (path == "/s/revision.short") {
    return {.body = std::to_string(totalRevision) + "\n" + std::to_string(reloadRevision) + "\n"};
  }
  if (path.starts_with("/mcore/server/backend/")) {
    return {.body = rt::writeJson(backend), .type = "application/json"};
  }
  if (path == "/social/refdata/get") {
    auto found = refdata.find(request.field("key"));
    if (found == refdata.end()) return {.status = 404};
    return {.body = rt::writeJson(rt::map({{"data", found->second}})), .type = "application/json"};
  }
  if (path == "/event" || path == "/addlog") {
    (path == "/event" ? events : logs).push_back(request);
    return {};
  }
  auto content = contentOf(path);
  return content ? WebReply{.body = *content} : WebReply{.status = 404, .body = "There is no " + path};
}

// The revision in a path is for the caches on the way only: "/s/a-ver12.png" is the file "/s/a.png".
std::optional<std::string> WebHost::contentOf(const std::string& path) const {
  std::string plain = path;
  size_t dot = plain.rfind('.');
  size_t tag = plain.rfind("-ver", dot);
  if (dot != std::string::npos && tag != std::string::npos && plain.find_first_not_of("0123456789", tag + 4) == dot) {
    plain.erase(tag, dot - tag);
  }
  if (auto found = files.find(plain); found != files.end()) return found->second.content;
  if (folder.empty() || plain.find("..") != std::string::npos) return {};
  if (!std::filesystem::is_regular_file(folder + plain)) return {};
  std::ifstream file(folder + plain, std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(file), {});
}

std::string WebHost::revisionList() const {
  std::ostringstream list;
  list << totalRevision << '\n' << reloadRevision << '\n';
  for (auto& [path, file] : files) {
    auto size = file.listedSize < 0 ? static_cast<int>(file.content.size()) : file.listedSize;
    list << path << ' ' << file.revision << ' ' << size << '\n';
  }
  if (folder.empty()) return list.str();
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    list << entry.path().string().substr(folder.size()) << " 1 " << entry.file_size() << '\n';
  }
  return list.str();
}

}  // namespace host
