// The local back end as a program of its own. Players on other machines meet on it when it listens at an address that
// they can reach, from the web server's port to some ten above it, by TCP and UDP:
//
//   tools/run backend_server --address 192.168.1.5 --port 8080 --accounts accounts.db --company 8
//   ./play --server 192.168.1.5:8080
//
// The company is that many simulated players, who follow whoever searches; a room holds ten. With --test-store, players
// find a store in which nothing is paid, and link their accounts to whatever their devices say of them. With --trained,
// new ones begin at level 5, which opens friends and squads.
//
// What a tester types goes to the console: "BackendGameLogic1 = false", "BackendDropClients".

#include <unistd.h>

#include <cstdio>

#include "backend/Backend.h"
#include "backend/LineReader.h"
#include "backend/battle/BattleProcess.h"
#include "backend/simulation/SimulatedCrowd.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/device/App.h"
#include "engine/scene/FrameLoop.h"
#include "game/core/GameIdentity.h"

using namespace engine;
using backend::BattleProcess;

namespace {

struct Options {
  int port = 8080;
  int company = 0;
  bool hasTestStore = false, isForTrained = false;
  std::string accounts = ":memory:";
  backend::Hosting hosting{.battleProcess = {BattleProcess::kOption}, .hasBots = true};

  bool Take(std::string_view option, std::string_view value) {
    const std::optional<uint16_t> number = ParseNumber<uint16_t>(value);
    if (option == "--port" && number) {
      port = *number;
    } else if (option == "--battle-servers" && number > 0) {
      hosting.battleServers = *number;
    } else if (option == "--company" && number) {
      company = *number;
    } else if (option == "--address") {
      hosting.address = value;
    } else if (option == "--accounts") {
      accounts = value;
    } else {
      return false;
    }
    return true;
  }
};

}  // namespace

int main(int argc, char** argv) {
  ReportCrashes();
  if (BattleProcess::IsAskedFor(argc, argv)) return BattleProcess::Run();
  Options options;
  for (int i = 1; i < argc; i += 2) {
    const std::string_view option = argv[i];
    if (option == "--test-store" || option == "--trained") {
      (option == "--trained" ? options.isForTrained : options.hasTestStore) = true;
      --i;  // it has no value
      continue;
    }
    if (i + 1 < argc && options.Take(argv[i], argv[i + 1])) continue;
    std::fprintf(
        stderr,
        "Usage: %s [--address IPV4] [--port PORT] [--battle-servers COUNT] [--accounts FILE] [--company COUNT] "
        "[--test-store] [--trained]\n",
        argv[0]);
    return 2;
  }

  App::Start(GameIdentity());
  backend::Backend backend(options.accounts);
  if (!backend.accounts.Problem().empty()) return 1;
  backend.hasTestStore = options.hasTestStore;
  if (options.isForTrained) backend.accounts.beginning = backend::Account::kTrained;
  const int port = backend.Listen(options.port, options.hosting);
  if (port == 0) {
    Log::Error("[Backend] A port is taken, or the address is not this machine's");
    return 1;
  }
  const std::string web = Format("http://{0}:{1}/", options.hosting.address, port);
  const backend::SimulatedCrowd crowd(backend, web, options.company);
  Log::Info("[Backend] The web server answers at {0}", web);
  for (backend::LineReader console(STDIN_FILENO);;) {
    backend.Service();
    constexpr int kMoment = 2;          // milliseconds
    FrameLoop::Step(kMoment / 1000.f);  // the crowd lives in frames
    if (const auto line = console.Read(kMoment)) Console::Run(*line);
  }
}
