#include "core/shared/SharedInstance.h"

#include "core/utils/Console.h"
#include "runtime/store/Pack.h"

namespace core {

SharedInstance::SharedInstance(std::string name, std::string localPath)
    : name_(std::move(name)), path_(std::move(localPath)), memory_(rt::map()) {
  try {
    so_ = rt::Store::open(name_, path_);
  } catch (const std::exception& error) {
    log("SharedInstance: fetch error path = " + name_ + ":" + path_);
    log("SharedInstance: reason: Error = " + std::string(error.what()));
  }
}

rt::Map& SharedInstance::data() { return so_ ? so_->data() : *memory_; }

rt::Store::Status SharedInstance::flush() {
  if (!so_) return rt::Store::Status::Written;
  rt::Store::Status status = so_->flush();
  if (status == rt::Store::Status::Pending) {
    so_->once(rt::StatusEvent::STATUS, this, &SharedInstance::onStatus);
  } else if (status == rt::Store::Status::Failed) {
    log("SharedInstance: flush error: Error = " + so_->error());
  }
  return status;
}

void SharedInstance::onStatus(rt::StatusEvent& event) {
  if (event.level == "error") log("SharedInstance: flush error: " + event.type() + " = " + event.code);
}

void SharedInstance::clear() {
  if (so_) so_->clear();
}

size_t SharedInstance::size() const { return so_ ? so_->size() : rt::packValue(memory_).value_or("").size(); }

}  // namespace core
