#include "poker/core/service/LoadedData.h"

namespace poker {

void LoadedData::applyLoadedData() {
  const auto loader = std::exchange(loader_, nullptr);  // which may hold this record by whoever waits for it
  if (!loader) return;
  social::ServerReply reply(*loader);
  error = reply.error;
  setData(reply.data);
}

void LoadedData::markComplete() {
  if (!std::exchange(isMarked_, true)) dispatch(rt::Event::COMPLETE);
}

}  // namespace poker
