#pragma once

#include <string>

#include "runtime/Object.h"

namespace poker {

class EnterTableParams;
class SelectTableSettingsController;

// How the client begins anew: by default at the choice of logins.
struct Logout {
  bool forgetProvider = true;
  bool logoutProvider = true;
  std::string newProvider = {};  // signs in with that one
};

// What screens may ask of the running client.
class IMobilePoker {
 public:
  virtual void logout(const Logout& how = {}) = 0;                          // ends everything
  virtual bool canChangeLogin() const = 0;                                  // there is another one to choose
  virtual void closeGame() = 0;                                             // the open table, with the popups over it
  virtual void enterGameAuto(const rt::Ref<EnterTableParams>& params) = 0;  // to a table like it
  virtual void openTournamentPopup() = 0;                                   // once the line to the game server stands
  virtual bool ready() const = 0;                                           // the player has seen the lobby
  virtual SelectTableSettingsController* selectTableSettings() const = 0;
  virtual void setEnterChips(double chips) = 0;  // that he has brought to the open table
  virtual bool lastHandWon() const = 0;          // at the table that he has left last
  virtual void copyInfo() = 0;                   // what the support wants to know, to the clipboard

 protected:
  ~IMobilePoker() = default;
};

}  // namespace poker
