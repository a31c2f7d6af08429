#include "tools/soak/SoakRun.h"

#include <csignal>
#include <limits>
#include <thread>

#include "backend/accounts/Accounts.h"
#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "tools/soak/AccountDiff.h"
#include "tools/soak/Player.h"

using namespace engine;
namespace fs = std::filesystem;

namespace soak {

namespace {

using Check = Report::Check;

// Timeouts. They are long, because the machine is overloaded.
constexpr double kMaxSilenceSeconds = 60, kMaxAbsenceSeconds = 240, kMaxCalmSeconds = 150, kMaxLeaveSeconds = 30;
constexpr int kMaxStarting = 24;  // number of clients that may start at the same time
constexpr int kBattleSeconds = 60;
constexpr float kWebFailureRate = 0.05f, kDisconnectRate = 0.004f;

// The allowed increase of a count per minute. A small one is normal, because friends, kits and chats fill up slowly.
double MaxGrowthPerMinute(const std::string& count) {
  return count == "heapKB" ? 100 : count == "objects" ? 5 : 1;
}

// The allowed increase of a client's resource count, per minute and also per battle. Its heap may grow more, because it
// keeps the last lines of its log.
double MaxGrowthOfClient(const std::string& count) {
  return count == "heapKB" ? 250 : MaxGrowthPerMinute(count);
}

double Now() {
  return Time::RealSinceStart();
}

fs::path OwnProgram() {
  return fs::read_symlink("/proc/self/exe");
}

void Print(const std::string& line) {
  std::printf("%4.0f s  %s\n", Now(), line.c_str());
  std::fflush(stdout);
}

}  // namespace

std::string SoakRun::Client::Name() const {
  return Format("client{0}", number);
}

SoakRun::SoakRun(SoakOptions options) : _options(std::move(options)), _clients(_options.clients) {
  if (!fs::create_directories(_options.folder)) throw std::runtime_error(_options.folder.string() + " exists already");
  Random::Seed(_options.seed);
  for (int i = 0; i < _options.clients; ++i) _clients[i].number = i;
}

// Whether there is not enough memory for each client to load its own models and images. If so, this process loads them
// before it starts the clients. These are copies of this process, and share its memory.
bool SoakRun::IsCrowd() const {
  return _options.clients > kMaxStarting;
}

bool SoakRun::Run() {
  Print(Format("{0} clients, {1} seconds, seed {2}, in {3}", _options.clients, _options.seconds, _options.seed,
               _options.folder.string()));
  MakeAccounts();
  StartServers();
  if (IsCrowd()) ReadForAllClients();
  Gather();
  Print("All have come; the faults begin");
  MakeFaults();
  Print("The faults are over");
  EndFaults();
  Print("All is calm");
  SendHome();

  CompareAccounts();
  CheckPay();
  JudgeLeaks();
  SearchLogs();
  _report.examined[Check::Crashes] =
      Format("{0} processes of clients, and the servers", _report.actions["games started"]);
  _report.examined[Check::Errors] = "that left a callback of a client";
  _report.examined[Check::Stuck] = "each came back to the lobby, to rest and to its end; the servers emptied";
  _report.Print();
  if (_report.IsWell()) fs::remove_all(_options.folder);
  Print(_report.IsWell() ? "PASSED" : "FAILED; the logs are in " + _options.folder.string());
  return _report.IsWell();
}

// --- the steps of a run

// Creates the clients' accounts. Every fourth client has none and registers.
void SoakRun::MakeAccounts() {
  backend::Accounts accounts(AccountsFile());
  accounts.beginning = backend::Account::kTrained;
  fs::create_directory(_options.folder / "navigation");
  for (const Client& client : _clients) {
    const std::string device = backend::RandomText();
    _secrets.Add(device);
    fs::create_directory(FolderOf(client));
    // All clients share this folder, so only the first one on a map calculates its navigation mesh.
    fs::create_directory_symlink("../navigation", FolderOf(client) / "navigation");
    std::ofstream(FolderOf(client) / "device-id") << device;
    if (client.number % 4 == 3) continue;
    // A desktop client sends its device id twice in a row, as a single string.
    backend::Account& account = accounts.CreateForDevice(device + device);
    MakeVeteran(account);
    accounts.Store(account);
  }
}

// Finds free ports for the servers. They keep these after a restart, so that clients find them again. The ports are
// below those that the system assigns to other programs.
void SoakRun::StartServers() {
  constexpr int kFirstPort = 20'000, kPortsPerRange = 16, kPortRanges = 700;
  _serversLog.open(_options.folder / "servers.log");
  for (int row = getpid() % kPortRanges, tries = 0; tries < kPortRanges; ++tries, row = (row + 1) % kPortRanges) {
    _port = kFirstPort + row * kPortsPerRange;
    if (LaunchServers()) return;
  }
  throw std::runtime_error("the servers do not start");
}

bool SoakRun::LaunchServers() {
  _servers = std::make_unique<ChildProcess>(
      OwnProgram().parent_path() / "backend_server",
      std::vector<std::string>{"--test-store", "--port", ToText(_port), "--accounts", AccountsFile()});
  ServeUntil(kMaxSilenceSeconds, [this] { return _areServing || _servers->Outcome(); });
  _servers->Say(Format("BackendBattleSeconds = {0}", kBattleSeconds));
  return _areServing;
}

void SoakRun::Gather() {
  const auto isStarting = [](const Client& client) { return client.process && !client.hasSeenLobby; };
  for (Client& client : _clients) {
    ServeUntil(kMaxAbsenceSeconds, [&] { return std::ranges::count_if(_clients, isStarting) < kMaxStarting; });
    if (!_report.IsWell()) return;
    Start(client);
  }
  ServeUntil(kMaxAbsenceSeconds, [&] { return std::ranges::none_of(_clients, isStarting); });
}

void SoakRun::MakeFaults() {
  _phase = Phase::Faults;
  _faultsBegan = Now();
  SetFaults(true);
  CauseClientFaults(false);
  const double end = _faultsBegan + _options.seconds;
  while (Now() < end) {
    ServeUntil(std::min<double>(Random::Range(5.f, 25.f) / _options.pace, end - Now()), [] { return false; });
    Strike();
  }
}

void SoakRun::SetFaults(bool areThere) {
  _servers->Say(Format("BackendWebFailureRate = {0}", areThere ? kWebFailureRate : 0));
  _servers->Say(Format("BackendDisconnectRate = {0}", areThere ? kDisconnectRate * _options.pace : 0));
}

// Kills all servers, as a power failure would, and starts them again after some seconds.
void SoakRun::KillBackEnd() {
  _servers->Kill();
  _areServing = false;
  ReadServersOutput();  // reads the last output
  _serversLeakChecks.clear();
  _serversBegan = Now();
  ++_report.actions["back ends killed"];
  ServeUntil(Random::Range(0.f, 10.f) / _options.pace, [] { return false; });
  // The battle servers only release their ports when they notice that their parent process has ended. Try again until
  // then.
  for (const double end = Now() + kMaxSilenceSeconds; !LaunchServers();) {
    if (Now() > end) throw std::runtime_error("the servers do not start again");
  }
  SetFaults(true);
}

// Kills only the battle servers. The back end restarts them.
void SoakRun::KillBattleServers() {
  pid_t process = 0;
  std::ifstream(Format("/proc/{0}/task/{0}/children", _servers->Id())) >> process;
  if (process == 0) return;
  kill(process, SIGKILL);
  _serversLeakChecks.clear();
  _serversBegan = Now();
  ++_report.actions["battle servers killed"];
}

// Causes one larger fault, such as an outage or killed servers. The last one is caused right before the phase without
// faults.
void SoakRun::Strike() {
  // The servers are only killed in the first third, because their memory is checked for leaks after that.
  if (Now() < CachesFullAt() && _serverKills++ % 2 == 0)
    return _serverKills % 4 == 1 ? KillBackEnd() : KillBattleServers();
  const auto breakFor = [this](float seconds, const std::string& name, const std::string& broken,
                               const std::string& mended) {
    _servers->Say(name + " = " + broken);
    _repairs.emplace(Now() + seconds / _options.pace, name + " = " + mended);
    ++_report.actions["outages"];
  };
  constexpr const char* kServers[] = {"GameLogic1", "GameLogic2", "GameLogic3", "Clan1",
                                      "Clan2",      "Social1",    "Social2",    "Battle1"};
  const float lot = Random::Value();
  if (lot < 0.15f) {
    // Some of these outages last so long that clients give up repeating their requests.
    breakFor(Random::Range(2.f, 16.f), "BackendWebFailureRate", "1", ToText(kWebFailureRate));
  } else if (lot < 0.6f) {
    const char* const server = kServers[Random::Range(0, std::size(kServers))];
    breakFor(Random::Range(1.f, 20.f), Format("Backend{0}", server), "false", "true");
  } else if (lot < 0.65f) {
    _servers->Say("BackendDropClients");
    ++_report.actions["outages"];
  } else {
    for (Client& client : _clients) {
      if (!client.QuitsNowAndThen() || !client.process || Random::Value() > 0.1f) continue;
      client.process->Kill();
      client.isLeaving = true;
      ++_report.actions["games killed"];
    }
  }
}

void SoakRun::CauseClientFaults(bool isAtEnd) {
  for (size_t i = 0; i < _options.clientFaults.size(); ++i) {
    const std::string& kind = _options.clientFaults[i];
    const Client& client = _clients[i % _clients.size()];
    if (client.process && (kind != "leak") == isAtEnd) client.process->Say("spoil " + kind);
  }
}

void SoakRun::EndFaults() {
  _phase = Phase::Calm;
  ServeUntil(kMaxSilenceSeconds, [this] { return _repairs.empty(); });
  SetFaults(false);
  const auto awaitRest = [this] {
    for (Client& client : _clients) {
      client.account.reset();
      if (client.process) client.process->Say("calm");
    }
    ServeUntil(kMaxCalmSeconds,
               [this] { return AreAll([](const Client& client) { return client.account.has_value(); }); });
    for (Client& client : _clients) {
      if (!client.isGivenUp && !client.account) GiveUp(client, Check::Stuck, "does not come to rest: " + client.place);
    }
  };
  awaitRest();
  CauseClientFaults(true);
  // Wait until all battles are over, because players who have left early are paid only then.
  _lastStats.clear();
  const auto areBattlesOver = [this] {
    return _lastStats.contains("battles") && _lastStats["battles"].counts["rooms"] == 0;
  };
  if (!ServeUntil(kMaxCalmSeconds, areBattlesOver)) _report.Fail(Check::Stuck, "a battle without players does not end");
  // Clients that finished early may not have received the last changes yet.
  ServeUntil(2, [] { return false; });
  awaitRest();
}

void SoakRun::SendHome() {
  _phase = Phase::Leaving;
  for (const Client& client : _clients) {
    if (client.process) client.process->Say("quit");
  }
  ServeUntil(kMaxLeaveSeconds, [this] { return AreAll([](const Client& client) { return !client.process; }); });
  for (Client& client : _clients) {
    if (client.process) GiveUp(client, Check::Stuck, "does not quit");
  }
  const auto isEmpty = [](auto& entry) {
    return entry.second.counts["connections"] + entry.second.counts["squads"] == 0;
  };
  _lastStats.clear();
  if (!ServeUntil(kMaxCalmSeconds,
                  [&] { return _lastStats.size() == 2 && std::ranges::all_of(_lastStats, isEmpty); })) {
    for (const auto& [who, stats] : _lastStats) {
      _report.Fail(Check::Stuck, Format("all have left, and the {0}' process has {1}", who, stats.ToString()));
    }
    if (_lastStats.size() < 2) _report.Fail(Check::Crashes, "a process of the servers is silent");
  }
  _servers.reset();
  _serversLog.close();
}

// --- while the clients play

bool SoakRun::ServeUntil(double seconds, const std::function<bool()>& isDone) {
  for (const double end = Now() + seconds; !isDone(); std::this_thread::sleep_for(std::chrono::milliseconds(20))) {
    if (Now() >= end) return false;
    if (IsCrowd() && App::FreeMemoryShare() < 1 / 6.0)
      throw std::runtime_error("memory is running out; take fewer clients");
    ReadServersOutput();
    for (Client& client : _clients) Watch(client);
    while (!_repairs.empty() && _repairs.begin()->first <= Now()) {
      _servers->Say(_repairs.extract(_repairs.begin()).mapped());
    }
  }
  return true;
}

void SoakRun::ReadServersOutput() {
  static const Regex payment(R"(\[BattleReport\] (\d+) has paid)"), stats(R"(\[ProcessStats\] (\w+) (.*))");
  const std::optional<int> outcome = _servers->Outcome();
  while (const auto line = _servers->Hear()) {
    _serversLog << *line << std::endl;
    _areServing |= line->find("The web server answers") != line->npos;
    for (const auto& found : payment.FindAll(*line)) ++_payments[found.groups[0]];
    for (const auto& found : stats.FindAll(*line)) {
      const backend::ProcessStats& counts = _lastStats[found.groups[0]] = backend::ProcessStats::Parse(found.groups[1]);
      if (_phase == Phase::Faults) _serversLeakChecks[found.groups[0]].Add(Now(), counts);
    }
  }
  if (!_areServing) return;
  if (outcome) throw std::runtime_error(Format("the servers have ended with {0}; see their log", *outcome));
  if (Now() < _nextStats) return;
  _nextStats = Now() + 1;
  _servers->Say(backend::ProcessStats::kAction);
}

void SoakRun::Start(Client& client) {
  const ClientOptions clientOptions{.server = Format("127.0.0.1:{0}", _port),
                                    .folder = FolderOf(client),
                                    .seed = (_options.seed % 1000 * 1000 + client.number) * 1000 + client.starts++,
                                    .pace = _options.pace,
                                    .quitsNowAndThen = client.QuitsNowAndThen()};
  // Pass the same arguments as to a new program, because the game uses them again when it restarts itself.
  const std::vector<std::string> arguments{OwnProgram(), Player::kOption, ToJson(clientOptions)};
  client.process = std::make_unique<ChildProcess>([&] { return Player::Run(arguments); },
                                                  _options.folder / (client.Name() + ".log"));
  client.isLeaving = false;
  client.lastHeard = client.lastInLobby = Now();
  client.account.reset();
  ++_report.actions["games started"];
}

void SoakRun::Watch(Client& client) {
  if (!client.process) return;
  const std::optional<int> outcome = client.process->Outcome();
  while (const auto line = client.process->Hear()) {
    const size_t space = line->find(' ');
    Hear(client, std::string_view(*line).substr(0, space), line->substr(space + 1));
  }
  if (!outcome) {
    if (Now() - client.lastHeard > kMaxSilenceSeconds) return GiveUp(client, Check::Stuck, "hangs at " + client.place);
    if (Now() - client.lastInLobby > kMaxAbsenceSeconds) GiveUp(client, Check::Stuck, "stays at " + client.place);
    return;
  }
  if (!client.isLeaving || (*outcome != 0 && *outcome != -SIGKILL)) {
    return GiveUp(client, Check::Crashes, Format("has ended with {0} at {1}", *outcome, client.place));
  }
  client.process.reset();
  if (_phase != Phase::Leaving) Start(client);
}

void SoakRun::Hear(Client& client, std::string_view word, const std::string& rest) {
  client.lastHeard = Now();
  if (word == "at") {
    client.place = rest;
    if (rest == "lobby") client.lastInLobby = Now(), client.hasSeenLobby = true;
  } else if (word == "hello") {
    client.leakCheck = {};
    client.account.reset();
    if (_phase == Phase::Calm) client.process->Say("calm");
  } else if (word == "did") {
    ++_report.actions[rest];
  } else if (word == "secret") {
    _secrets.Add(rest);
  } else if (word == "stats" && _phase == Phase::Faults) {
    client.leakCheck.Add(Now(), backend::ProcessStats::Parse(rest));
  } else if (word == "threw") {
    _report.Fail(Check::Errors, Format("{0}: {1}", client.Name(), rest.substr(0, 150)));
  } else if (word == "bye") {
    client.isLeaving = true;
  } else if (word == "account" && _phase == Phase::Calm) {
    client.account = FromJson<backend::Account>(rest);
  } else if (word == "busy" && _phase == Phase::Calm) {
    client.place = rest;
    client.account.reset();
  }
}

void SoakRun::GiveUp(Client& client, Check check, const std::string& why) {
  _report.Fail(check, Format("{0} {1}", client.Name(), why));
  client.process.reset();
  client.account.reset();
  client.isGivenUp = true;
}

bool SoakRun::AreAll(const std::function<bool(const Client&)>& holds) const {
  return std::ranges::all_of(_clients, [&](const Client& client) { return client.isGivenUp || holds(client); });
}

// --- checks at the end

// Compares the clients' accounts with those that the servers have stored.
void SoakRun::CompareAccounts() {
  backend::Accounts stored(AccountsFile());
  int compared = 0;
  for (const Client& client : _clients) {
    if (client.isGivenUp) continue;
    ++compared;
    std::string device;
    std::ifstream(FolderOf(client) / "device-id") >> device;
    const backend::Account* const account = stored.FindByDevice(device + device);
    const std::string difference = account && account->Id() == client.account.value().Id()
                                       ? FirstDifference(*client.account, *account)
                                       : "it has not the account of its device";
    if (!difference.empty()) _report.Fail(Check::Accounts, Format("{0}: {1}", client.Name(), difference));
  }
  _report.examined[Check::Accounts] =
      Format("{0} compared: level, balances, items, kits, looks, clan, friends, steps", compared);
}

// Checks that each battle was paid exactly once, although its report is repeated after every fault until it is
// acknowledged.
void SoakRun::CheckPay() {
  for (const auto& [report, times] : _payments) {
    if (times > 1) _report.Fail(Check::Pay, Format("{0} has paid {1} times", report, times));
  }
  const backend::Accounts stored(AccountsFile());
  for (const backend::Account* account : stored.InBattle()) {
    _report.Fail(Check::Pay, Format("user {0} still waits for what he has earned", account->Id()));
  }
  int shots = 0, kills = 0;
  for (const backend::Account* account : stored.All()) {
    const auto count = [&](const char* key) {
      const auto found = account->statistics.find(key);
      return found == account->statistics.end() ? 0 : found->second;
    };
    shots += count("sh");
    kills += count("k");
  }
  _report.examined[Check::Pay] = _payments.empty() ? "NOT JUDGED: no battle has paid"
                                                   : Format("{0} players' battles have paid once: {1} shots, {2} kills",
                                                            _payments.size(), shots, kills);
}

void SoakRun::JudgeLeaks() {
  const double cachesFullAt = CachesFullAt();
  std::string table;
  std::map<std::string, std::vector<std::string>> findings;  // messages by count name, for counts that grow too fast
  const auto judge = [&](const std::string& who, const LeakCheck& leakCheck, double since, auto rise, auto maxGrowth) {
    std::ofstream(_options.folder / (who + ".counts")) << leakCheck.ToString();
    auto trends = leakCheck.TrendsSince(since);
    for (auto& [count, trend] : trends) {
      trend.perMinute = std::invoke(rise, trend);
      if (trend.perMinute <= maxGrowth(count)) continue;
      findings[count].push_back(Format("{0}: {1} grows by {2:F1} a minute", who, count, trend.perMinute));
    }
    return trends;
  };
  const auto report = [&](const std::string& count) {
    for (const std::string& finding : std::exchange(findings[count], {})) _report.Fail(Check::Leaks, finding);
  };
  const auto addRow = [&](const std::string& who, const std::map<std::string, LeakCheck::Trend>& trends) {
    if (!trends.empty()) table += Format("\n{0,16}{1,-13}", "", who);
    for (const auto& [count, trend] : trends) table += Format(" {0} {1} ({2:F1})", count, trend.last, trend.perMinute);
  };

  std::map<std::string, std::vector<LeakCheck::Trend>> ofClients;
  std::map<std::string, std::vector<double>> leftByBattles;
  for (const Client& client : _clients) {
    // Do not judge clients that are restarted now and then: their memory still grows because their caches fill up.
    if (client.QuitsNowAndThen()) continue;
    const auto rise = [](const LeakCheck::Trend& trend) { return trend.steadily; };
    const auto trends = judge(client.Name(), client.leakCheck, cachesFullAt, rise, &MaxGrowthOfClient);
    for (const auto& [count, trend] : trends) ofClients[count].push_back(trend);
    for (const auto& [count, left] : client.leakCheck.GrowthInGapsSince(cachesFullAt)) {
      leftByBattles[count].insert(leftByBattles[count].end(), left.begin(), left.end());
    }
  }
  std::map<std::string, LeakCheck::Trend> middle, worst;
  for (auto& [count, trends] : ofClients) {
    std::ranges::sort(trends, {}, &LeakCheck::Trend::perMinute);
    middle[count] = trends[trends.size() / 2];
    worst[count] = trends.back();
    // A single client may grow by chance, because its player opened or fitted something before several samples. So a
    // count is only a leak if it rises in two clients, or kClearLeakFactor times as fast as allowed.
    constexpr double kClearLeakFactor = 5;
    const bool isChance =
        findings[count].size() == 1 && trends.back().perMinute < kClearLeakFactor * MaxGrowthOfClient(count);
    isChance ? findings[count].clear() : report(count);
  }
  // A battle may leave something behind because it was loaded for the first time. It is only a leak if three of four
  // battles do so.
  constexpr size_t kMinBattles = 8;
  for (auto& [count, left] : leftByBattles) {
    const auto quarter = left.begin() + left.size() / 4;
    std::ranges::nth_element(left, quarter);
    if (left.size() >= kMinBattles && *quarter > MaxGrowthOfClient(count))
      _report.Fail(Check::Leaks, Format("three battles of four leave {0} {1} or more behind", *quarter, count));
  }
  addRow("usual client", middle);
  addRow("worst client", worst);
  // The time at which the servers' caches are full. They need a third of the run for this after each start.
  const double serversWarm = std::max(_serversBegan, _faultsBegan) + _options.seconds / 3.0;
  // The servers are only checked for leaks if they were watched for this long. Shorter times say little, because rooms
  // last a minute, and the counts rise by a step with each new map.
  constexpr double kMinWatchSeconds = 150;
  const bool areServersJudged = _faultsBegan + _options.seconds - serversWarm >= kMinWatchSeconds;
  // The heap may grow by a kilobyte per client and minute, because data kept for each account, such as its last
  // replies, still fills up. Counts that depend on connected players are only checked after the players have left.
  const auto maxGrowthOfServer = [this](const std::string& count) {
    if (count == "heapKB") return std::max<double>(MaxGrowthPerMinute(count), _options.clients);
    const bool isOfPlayers = count == "connections" || count == "squads" || count == "rooms";
    return isOfPlayers ? std::numeric_limits<double>::infinity() : MaxGrowthPerMinute(count);
  };
  for (const auto& [who, leakCheck] : areServersJudged ? _serversLeakChecks : std::map<std::string, LeakCheck>()) {
    const auto trends = judge(who, leakCheck, serversWarm, &LeakCheck::Trend::Lasting, maxGrowthOfServer);
    addRow(who, trends);
    for (const auto& [count, trend] : trends) report(count);
  }
  _report.examined[Check::Leaks] =
      table.empty()
          ? "NOT JUDGED: the run is too short"
          : Format("{0} clients and the servers: at the end (and a minute)", ofClients["heapKB"].size()) + table;
}

// Searches the logs and the clients' bug reports for secrets and errors.
void SoakRun::SearchLogs() {
  uintmax_t bytes = 0;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(_options.folder)) {
    const std::string name = entry.path().lexically_relative(_options.folder);
    if (!entry.is_regular_file() || !(name.ends_with(".log") || name.find("/reports/") != name.npos)) continue;
    bytes += entry.file_size();
    if (const int line = _secrets.FirstLineIn(entry)) _report.Fail(Check::Secrets, Format("{0}:{1}", name, line));
  }
  _report.examined[Check::Secrets] =
      Format("{0} keys, tokens, device ids and signatures sought in {1} KB of logs", _secrets.Count(), bytes / 1024);
}

}  // namespace soak
