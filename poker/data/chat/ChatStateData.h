#pragma once

#include <optional>

#include "core/l10n/PDate.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

// What a user may do in chats. It dispatches "change".
class ChatStateData : public UserAssetData {
  RT_CLASS(ChatStateData, UserAssetData)
 public:
  bool banned() const;  // or he has switched chats off
  void setBanned(bool banned);
  const std::optional<core::PDate>& debanDate() const { return debanDate_; }  // when the ban ends
  void setDebanDate(int64_t epoch);

  bool moderator() const { return (moderatorLevel_ & 1) != 0; }
  bool admin() const { return (moderatorLevel_ & 2) != 0; }

 protected:
  void deserialize(const In& in) override;

 private:
  int32_t moderatorLevel_ = 0;
  std::optional<core::PDate> debanDate_;
  bool banned_ = false;
};

}  // namespace poker
