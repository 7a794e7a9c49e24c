#include "core/xclient/XPortFinder.h"

#include <algorithm>
#include <stdexcept>

namespace core {

XPortFinder::XPortFinder(rt::Ref<XServerBackend> backend, rt::Ref<XParams> params)
    : backend_(std::move(backend)), params_(std::move(params)) {
  if (backend_->ports.empty()) throw std::invalid_argument("XPortFinder: backend has no ports to connect");
}

std::vector<int> XPortFinder::candidates() const {
  std::vector<int> ports = backend_->ports;
  std::erase_if(ports, [this](int port) { return std::count(refused_.begin(), refused_.end(), port) > 0; });
  return ports;
}

void XPortFinder::find(bool testRestNow) {
  log("XPortFinder.find: starting port find");
  stop();
  cachedPorts_ = rt::make<SharedInstance>("xclient.portFinder-" + backend_->id, "/");
  std::vector<int> ports = candidates();
  int saved = cachedPorts_->data()["port"].toInt();
  if (backend_->ports.size() == 1) {
    log("XPortFinder.find: using the only available port " + std::to_string(ports.front()));
    possible(rt::make<XConnection>(backend_, ports.front(), params_));
    return;
  }
  if (std::count(ports.begin(), ports.end(), saved) > 0) {
    log("XPortFinder.find: using saved port " + std::to_string(saved));
    possible(rt::make<XConnection>(backend_, saved, params_));
    return;
  }
  log("XPortFinder.find: testing available ports");
  if (saved != 0) cachedPorts_->clear();
  if (testRestNow) {
    for (int port : ports) testPort(port);
  } else {
    testPort(ports.front());
    testRestTimer_.set(FIRST_PORT_DELAY, this, &XPortFinder::testRest);
  }
}

void XPortFinder::testRest() {
  std::vector<int> ports = candidates();
  for (size_t i = 1; i < ports.size(); ++i) testPort(ports[i]);
}

void XPortFinder::testPort(int port) {
  log("XPortFinder.testPort: " + std::to_string(port));
  auto connection = active_.emplace_back(rt::make<XConnection>(backend_, port, params_));
  connection->listen(XConnection::TESTED, this, &XPortFinder::onTestSuccess);
  connection->listen(XEvent::CONNECT_ERROR, this, &XPortFinder::onTestFail);
  connection->listen(XEvent::CONNECTION_CLOSED, this, &XPortFinder::onTestFail);
  connection->test();
}

void XPortFinder::onTestSuccess(XEvent& event) {
  rt::Ref<XConnection> connection(static_cast<XConnection*>(event.target()));
  log("XPortFinder.onTestSuccess: " + std::to_string(connection->port()));
  std::erase(active_, connection);
  connection->removeAllEventListeners();
  testRestTimer_.stop();
  log("XPortFinder.stopSearchingPort");
  while (!active_.empty()) destroyTest(active_.front());
  possible(connection);
}

void XPortFinder::onTestFail(XEvent& event) {
  rt::Ref<XConnection> connection(static_cast<XConnection*>(event.target()));
  log("XPortFinder.onTestFail: " + std::to_string(connection->port()));
  destroyTest(connection);
  if (testRestTimer_.running()) {
    testRestTimer_.stop();
    testRest();
  } else if (active_.empty()) {
    log("XPortFinder.onTestFail: no more ports left - FAILED globally");
    end(FAILED);
  }
}

void XPortFinder::destroyTest(rt::Ref<XConnection> connection) {
  log("XPortFinder.destroyConnection: " + std::to_string(connection->port()));
  log("XPortFinder.removeConnection: " + std::to_string(connection->port()));
  std::erase(active_, connection);
  connection->removeAllEventListeners();
  connection->destroy();
}

void XPortFinder::possible(const rt::Ref<XConnection>& connection) {
  log("XPortFinder.possible: using port " + std::to_string(connection->port()));
  selected_ = connection;
  cachedPorts_->data().set("port", connection->port());
  cachedPorts_->flush();
  connection->listen(XConnection::AUTHORIZED, this, &XPortFinder::onAuthSuccess);
  connection->listen(XEvent::CONNECT_ERROR, this, &XPortFinder::onAuthFail);
  connection->listen(XEvent::CONNECTION_CLOSED, this, &XPortFinder::onAuthFail);
  connection->authorize();
}

void XPortFinder::onAuthSuccess() {
  log("XPortFinder.onAuthSuccess: " + std::to_string(selected_->port()));
  auto connection = std::exchange(selected_, nullptr);
  connection->removeAllEventListeners();
  end(FOUND, connection);
}

void XPortFinder::onAuthFail() {
  int port = selected_->port();
  log("XPortFinder.onAuthFail: " + std::to_string(port));
  refused_.push_back(port);
  if (cachedPorts_->data()["port"].toInt() == port) {
    cachedPorts_->data().erase("port");
    cachedPorts_->flush();
  }
  if (candidates().empty()) {
    end(FAILED);
  } else {
    find(true);
  }
}

void XPortFinder::end(const char* type, const rt::Ref<XConnection>& connection) {
  stop();
  auto event = rt::make<XEvent>(type);
  event->data = connection;
  dispatchEvent(*event);
}

void XPortFinder::stop() {
  log("XPortFinder.stop");
  cachedPorts_ = nullptr;
  testRestTimer_.stop();
  if (auto connection = std::exchange(selected_, nullptr)) {
    connection->removeAllEventListeners();
    connection->destroy();
  }
  while (!active_.empty()) destroyTest(active_.front());
}

void XPortFinder::destroy() {
  log("XPortFinder.destroy");
  stop();
  removeAllEventListeners();
}

}  // namespace core
