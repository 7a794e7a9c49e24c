#include <sys/stat.h>

#include <cstdio>
#include <cstdlib>
#include <random>
#include <string_view>

#include "host/Host.h"
#include "runtime/files/File.h"

// host [--port NUMBER] [--players FILE] [--folder FOLDER] [--dev]
// Serves on the port, with the game's socket on the next one, until it is stopped, and tells of each hand that somebody
// plays. Balances outlast it in the file. Static files come from the folder; by default that is where the client's own
// lie. For developers it obeys their console.
int main(int argc, char** argv) {
  host::Host::Options options{.webPort = 8080, .seed = std::random_device()(), .isAtHome = true};
  std::string folder = rt::File::package().path();
  for (int i = 1; i < argc; ++i) {
    const std::string_view name = argv[i];
    if (name == "--dev") options.isForDevelopers = true;
    if (i + 1 == argc) break;
    if (name == "--port") options.webPort = std::atoi(argv[i + 1]);
    if (name == "--players") options.file = argv[i + 1];
    if (name == "--folder") folder = argv[i + 1];
  }
  if (options.file.empty()) options.file = rt::File::storage().resolve("host/players.sqlite").path();
  options.gamePort = options.webPort + 1;
  umask(077);  // the players' file holds what they sign in with
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  try {
    host::Host host(options);
    host.web.folder = folder;
    host.world.onHand = [](const std::string& line) { std::puts(line.c_str()); };
    std::printf("Serving on http://%s, the game on port %d\n", host.web.address().c_str(), host.game.port());
    rt::Loop::get().run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "host: %s\n", error.what());
    return 1;
  }
}
