#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "runtime/Loop.h"

// The messages of errors that were reported as uncaught since the last call. What a test doesn't take fails it.
std::vector<std::string> takeUncaught();

// Runs all that still happens without the clock moving on. Call it before you show that nothing did.
void settle();

// Where the sources lie, and what is built of them.
std::filesystem::path sourceFolder();
std::filesystem::path buildFolder();

// The content of a file in `tests/data/`.
std::string testData(const std::string& name);

// What the program holds of the heap.
size_t allocatedBytes();

// What the environment asks of a long run, such as HANDS=200.
int wanted(const char* variable, int usual);

// Where the device keeps a font such as "Liberation Mono:bold".
std::string fontFile(const std::string& description);

// Time moves by hand: `loop.advance(100)` runs what the next 100 ms hold.
class Clocked : public testing::Test {
 protected:
  Clocked() { loop.setClock(&clock); }
  ~Clocked() override {
    loop.turn();
    loop.setClock(nullptr);
  }

  rt::FakeClock clock;
  rt::Loop& loop = rt::Loop::get();
};
