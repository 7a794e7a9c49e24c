#include "runtime/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string_view>

namespace rt {

namespace {

constexpr int DEEPEST = 64;

// "void rt::Loop::turn<int>(double)" becomes "rt::Loop/turn()", "int main()" "main()".
std::string shortName(std::string_view name) {
  size_t begin = 0;
  size_t colons = std::string::npos;
  size_t end = name.size();
  std::string plain;  // without the arguments of templates, which hide spaces and colons of their own
  int depth = 0;
  for (size_t i = 0; i < end; ++i) {
    char c = name[i];
    if (c == '<') ++depth;
    if (depth == 0) {
      if (c == '(' && i > 0 && !name.substr(i).starts_with("(anonymous")) break;
      if (c == ' ' && !name.substr(i).starts_with(" namespace)")) begin = plain.size() + 1;
      if (c == ':' && !plain.empty() && plain.back() == ':') colons = plain.size() - 1;
      plain += c;
    }
    if (c == '>') --depth;
  }
  if (colons != std::string::npos && plain.find("::", begin) < colons) plain.replace(colons, 2, "/");
  return plain.substr(begin) + "()";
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

std::string stackTrace(const void* from) {
  void* frames[DEEPEST];
  int count = backtrace(frames, DEEPEST);
  int first = static_cast<int>(std::find(frames, frames + count, from) - frames);
  std::string text;
  for (int i = first < count ? first : 1; i < count; ++i) text += "\tat " + describe(frames[i]) + "\n";
  return text;
}

}  // namespace rt
