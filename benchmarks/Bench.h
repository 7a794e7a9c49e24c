#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

// Figures of speed. A file of this folder holds the figures of one subject:
//
//   FIGURES(events) {
//     auto button = rt::make<Button>();
//     bench::rate("events.dispatch", "dispatches/s", 1, [&] { button->dispatch("x"); });
//   }
//
// The subject is the first word of its figures' names, so that what nobody asked for isn't even prepared. Each
// has a process of its own, and finds nothing warm.
namespace bench {

// Calls `run` for about half a second and prints how many units it does a second, each call counting `amount` of them.
void rate(std::string_view name, std::string_view unit, double amount, const std::function<void()>& run);

// Counts the instructions of one call, as the mean of several, in millions. Other machines and other programs at work
// don't change this figure. Counted by `./bench --instructions` only.
void instructions(std::string_view name, const std::function<void()>& run, int calls = 10);
// The same of the first call alone, with all that it prepares for later ones.
void firstInstructions(std::string_view name, const std::function<void()>& run);

// Prints a figure that was measured in another way.
void figure(std::string_view name, double value, std::string_view unit);

// Whether somebody asked for a figure of that name: for what is costly to prepare.
bool isWanted(std::string_view name);
// Whether instructions are being counted; times mean nothing then.
bool isCounting();

// Heap allocations since the program started.
uint64_t allocations();

// What the whole process holds, the graphics driver included, in MB: "VmRSS" now, "VmHWM" the most so far.
double memory(std::string_view figure);

struct Subject {
  Subject(const char* name, void (*run)());
};

}  // namespace bench

#define FIGURES(subject)                                                 \
  static void figuresOf_##subject();                                     \
  static const bench::Subject subject##_(#subject, figuresOf_##subject); \
  static void figuresOf_##subject()
