#pragma once

#include <functional>
#include <vector>

#include "ui/controls/PopupNavigator.h"

namespace poker {

enum class PopupLayer : uint8_t {
  Stack,     // over the popup before it, which comes back afterwards
  Top,       // above the stack
  TopStays,  // the same, but neither Back nor a touch beside it closes it
  System,    // above everything, stays, and outlives a table that closes; what it opens lies behind it
};

// What a popup does where one of its class is open.
enum class WhenOpen : uint8_t {
  Another,  // opens above it
  Renew,    // the open one shows the new record, unless others cover it: then it opens above them
  Keep,     // nothing; a popup with `bool shows(const Record&) const` is only kept where that is true
  Replace,  // opens when the other one has closed
};

// Which popup shows which kind of record. Each folder with popups has one function with a line for each of them, which
// start-up calls:
//
//   PopupKinds::add<ShowSelectTable, SelectTablePopup>(PopupLayer::Top, WhenOpen::Renew);
//
// The popup is made without arguments and has a method `init(const Record&)`.
class PopupKinds {
 public:
  PopupKinds() = delete;

  template <class Record, class P>
  static void add(PopupLayer layer, WhenOpen whenOpen = WhenOpen::Another) {
    add<Record>([layer, whenOpen](const Record& record) {
      for (const rt::Ref<ui::Popup>& open : opened(P::classOf(), whenOpen)) {
        auto& popup = static_cast<P&>(*open);
        if constexpr (requires { popup.shows(record); }) {
          if (!popup.shows(record)) continue;
        }
        if (whenOpen == WhenOpen::Renew) popup.init(record);
        return whenOpen == WhenOpen::Renew;
      }
      if (isBlocked()) return false;
      auto popup = rt::make<P>();
      popup->init(record);
      return openPopup(popup, layer);
    });
  }

  // For records with several popups, or with more to do than to open one. It says whether something appeared.
  template <class Record>
  static void add(std::function<bool(const Record&)> show) {
    add(typeid(Record),
        [show = std::move(show)](const void* record) { return show(*static_cast<const Record*>(record)); });
  }

  // False while a popup is open that blocks others.
  static bool openPopup(const rt::Ref<ui::Popup>& popup, PopupLayer layer);
  static bool openPopup(const rt::Ref<ui::Popup>& popup, const ui::TopPopup& how);

  // What a table leaves open when it closes: system popups, and those that are named here.
  static void closeWithTable();
  template <class... P>
  static void keepWithoutTable() {
    (kept_.push_back(&P::classOf()), ...);
  }

  using Show = std::function<bool(const void* record)>;
  static const Show* find(const std::type_info& kind);  // null where nothing shows it

 private:
  static void add(const std::type_info& kind, Show show);
  static bool isBlocked();
  static inline std::vector<const rt::Class*> kept_;
  // Those that concern a new one.
  static std::vector<rt::Ref<ui::Popup>> opened(const rt::Class& type, WhenOpen whenOpen);
};

}  // namespace poker
