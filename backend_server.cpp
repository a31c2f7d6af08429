// The game's servers as a separate program. Players on other machines can connect if they can reach the address
// `--address`, by TCP and UDP, at the web server's port and the next ten or so:
//
//   tools/run backend_server --address 192.168.1.5 --port 8080 --accounts accounts.db --company 8
//   ./play --server 192.168.1.5:8080
//
// `--company` is the number of simulated players, who join the battles of real ones. A room has places for ten. With
// --test-store, the store sells its goods without payment, and players can link their accounts to any platform identity
// without proof. With --trained, new players start at level 5, and can have friends and squads immediately. With
// --all-modes, everybody may play all modes and maps.
//
// Lines typed by a tester go to the console: "BackendGameLogic1 = false", "BackendDropClients".

#include <poll.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/signalfd.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "backend/Backend.h"
#include "backend/LineReader.h"
#include "backend/battle/BattleProcess.h"
#include "backend/simulation/SimulatedCrowd.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Usage.h"
#include "engine/device/App.h"
#include "engine/scene/FrameLoop.h"
#include "game/core/GameIdentity.h"

using namespace engine;
using backend::BattleProcess;

namespace {

struct Options {
  int port = 8080;
  int company = 0;
  bool hasTestStore = false, isForTrained = false, opensAllModes = false;
  std::string accounts = ":memory:";
  backend::Hosting hosting{.battleProcess = {BattleProcess::kOption}, .hasBots = true};

  // Applies an option without a value. Returns false if there is no such option.
  bool Take(std::string_view option) {
    for (const auto& [name, isWished] :
         {std::pair("--test-store", &hasTestStore), {"--trained", &isForTrained}, {"--all-modes", &opensAllModes}}) {
      if (option == name) return *isWished = true;
    }
    return false;
  }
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
    } else if (option == "--accounts" && !value.empty() && !value.starts_with("--")) {
      accounts = value;
    } else {
      return false;
    }
    return true;
  }
};

// Receives the signals that end a program, such as Ctrl+C. The process of the battle servers ignores these signals,
// because this process ends it.
class Ending {
 public:
  Ending() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&signals, signal);
    // With nohup, the program ignores SIGHUP and goes on after the terminal has closed. If the signal were blocked, the
    // handle would receive it nevertheless.
    struct sigaction onHangUp {};
    sigaction(SIGHUP, nullptr, &onHangUp);
    if (onHangUp.sa_handler == SIG_IGN) sigdelset(&signals, SIGHUP);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    _handle = signalfd(-1, &signals, SFD_CLOEXEC);
  }
  int Handle() const { return _handle; }
  bool IsRequested() const {
    pollfd state{_handle, POLLIN, 0};
    return poll(&state, 1, 0) > 0;
  }

 private:
  int _handle;
};

// Raises the limit of open files, which the process of the battle servers inherits. Each connection needs one, and the
// servers accept more connections than the usual 1024.
void AllowManyConnections() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

}  // namespace

int main(int argc, char** argv) {
  ReportCrashes();
  if (BattleProcess::IsRequested(argc, argv)) return BattleProcess::Run();
  Options options;
  for (int i = 1; i < argc; ++i) {
    if (options.Take(argv[i]) || (i + 1 < argc && options.Take(argv[i], argv[i + 1]) && ++i)) continue;
    return ShowUsage(argc, argv,
                     Format("Usage: {0} [--address IPV4] [--port PORT] [--battle-servers COUNT] [--accounts FILE]\n"
                            "       [--company COUNT] [--test-store] [--trained] [--all-modes]\n",
                            argv[0]));
  }

  if (options.hosting.address == "0.0.0.0") {
    std::fprintf(
        stderr,
        "0.0.0.0 is no address that other players can connect to. Name the one of this machine that they reach,\n"
        "such as 192.168.1.5; \"hostname -I\" lists them.\n");
    return 2;
  }

  AllowManyConnections();
  const Ending ending;  // created before any thread starts, so that all threads block these signals, too
  // In the background of a shell, reading what is typed there would stop the whole program. Now the read fails instead,
  // and the console is closed.
  std::signal(SIGTTIN, SIG_IGN);
  App::Start(GameIdentity());
  backend::Backend backend(options.accounts);
  if (!backend.accounts.Problem().empty()) return 1;
  if (backend.accounts.WasSetAside()) {
    Log::Error("[Backend] Put a backup of {0} back. If the servers start without it, all players begin anew",
               options.accounts);
    return 1;
  }
  if (options.accounts == ":memory:") {
    Log::Warning("[Backend] All accounts are lost when the servers end, because no --accounts FILE is given");
  } else {
    Log::Info("[Backend] Accounts in {0}: {1}", std::filesystem::absolute(options.accounts).string(),
              backend.accounts.All().size());
  }
  backend.hasTestStore = options.hasTestStore;
  backend.opensAllModes = options.opensAllModes;
  options.hosting.checksLevels = !options.opensAllModes;
  if (options.isForTrained) backend.accounts.beginning = backend::Account::kTrained;
  const int port = backend.Listen(options.port, options.hosting);
  if (port == 0) {
    Log::Error("[Backend] {0} is not an IPv4 address of this machine, or one of the ports from {1} on is taken",
               options.hosting.address, options.port);
    return 1;
  }
  const std::string web = Format("http://{0}:{1}/", options.hosting.address, port);
  const backend::SimulatedCrowd crowd(backend, web, options.company);
  Log::Info("[Backend] The web server answers at {0}", web);
  for (backend::LineReader console(STDIN_FILENO); !ending.IsRequested();) {
    backend.Service();
    constexpr int kIdleMSec = 1000, kFrameMSec = 2;
    if (crowd.IsOffline()) {
      TaskQueue::RunPosted();
    } else {
      FrameLoop::Step(kFrameMSec / 1000.f);  // simulated players are updated in each frame
    }
    if (const auto line = console.Read(0)) {
      Console::Run(*line);
    } else {
      backend.Wait({console.Handle(), ending.Handle()}, crowd.IsOffline() ? kIdleMSec : kFrameMSec);
    }
  }
  Log::Info("[Backend] The servers end");
  return 0;
}
