#include "core/loader/MultiLoader.h"

#include <algorithm>
#include <stdexcept>

#include "core/event/AnyEvent.h"
#include "core/loader/FontLoader.h"
#include "core/utils/Console.h"

namespace core {

MultiLoader::MultiLoader(bool ignoreFails, std::optional<int> severity)
    : ignoreFails_(ignoreFails), severity_(severity) {}

// ---- Entries

rt::Ref<MultiLoaderEntry> MultiLoader::add(const std::string& entryName, const rt::Value& source, int priority,
                                           const rt::Value& attributes) {
  auto entry = rt::make<MultiLoaderEntry>(source, priority, attributes);
  entry->name = entryName;
  entries_[entryName] = entry;
  if (severity_) entry->setSeverity(*severity_);
  if (auto* group = dynamic_cast<MultiLoader*>(entry->loader.get())) group->name = entryName;
  entry->listen(rt::Event::COMPLETE, this, &MultiLoader::onEntryComplete);
  entry->listen(LOAD_FAILED, this, &MultiLoader::onEntryFailed);
  entry->listen(rt::ProgressEvent::PROGRESS, this, &MultiLoader::onEntryProgress);
  byPriority_[priority].push_back(entry);
  return entry;
}

std::vector<rt::Ref<MultiLoaderEntry>> MultiLoader::addMany(const rt::Value& sources) {
  std::vector<rt::Ref<MultiLoaderEntry>> added;
  if (!sources.map()) return added;
  for (auto& [entryName, source, erased] : *sources.map()) added.push_back(add(entryName, source));
  return added;
}

std::vector<rt::Ref<MultiLoaderEntry>> MultiLoader::addFonts(const rt::Value& names, int priority, std::string folder) {
  if (priority == 0) throw std::invalid_argument("Fonts priority must not be null!");
  if (folder.ends_with('/')) folder.pop_back();
  std::vector<rt::Ref<MultiLoaderEntry>> added;
  for (const rt::Value& element : names.list() ? names.list()->items : std::vector{names}) {
    bool isPair = element.list() != nullptr;
    std::string font = (isPair ? element.at(0) : element).toText();
    auto loader = rt::make<FontLoader>(folder + "/" + font + "." + FontLoader::FONT_EXTENSION);
    added.push_back(add(font, loader, isPair ? element.at(1).toInt() : priority));
  }
  return added;
}

void MultiLoader::setSeverity(int value) {
  if (severity_ == value) return;
  severity_ = value;
  for (auto& [entryName, entry] : entries_) entry->setSeverity(value);
}

// ---- Loading

void MultiLoader::start() {
  if (entries_.empty()) throw std::logic_error("MultiLoader: cannot start without at least one entry");
  if (started_) throw std::logic_error("MultiLoader: cannot start, already started");
  if (byPriority_.empty()) throw std::logic_error("MultiLoader: cannot start, already loaded");
  hearDestroy();
  started_ = true;
  loaded_ = false;
  self_ = this;
  startLevel();
}

void MultiLoader::load(const rt::Value&, const rt::Value&) {
  throw std::logic_error(R"(MultiLoader: "load" is not usable with ML, please use "add" then "start" instead)");
}

void MultiLoader::startLevel() {
  Level level = byPriority_.begin()->second;
  if (CHUNK_ALL && !ignoreChunk) level.resize(1);
  for (auto& entry : level) {
    if (!started_) return;  // a listener destroyed the group
    entry->start();
  }
}

void MultiLoader::onEntryComplete(rt::Event& event) {
  entryDone(*static_cast<MultiLoaderEntry*>(event.target()), ENTRY_COMPLETE);
}

void MultiLoader::onEntryFailed(rt::Event& event) {
  entryDone(*static_cast<MultiLoaderEntry*>(event.target()), ENTRY_FAILED);
}

void MultiLoader::entryDone(MultiLoaderEntry& entry, const char* type) {
  for (const char* told : {type, LOAD_FINISHED}) {
    if (!hasEventListener(told)) continue;
    auto event = rt::make<AnyEvent>(told);
    event->data = &entry;
    dispatchEvent(*event);
  }
  auto level = byPriority_.find(entry.priority);
  if (!started_ || level == byPriority_.end()) return;  // a listener destroyed the group
  std::erase(level->second, &entry);
  if (!level->second.empty()) {
    if (CHUNK_ALL && !ignoreChunk) startLevel();
    return;
  }
  byPriority_.erase(level);
  if (!byPriority_.empty()) {
    startLevel();
    return;
  }
  onCompleteImpl(std::any_of(entries_.begin(), entries_.end(), [](auto& named) { return !named.second->success; }));
}

void MultiLoader::onCompleteImpl(bool hasFails) {
  rt::Ref<MultiLoader> alive = std::exchange(self_, nullptr);
  started_ = false;
  loaded_ = true;
  hasFails_ = hasFails;
  bool isFine = ignoreFails_ || !hasFails;
  std::string line = "MultiLoader" + (name.empty() ? "" : "[" + name + "]") + ": DONE (" +
                     (isFine ? rt::Event::COMPLETE : LOAD_FAILED) + ") sources: [";
  for (auto& [entryName, entry] : entries_) line += " " + (entry->loader->request ? entry->loader->url() : "null");
  log(line + " ]");
  if (isFine) {
    dispatch(rt::Event::COMPLETE);
  } else {
    dispatch<AnyEvent>(LOAD_FAILED);
  }
  dispatch<AnyEvent>(LOAD_FINISHED);
}

void MultiLoader::onEntryProgress() {
  dispatch<rt::ProgressEvent>(rt::ProgressEvent::PROGRESS, bytesLoaded(), bytesTotal());
}

void MultiLoader::destroy() {
  rt::Ref<MultiLoader> alive = std::exchange(self_, nullptr);
  started_ = loaded_ = hasFails_ = false;
  byPriority_.clear();
  for (auto& [entryName, entry] : std::exchange(entries_, {})) entry->destroy();
  UniLoader::destroy();
}

// ---- Accessors

double MultiLoader::bytesLoaded() const {
  double sum = 0;
  for (auto& [entryName, entry] : entries_) sum += entry->loader->bytesLoaded();
  return sum;
}

double MultiLoader::bytesTotal() const {
  double sum = 0;
  for (auto& [entryName, entry] : entries_) sum += entry->loader->bytesTotal();
  return sum;
}

rt::Ref<MultiLoaderEntry> MultiLoader::getEntry(std::string_view entryName) const {
  auto found = entries_.find(entryName);
  return found == entries_.end() ? nullptr : found->second;
}

std::string MultiLoader::toString() const { return "MultiLoader[" + (name.empty() ? "TOP" : name) + "]"; }

}  // namespace core
