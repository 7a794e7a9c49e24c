#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <exception>
#include <functional>
#include <vector>

// Runs the work in several processes at the same time. Returns false if it failed in any of them.
inline bool doAtOnce(int processes, const std::function<void()>& work) {
  int start[2];
  if (pipe(start) != 0) return false;
  std::vector<pid_t> children;
  for (int i = 0; i < processes; ++i) {
    children.push_back(fork());
    if (children.back() != 0) continue;
    close(start[1]);
    char byte;
    [[maybe_unused]] auto ended = read(start[0], &byte, 1);  // until the pipe is closed
    try {
      work();
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s\n", error.what());
      _exit(1);
    }
    _exit(0);
  }
  close(start[0]);
  close(start[1]);
  bool isDone = true;
  for (pid_t child : children) {
    int status = 0;
    isDone &= waitpid(child, &status, 0) == child && status == 0;
  }
  return isDone;
}
