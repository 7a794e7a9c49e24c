#include "poker/core/service/LoadedData.h"

namespace poker {

void LoadedData::applyLoadedData() {
  if (!loader_) return;
  social::ServerReply reply(*loader_);
  error = reply.error;
  setData(reply.data);
}

void LoadedData::markComplete() {
  if (!std::exchange(isMarked_, true)) dispatch(rt::Event::COMPLETE);
}

}  // namespace poker
