/*
 * Runs the battle servers in a child process and restarts it when it ends. Start creates a socket
 * pair, spawns this program again, sends the setup as one JSON line and waits for one line with
 * the list of servers. In the child, Run builds a BattleHost, returns that list, and then
 * alternates between serving and waiting until the socket closes. The parent's Watch notices when
 * the child has ended, starts another with the remembered ports, and sends all remembered console
 * settings again.
 */
#include "backend/battle/BattleProcess.h"

#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "backend/Faults.h"
#include "backend/LineReader.h"
#include "backend/ProcessStats.h"
#include "backend/battle/BattleHost.h"
#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"
#include "engine/device/Programs.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend {

namespace {

// This program and the battle process exchange lines over a socket, which is the battle process's standard input. The
// battle process reads the setup, returns the list of its servers, and takes all later lines as console commands. The
// secret is in the setup, because anybody can read a command line.

// Console action that disconnects all clients of the battle process.
constexpr const char* kDropClients = "BackendDropClients";
constexpr int kStartTimeoutMSec = 20'000;

void WriteLine(int socket, const std::string& line) {
  const std::string text = line + "\n";
  // Without MSG_NOSIGNAL, writing to a process that has ended would raise SIGPIPE, which by
  // default ends this program too.
  if (send(socket, text.data(), text.size(), MSG_NOSIGNAL) != std::ssize(text)) {
    Log::Error("[BattleProcess] The other process does not listen");
  }
}

// Starts this program a second time. Returns the process id, or 0 if that failed.
int StartThisProgram(std::vector<std::string> arguments, int input) {
  arguments.insert(arguments.begin(), program_invocation_name);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
  // The child keeps only the three standard streams. Otherwise it could hold this program's files
  // and listening ports open.
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  pid_t process = 0;
  // This link leads to the running executable, whatever the working directory is and however the
  // program was called.
  const int error = posix_spawn(&process, "/proc/self/exe", &files, nullptr, ToArgv(arguments).data(), environ);
  posix_spawn_file_actions_destroy(&files);
  // posix_spawn returns the error number itself and does not report it through errno.
  return error == 0 ? process : 0;
}

void LogProcessStats(const BattleHost& host) {
  ProcessStats stats = ProcessStats::Collect();
  for (const BattleHost::Entry& entry : host.Servers()) {
    stats.counts["connections"] += entry.server->Server().ClientCount();
    stats.counts["rooms"] += entry.battles->AllRooms().All().size();
  }
  stats.Log("battles");
}

}  // namespace

bool BattleProcess::IsRequested(int argc, char** argv) {
  return argc == 2 && std::string_view(argv[1]) == kOption;
}

int BattleProcess::Run() {
  prctl(PR_SET_NAME, "battle-servers");
  LineReader input(STDIN_FILENO);
  const std::optional<std::string> setup = input.Read(kStartTimeoutMSec);
  if (!setup) return 1;
  BattleHost host(FromJson<BattleHostSetup>(*setup));
  // The socket works in both directions, so the child also writes to its standard input. The
  // constructor has already opened the ports, so the parent can take this line as the sign that
  // the servers are ready.
  WriteLine(STDIN_FILENO, ToJson(host.Items()));
  const Object console;
  Console::AddAction(&console, kDropClients, [&host] {
    for (const BattleHost::Entry& entry : host.Servers()) entry.server->DropClients();
  });
  Console::AddAction(&console, ProcessStats::kAction, [&host] { LogProcessStats(host); });
  Faults faults;
  faults.disconnectRate.OnChanged.Add(&console, [&host](float share) {
    for (const BattleHost::Entry& entry : host.Servers()) entry.server->Server().Faults().breakOff = share;
  });
  while (input.IsOpen()) {
    host.Service();
    TaskQueue::RunPosted();
    if (!host.Wait(input.Handle())) continue;
    while (const auto line = input.Read(0)) Console::Run(*line);
  }
  TaskQueue::Shutdown();
  return 0;
}

BattleProcess::BattleProcess(const BattleHostSetup& setup, const std::vector<std::string>& arguments)
    : _setup(std::make_unique<BattleHostSetup>(setup)), _arguments(arguments) {
  // The first list also becomes the setup's earlier servers, so that each later Start asks for the
  // same ports. If it is empty, Watch never restarts the process.
  _items = _setup->earlier = Start();
  for (size_t index = 0; index < _items.size(); ++index) {
    const std::string name = RealtimeServer::SwitchName(ServerNetworkType::Battle, static_cast<int>(index) + 1);
    _switches.push_back(std::make_unique<ConsoleVariable<bool>>(name, true));
    // Passes on the variable rather than the new value, because Set needs its name and text.
    _switches.back()->OnChanged.Add(this, [this, &changed = *_switches.back()](bool) { Set(changed); });
  }
  _battleConsole = std::make_unique<BattleServerConsole>(setup.hasBots);
  _battleConsole->OnChanged.Add(this, &BattleProcess::Set);
  _battleConsole->OnCommand.Add(this, [this](const std::string& command) { RunInItsConsole(command); });
}

BattleProcess::~BattleProcess() {
  Stop();
}

// Returns an empty list on failure, possibly with the socket or the process still open. Watch and
// the destructor call Stop to clean up.
std::vector<JSON_SrvItem> BattleProcess::Start() {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return {};
  _socket = ends[0];
  _process = StartThisProgram(_arguments, ends[1]);
  // The child has its own copy of this end. If this one stayed open, reading the list would not
  // notice that the child had ended, and would wait for the whole timeout.
  close(ends[1]);
  if (_process == 0) return {};
  WriteLine(_socket, ToJson(*_setup));
  const std::optional<std::string> items = LineReader(_socket).Read(kStartTimeoutMSec);
  return items ? FromJson<std::vector<JSON_SrvItem>>(*items) : std::vector<JSON_SrvItem>();
}

void BattleProcess::Stop() {
  // Both members are reset as they are used, so Stop can be called repeatedly and after a failed
  // Start.
  if (_socket >= 0) close(std::exchange(_socket, -1));
  if (_process == 0) return;
  // Ends the process immediately, because it has nothing to save. Then waits until its ports are free.
  kill(_process, SIGKILL);
  waitpid(std::exchange(_process, 0), nullptr, 0);
}

void BattleProcess::Watch() {
  constexpr double kLookIntervalSeconds = 0.5;
  if (_items.empty() || Time::RealSinceStart() < _nextCheck) return;
  _nextCheck = Time::RealSinceStart() + kLookIntervalSeconds;
  if (_process != 0) {
    int status = 0;
    // With WNOHANG, waitpid returns 0 at once while the process is still running.
    if (waitpid(_process, &status, WNOHANG) != _process) return;
    // The process has been reaped, so its id may soon belong to another one. Setting it to 0 keeps
    // Stop from killing that.
    _process = 0;
    Log::Error("[BattleProcess] The battle servers have ended ({0}); their rooms are lost, and they start again",
               WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : Format("exit code {0}", WEXITSTATUS(status)));
    OnEnded();
  }
  // Reached after an end that was just noticed, or directly when an earlier restart failed and no
  // process exists. Closes the old socket before Start replaces it.
  Stop();
  if (!Start().empty()) {
    // The new process begins without the values that were set in the old one.
    for (const auto& [name, value] : _settings) RunInItsConsole(Format("{0} = {1}", name, value));
    return;
  }
  constexpr double kPauseSeconds = 5;
  Log::Error("[BattleProcess] The battle servers cannot start again yet");
  Stop();
  // Added to the half second from above, so the next attempt comes no earlier than 5.5 seconds
  // after this check began.
  _nextCheck += kPauseSeconds;
}

void BattleProcess::DropClients() const {
  RunInItsConsole(kDropClients);
}

void BattleProcess::Set(const ConsoleVariableBase& variable) {
  // Remembered by name, so the latest value replaces older ones, and a value set while the process
  // is down still reaches the next one.
  _settings[variable.Name()] = variable.Text();
  RunInItsConsole(Format("{0} = {1}", variable.Name(), variable.Text()));
}

void BattleProcess::RunInItsConsole(const std::string& line) const {
  WriteLine(_socket, line);
}

}  // namespace backend
