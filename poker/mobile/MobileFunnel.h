#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/stat/StatEvent.h"

namespace poker {

// The steps of a new player from the first start to the first hands, for statistics, and the time that each part of the
// start takes. Of most steps only the first one counts in a start. Nothing is sent of players who were there before.
struct MobileFunnel {
  MobileFunnel() = delete;

  static void init(int launchCount);
  static void destroy();
  static bool on() { return on_; }

  // ---- The start

  static void loadingProcessStart(std::string_view name);
  static void loadingProcessEnd(std::string_view name);
  enum class Choice : uint8_t { Auto, Manual };
  static void authSelected(std::string_view provider, Choice who);
  static void authSuccess(std::string_view provider);
  static void serverAuthSuccess();
  static void pushTokenInit(bool success);
  static void fbLinkInit(std::string_view link);
  static void runLobby();
  static void hidePreloader();

  // ---- The lobby

  static void firstClick(std::string_view target);
  static constexpr const char* INVITATION = "invintation";  // a way that begins in no lobby
  static void enterTable(std::string_view way);

  // ---- The table

  static void seatTable(std::string_view pokerType, std::string_view roomType, std::string_view tableType,
                        double minBuyin);
  static void startTableGame();
  static void bet(double amount);
  static void showDown();
  static void askChipsSuccess();

  // ---- How smoothly the lobby and the table have run: six frame rates, the worst first, or none.

  class IFrameRates {
   public:
    virtual const std::vector<int32_t>& lobbyResult() = 0;
    virtual const std::vector<int32_t>& tableResult() = 0;

   protected:
    ~IFrameRates() = default;
  };
  static inline IFrameRates* frameRates = nullptr;  // whoever counts them

 private:
  static void send(const std::string& step, const rt::Ref<rt::Map>& fields = rt::map());
  static bool isFirst(std::string_view step);
  static void sendOnce(const std::string& step, const rt::Ref<rt::Map>& fields = rt::map());
  static void addRates(rt::Map& fields, const std::vector<int32_t>& rates);

  static inline bool on_ = false;
};

// One step. Some builds send only a few of its fields.
class MobileFunnelEvent : public core::StatEvent {
  RT_CLASS(MobileFunnelEvent, core::StatEvent)
 public:
  static std::string PROPS;  // their keys, separated by ","; the server may name others

  explicit MobileFunnelEvent(std::string eventType = {}) : StatEvent(std::move(eventType)), props_(PROPS) {}
  rt::Ref<rt::Map> export_() const override;

 private:
  const std::string props_;
};

}  // namespace poker
