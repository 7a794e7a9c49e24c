#pragma once

#include <string>
#include <string_view>

#include "runtime/Value.h"

namespace core {

// Texts and plain data. Lengths, widths and positions count UTF-16 units.
struct BaseUtils {
  // C-like formatting with d i o u x X f F c s and %. Missing values read as nothing.
  template <class... T>
  static std::string sprintf(std::string_view format, const T&... values) {
    const rt::Value list[] = {rt::Value(values)..., rt::Value()};
    return format_(format, {list, sizeof...(T)});
  }
  static std::string format_(std::string_view format, rt::Arguments values);
  // The same as a line of the log.
  template <class... T>
  static void printf(std::string_view format, const T&... values) {
    print_(sprintf(format, values...));
  }
  static void print_(const std::string& line);

  // Replaces named and decimal character references; an "&" with a ";" anywhere after it that makes no known name is
  // dropped with all between them.
  static std::string htmlDecode(std::string_view text);

  // Without white space at the ends; inner runs of it become one space unless they are to stay.
  static std::string trim(std::string_view text, bool collapse = true);

  // Removes what is nothing, null or NaN from a list or map, in place.
  static rt::Value deleteNulls(const rt::Value& container);

  // The text in pieces of that size: a list, or with a prefix a map such as {"refdata0": ..., "refdata1": ...}. More
  // pieces than the limit are reported, not dropped. A surrogate pair is never cut.
  static rt::Value splitStringToQuery(std::string_view text, int chunkSize, int maxChunks = 0,
                                      std::string_view keyPrefix = {});

  // A deep copy of lists, maps, texts, numbers and Booleans; throws for anything else.
  static rt::Value cloneObject(const rt::Value& value);

  static std::string generateRandID(int length = 30);  // letters from a to y

  // A readable dump for the log, one line an entry. What was shown already reads "@link".
  static std::string traceObject(const rt::Value& value);
};

}  // namespace core
