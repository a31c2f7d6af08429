/*
 * Creates the battle servers from one setup and runs them in turn, together with their shared
 * connection to the account service. The caller alternates Service and Wait: Wait sleeps until a
 * socket has data or the earliest deadline has come, and remembers whether the account connection
 * received something, which the next Service uses. Changes and commands from the console go to all
 * servers.
 */
#include "backend/battle/BattleHost.h"

#include "engine/net/Socket.h"

using namespace engine;

namespace backend {

ENGINE_DESCRIBE(BattleHostSetup) {
  is.Fields<&BattleHostSetup::servers, &BattleHostSetup::firstId, &BattleHostSetup::address,
            &BattleHostSetup::firstPort, &BattleHostSetup::earlier, &BattleHostSetup::accountService,
            &BattleHostSetup::checksLevels, &BattleHostSetup::hasBots, &BattleHostSetup::isSinglePlayer>();
  is.Field("secret", &BattleHostSetup::secret).Secret();
}

BattleHost::BattleHost(const BattleHostSetup& setup)
    : _tickets(setup.secret), _accountClient(setup.accountService, setup.secret), _console(setup.hasBots) {
  constexpr int kMaxClients = 2500;
  for (int index = 0; index < setup.servers; ++index) {
    const int id = setup.firstId + index;
    // The number starts at 1, as it does where BattleProcess builds the names of its switches.
    auto server = std::make_unique<RealtimeServer>(id, ServerNetworkType::Battle, index + 1);
    server->Server().maxUdpClients = kMaxClients;
    auto battles = std::make_unique<BattleServer>(id, server->Server(), _tickets, _accountClient, _accountLimits);
    battles->settings.checksLevels = setup.checksLevels;
    if (setup.hasBots) battles->settings.bots = BattleAIMode::MultiPlayerAI;
    if (setup.isSinglePlayer) battles->settings.searchMSec = battles->settings.roomWaitMSec = 0;
    if (setup.address.empty()) {
      server->ServeInProcess();
    } else if (index < std::ssize(setup.earlier)) {
      _isListening &= server->Listen(setup.address, setup.earlier[index].tcp, setup.earlier[index].udp);
    } else if (!server->Listen(setup.address, setup.firstPort == 0 ? 0 : setup.firstPort + index)) {
      _isListening = false;
    }
    _servers.push_back({std::move(battles), std::move(server)});
  }
  _console.OnChanged.Add(&_console, [this](const ConsoleVariableBase& changed) {
    for (const Entry& entry : _servers) _console.Apply(changed, entry.battles->settings);
  });
  _console.OnCommand.Add(&_console, [this](const std::string& command) {
    for (const Entry& entry : _servers) {
      for (const auto& [id, room] : entry.battles->AllRooms().All())
        BattleServerConsole::Run(command, room->GetFight());
    }
  });
}

std::vector<JSON_SrvItem> BattleHost::Items() const {
  std::vector<JSON_SrvItem> items;
  if (!_isListening) return items;
  for (const Entry& entry : _servers) items.push_back(entry.server->Item());
  return items;
}

void BattleHost::Service() {
  // The account client runs first, so that answers about players arrive before the rooms advance.
  // The exchange also clears the note from Wait, so that it counts for one round only.
  if (std::exchange(_hasAccountNews, false) || _accountClient.IsDue()) _accountClient.Service();
  for (const Entry& entry : _servers) {
    entry.battles->WakeUp();
    // Messages are received before the rooms advance and flushed afterwards, so that what a step
    // sends leaves in the same round.
    entry.server->Server().Receive();
    entry.battles->Advance();
    entry.server->Server().Flush();
  }
  // The servers may have asked or reported something in this round; this sends it without waiting
  // for the next one.
  if (_accountClient.IsDue()) _accountClient.Service();
}

bool BattleHost::Wait(int other) {
  std::vector<int> handles{other, _accountClient.Handle()};
  int milliseconds = _accountClient.MSecToNextService();
  for (const Entry& entry : _servers) {
    const Server& server = entry.server->Server();
    std::ranges::copy(server.Handles(), std::back_inserter(handles));
    // The earliest deadline wins: with 50 ms for the account client, 20 for a server and 7 for its
    // battles, the wait lasts at most 7 ms.
    milliseconds = std::min({milliseconds, server.MSecToNextService(), entry.battles->MSecToNextStep()});
  }
  const std::vector<int> ready = WaitForAny(handles, milliseconds);
  _hasAccountNews = std::ranges::count(ready, _accountClient.Handle()) > 0;
  return std::ranges::count(ready, other) > 0;
}

}  // namespace backend
