#pragma once

#include <exception>
#include <string>

namespace rt {

// The functions that are running, innermost first, one a line: "\tat ui::Node/render()". Those that the program doesn't
// name are given by their place in it: "\tat poker+0x1a2b3c". With a return address it begins there, so that
// `__builtin_return_address(0)` leaves out whoever reports.
std::string stackTrace(const void* from = nullptr);
// The same for where an error was thrown. Only the latest errors are remembered; of others the answer is empty.
std::string stackTrace(const std::exception& error);

}  // namespace rt
