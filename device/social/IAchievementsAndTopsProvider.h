#pragma once

#include <string>

namespace device {

// A platform's achievements and leaderboards.
class IAchievementsAndTopsProvider {
 public:
  virtual void showLeaderboards() = 0;
  virtual void showAchievements() = 0;
  virtual void sendAchievement(const std::string& id) = 0;
  virtual void sendTopScores(const std::string& board, double score) = 0;

 protected:
  ~IAchievementsAndTopsProvider() = default;
};

}  // namespace device
