#pragma once

#include <vector>

#include "poker/core/table/CoreServiceGameComponent.h"
#include "poker/data/record/GameRecordData.h"

namespace poker {

class XProxyDataEvent;

// Records each hand: the table as it stood before, and what the server said. It dispatches "change" when one has ended.
class GameRecorder : public CoreServiceGameComponent {
  RT_CLASS(GameRecorder, CoreServiceGameComponent)
 public:
  const rt::Ref<GameRecordData>& endedRecord() const { return ended_; }  // the last one, or null
  static bool isRecorded(const rt::Value& message);                      // others belong in no record

 protected:
  void initialize_() override;

 private:
  // A hand whose record can't be made before the screen has shown the former one.
  struct Package : rt::Object {
    rt::Ref<GameRecordData> data;
    std::vector<std::pair<double, rt::Value>> pending;  // by second
  };

  void onMessage(XProxyDataEvent& event);
  void start();
  void begin(Package& package);
  void finish(const Package& package, const Package* former);

  int64_t startedAt_ = 0;
  rt::Ref<Package> current_;
  rt::Ref<Package> former_;
  rt::Ref<GameRecordData> ended_;
};

}  // namespace poker
