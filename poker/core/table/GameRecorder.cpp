#include "poker/core/table/GameRecorder.h"

#include <climits>
#include <set>

#include "poker/core/table/Bufferizer.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/record/GameRecordCollectionData.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

bool GameRecorder::isRecorded(const rt::Value& message) {
  static const std::set<std::string, std::less<>> names{"game_started",           "game_end",
                                                        "game_cash_set",          "game_move_finished",
                                                        "game_player_paused",     "game_player_resumed",
                                                        "game_respects_present",  "game_round_finished",
                                                        "game_round_started",     "game_start_move",
                                                        "game_show_player_cards", "table_user_left",
                                                        "effects_added",          "effects_removed",
                                                        "effects_update",         "client_effects_update"};
  std::string name = message["name"].toText();
  return names.contains(name) || (name == "chat_message" && message.map()->has("game"));
}

void GameRecorder::initialize_() {
  CoreServiceGameComponent::initialize_();
  // Listens before others turn the message into commands.
  if (universe()->config()->gameRecordSupported()) {
    xlisten(core::XEvent::DATA, this, &GameRecorder::onMessage, INT_MAX);
  }
}

void GameRecorder::onMessage(XProxyDataEvent& event) {
  const rt::Value message = event.data;
  if (!message.map()) return;
  bool isEnd = message["name"].toText() == TCPCommand::GAME_END_IN;
  if (message["name"].toText() == TCPCommand::GAME_STARTED_IN) start();
  if (!current_ || !isRecorded(message)) return;
  auto second = static_cast<double>((rt::Loop::get().now() - startedAt_) / 1000);
  if (current_->data) {
    current_->data->commandRecord(second, message);
  } else {
    current_->pending.emplace_back(second, message);
  }
  if (!isEnd) return;
  // Runs after the command that the table creates for this message.
  bag.after(1, [this, package = current_, former = former_] {
    if (!semiDestroyed()) bufferizer().callback([this, package, former] { finish(*package, former.get()); }, "recEnd");
  });
}

void GameRecorder::start() {
  startedAt_ = rt::Loop::get().now();
  former_ = std::exchange(current_, rt::make<Package>());
  bufferizer().callback([this, package = current_] { begin(*package); }, "recPack");
}

void GameRecorder::begin(Package& package) {
  package.data = rt::make<GameRecordData>();
  package.data->startRecord(*table());
  for (const auto& [second, message] : std::exchange(package.pending, {})) package.data->commandRecord(second, message);
}

void GameRecorder::finish(const Package& package, const Package* former) {
  if (!package.data) return;
  if (former && former->data) {
    former->data->setNextRecord(package.data.get());
    package.data->setPrevRecord(former->data.get());
  }
  universe()->gameRecords()->addChild(package.data);
  ended_ = package.data;
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
