#pragma once

#include <gtest/gtest.h>

#include "runtime/Loop.h"

// The address sanitiser alone can tell.
#ifdef __SANITIZE_ADDRESS__

extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));

// Counts what this thread allocates from the begin of a frame to its end; timers and sockets have their own turns.
struct FrameAllocations : rt::Object {
  FrameAllocations() {
    static const int hooked = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { count += isFrame; }, [](const volatile void*) {});
    EXPECT_GT(hooked, 0);
    rt::Loop::get().frames().listen(rt::Loop::ENTER_FRAME, this, &FrameAllocations::begin, 1000);
    rt::Loop::get().frames().listen(rt::Loop::EXIT_FRAME, this, &FrameAllocations::end, 1000);
  }
  ~FrameAllocations() override {
    rt::Loop::get().frames().unlisten(rt::Loop::ENTER_FRAME, this, &FrameAllocations::begin);
    rt::Loop::get().frames().unlisten(rt::Loop::EXIT_FRAME, this, &FrameAllocations::end);
  }
  void begin() { isFrame = true; }
  void end() { isFrame = false; }

  static inline thread_local int count = 0;
  static inline thread_local bool isFrame = false;
};

#endif
