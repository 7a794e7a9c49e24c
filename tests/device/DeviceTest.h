#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/application/ApplicationInitializer.h"
#include "core/application/Settings.h"
#include "core/social/InitUser.h"
#include "device/ane/ZeltoAirANE.h"
#include "device/application/Profile.h"
#include "device/application/Run.h"
#include "device/social/ZirizuVizApplication.h"
#include "host/Host.h"
#include "runtime/Json.h"
#include "runtime/device/Application.h"
#include "runtime/stage/Stage.h"
#include "tests/core/Ears.h"
#include "tests/support/Support.h"
#include "tests/support/TestHome.h"

// A native module that answers as a test tells it, and remembers what it was asked.
class ScriptedModule : public device::ExtensionContext {
 public:
  using Answer = std::function<rt::Value(rt::Arguments arguments)>;
  using ExtensionContext::tell;
  using ExtensionContext::tellLevel;

  std::map<std::string, Answer, std::less<>> answers;
  std::vector<std::string> calls;  // "connect()", "purchase(chips.1, …)"

 protected:
  rt::Value run(std::string_view function, rt::Arguments arguments) override {
    std::string call(function);
    call += '(';
    for (const rt::Value& argument : arguments.first(arguments.size() - 1)) {
      if (!call.ends_with('(')) call += ", ";
      call += argument.map() || argument.list() ? rt::writeJson(argument) : argument.toText();
    }
    calls.push_back(call + ")");
    auto found = answers.find(function);
    return found == answers.end() ? rt::Value() : found->second(arguments);
  }
};

// A device of its own, with an empty home folder, in front of a host that knows nobody yet.
class DeviceTest : public Clocked {
 protected:
  DeviceTest() {
    host.record();
    stage->addChild(root);
    rt::Application::get().setLaunch();
    useProfile("ios");
    core::Settings::server = "http://" + host.web.address();
  }
  ~DeviceTest() override {
    // As the end of the program: nothing runs on.
    if (core::ApplicationInitializer::stage()) device::ZirizuVizApplication::destroy(false);
    for (const std::string& name : replaced_) device::ZeltoAirANE::replace(name, nullptr);
    device::beginRun();
    core::Settings::server.clear();
  }

  void useProfile(const std::string& name) { device::Profile::use(name); }

  // The same module for all who open it.
  ScriptedModule& script(const std::string& module) {
    auto made = rt::make<ScriptedModule>();
    device::ZeltoAirANE::replace(module, [made] { return made; });
    replaced_.push_back(module);
    return *made;
  }

  // One launch up to the choice of a login.
  void launch(device::ZirizuVizApplicationParams params = {}) {
    using device::ZirizuVizApplication;
    params.name = "Poker";
    params.version = "2.3.1";
    params.rootVisual = root.get();
    params.l10n.locale = "en_US";
    ZirizuVizApplication::init(params);
    ears->heard.clear();
    for (const char* type :
         {ZirizuVizApplication::AUTH_COMPLETE, ZirizuVizApplication::AUTH_CHANGED, ZirizuVizApplication::START_COMPLETE,
          ZirizuVizApplication::START_FAILED, ZirizuVizApplication::DESTROYED}) {
      ZirizuVizApplication::addEventListener(type, {ears.get(), &LoginEars::hear});
    }
  }

  // Moves the clock on until the login has ended, and gives the way there: "saa.authComplete saa.startComplete".
  std::string login(const rt::Ref<device::SocialNativeProvider>& provider, double longest = 60000) {
    device::ZirizuVizApplication::start(provider);
    return outcome(longest);
  }
  std::string outcome(double longest = 60000) {
    for (double waited = 0; waited < longest && !hasEnded(); waited += 100) {
      loop.until([&] { return hasEnded(); }, 10);
      if (!hasEnded()) loop.advance(100);
    }
    std::string all;
    for (const std::string& heard : ears->heard) all += (all.empty() ? "" : " ") + heard;
    return all;
  }

  struct LoginEars : rt::Object {
    void hear(device::ZirizuVizEvent& event) {
      heard.push_back(event.type() + (event.reason.empty() ? "" : "(" + event.reason + ")"));
    }
    std::vector<std::string> heard;
  };

  TestHome home;
  Reports reports;
  host::Host host;
  rt::Ref<rt::Stage> stage = rt::make<rt::Stage>(480, 320);
  rt::Ref<rt::Container> root = rt::make<rt::Container>();
  rt::Ref<LoginEars> ears = rt::make<LoginEars>();

 private:
  bool hasEnded() const {
    return !ears->heard.empty() &&
           (ears->heard.back().starts_with("saa.start") || ears->heard.back() == "saa.destroyed");
  }
  std::vector<std::string> replaced_;
};
