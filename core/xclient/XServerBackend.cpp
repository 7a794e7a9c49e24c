#include "core/xclient/XServerBackend.h"

namespace core {

XServerBackend::XServerBackend(const rt::Value& data)
    : id(rt::fromValue<std::string>(data["id"])), host(rt::fromValue<std::string>(data["host"])) {
  const rt::Value& list = data["port"];
  for (size_t i = 0; i < list.size(); ++i) {
    int port = list.at(i).toInt();
    if (port > 0 && port < 65536) ports.push_back(port);
  }
}

std::string XServerBackend::toString() const {
  std::string text = id + "->" + host + ":[";
  for (size_t i = 0; i < ports.size(); ++i) text += (i > 0 ? ", " : "") + std::to_string(ports[i]);
  return text + "]";
}

}  // namespace core
