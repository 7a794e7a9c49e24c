#include "benchmarks/Bench.h"
#include "core/utils/Console.h"

FIGURES(log) {
  core::Console::dumpLen = 256;
  int64_t number = 0;
  bench::rate("log.lines", "lines/s", 1, [&] {
    core::log("XConnection.send(): room_table_entered, the frame's number and size are", ++number, 1234);
  });
}
