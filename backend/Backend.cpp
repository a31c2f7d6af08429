/*
 * Builds all servers around one set of accounts and runs them, either inside this process or on
 * network ports. The constructor makes the game-logic, clan and social servers; ServeInProcess or
 * Listen then adds the battle servers and publishes the complete list for the login. In process
 * the frame loop drives the battle servers, while over the network the caller alternates Wait and
 * Service. The battle servers live either in a host here or in a process of their own, so code
 * that addresses every server handles both cases.
 */
#include "backend/Backend.h"

#include "backend/ProcessStats.h"
#include "backend/accounts/Deletion.h"
#include "backend/battle/BattleHost.h"
#include "backend/battle/BattleProcess.h"
#include "backend/battle/results/BattleReport.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/net/Socket.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace backend {

// The class declares _battleSecret before the tickets and the account service, so it is filled by
// the time they receive it. Keep that order.
Backend::Backend(const std::string& file)
    : accounts(file),
      _tickets(std::make_unique<Tickets>(_battleSecret)),
      _accountService(std::make_unique<AccountService>(accounts, gameLogic, _battleSecret)) {
  const std::pair<ServerNetworkType, int> kinds[] = {
      {ServerNetworkType::GameLogic, 3}, {ServerNetworkType::Clan, 2}, {ServerNetworkType::Social, 2}};
  for (const auto& [type, count] : kinds) {
    for (int number = 1; number <= count; ++number) {
      // Ids run on across the types, while number starts again for each: game logic has ids 1 to
      // 3, clan 4 and 5, social 6 and 7. The battle servers continue from 8.
      const int id = static_cast<int>(_servers.size()) + 1;
      _servers.push_back(std::make_unique<RealtimeServer>(id, type, number));
    }
  }
  for (RealtimeServer* server : Servers(ServerNetworkType::GameLogic)) gameLogic.AddTo(server->Server());
  for (RealtimeServer* server : Servers(ServerNetworkType::Clan)) clans.AddTo(server->Server());
  for (RealtimeServer* server : Servers(ServerNetworkType::Social)) social.AddTo(server->Server());

  // Each of the three handlers applies all faults again, so it does not matter which value
  // changed.
  faults.roundTripSeconds.OnChanged.Add(this, [this](float) { ApplyFaults(); });
  faults.corruptionRate.OnChanged.Add(this, [this](float) { ApplyFaults(); });
  faults.disconnectRate.OnChanged.Add(this, [this](float) { ApplyFaults(); });
  Console::AddAction(this, "BackendDropClients", [this] { DropClients(); });
  _developer.OnChanged.Add(this, [this](int user) { MakeDeveloper(user); });
  Console::AddAction(this, "BackendGiveEverything", [this] {
    for (Account* player : gameLogic.Players()) {
      GiveEverything(*player);
      accounts.Store(*player);
    }
  });
  Console::AddAction(this, ProcessStats::kAction, [this] { LogProcessStats(); });
  ApplyInterimReports(accounts, gameLogic);
}

Backend::~Backend() {
  // The handler holds this object and must not outlive it. A back end that set no handler leaves
  // the current one alone, as it may belong to another.
  if (_isInProcess) Http::SetLocalHandler(nullptr);
}

void Backend::MakeDeveloper(int user) {
  Account* const account = accounts.Find(user);
  if (!account) return Log::Error("[Backend] There is no user {0}", user);
  // The rights are stored with the account, so choosing another user later does not take them away
  // from this one.
  account->rights.a = account->rights.cm = account->rights.t = account->rights.ei = 1;
  accounts.Store(*account);
}

void Backend::ServeInProcess() {
  _isInProcess = true;
  for (const auto& server : _servers) server->ServeInProcess();
  constexpr int kBattleServers = 3;
  _battleHost = std::make_unique<BattleHost>(BattleSetup(kBattleServers, _accountService->ServeInProcess()));
  // Takes the place of Service for the battle servers and for due deletions, once in every frame.
  FrameLoop::OnInput.Add(this, [this] {
    _battleHost->Service();
    RemoveDueAccounts();
  });
  ListServers(_battleHost->Items());
  Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
    const size_t host = url.find("://") + 3;
    // Cuts off the scheme and the host, so that Answer gets only the path and query. If no slash
    // follows the host, min turns the failed search into the length, and the target is empty.
    return web.Answer(url.substr(std::min(url.find('/', host), url.size())), body);
  });
}

int Backend::Listen(int webPort, const Hosting& hosting) {
  _http = std::make_unique<HttpListener>(
      hosting.address, webPort, [this](const std::string& target, const std::string& body, const std::string& caller) {
        return web.Answer(target, body, caller);
      });
  if (_http->Port() == 0) return 0;
  // Uses the listener's port rather than webPort, because with 0 the system has only now chosen
  // it.
  web.address = Format("{0}:{1}", hosting.address, _http->Port());
  // With web port 8000, server 1 gets 8001 and the first battle server, with id 8, gets 8008. A
  // web port of 0 stays 0 for all.
  const auto portOf = [&](int id) { return webPort == 0 ? 0 : webPort + id; };
  BattleHostSetup setup = BattleSetup(hosting.battleServers, _accountService->Listen());
  // Checks the highest port before the realtime servers open theirs. Two battle servers have ids 8
  // and 9, so the web port may be 65526 at most.
  if (portOf(setup.firstId + setup.servers - 1) > std::numeric_limits<uint16_t>::max()) return 0;
  for (const auto& server : _servers) {
    if (!server->Listen(hosting.address, portOf(server->Item().i))) return 0;
  }

  setup.checksLevels = hosting.checksLevels;
  setup.hasBots = hosting.hasBots;
  setup.isSinglePlayer = hosting.isSinglePlayer;
  setup.address = hosting.address;
  setup.firstPort = portOf(setup.firstId);
  if (hosting.battleProcess.empty()) {
    _battleHost = std::make_unique<BattleHost>(setup);
  } else {
    _battleProcess = std::make_unique<BattleProcess>(setup, hosting.battleProcess);
    // The constructor makes the same call at the start; here it follows each time the battle
    // process reports its end.
    _battleProcess->OnEnded.Add(this, [this] { ApplyInterimReports(accounts, gameLogic); });
  }
  // Exactly one of the two exists by now. If it offers no servers, Listen fails with 0 like the
  // earlier checks.
  const std::vector<JSON_SrvItem> battleServers = _battleHost ? _battleHost->Items() : _battleProcess->Items();
  ListServers(battleServers);
  return battleServers.empty() ? 0 : _http->Port();
}

BattleHostSetup Backend::BattleSetup(int servers, std::string accountService) const {
  return {.servers = servers,
          .firstId = static_cast<int>(_servers.size()) + 1,
          .accountService = std::move(accountService),
          .secret = _battleSecret};
}

// Appends to the list, so a second call would name every server twice. It has to wait until the
// battle servers exist, because their items are part of it.
void Backend::ListServers(const std::vector<JSON_SrvItem>& battleServers) {
  for (const auto& server : _servers) web.servers.push_back(server->Item());
  web.servers.insert(web.servers.end(), battleServers.begin(), battleServers.end());
}

void Backend::Service() {
  if (_http) _http->Service();
  for (const auto& server : _servers) server->Server().Service();
  _accountService->Service();
  if (_battleHost) _battleHost->Service();
  if (_battleProcess) _battleProcess->Watch();
  RemoveDueAccounts();
}

void Backend::Wait(std::vector<int> others, int timeoutMSec) {
  const auto add = [&](const auto& server) {
    std::ranges::copy(server.Handles(), std::back_inserter(others));
    // The most urgent server decides: with a timeout of 1000 and a server due in 20 milliseconds,
    // the wait lasts 20 at most.
    timeoutMSec = std::min(timeoutMSec, server.MSecToNextService());
  };
  for (const auto& server : _servers) {
    server->Server().Flush();  // sends events that were queued after this server's last Service
    add(server->Server());
  }
  add(_accountService->Server());
  if (_http) add(*_http);
  WaitForAny(others, timeoutMSec);
}

void Backend::RemoveDueAccounts() {
  constexpr int64_t kCheckpointEachSeconds = 60;
  const int64_t now = Time::UtcMilliseconds() / 1000;
  // This runs with every frame or Service call, but gets past this line at most once per clock
  // second. The comparison is for equality, so a clock that was set back does not block it.
  if (std::exchange(_lastDueCheck, now) == now) return;
  Log::Guard("Backend", [this] { RemoveDue(*this); });
  // The sign of the difference is ignored, so a clock set back by an hour causes a checkpoint at
  // once instead of an hour without any.
  if (std::abs(now - _lastCheckpoint) < kCheckpointEachSeconds) return;
  _lastCheckpoint = now;
  accounts.Checkpoint();
}

std::vector<RealtimeServer*> Backend::AllServers() const {
  std::vector<RealtimeServer*> servers;
  for (const auto& server : _servers) servers.push_back(server.get());
  // Battle servers in a separate process cannot be listed here. DropClients and ApplyFaults
  // therefore address _battleProcess as well.
  if (!_battleHost) return servers;
  for (const BattleHost::Entry& entry : _battleHost->Servers()) servers.push_back(entry.server.get());
  return servers;
}

std::vector<RealtimeServer*> Backend::Servers(ServerNetworkType type) const {
  std::vector<RealtimeServer*> servers = AllServers();
  std::erase_if(servers, [&](const RealtimeServer* server) { return server->Type() != type; });
  return servers;
}

BattleServer& Backend::Battles(int index) const {
  // Thrown before ServeInProcess or Listen has made a host, and also when the battles run in a
  // separate process.
  if (!_battleHost) throw std::logic_error("no battle server is in this process");
  return *_battleHost->Servers().at(index).battles;
}

void Backend::DropClients() {
  for (RealtimeServer* server : AllServers()) server->DropClients();
  if (_battleProcess) _battleProcess->DropClients();
}

void Backend::ApplyFaults() {
  for (RealtimeServer* server : AllServers()) {
    // The delay is for one way: a round trip of 0.3 seconds becomes 0.15 there and 0.15 back.
    server->Server().Faults().delay = faults.roundTripSeconds.Get() / 2;
    server->Server().Faults().damage = faults.corruptionRate.Get();
    server->Server().Faults().breakOff = faults.disconnectRate.Get();
  }
  if (_battleProcess) _battleProcess->Set(faults.disconnectRate);
}

void Backend::LogProcessStats() const {
  ProcessStats stats = ProcessStats::Collect();
  for (const auto& server : _servers) stats.counts["connections"] += server->Server().ClientCount();
  stats.counts["squads"] = social.SquadCount();
  stats.Log("accounts");
  // The battle process logs its own statistics; they are not added to the counts above.
  if (_battleProcess) _battleProcess->RunInItsConsole(ProcessStats::kAction);
}

}  // namespace backend
