#include "core/utils/AdditionalLog.h"

#include "runtime/Utf.h"

namespace core {

namespace {

constexpr size_t MAX_LENGTH = 1000;
constexpr size_t MAX_STRING_LENGTH = 10000;
constexpr const char* TITLE = "\n\n>>>>> ADDITIONAL LOG:";
constexpr const char* END = "\n<<<<<<<<<<<<<<<<<<<<<<<<<\n\n";
constexpr const char* BROKEN_MESSAGE = "\nError: the chain was broken!";
constexpr const char* OVERFULL_MESSAGE = "\nWarning: the log is too large, so this is cut version of the last changes!";
constexpr const char* STEP_SEPARATOR = "\n-- ";
constexpr const char* AFTER_ROW_NUM = " --> ";

}  // namespace

void AdditionalLog::into(std::string_view marker) {
  if (isBroken_ || marker.empty()) {
    isBroken_ = true;
    return;
  }
  if (markers_.size() >= MAX_LENGTH) {
    isOverfull_ = true;
    markers_.pop_front();
  }
  markers_.emplace_back(marker);
}

void AdditionalLog::out(std::string_view marker) {
  if (isBroken_ || marker.empty() || markers_.empty() || markers_.back() != marker) {
    isBroken_ = true;
    return;
  }
  markers_.pop_back();
}

std::string AdditionalLog::getLog() {
  std::string text;
  size_t length = 0;
  for (size_t i = markers_.size(); i > 0; --i) {
    const std::string& marker = markers_[i - 1];
    if (length + rt::utf16Length(marker) > MAX_STRING_LENGTH) {
      isOverfull_ = true;
      break;
    }
    std::string step = STEP_SEPARATOR + std::to_string(i) + AFTER_ROW_NUM + marker;
    length += rt::utf16Length(step);
    text.insert(0, step);
  }
  if (isOverfull_) text.insert(0, OVERFULL_MESSAGE);
  if (isBroken_) text.insert(0, BROKEN_MESSAGE);
  return text.empty() ? text : TITLE + text + END;
}

void AdditionalLog::reset() { *this = {}; }

}  // namespace core
