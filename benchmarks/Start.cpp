#include <fstream>
#include <optional>

#include "benchmarks/Bench.h"
#include "benchmarks/Client.h"
#include "benchmarks/HostAside.h"

namespace {

// The most that the process has held since the last call.
double takePeak() {
  const double peak = bench::memory("VmHWM");
  std::ofstream("/proc/self/clear_refs") << 5;
  return peak;
}

}  // namespace

FIGURES(start) {
  if (!bench::isCounting()) return;
  bench::HostAside host;
  std::optional<bench::Client> client;
  bench::firstInstructions("start.lobby", [&] {
    client.emplace(host.address);
    client->player.see("Play now");
  });
}

FIGURES(lobby) {
  bench::HostAside host;
  bench::Client client(host.address);
  client.player.see("Play now");
  client.pass(3000);
  client.player.touch(5, 160);  // the first start's hint ends
  client.pass(3000);
  const auto rest = [&] { client.pass(60000, 1000); };  // the program sleeps in between, and so should who measures it
  client.device->resetCounts();
  rest();
  bench::figure("lobby.frames", client.device->counts().presents, "a minute");
  bench::instructions("lobby.minute", rest, 1);
}

// The device keeps no texture and no buffer: what the graphics driver takes isn't counted.
FIGURES(memory) {
  if (bench::isCounting()) return;
  bench::HostAside host;
  bench::Client client(host.address);
  client.player.see("Play now");
  client.pass(3000);
  bench::figure("memory.lobby", takePeak(), "MB");
  client.player.touch(5, 160);  // the first start's hint ends
  client.player.tap("play");
  client.pass(10000);
  bench::figure("memory.table", takePeak(), "MB");
}
