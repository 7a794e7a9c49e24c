#include "core/social/loader/APILoaderChunked.h"

#include <algorithm>

#include "core/utils/ArrayUtils.h"
#include "core/utils/Console.h"

using core::log;

namespace social {

namespace {

bool isData(const rt::Value& data) { return data.list() || data.toBool(); }

}  // namespace

APILoaderChunked::APILoaderChunked(Request request, Process process, size_t chunkLimit, std::vector<std::string> values)
    : APILoaderChunked(std::move(request), std::move(process), chunkLimit, 0, true, std::move(values)) {}

APILoaderChunked::APILoaderChunked(Request request, Process process, size_t chunkLimit, size_t limit)
    : APILoaderChunked(std::move(request), std::move(process), chunkLimit, limit, false, {}) {}

APILoaderChunked::APILoaderChunked(Request request, Process process, size_t chunkLimit, size_t limit, bool byValues,
                                   std::vector<std::string> values)
    : request_(std::move(request)),
      process_(std::move(process)),
      chunkLimit_(chunkLimit),
      limit_(limit),
      byValues_(byValues),
      values_(std::move(values)) {
  log("APILoaderChunked created: chunkLimit = " + std::to_string(chunkLimit_) + ", limit = " + std::to_string(limit_) +
      ", values = " + core::ArrayUtils::join(values_));
}

void APILoaderChunked::loadNextChunk() {
  Chunk chunk;
  if (byValues_) {
    auto end = values_.begin() + static_cast<std::ptrdiff_t>(std::min(chunkLimit_, values_.size()));
    chunk.values.assign(values_.begin(), end);
    values_.erase(values_.begin(), end);
    log("APILoaderChunked: loading next chunk, values = " + core::ArrayUtils::join(chunk.values));
  } else {
    chunk.offset = result_.size();
    log("APILoaderChunked: loading next chunk, offset = " + std::to_string(chunk.offset));
  }
  request_(chunk);
}

bool APILoaderChunked::loadChunkData(const rt::Value& data) {
  if (!isData(data)) {
    log("APILoaderChunked: no data");
    if (!IGNORE_CHUNKED_NO_DATA) core::Console::sendType("API LOADER CHUNKED: NO DATA");
    if (result_.size() == 0) result_ = nullptr;
    return true;
  }
  std::vector<rt::Value>& items = result_.list()->items;
  std::vector<rt::Value> added = process_(data);
  items.insert(items.end(), added.begin(), added.end());
  log("APILoaderChunked: results arrived, count = " + std::to_string(added.size()) +
      ", now total count = " + std::to_string(items.size()));
  if (byValues_) return values_.empty();
  if (added.size() == chunkLimit_ && (limit_ == 0 || items.size() < limit_)) return false;
  if (limit_ > 0 && items.size() > limit_) items.resize(limit_);
  return true;
}

}  // namespace social
