#include "poker/mobile/shell/AgeLimitController.h"

#include "device/application/Device.h"

namespace poker {

namespace {

constexpr double WAITING_TIME = 4 * 60 * 60;  // seconds

double secondsNow() { return rt::Loop::get().clock().wall() / 1000; }

}  // namespace

void AgeLimitController::checkAge(const rt::Value& limits) {
  const std::string locale = device::Device::systemLocale();
  const rt::Value& limit = limits[locale.substr(0, locale.find('_'))];
  if (limit.isNothing()) return pass_();
  minimumAge_ = rt::fromValue<uint32_t>(limit);
  const rt::Map& answer = store_->data();
  if (!answer.has("age")) return ask();
  if (rt::fromValue<uint32_t>(answer["age"]) >= minimumAge_) return pass_();
  secondsNow() - answer["lastDate"].toNumber() > WAITING_TIME ? ask() : refuse_();
}

void AgeLimitController::ask() {
  screen_->showAgeConfirm(
      [self = rt::Weak<AgeLimitController>(this)](uint32_t age) {
        if (self) self->onAnswer(age);
      },
      minimumAge_);
}

void AgeLimitController::onAnswer(uint32_t age) {
  store_->data().set("age", age);
  store_->data().set("lastDate", secondsNow());
  store_->flush();
  age >= minimumAge_ ? pass_() : refuse_();
}

}  // namespace poker
