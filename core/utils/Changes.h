#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace core {

// Whether an answer is older than a change. A mark goes with the question, whoever learns of a change notes it, and
// what has changed since then is known better than the answer tells.
//
//   ends_.note(friend);                            // he has ended it
//   if (!ends_.since(answer.asked, friend)) take(answer);
class Changes {
 public:
  using Mark = int64_t;
  static Mark now() { return last_; }

  void note(const std::string& id) { notes_[id] = ++last_; }
  bool since(Mark question, const std::string& id) const {
    const auto noted = notes_.find(id);
    return noted != notes_.end() && noted->second > question;
  }

 private:
  static inline Mark last_ = 0;  // of all notes, so that one mark serves whoever judges the answer

  std::map<std::string, Mark> notes_;  // the last ones, by id
};

}  // namespace core
