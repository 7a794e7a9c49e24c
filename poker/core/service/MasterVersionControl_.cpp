#include "poker/core/service/MasterVersionControl_.h"

#include "core/application/ApplicationInitializer.h"
#include "core/loader/RevisionControl.h"
#include "core/utils/Console.h"
#include "poker/core/service/Service.h"
#include "poker/events/MasterVersionControlEvent.h"

namespace poker {

constexpr double UNLOCK_DELAY = 5000;

void MasterVersionControl_::initialize_() {
  CoreServiceComponent::initialize_();
  if (auto* files = core::ApplicationInitializer::revisionControl()) {
    bag.listen(files, core::RevisionControl::RELOAD_REVISION_CHANGED, this, &MasterVersionControl_::onReload);
  }
}

void MasterVersionControl_::destroy_() {
  recheck_.stop();
  CoreServiceComponent::destroy_();
}

void MasterVersionControl_::unlock(const std::string& key) {
  locks_.erase(key);
  reloadSoon();
}

void MasterVersionControl_::unlock() {
  locks_.clear();
  reloadSoon();
}

void MasterVersionControl_::reloadSoon() {
  if (!locks_.empty() || !isAwaited_ || recheck_.running() || destroyed()) return;
  core::log("prepare to globalReload after unlock");
  recheck_.set(UNLOCK_DELAY, this, &MasterVersionControl_::onReload);
}

void MasterVersionControl_::onReload() {
  isAwaited_ = true;
  if (!locks_.empty()) return;
  isAwaited_ = false;
  core().dispatch<MasterVersionControlEvent>(MasterVersionControlEvent::GLOBAL_RELOAD);
  bag.after(1, [service = rt::Ref<Service>(&core())] { service->destroy(ServiceDestroyReason::CHANGE_MASTERREV); });
}

}  // namespace poker
