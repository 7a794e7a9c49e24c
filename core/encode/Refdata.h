#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "runtime/Event.h"

namespace core {

class RefdataEvent : public rt::Event {
  RT_CLASS(RefdataEvent, rt::Event)
 public:
  static constexpr const char* REFER_DATA_DECODED = "refer_data_decoded";

  explicit RefdataEvent(std::string_view type = REFER_DATA_DECODED, const rt::Value& decoded = nullptr)
      : Event(type), data(decoded) {}

  const rt::Value data;  // the decoded value, or null
};

// Decodes the referral strings of invitations, posts, deep links and pushes. The first letter names the form: "I" for
// JSON in Base64, "P" for plain JSON, "E" for a key under which the game server keeps the JSON; anything else is a
// partner's code.
//
// Each `decode` ends with one `RefdataEvent`, before it returns unless the server is asked. One object decodes one
// string.
class Refdata : public rt::EventDispatcher {
  RT_CLASS(Refdata, EventDispatcher)
 public:
  void decode(std::string_view text);
  static std::string encode(std::string_view json);  // the "I" form
  // The JSON text of an "I" or "P" string; nothing for any other.
  static std::optional<std::string> decodeString(std::string_view text);

 private:
  void ask(std::string_view key);
  void finish(const std::string& json);
  void announce(const rt::Value& data);
};

}  // namespace core
