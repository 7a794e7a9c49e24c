#pragma once

#include "tests/core/social/NetworksTest.h"

// In the page of a network its dialogs open, and the page tells how they end.
class NetworkPagesTest : public NetworksTest {
 protected:
  NetworkPagesTest() { core::Platform::setRuntime({.kind = "PlugIn"}); }
  ~NetworkPagesTest() override {
    core::ApplicationInitializer::destroy();
    core::Platform::setRuntime(device);
  }

  void tell(const char* event, const char* data) { page.tell(event, rt::readJson(data).value); }

  const core::Platform::Runtime device = core::Platform::runtime();
  Page page;
};
