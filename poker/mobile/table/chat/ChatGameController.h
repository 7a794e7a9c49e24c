#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/table/chat/ChatInput.h"
#include "poker/mobile/table/chat/ChatPanelContainer.h"

namespace poker {

class GameView;

// What the player writes at the table: it moves him from the chat's own field to the line at the keyboard and back, and
// sends what he has written.
class ChatGameController : public AbstractController {
  RT_CLASS(ChatGameController, AbstractController)
 public:
  enum class Table : bool { First, Later };  // of this run
  void init(ChatPanelContainer& panel, ChatInput& input, GameView& view, Table table);
  void destruct() override;

 private:
  void onKeyboardOpened();
  void onKeyboardClosed(ui::TextInputEvent& event);
  void lowerTable();
  void onDone(ui::TextInputEvent& event);
  void onTableInfo();
  void onPanelState();
  void onScroll();
  void onInput();
  void clearInputs();
  void showBan();

  ChatPanelContainer* panel_ = nullptr;  // parts of the view
  ChatInput* input_ = nullptr;
  GameView* view_ = nullptr;
  core::Bag bag_;
  core::Bag raised_;  // while the table stays up for a finger
};

}  // namespace poker
