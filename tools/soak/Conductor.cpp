/*
 * Runs many game clients against real servers, breaks things for a set time, and then judges
 * accounts, payments, memory and logs. The steps of Run wait in ServeUntil, which meanwhile reads
 * what servers and clients say, sends repairs that are due, and starts ended clients again. What
 * it hears gathers in the clients' records, _payments, _lastCensus and _serversGrowth, and _phase
 * decides which of it counts. Accounts are compared only after SendHome has ended the servers,
 * because they are read from the store on disk. Clients start as copies of this process, so no
 * other thread may run here at that moment.
 */
#include "tools/soak/Conductor.h"

#include <csignal>
#include <limits>
#include <thread>

#include "backend/accounts/Accounts.h"
#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "tools/soak/Belongings.h"
#include "tools/soak/Player.h"

using namespace engine;
namespace fs = std::filesystem;

namespace soak {

namespace {

using Check = Report::Check;

// Generous: the machine is a crowded one.
constexpr double kMaxSilenceSeconds = 60, kMaxAbsenceSeconds = 240, kMaxCalmSeconds = 150, kMaxLeaveSeconds = 30;
// It also decides what a crowd is: 24 clients each load their own data, 25 share what this process
// has read before.
constexpr int kMaxStarting = 24;  // clients at a time, at first
constexpr int kBattleSeconds = 60;
constexpr float kWebFailures = 0.05f, kBreakOff = 0.004f;

// What may be gained in a minute. Friends, kits and chats fill up slowly; all else comes and goes.
double Allowance(const std::string& count) {
  return count == "heapKB" ? 100 : count == "objects" ? 5 : 1;
}

// Also by a battle. A client keeps the last lines of its log, too.
double AllowanceOfClient(const std::string& count) {
  return count == "heapKB" ? 250 : Allowance(count);
}

double Now() {
  return Time::RealSinceStart();
}

// The servers' program is looked for in the same folder as this one.
fs::path OwnProgram() {
  return fs::read_symlink("/proc/self/exe");
}

// Flushes at once, because text left in the buffer would be copied into each client that is forked
// afterwards, and could be printed twice.
void Tell(const std::string& line) {
  std::printf("%4.0f s  %s\n", Now(), line.c_str());
  std::fflush(stdout);
}

}  // namespace

// Also the stem of the client's files: client7 writes client7.log, and its samples go to
// client7.growth.
std::string Conductor::Client::Name() const {
  return Format("client{0}", number);
}

// Insists on a new folder, because Run deletes the whole folder after a run that passed.
Conductor::Conductor(Plan plan) : _plan(std::move(plan)), _clients(_plan.clients) {
  if (!fs::create_directories(_plan.folder)) throw std::runtime_error(_plan.folder.string() + " exists already");
  Random::Seed(_plan.seed);
  for (int i = 0; i < _plan.clients; ++i) _clients[i].number = i;
}

// A few have room enough, and start as a player's game does.
bool Conductor::IsCrowd() const {
  return _plan.clients > kMaxStarting;
}

bool Conductor::Run() {
  Tell(Format("{0} clients, {1} seconds, seed {2}, in {3}", _plan.clients, _plan.seconds, _plan.seed,
              _plan.folder.string()));
  MakeAccounts();
  StartServers();
  // Must come before Gather: only clients forked after the reading share its memory, and its last
  // step ends the threads of the task queue.
  if (IsCrowd()) ReadForAllClients();
  Gather();
  Tell("All have come; the faults begin");
  MakeFaults();
  Tell("The faults are over");
  CalmDown();
  Tell("All is calm");
  SendHome();

  CompareAccounts();
  CheckPay();
  JudgeGrowth();
  SearchLogs();
  _report.examined[Check::Crashes] =
      Format("{0} processes of clients, and the servers", _report.deeds["games started"]);
  _report.examined[Check::Errors] = "that left a callback of a client";
  _report.examined[Check::Stuck] = "each came back to the lobby, to rest and to its end; the servers emptied";
  _report.Print();
  if (_report.IsWell()) fs::remove_all(_plan.folder);
  Tell(_report.IsWell() ? "PASSED" : "FAILED; the logs are in " + _plan.folder.string());
  return _report.IsWell();
}

// --- the steps of a run

// Every fourth client is a newcomer, and registers.
void Conductor::MakeAccounts() {
  // This store is closed when the function returns, before StartServers gives the same path to the
  // servers.
  backend::Accounts accounts(AccountsFile());
  accounts.beginning = backend::Account::kTrained;
  fs::create_directory(_plan.folder / "navigation");
  for (const Client& client : _clients) {
    const std::string device = backend::RandomText();
    // SearchLogs later fails the run if this id turns up in a log.
    _secrets.Add(device);
    fs::create_directory(FolderOf(client));
    // Whoever comes to a map first works out its ways for all.
    fs::create_directory_symlink("../navigation", FolderOf(client) / "navigation");
    std::ofstream(FolderOf(client) / "device-id") << device;
    // Clients 3, 7, 11 and so on have a device id but no account yet.
    if (client.number % 4 == 3) continue;
    backend::Account& account = accounts.CreateForDevice(device + device);  // a desktop gives it as both of its ids
    MakeVeteran(account);
    accounts.Store(account);
  }
}

// They keep their ports, on which the clients find them again. The system hands out higher ones.
void Conductor::StartServers() {
  // The process id picks the first row to try, so runs side by side mostly begin apart. Process
  // 12345 starts at row 445, which is port 20000 + 445 * 16 = 27120. The last row begins at 31184.
  // A row whose servers do not come up is skipped, and after row 699 the search goes on at row 0.
  constexpr int kFirst = 20'000, kRow = 16, kRows = 700;
  _serversLog.open(_plan.folder / "servers.log");
  for (int row = getpid() % kRows, tries = 0; tries < kRows; ++tries, row = (row + 1) % kRows) {
    _port = kFirst + row * kRow;
    if (LaunchServers()) return;
  }
  throw std::runtime_error("the servers do not start");
}

bool Conductor::LaunchServers() {
  _servers = std::make_unique<Child>(
      OwnProgram().parent_path() / "backend_server",
      std::vector<std::string>{"--test-store", "--port", ToText(_port), "--accounts", AccountsFile()});
  // HearServers sets _areServing once the web server reports that it answers. A process that ends
  // before that, for instance because its port is taken, stops the wait at once instead of after a
  // minute.
  ServeUntil(kMaxSilenceSeconds, [this] { return _areServing || _servers->Outcome(); });
  // Said at each launch, because a new process knows nothing of what was said to the one before
  // it.
  _servers->Say(Format("BackendBattleSeconds = {0}", kBattleSeconds));
  return _areServing;
}

void Conductor::Gather() {
  // A client that was given up has no process, so it frees its place for the next one.
  // hasSeenLobby survives a restart, so only the first start counts here.
  const auto isStarting = [](const Client& client) { return client.process && !client.hasSeenLobby; };
  for (Client& client : _clients) {
    ServeUntil(kMaxAbsenceSeconds, [&] { return std::ranges::count_if(_clients, isStarting) < kMaxStarting; });
    // After a failure no further clients are started.
    if (!_report.IsWell()) return;
    Start(client);
  }
  ServeUntil(kMaxAbsenceSeconds, [&] { return std::ranges::none_of(_clients, isStarting); });
}

void Conductor::MakeFaults() {
  // From here on the censuses of clients and servers are kept as samples of growth; those from
  // before are not.
  _phase = Phase::Faults;
  _faultsBegan = Now();
  SetFaults(true);
  Spoil(false);
  const double end = _faultsBegan + _plan.seconds;
  while (Now() < end) {
    // The condition never holds, so this only lets time pass while everything is served. At pace 1
    // the gap is 5 to 25 seconds, at pace 5 it is 1 to 5, cut short at the end of the phase.
    ServeUntil(std::min<double>(Random::Range(5.f, 25.f) / _plan.pace, end - Now()), [] { return false; });
    // Before WarmFrom every second strike is a kill: the first takes the back end, the third the
    // battle servers, the fifth the back end again. The strikes between them, and all later ones,
    // are lesser faults.
    Strike();
  }
}

void Conductor::SetFaults(bool areThere) {
  _servers->Say(Format("BackendWebFailures = {0}", areThere ? kWebFailures : 0));
  // Only the breaking off grows with the pace: 0.004 at pace 1 is 0.012 at pace 3.
  _servers->Say(Format("BackendBreakOff = {0}", areThere ? kBreakOff * _plan.pace : 0));
}

// As when the power fails, and comes back after a while.
void Conductor::KillBackEnd() {
  _servers->Kill();
  // Must be cleared before HearServers, which takes the end of serving servers for a failure of
  // the run and throws.
  _areServing = false;
  HearServers();  // its last words
  // A new process starts its counts anew, so samples of the old one would falsify the trend.
  _serversGrowth.clear();
  _serversBegan = Now();
  ++_report.deeds["back ends killed"];
  ServeUntil(Random::Range(0.f, 10.f) / _plan.pace, [] { return false; });
  // The battle servers notice a little later that they are alone, and let go of their ports.
  for (const double end = Now() + kMaxSilenceSeconds; !LaunchServers();) {
    if (Now() > end) throw std::runtime_error("the servers do not start again");
  }
  SetFaults(true);
}

// The back end starts them again.
void Conductor::KillBattleServers() {
  pid_t process = 0;
  std::ifstream(Format("/proc/{0}/task/{0}/children", _servers->Id())) >> process;
  // Zero means that no child was found. It must not reach kill, where process 0 stands for the
  // whole process group of the caller, this program included.
  if (process == 0) return;
  kill(process, SIGKILL);
  _serversGrowth.clear();
  _serversBegan = Now();
  ++_report.deeds["battle servers killed"];
}

// Something greater goes wrong. The last one comes right before the calm.
void Conductor::Strike() {
  // What the servers hold is judged after the first third.
  if (Now() < WarmFrom() && _strikes++ % 2 == 0) return _strikes % 4 == 1 ? KillBackEnd() : KillBattleServers();
  const auto breakFor = [this](float seconds, const std::string& name, const std::string& broken,
                               const std::string& mended) {
    // The repair waits in _repairs until ServeUntil finds it due. An outage of 16 seconds lasts 8
    // at pace 2. Web failures are mended to their usual share, not to zero.
    _servers->Say(name + " = " + broken);
    _repairs.emplace(Now() + seconds / _plan.pace, name + " = " + mended);
    ++_report.deeds["outages"];
  };
  constexpr const char* kServers[] = {"GameLogic1", "GameLogic2", "GameLogic3", "Clan1",
                                      "Clan2",      "Social1",    "Social2",    "Battle1"};
  // Of a hundred such strikes, about 15 make all web requests fail, 45 switch off one server, 5
  // drop the clients, and 35 kill games.
  const float lot = Random::Value();
  if (lot < 0.15f) {
    // Some last longer than a request is repeated.
    breakFor(Random::Range(2.f, 16.f), "BackendWebFailures", "1", ToText(kWebFailures));
  } else if (lot < 0.6f) {
    const char* const server = kServers[Random::Range(0, std::size(kServers))];
    breakFor(Random::Range(1.f, 20.f), Format("Backend{0}", server), "false", "true");
  } else if (lot < 0.65f) {
    _servers->Say("BackendDropClients");
    ++_report.deeds["outages"];
  } else {
    for (Client& client : _clients) {
      // Takes about one in ten of the restless clients that are running.
      if (!client.IsRestless() || !client.process || Random::Value() > 0.1f) continue;
      client.process->Kill();
      // Tells Watch that this end was wanted. Without it the SIGKILL would be reported as a crash.
      client.isLeaving = true;
      ++_report.deeds["games killed"];
    }
  }
}

// A leak is told when the faults begin, because growth is sampled only during them; every other
// kind waits for the calm. Spoilers go round the clients: with three clients, the fourth spoiler
// goes to client 0.
void Conductor::Spoil(bool isAtEnd) {
  for (size_t i = 0; i < _plan.spoilers.size(); ++i) {
    const std::string& kind = _plan.spoilers[i];
    const Client& client = _clients[i % _clients.size()];
    if (client.process && (kind != "leak") == isAtEnd) client.process->Say("spoil " + kind);
  }
}

void Conductor::CalmDown() {
  _phase = Phase::Calm;
  // The repairs must be through before the faults are switched off. One that came later could set
  // the web failures back to their usual share. The longest outage takes 20 seconds, well within
  // this wait.
  ServeUntil(kMaxSilenceSeconds, [this] { return _repairs.empty(); });
  SetFaults(false);
  const auto awaitRest = [this] {
    for (Client& client : _clients) {
      // Forgets the earlier answer, so that the second round waits for accounts sent after the
      // battles have ended.
      client.account.reset();
      if (client.process) client.process->Say("calm");
    }
    ServeUntil(kMaxCalmSeconds,
               [this] { return AreAll([](const Client& client) { return client.account.has_value(); }); });
    for (Client& client : _clients) {
      // Leaves every client either with an account or given up, which CompareAccounts relies on.
      if (!client.isGivenUp && !client.account) GiveUp(client, Check::Stuck, "does not come to rest: " + client.place);
    }
  };
  awaitRest();
  Spoil(true);
  // A battle that somebody has lost on the way pays at its end.
  _lastCensus.clear();
  const auto areBattlesOver = [this] {
    // The census was cleared just before, so only a count reported since then can end the wait.
    return _lastCensus.contains("battles") && _lastCensus["battles"].counts["rooms"] == 0;
  };
  if (!ServeUntil(kMaxCalmSeconds, areBattlesOver)) _report.Fail(Check::Stuck, "a battle without players does not end");
  // Who came to rest first may not have heard yet what the last one did.
  ServeUntil(2, [] { return false; });
  awaitRest();
}

void Conductor::SendHome() {
  // Keeps Watch from starting the clients again once they have quit.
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
  _lastCensus.clear();
  // Both processes of the servers must have reported since the clearing; an empty census alone
  // would satisfy all_of.
  if (!ServeUntil(kMaxCalmSeconds,
                  [&] { return _lastCensus.size() == 2 && std::ranges::all_of(_lastCensus, isEmpty); })) {
    for (const auto& [who, census] : _lastCensus) {
      _report.Fail(Check::Stuck, Format("all have left, and the {0}' process has {1}", who, census.ToString()));
    }
    if (_lastCensus.size() < 2) _report.Fail(Check::Crashes, "a process of the servers is silent");
  }
  _servers.reset();
  _serversLog.close();
}

// --- meanwhile

bool Conductor::ServeUntil(double seconds, const std::function<bool()>& isDone) {
  // The condition is asked before the deadline, so what the last round brought about still counts
  // as success.
  for (const double end = Now() + seconds; !isDone(); std::this_thread::sleep_for(std::chrono::milliseconds(20))) {
    if (Now() >= end) return false;
    if (IsCrowd() && App::FreeMemoryShare() < 1 / 6.0)
      throw std::runtime_error("memory is running out; take fewer clients");
    HearServers();
    for (Client& client : _clients) Watch(client);
    while (!_repairs.empty() && _repairs.begin()->first <= Now()) {
      // Repairs are sorted by their time, so the first one is due first. It is removed as it is
      // sent, and thus sent once.
      _servers->Say(_repairs.extract(_repairs.begin()).mapped());
    }
  }
  return true;
}

void Conductor::HearServers() {
  static const Regex payment(R"(\[BattleReport\] (\d+) has paid)"), census(R"(\[Census\] (\w+) (.*))");
  // Asked before the lines are read: if the process has ended by now, everything it wrote is
  // already there, and its last lines are not lost.
  const std::optional<int> outcome = _servers->Outcome();
  while (const auto line = _servers->Hear()) {
    _serversLog << *line << std::endl;
    _areServing |= line->find("The web server answers") != line->npos;
    // Counted by the number of the report, so that CheckPay finds one that was paid twice.
    for (const auto& found : payment.FindAll(*line)) ++_payments[found.groups[0]];
    for (const auto& found : census.FindAll(*line)) {
      const backend::Census& counts = _lastCensus[found.groups[0]] = backend::Census::Parse(found.groups[1]);
      if (_phase == Phase::Faults) _serversGrowth[found.groups[0]].Add(Now(), counts);
    }
  }
  // While servers are being launched, their end is no error here; LaunchServers sees it and
  // returns false.
  if (!_areServing) return;
  if (outcome) throw std::runtime_error(Format("the servers have ended with {0}; see their log", *outcome));
  if (Now() < _nextCensus) return;
  _nextCensus = Now() + 1;
  _servers->Say(backend::Census::kAction);
}

void Conductor::Start(Client& client) {
  // The seed differs for each client and each start, and repeats with the plan's seed. Plan seed
  // 7, client 12, third start: (7 * 1000 + 12) * 1000 + 2 = 7012002. Numbers and starts must stay
  // below 1000 to keep seeds apart.
  const Part part{.server = Format("127.0.0.1:{0}", _port),
                  .folder = FolderOf(client),
                  .seed = (_plan.seed % 1000 * 1000 + client.number) * 1000 + client.starts++,
                  .pace = _plan.pace,
                  .isRestless = client.IsRestless()};
  // The arguments are for a game that starts itself anew.
  const std::vector<std::string> arguments{OwnProgram(), Player::kOption, ToJson(part)};
  client.process =
      std::make_unique<Child>([&] { return Player::Run(arguments); }, _plan.folder / (client.Name() + ".log"));
  client.isLeaving = false;
  // Both clocks start afresh, or a restarted client would be judged by the silence of its
  // predecessor.
  client.lastHeard = client.lastInLobby = Now();
  client.account.reset();
  ++_report.deeds["games started"];
}

void Conductor::Watch(Client& client) {
  if (!client.process) return;
  // As with the servers, the outcome is taken first, so that a last "bye" is heard before the end
  // is judged.
  const std::optional<int> outcome = client.process->Outcome();
  while (const auto line = client.process->Hear()) {
    // The client's Say puts a space behind the word even if nothing follows, so "bye " gives "bye"
    // and an empty rest. Hear must not reset client.process, from which this loop reads on.
    const size_t space = line->find(' ');
    Hear(client, std::string_view(*line).substr(0, space), line->substr(space + 1));
  }
  if (!outcome) {
    if (Now() - client.lastHeard > kMaxSilenceSeconds) return GiveUp(client, Check::Stuck, "hangs at " + client.place);
    if (Now() - client.lastInLobby > kMaxAbsenceSeconds) GiveUp(client, Check::Stuck, "stays at " + client.place);
    return;
  }
  // A good end was announced by "bye" or caused by Strike, and has code 0 or SIGKILL. Code 0
  // without announcement is a crash, and so is a segmentation fault of a client that is leaving.
  if (!client.isLeaving || (*outcome != 0 && *outcome != -SIGKILL)) {
    return GiveUp(client, Check::Crashes, Format("has ended with {0} at {1}", *outcome, client.place));
  }
  client.process.reset();
  if (_phase != Phase::Leaving) Start(client);
}

void Conductor::Hear(Client& client, std::string_view word, const std::string& rest) {
  client.lastHeard = Now();
  if (word == "at") {
    client.place = rest;
    if (rest == "lobby") client.lastInLobby = Now(), client.hasSeenLobby = true;
  } else if (word == "hello") {
    // A game that has started anew begins with an empty heap, so its samples must not be joined to
    // the earlier ones.
    client.growth = {};
    client.account.reset();
    // It was not running when CalmDown told the others.
    if (_phase == Phase::Calm) client.process->Say("calm");
  } else if (word == "did") {
    ++_report.deeds[rest];
  } else if (word == "secret") {
    _secrets.Add(rest);
  } else if (word == "census" && _phase == Phase::Faults) {
    client.growth.Add(Now(), backend::Census::Parse(rest));
  } else if (word == "threw") {
    _report.Fail(Check::Errors, Format("{0}: {1}", client.Name(), rest.substr(0, 150)));
  } else if (word == "bye") {
    client.isLeaving = true;
  } else if (word == "account" && _phase == Phase::Calm) {
    client.account = FromJson<backend::Account>(rest);
  } else if (word == "busy" && _phase == Phase::Calm) {
    client.place = rest;
    // Takes back an account sent earlier, so CalmDown waits until the client rests again.
    client.account.reset();
  }
}

// Dropping the process kills it, and Watch then leaves the client alone. AreAll passes over it, so
// one failed client does not hold up the others until each deadline.
void Conductor::GiveUp(Client& client, Check check, const std::string& why) {
  _report.Fail(check, Format("{0} {1}", client.Name(), why));
  client.process.reset();
  client.account.reset();
  client.isGivenUp = true;
}

bool Conductor::AreAll(const std::function<bool(const Client&)>& holds) const {
  return std::ranges::all_of(_clients, [&](const Client& client) { return client.isGivenUp || holds(client); });
}

// --- afterwards

// With what the servers have on their disk, after they were killed.
void Conductor::CompareAccounts() {
  backend::Accounts stored(AccountsFile());
  int compared = 0;
  for (const Client& client : _clients) {
    if (client.isGivenUp) continue;
    ++compared;
    std::string device;
    std::ifstream(FolderOf(client) / "device-id") >> device;
    const backend::Account* const account = stored.FindByDevice(device + device);
    // The account is there, because CalmDown has given up every client without one.
    const std::string difference = account && account->Id() == client.account.value().Id()
                                       ? FirstDifference(*client.account, *account)
                                       : "it has not the account of its device";
    if (!difference.empty()) _report.Fail(Check::Accounts, Format("{0}: {1}", client.Name(), difference));
  }
  _report.examined[Check::Accounts] =
      Format("{0} compared: level, balances, items, kits, looks, clan, friends, steps", compared);
}

// Each report of a battle is on its way until it is answered, and comes again after every fault.
void Conductor::CheckPay() {
  for (const auto& [report, times] : _payments) {
    if (times > 1) _report.Fail(Check::Pay, Format("{0} has paid {1} times", report, times));
  }
  const backend::Accounts stored(AccountsFile());
  for (const backend::Account* account : stored.InBattle()) {
    // With all battles over, nobody may be left waiting for pay.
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

void Conductor::JudgeGrowth() {
  const double warm = WarmFrom();
  std::string table;
  std::map<std::string, std::vector<std::string>> findings;  // by count
  // Replaces perMinute by the figure that is judged, so sorting and the table use it too. Excesses
  // are only collected here; they fail the run when report is called for their count.
  const auto judge = [&](const std::string& who, const Growth& growth, double since, auto rise, auto allowance) {
    std::ofstream(_plan.folder / (who + ".growth")) << growth.ToString();
    auto trends = growth.TrendsSince(since);
    for (auto& [count, trend] : trends) {
      trend.perMinute = std::invoke(rise, trend);
      if (trend.perMinute <= allowance(count)) continue;
      findings[count].push_back(Format("{0}: {1} grows by {2:F1} a minute", who, count, trend.perMinute));
    }
    return trends;
  };
  const auto report = [&](const std::string& count) {
    // The exchange empties the list, so a finding is not reported twice.
    for (const std::string& finding : std::exchange(findings[count], {})) _report.Fail(Check::Growth, finding);
  };
  const auto addRow = [&](const std::string& who, const std::map<std::string, Growth::Trend>& trends) {
    if (!trends.empty()) table += Format("\n{0,16}{1,-13}", "", who);
    for (const auto& [count, trend] : trends) table += Format(" {0} {1} ({2:F1})", count, trend.last, trend.perMinute);
  };

  std::map<std::string, std::vector<Growth::Trend>> ofClients;
  std::map<std::string, std::vector<double>> leftByBattles;
  for (const Client& client : _clients) {
    // Who has started late still fills his caches.
    if (client.IsRestless()) continue;
    const auto rise = [](const Growth::Trend& trend) { return trend.steadily; };
    const auto trends = judge(client.Name(), client.growth, warm, rise, &AllowanceOfClient);
    for (const auto& [count, trend] : trends) ofClients[count].push_back(trend);
    for (const auto& [count, left] : client.growth.LeftByPausesSince(warm)) {
      leftByBattles[count].insert(leftByBattles[count].end(), left.begin(), left.end());
    }
  }
  std::map<std::string, Growth::Trend> middle, worst;
  for (auto& [count, trends] : ofClients) {
    std::ranges::sort(trends, {}, &Growth::Trend::perMinute);
    middle[count] = trends[trends.size() / 2];
    worst[count] = trends.back();
    // One player in some hundred opens or fits something in each of his moments in the lobby. A leak has two clients,
    // or is fast.
    constexpr double kFast = 5;
    // The trends are sorted, so the last is the one over its allowance. For the heap the bound is
    // 5 * 250 = 1250 KB a minute: a single client at 600 is let off, one at 1300 is reported, and
    // so are two at 600.
    const bool isChance = findings[count].size() == 1 && trends.back().perMinute < kFast * AllowanceOfClient(count);
    isChance ? findings[count].clear() : report(count);
  }
  // Many a battle loads something for the first time, but not each of them.
  constexpr size_t kMinBattles = 8;
  for (auto& [count, left] : leftByBattles) {
    // Of 8 battles this is the third smallest value, so 6 of them left at least as much. The size
    // is tested before the value is read, because the list may be empty.
    const auto quarter = left.begin() + left.size() / 4;
    std::ranges::nth_element(left, quarter);
    if (left.size() >= kMinBattles && *quarter > AllowanceOfClient(count))
      _report.Fail(Check::Growth, Format("three battles of four leave {0} {1} or more behind", *quarter, count));
  }
  addRow("usual client", middle);
  addRow("worst client", worst);
  // They have filled what they keep once the same time has passed since they were killed last.
  const double serversWarm = std::max(_serversBegan, _faultsBegan) + _plan.seconds / 3.0;
  // Their rooms last a minute, and each new map makes a step.
  constexpr double kMinWatchSeconds = 150;
  // In a run of 300 seconds with the last kill after 80, the servers are warm at 180. The
  // remaining 120 seconds are too few, and they are not judged.
  const bool areServersJudged = _faultsBegan + _plan.seconds - serversWarm >= kMinWatchSeconds;
  // What is kept of each account, such as its last replies, fills up first: by less than a kilobyte a minute.
  // What comes and goes with the players is counted once they have left.
  const auto allowance = [this](const std::string& count) {
    // One KB a minute for each client, but at least 100: 40 clients allow 100, 300 clients allow
    // 300.
    if (count == "heapKB") return std::max<double>(Allowance(count), _plan.clients);
    const bool isOfPlayers = count == "connections" || count == "squads" || count == "rooms";
    return isOfPlayers ? std::numeric_limits<double>::infinity() : Allowance(count);
  };
  for (const auto& [who, growth] : areServersJudged ? _serversGrowth : std::map<std::string, Growth>()) {
    const auto trends = judge(who, growth, serversWarm, &Growth::Trend::Lasting, allowance);
    addRow(who, trends);
    for (const auto& [count, trend] : trends) report(count);
  }
  _report.examined[Check::Growth] =
      table.empty()
          ? "NOT JUDGED: the run is too short"
          : Format("{0} clients and the servers: at the end (and a minute)", ofClients["heapKB"].size()) + table;
}

// The logs, and the reports of faults that clients have written.
void Conductor::SearchLogs() {
  uintmax_t bytes = 0;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(_plan.folder)) {
    const std::string name = entry.path().lexically_relative(_plan.folder);
    // The growth files written by JudgeGrowth are not searched.
    if (!entry.is_regular_file() || !(name.ends_with(".log") || name.find("/reports/") != name.npos)) continue;
    bytes += entry.file_size();
    if (const int line = _secrets.FirstLineIn(entry)) _report.Fail(Check::Secrets, Format("{0}:{1}", name, line));
  }
  _report.examined[Check::Secrets] =
      Format("{0} keys, tokens, device ids and signatures sought in {1} KB of logs", _secrets.Count(), bytes / 1024);
}

}  // namespace soak
