#pragma once

#include <cstdint>
#include <string>

namespace poker {

class UserData;

// Something that a user has achieved, or still may.
class IAchievement {
 public:
  virtual UserData* user() const = 0;
  virtual std::string name() const = 0;
  virtual std::string textReason() const = 0;  // what for
  virtual std::string textReasonShort() const = 0;
  virtual std::string textNotifyHeader() const = 0;
  virtual std::string textNotify() const = 0;
  virtual std::string textPostHeader() const = 0;
  virtual std::string textPost() const = 0;
  virtual std::string getUrl(int32_t size) const = 0;
  virtual std::string getIconIdent(int32_t size) const = 0;  // tells its pictures from others

 protected:
  ~IAchievement() = default;
};

// Whatever is about one.
class IAchievementProvider {
 public:
  virtual const IAchievement* achievement() const = 0;  // null while it is unknown

 protected:
  ~IAchievementProvider() = default;
};

}  // namespace poker
