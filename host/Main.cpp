#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "host/Host.h"
#include "runtime/files/File.h"

// host [--port NUMBER] [--folder FOLDER]
// Serves on the port, with the game's socket on the next one, until it is stopped. Static files come from the folder;
// by default that is where the client's own lie.
int main(int argc, char** argv) {
  int port = 8080;
  std::string folder = rt::File::package().path();
  for (int i = 1; i + 1 < argc; i += 2) {
    if (std::string_view(argv[i]) == "--port") port = std::atoi(argv[i + 1]);
    if (std::string_view(argv[i]) == "--folder") folder = argv[i + 1];
  }
  try {
    host::Host host({.webPort = port, .gamePort = port + 1});
    host.web.folder = folder;
    std::printf("Serving on http://%s, the game on port %d\n", host.web.address().c_str(), host.game.port());
    std::fflush(stdout);
    rt::Loop::get().run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "host: %s\n", error.what());
    return 1;
  }
}
