#include <sys/prctl.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <fstream>
#include <optional>
#include <stdexcept>

#include "benchmarks/Bench.h"
#include "benchmarks/Client.h"
#include "host/Host.h"

namespace {

// In a process of its own, so that neither its work nor its memory counts as the client's.
class HostAside {
 public:
  HostAside() {
    std::array<int, 2> pipe{};
    if (::pipe(pipe.data()) != 0 || (process_ = fork()) < 0) throw std::runtime_error("No process for the host");
    if (process_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      host::Host host;
      host.web.folder = rt::File::package().path();
      const std::string served = host.web.address();
      if (write(pipe[1], served.data(), served.size()) < 0) _exit(1);
      close(pipe[1]);
      rt::Loop::get().run();
    }
    close(pipe[1]);
    std::array<char, 100> text{};
    address.assign(text.data(), static_cast<size_t>(std::max<ssize_t>(0, read(pipe[0], text.data(), text.size()))));
    close(pipe[0]);
  }
  ~HostAside() {
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
  }
  HostAside(const HostAside&) = delete;
  HostAside& operator=(const HostAside&) = delete;

  std::string address;

 private:
  pid_t process_ = 0;
};

// The most that the process has held since the last call, in MB.
double takePeak() {
  std::ifstream status("/proc/self/status");
  std::string word;
  while (status >> word && word != "VmHWM:") {
  }
  double kilobytes = 0;
  status >> kilobytes;
  std::ofstream("/proc/self/clear_refs") << 5;
  return kilobytes / 1024;
}

}  // namespace

FIGURES(start) {
  if (!bench::isCounting()) return;
  HostAside host;
  std::optional<bench::Client> client;
  bench::firstInstructions("start.lobby", [&] {
    client.emplace(host.address);
    client->player.see("Play now");
  });
}

FIGURES(lobby) {
  HostAside host;
  bench::Client client(host.address);
  client.player.see("Play now");
  client.pass(3000);
  client.player.touch(5, 160);  // the first start's hint ends
  client.pass(3000);
  const auto rest = [&] { client.pass(60000); };
  client.device->resetCounts();
  rest();
  bench::figure("lobby.frames", client.device->counts().presents, "a minute");
  bench::instructions("lobby.minute", rest, 1);
}

// The device keeps no texture and no buffer: what the graphics driver takes isn't counted.
FIGURES(memory) {
  if (bench::isCounting()) return;
  HostAside host;
  bench::Client client(host.address);
  client.player.see("Play now");
  client.pass(3000);
  bench::figure("memory.lobby", takePeak(), "MB");
  client.player.touch(5, 160);  // the first start's hint ends
  client.player.tap("play");
  client.pass(10000);
  bench::figure("memory.table", takePeak(), "MB");
}
