#pragma once

#include "core/xclient/plugins/XOnlineStateData.h"
#include "poker/data/location/UserLocationData.h"

namespace poker {

class TablePrototypeData;

// Where a buddy is, as the presence service tells it, and how the player reads that.
class BuddyLocationData : public UserLocationData {
  RT_CLASS(BuddyLocationData, UserLocationData)
 public:
  void follow(const core::XOnlineStateData* presence);  // null when he has gone
  std::string backendID() const override;               // where it isn't known, that of his room

  // "Hold'em 5/10", and the same with more on several lines. Formats are those of `BaseUtils::sprintf`.
  std::string getShortLocalization(std::string_view format = "%s %s", std::string_view blinds = "%s/%s") const;
  std::string getLocalization(std::string_view line = "%s: <b>%s</b><br>", std::string_view table = "%s (%s)",
                              std::string_view blinds = "%s / %s") const;

 private:
  enum class Form : bool { Short, Full };
  static std::string word(const std::string& name, Form form = Form::Short);
  std::string stateText(Form form) const;       // empty while he is in a room
  std::string tournamentText(Form form) const;  // where a promotion leads there
  std::string roomName() const;
  std::string roomKind(Form form) const;
  static std::string blindsText(const TablePrototypeData& tables, std::string_view format);
  std::string tableText(std::string_view format, std::string_view blinds) const;
};

}  // namespace poker
