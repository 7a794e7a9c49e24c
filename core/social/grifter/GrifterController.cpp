#include "core/social/grifter/GrifterController.h"

#include "core/social/Social.h"
#include "core/xclient/XClient.h"

namespace social {

void GrifterController::assemble() {
  Social().listen(SNS::SYS_XCLIENT_MAIN_CREATED, this, &GrifterController::onMainClient);
}

void GrifterController::onMainClient(core::AnyEvent& event) {
  event.data.as<core::XClient>()->listen("*grifter", this, &GrifterController::onOffer);
}

void GrifterController::onOffer(core::XEvent& event) {
  const rt::Value& inner = event.data["data"];
  response = rt::make<GrifterResponse>(inner.isEmpty() ? event.data : inner);
  dispatch<GrifterEvent>(GrifterEvent::UPDATE, response);
}

}  // namespace social
