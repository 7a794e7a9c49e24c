#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <utility>

#include "runtime/files/File.h"

// Empty folders for the program's files, for the length of a test. The whole run has such a home too, so that no test
// touches the player's own files; the others lie inside it.
class TestHome {
 public:
  TestHome()
      : former_(current_), folder_((former_.empty() ? std::filesystem::temp_directory_path().string() : former_) +
                                   "/poker-test-XXXXXX") {
    if (!mkdtemp(folder_.data())) throw std::runtime_error("no folder for the test");
    enter(folder_);
  }
  ~TestHome() {
    std::filesystem::remove_all(folder_);
    enter(former_);
  }
  TestHome(const TestHome&) = delete;
  TestHome& operator=(const TestHome&) = delete;

  const std::string& folder() const { return folder_; }

 private:
  static void enter(const std::string& folder) {
    current_ = folder;
    rt::File::setHome(folder);
  }
  static inline std::string current_;

  std::string former_;
  std::string folder_;
};
