#include "game/net/gamelogic/GMNetworkManager.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/net/web/Ajax.h"

using namespace engine;
using namespace gamelogic;
using Key = GameLogicClientParameterCode;

GMNetworkManager::GMNetworkManager()
    : SceneSingleton(
          {.type = ServerNetworkType::GameLogic,
           .application = "GM",
           .disconnectionsBeforeSwitch = 5,
           .logName = "GMNetworkManager",
           .emptyListLog = "[GMNetworkManager] Connect GM list is empty",
           .switchLog = "[GMNetworkManager.OnDisconnect] Try to connect to other GL server. reason={0}",
           .allFailedLog = "[GMNetworkManager.OnDisconnect] All GM servers not avail totalDisconnectCounter={0}"}) {}

void GMNetworkManager::Init() {
  if (_listener) {
    Log::Error("[GMNetworkManager] Init. Listener is not null!");
    return;
  }
  _listener = std::make_unique<GMListener>(PeerProtocol::Udp);
}

void GMNetworkManager::Subscribe() {
  if (!_listener) {
    Log::Error("[GMNetworkManager] Subcribe. Listener is null!");
    return;
  }
  Unsibscribe();
  _listener->OnConnectedEvent.Add(this, &GMNetworkManager::OnConnected);
  _listener->OnDisconnectedEvent.Add(this, &GMNetworkManager::OnDisconnect);
  _listener->OnError.Add(this, &GMNetworkManager::OnError);
  _listener->OnSave.Add(this, &GMNetworkManager::OnSave);
  _listener->OnProfileOutdated.Add(this, &GMNetworkManager::ReloadProfile);
  _listener->OnBuyGrenadeDoneEvent.Add(this, [this] { OnBuyGrenadeDoneEvent(); });
  _listener->OnBuyBoosterDoneEvent.Add(this, [this] { OnBuyBoosterDoneEvent(); });
  _listener->OnKitChangedEvent.Add(this, [this] { OnKitChangedEvent(); });
}

void GMNetworkManager::Unsibscribe() {
  if (!_listener) {
    Log::Error("[GMNetworkManager] Unsubcribe. Listener is null!");
    return;
  }
  _listener->OnConnectedEvent.RemoveReceiver(*this);
  _listener->OnDisconnectedEvent.RemoveReceiver(*this);
  _listener->OnError.RemoveReceiver(*this);
  _listener->OnSave.RemoveReceiver(*this);
  _listener->OnProfileOutdated.RemoveReceiver(*this);
  _listener->OnBuyGrenadeDoneEvent.RemoveReceiver(*this);
  _listener->OnBuyBoosterDoneEvent.RemoveReceiver(*this);
  _listener->OnKitChangedEvent.RemoveReceiver(*this);
}

void GMNetworkManager::Dispose() {
  Unsibscribe();
  StopReconnecting();
  StopRoutine(_reloading);
  Disconnect();
}

BaseServersConfig::List GMNetworkManager::Servers() const {
  return ServerConfigManager::Instance().GetAllGameLogicServers();
}

void GMNetworkManager::SwitchServer() {
  BaseServersConfig& servers = ServerConfigManager::Instance();
  const BaseServersConfig::List& all = servers.GetServers(ServerNetworkType::GameLogic);
  if (all.empty()) {
    Log::Error("[GMNetworkManager.SwitchServer] There is no any game logic server to connect!");
    return;
  }
  if (!CurrentServerInfo) {
    Log::Error("[GMNetworkManager.SwitchServer] CurrentServerInfo is null! First will be selected!");
    servers.GameLogicServerForTest = _pinnedServer = all.front();
    return;
  }
  const ServerConfigPtr next = NextServer(all);
  Log::Error("[GMNetworkManager.SwitchServer] Current={0}:{1}, New={2}:{3}", CurrentServerInfo->ID,
             CurrentServerInfo->Host(), next->ID, next->Host());
  servers.GameLogicServerForTest = _pinnedServer = next;
  Disconnect();
}

void GMNetworkManager::OnAllServersFailed() {
  // If no server can be reached, the one that SwitchServer has pinned is released, so that all servers are tried again.
  // A server that a tester has pinned stays pinned.
  ServerConfigPtr& pinned = ServerConfigManager::Instance().GameLogicServerForTest;
  if (pinned == _pinnedServer) pinned = nullptr;
  OnConnectionFailed();
}

// --- Operations

bool GMNetworkManager::Send(OperationCode code, const std::string& sig, Dictionary data) {
  if (sig.empty()) return false;
  Log::Info("[GMNetworkManager] {0}", code);
  ++_changeCount;
  data.Set(Key::Signature, sig);
  return _listener->OperationRequest(code, std::move(data));
}

bool GMNetworkManager::SendWithId(OperationCode code, const std::string& sig) {
  return !sig.empty() && Send(code, sig, {{Key::RequestId, GenerateRequestId()}});
}

uint8_t GMNetworkManager::GenerateRequestId() {
  constexpr uint8_t kLastId = 254;
  const uint8_t id = _requestId;
  _requestId = id == kLastId ? 1 : id + 1;
  return id;
}

bool GMNetworkManager::UpgradeItemComplete(const std::string& sig) {
  return Send(OperationCode::UpgradeItemComplete, sig);
}
bool GMNetworkManager::BuyKillstrikeUpgrade(const std::string& sig) {
  return Send(OperationCode::BuyKillstrikeUpgrade, sig);
}
bool GMNetworkManager::BuyKillstrike(const std::string& sig) {
  return Send(OperationCode::BuyKillstrike, sig);
}
bool GMNetworkManager::SetKillstrike(const std::string& sig) {
  return Send(OperationCode::UserKitSetKillstrike, sig);
}
bool GMNetworkManager::BuyUserKit(const std::string& sig) {
  return Send(OperationCode::BuyUserKit, sig);
}
bool GMNetworkManager::SetWeaponPart(const std::string& sig) {
  return Send(OperationCode::SetWeaponPart, sig);
}
bool GMNetworkManager::SetBooster(const std::string& sig) {
  return Send(OperationCode::UserKitSetBooster, sig);
}
bool GMNetworkManager::SetGrenade(const std::string& sig) {
  return Send(OperationCode::UserKitSetGrenade, sig);
}
bool GMNetworkManager::SetWear(const std::string& sig) {
  return Send(OperationCode::UserKitSetWear, sig);
}
bool GMNetworkManager::SetWeapon(const std::string& sig) {
  return Send(OperationCode::UserKitSetWeapon, sig);
}
bool GMNetworkManager::SetClanRequest(const std::string& sig) {
  return Send(OperationCode::SetClan, sig);
}
bool GMNetworkManager::OpenChest(const std::string& sig) {
  return Send(OperationCode::OpenChest, sig);
}
bool GMNetworkManager::BuyWeapon(const std::string& sig) {
  return Send(OperationCode::BuyWeapon, sig);
}
bool GMNetworkManager::BuyWeaponPart(const std::string& sig) {
  return Send(OperationCode::BuyWeaponPart, sig);
}
bool GMNetworkManager::BuyWear(const std::string& sig) {
  return Send(OperationCode::BuyWear, sig);
}
bool GMNetworkManager::BuyBankPackage(const std::string& sig) {
  return Send(OperationCode::BuyBankPackage, sig);
}
bool GMNetworkManager::BuyBankSeason(const std::string&) {
  Log::Info("[GMNetworkManager] BuyBankSeason");
  return true;
}
bool GMNetworkManager::SetCardRequest(const std::string& sig) {
  return Send(OperationCode::SetCard, sig);
}
bool GMNetworkManager::SetFlagRequest(const std::string& sig) {
  return Send(OperationCode::SetFlag, sig);
}
bool GMNetworkManager::BuyGrenade(const std::string& sig) {
  return Send(OperationCode::BuyGrenade, sig);
}
bool GMNetworkManager::BuyBooster(const std::string& sig) {
  return Send(OperationCode::BuyBooster, sig);
}
bool GMNetworkManager::BuyCraftBlueprint(const std::string& sig) {
  return Send(OperationCode::CraftBlueprint, sig);
}
bool GMNetworkManager::BuyWeaponUpgrade(const std::string& sig) {
  return Send(OperationCode::BuyWeaponUpgrade, sig);
}
bool GMNetworkManager::BuyWearUpgrade(const std::string& sig) {
  return Send(OperationCode::BuyWearUpgrade, sig);
}
bool GMNetworkManager::SetUserName(const std::string& sig) {
  return Send(OperationCode::SetUserName, sig);
}
bool GMNetworkManager::ConfirmSEvent(const std::string& sig) {
  return Send(OperationCode::ConfirmSEvent, sig);
}
bool GMNetworkManager::CompleteSeasonItem(const std::string& sig) {
  return Send(OperationCode::CompleteSeasonItem, sig);
}
bool GMNetworkManager::BattleRewardX2(const std::string& sig) {
  return Send(OperationCode::BattleRewardX2, sig);
}
bool GMNetworkManager::SetMedals(const std::string& sig) {
  return Send(OperationCode::SetMedals, sig);
}
bool GMNetworkManager::SetLogoRequest(const std::string& sig) {
  return Send(OperationCode::SetLogo, sig);
}
bool GMNetworkManager::CompleteAchievement(const std::string& sig) {
  return Send(OperationCode::CompleteAchievement, sig);
}
bool GMNetworkManager::AddAbility(const std::string& sig) {
  return Send(OperationCode::AddAbility, sig);
}
bool GMNetworkManager::ActivateEventGroup(const std::string& sig) {
  return SendWithId(OperationCode::ActivateGameEventGroup, sig);
}
bool GMNetworkManager::CompleteGameEventGroupItem(const std::string& sig) {
  return SendWithId(OperationCode::CompleteGameEventItem, sig);
}
bool GMNetworkManager::CompleteGameEvent(const std::string& sig) {
  return SendWithId(OperationCode::CompleteGameEvent, sig);
}
bool GMNetworkManager::ActivateEventCircularGroup(const std::string& sig) {
  return SendWithId(OperationCode::ActivateGameEventGroupCircular, sig);
}
bool GMNetworkManager::CompleteEventCircularStep(const std::string& sig) {
  return SendWithId(OperationCode::CompleteGameEventStepCircular, sig);
}
bool GMNetworkManager::GachaSpin(const std::string& sig) {
  return SendWithId(OperationCode::GachaSpin, sig);
}
bool GMNetworkManager::CompleteGloryItem(const std::string& sig) {
  return Send(OperationCode::CompleteGloryItem, sig);
}
bool GMNetworkManager::CompleteArmoryItem(const std::string& sig) {
  return Send(OperationCode::CompleteArmoryItem, sig);
}

bool GMNetworkManager::SetPremium(const std::string& sig, bool inBattle) {
  return Send(OperationCode::SetPremium, sig, inBattle ? Dictionary{{Key::Data, true}} : Dictionary());
}

// --- Events of the connection

void GMNetworkManager::OnConnected() {
  CountConnection();
  // Anything may have changed since the profile was loaded: a battle may have been rewarded, or operations that waited
  // during a restart are carried out now.
  ReloadProfile();
  if (Connected()) _listener->ProcessEnqueuedOperations();
  OnChangeConnectionState();
}

void GMNetworkManager::OnDisconnect(const std::string& reason) {
  Log::Error("[GMNetworkManager.OnDisconnect] reason: {0}", reason);
  CountDisconnection(reason);
  OnChangeConnectionState();
}

void GMNetworkManager::OnError(GameLogicErrorType type, const std::string& message) {
  OnErrorEvent(type, message);
}

void GMNetworkManager::OnSave(const Dictionary& data) {
  Log::Info("[GMNetworkManager] OnSave begin");
  ++_changeCount;
  // A change that the player did not request may have been in transit while the profile was loaded, which then contains
  // it already. Reload the profile, so that the change does not count twice. No message is in transit for longer than
  // this time, because a connection that is silent for so long counts as lost.
  constexpr double kMaxDelaySeconds = 10;
  if (_listener->IsQuiet() && Time::Now() < _lastReloadTime + kMaxDelaySeconds) ReloadProfile();
  if (const auto saved = data.GetOptional<Dictionary>(Key::SaveResult); saved && !saved->Empty()) {
    const auto changes = ReadRecord<UserSaveData>(*saved);
    Log::Info("{0}", changes);
    OnApplySave(changes);
  }
  if (data.Has(Key::ErrorType)) {
    OnErrorEvent(data.Get<GameLogicErrorType>(Key::ErrorType), data.GetOr<std::string>(Key::ErrorMessage, ""));
  }
}

void GMNetworkManager::ReloadProfile() {
  ++_changeCount;  // so that a profile document that is already in transit counts as out of date
  if (_listener && !_reloading.IsRunning()) _reloading = StartRoutine(ReloadUntilCurrent());
}

void GMNetworkManager::WaitForAnswers(Callback<bool> then) {
  if (!_listener || _listener->IsQuiet()) return then(true);
  StartRoutine(AwaitAnswers(std::move(then)));
}

Routine GMNetworkManager::AwaitAnswers(Callback<bool> then) {
  constexpr double kTimeoutSeconds = 10;
  const double end = Time::Now() + kTimeoutSeconds;
  co_await WaitUntil{[this, end] { return _listener->IsQuiet() || Time::Now() > end; }};
  then(_listener->IsQuiet());
}

// Loads the profile from the web server, which corrects missed saves and refused changes. A change that is made while
// the profile is in transit could count twice or not at all. In this case, the profile is requested again.
Routine GMNetworkManager::ReloadUntilCurrent() {
  constexpr int kMaxAttempts = 6;
  for (int failures = 0; failures < kMaxAttempts;) {
    if (failures > 0) co_await WaitSeconds{static_cast<float>(1 << failures)};
    co_await WaitUntil{[this] { return _listener->IsQuiet() && Ajax::Complete(); }};
    const int changesBefore = _changeCount;
    const Object listener;
    std::optional<bool> loadResult;
    OnProfileWanted({&listener, [&loadResult](bool result) { loadResult = result; }});
    // A restart of the game cancels all requests, and the callback is never called. So the wait also ends when no
    // request is pending.
    co_await WaitUntil{[&loadResult] { return loadResult.has_value() || Ajax::Complete(); }};
    const bool isLoaded = loadResult.value_or(false);
    if (isLoaded && _changeCount == changesBefore && Ajax::Complete()) {
      _lastReloadTime = Time::Now();
      OnProfileUpToDate();
      co_return;
    }
    failures = isLoaded ? 0 : failures + 1;
  }
  Log::Error("[GMNetworkManager] The web server does not tell the profile: it may be out of date");
}
