#include "device/view/webview/WebView.h"

#include "core/utils/Platform.h"
#include "runtime/device/Application.h"

namespace device {

void WebView::assemble() {
  context = createCoreContext("WebDialog");
  for (const char* type : {WebViewEvent::COMPLETE, WebViewEvent::CANCEL, WebViewEvent::FAIL}) {
    context->listen(type, this, &WebView::relay);
  }
  call("init", url_, stopPattern_);
  if (!core::Platform::android()) return;
  rt::Application::get().listen(rt::Application::ACTIVATE, this, &WebView::onActivate);
  rt::Application::get().listen(rt::Application::DEACTIVATE, this, &WebView::onDeactivate);
}

void WebView::destroy() {
  rt::Application::get().unlisten(rt::Application::ACTIVATE, this, &WebView::onActivate);
  rt::Application::get().unlisten(rt::Application::DEACTIVATE, this, &WebView::onDeactivate);
  ANE::destroy();
}

void WebView::relay(ANEvent& event) {
  dispatch<WebViewEvent>(event.type(), rt::fromValue<std::string>(event.data["url"]));
}

}  // namespace device
