#include "poker/core/service/LoadedData.h"

namespace poker {

void LoadedData::applyLoadedData() {
  const auto loader = std::exchange(loader_, nullptr);  // which may hold this record by whoever waits for it
  if (!loader) return;
  social::ServerReply reply(*loader);
  error = reply.error;
  if (reply) {  // a "code" alone refuses, too
    for (const char* key : {"error", "code"}) {
      if (!reply.data[key].isEmpty()) error = reply.data[key].toText();
    }
  }
  setData(reply.data);
}

void LoadedData::markComplete() {
  if (!std::exchange(isMarked_, true)) dispatch(rt::Event::COMPLETE);
}

}  // namespace poker
