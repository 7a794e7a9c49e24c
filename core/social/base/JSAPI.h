#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/social/base/ExtAPI.h"
#include "core/social/base/ExtAPIEvent.h"
#include "core/social/base/IHostPage.h"

namespace social {

// A bridge to the scripts of the page that hosts the game. It calls their functions, waits for answers under a number
// and hears the page's events.
class JSAPI : public ExtAPI {
  RT_CLASS(JSAPI, ExtAPI)
 public:
  // Calls a function such as "FB.ui" and gives its result. The first function among the arguments is called once when
  // the page answers. Refused where the network's dialogs can't be shown.
  virtual rt::Value execAPI(const std::string& name, std::vector<rt::Value> arguments = {});
  // The same, but always.
  rt::Value exec(const std::string& name, std::vector<rt::Value> arguments = {});

  // An argument that hands the page's answer over.
  static rt::Value answerTo(const Loaded& callback);

  void getUrl(const std::string& url, const rt::Value& query, const Loaded& callback) override;

  // The page's events are asked for when somebody first listens. Throws where the network's bridge has none.
  void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false, int priority = 0,
                        bool weak = false) override;
  void destroy() override;

 protected:
  void assemble() override;

  // The script of a function (arguments, number) that calls `name` on `object`, with the waiting function at a place of
  // its arguments.
  virtual std::string getJSCallbackCode(const std::string& name, const std::string& object, size_t callbackAt) const;
  // The script of a function (type) that hands the page's events of that type to `jsapiEvent`.
  virtual std::string getJSListenerCode(std::string_view type) const;
  // That script where the page has a function for it: (type, listener), such as "VK.addCallback".
  std::string listenerCode(const std::string& subscribe) const;
  std::string element() const { return "document.getElementById('" + elementID + "')"; }  // where the page finds us

  std::string elementID = "client";

 private:
  rt::Value receiver(rt::Arguments arguments);     // (number, answer)
  rt::Value onPageEvent(rt::Arguments arguments);  // (type, data)

  std::map<int, rt::Ref<rt::Function>> callbacks_;
  std::set<std::string, std::less<>> heardTypes_;
  IHostPage* page_ = nullptr;
};

}  // namespace social
