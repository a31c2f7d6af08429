// The local back end as a program of its own, for clients on this machine that talk to the region "DEV". What a tester
// types goes to the console: "BackendGameLogic1 = false", "BackendDropClients".

#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/TaskQueue.h"
#include "game/core/GameIdentity.h"

using namespace engine;

namespace {

// Waits a moment, and runs the lines that were typed meanwhile.
void ReadConsole() {
  static std::string typed;
  static bool isOpen = true;
  pollfd input{.fd = isOpen ? STDIN_FILENO : -1, .events = POLLIN, .revents = 0};
  constexpr int kMoment = 2;  // milliseconds
  if (poll(&input, 1, kMoment) <= 0) return;
  char bytes[256];
  const ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
  isOpen = count > 0;
  if (!isOpen) return;
  typed.append(bytes, static_cast<size_t>(count));
  for (size_t end; (end = typed.find('\n')) != std::string::npos; typed.erase(0, end + 1)) {
    Console::Run(typed.substr(0, end));
  }
}

}  // namespace

int main(int argc, char** argv) {
  App::Start(GameIdentity());
  int port = 8080;
  std::string file = ":memory:";
  bool isUnderstood = argc % 2 == 1;
  for (int i = 1; i < argc && isUnderstood; i += 2) {
    const std::string_view option = argv[i], value = argv[i + 1];
    if (option == "--port") {
      const std::optional<uint16_t> number = ParseNumber<uint16_t>(value);
      isUnderstood = number.has_value();
      port = number.value_or(0);
    } else {
      isUnderstood = option == "--accounts";
      file = value;
    }
  }
  if (!isUnderstood) {
    std::fprintf(stderr, "Usage: %s [--port PORT] [--accounts FILE]\n", argv[0]);
    return 2;
  }

  backend::Backend backend(file);
  if (!backend.accounts.Problem().empty()) return 1;
  port = backend.Listen(port);
  if (port == 0) {
    Log::Error("[Backend] The port is taken");
    return 1;
  }
  Log::Info("[Backend] The web server answers at http://127.0.0.1:{0}/", port);
  while (true) {
    backend.Service();
    TaskQueue::RunPosted();
    ReadConsole();
  }
}
