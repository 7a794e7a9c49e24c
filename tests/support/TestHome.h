#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "runtime/files/File.h"

// Empty folders for the program's files, for the length of a test.
class TestHome {
 public:
  TestHome() : folder_((std::filesystem::temp_directory_path() / "poker-test-XXXXXX").string()) {
    if (!mkdtemp(folder_.data())) throw std::runtime_error("no folder for the test");
    rt::File::setHome(folder_);
  }
  ~TestHome() { std::filesystem::remove_all(folder_); }
  TestHome(const TestHome&) = delete;
  TestHome& operator=(const TestHome&) = delete;

  const std::string& folder() const { return folder_; }

 private:
  std::string folder_;
};
