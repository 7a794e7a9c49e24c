#pragma once

#include "tests/app/HostAside.h"
#include "tests/app/Phone.h"

// The whole program before a host in a process of its own. What the fixture's usual host would say isn't heard.
class PhoneAsideTest : public PhoneTest {
 protected:
  PhoneAsideTest() {
    core::Settings::server = "http://" + aside.address();
    core::Settings::staticHost = aside.address();
  }
  ~PhoneAsideTest() override { quit(); }

  bool turn() override {
    const bool hasWorked = PhoneTest::turn();
    return aside.tell({Order::Turn}) || hasWorked;
  }
  void advance(double milliseconds) override {
    PhoneTest::advance(milliseconds);
    aside.tell({Order::Advance, milliseconds});
  }

  const std::string& players() const { return aside.players(); }  // the host's file

  HostAside aside{home.folder() + "/players"};
};
