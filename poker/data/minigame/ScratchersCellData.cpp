#include "poker/data/minigame/ScratchersCellData.h"

#include "poker/data/minigame/ScratchersTicketData.h"
#include "poker/events/ScratchersDataEvent.h"

namespace poker {

ScratchersTicketData* ScratchersCellData::ticket() const { return dynamic_cast<ScratchersTicketData*>(parent()); }

void ScratchersCellData::setValue(double value) {
  if (value_ == value) return;
  value_ = value;
  dispatch(rt::Event::CHANGE);
}

void ScratchersCellData::setHighlight(int32_t highlight) {
  if (highlight_ == highlight) return;
  highlight_ = highlight;
  dispatch(rt::Event::CHANGE);
}

void ScratchersCellData::scratch() {
  if (scratched_) return;
  scratched_ = true;
  delayed_.stop();
  dispatch<ScratchersDataEvent>(ScratchersDataEvent::SCRATCHERS_SCRATCH);
  dispatch(rt::Event::CHANGE);
}

void ScratchersCellData::timeoutScratch(double milliseconds) {
  missed_ = true;
  delayed_.set(milliseconds, this, &ScratchersCellData::scratch);
}

void ScratchersCellData::silentScratch(double value, bool missed) {
  scratched_ = true;
  missed_ = missed;
  value_ = value;
  dispatch(rt::Event::CHANGE);
}

void ScratchersCellData::reset() {
  delayed_.stop();
  if (value_ == 0 && !scratched_ && highlight_ == ScratchersCellHighlight::NONE) return;
  value_ = 0;
  scratched_ = missed_ = false;
  highlight_ = ScratchersCellHighlight::NONE;
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
