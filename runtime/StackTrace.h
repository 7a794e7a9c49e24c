#pragma once

#include <string>

namespace rt {

// The functions that are running, innermost first, one a line: "\tat ui::Node/render()". Those that the program doesn't
// name are given by their place in it: "\tat poker+0x1a2b3c". The innermost `skip` are left out.
std::string stackTrace(int skip = 0);

}  // namespace rt
