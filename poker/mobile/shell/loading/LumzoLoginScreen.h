#pragma once

#include <functional>
#include <string>
#include <vector>

#include "runtime/stage/Container.h"

namespace poker {

// The ways to log in, in the messenger's edition. Where a new player hasn't the messenger, there is nothing to choose:
// the screen stays empty, and he is a guest as soon as the load screen has it.
class LumzoLoginScreen : public rt::Container {
  RT_CLASS(LumzoLoginScreen, rt::Container)
 public:
  using Choose = std::function<void(const std::string& provider)>;

  LumzoLoginScreen(int width, int height, std::vector<std::string> providers, Choose choose);

 private:
  void assemble() override;
  static bool isOnlyGuest();
  void addButtons();
  void addPoweredBy(double top);
  void chooseLumzo();
  void chooseGuest();
  void choose(const std::string& provider);

  int screenWidth_;
  int screenHeight_;
  std::vector<std::string> providers_;
  Choose choose_;
};

}  // namespace poker
