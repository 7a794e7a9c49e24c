#include "runtime/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string_view>

namespace rt {

namespace {

constexpr int DEEPEST = 64;

// "rt::Loop::turn(double)" becomes "rt::Loop/turn()".
std::string shortName(std::string name) {
  // Arguments of templates and calls hide the name's own colons.
  size_t depth = 0;
  size_t end = name.size();
  size_t colons = std::string::npos;
  for (size_t i = 0; i < name.size(); ++i) {
    char c = name[i];
    if (c == '(' && depth == 0 && i > 0 && !std::string_view(name).substr(i).starts_with("(anonymous")) {
      end = i;
      break;
    }
    if (c == '<' || c == '(') ++depth;
    if ((c == '>' || c == ')') && depth > 0) --depth;
    if (depth == 0 && c == ':' && i + 1 < name.size() && name[i + 1] == ':') colons = i++;
  }
  name.resize(end);
  if (colons != std::string::npos && colons < end) name.replace(colons, 2, "/");
  return name + "()";
}

std::string describe(const void* address) {
  Dl_info info{};
  if (!dladdr(address, &info)) return "?";
  if (info.dli_sname) {
    int status = 0;
    char* readable = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status);
    std::string name = status == 0 ? shortName(readable) : std::string(info.dli_sname) + "()";
    std::free(readable);
    return name;
  }
  const char* file = info.dli_fname ? std::strrchr(info.dli_fname, '/') : nullptr;
  char place[32];
  std::snprintf(place, sizeof place, "+0x%zx",
                static_cast<size_t>(static_cast<const char*>(address) - static_cast<const char*>(info.dli_fbase)));
  return (file ? file + 1 : "program") + std::string(place);
}

}  // namespace

std::string stackTrace(int skip) {
  void* frames[DEEPEST];
  int count = backtrace(frames, DEEPEST);
  std::string text;
  for (int i = skip + 1; i < count; ++i) text += "\tat " + describe(frames[i]) + "\n";
  return text;
}

}  // namespace rt
