/*
 * Checks all battle servers in parallel and reports the usable ones in order of ping. Check starts
 * one PingListener for each server and services them at each physics step until all are inactive
 * or the time is up. Each listener connects, repeats its request until a reply arrives, and then
 * disconnects. TakeResult then builds the list for OnComplete from their Availabe and Ping.
 */
#include "game/rooms/discovery/ServerCheckerHelper.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

PingListener::PingListener(ServerConfigPtr conf) : Listener(PeerProtocol::Udp), ServerConf(std::move(conf)) {}

void PingListener::BeginCheck() {
  _timeoutMaxExecute = Time::RealSinceStart() + Timeout;
  const ServerConfig::Route route = ServerConf->FastRoute();
  Peer().SetProtocol(route.protocol);
  // If the connection cannot be started, the check is over at once, and the server keeps the
  // values for "no reply".
  _isActive = Connect(route.address, AppName);
}

void PingListener::ServiceCheck() {
  // The timeout is tested first, because StopCheck clears `_isActive` and so prevents another
  // request.
  if (_isActive && Time::RealSinceStart() > _timeoutMaxExecute) StopCheck();
  if (_isActive && Peer().State() == PeerState::Connected && Time::RealSinceStart() > _nextRequestTime) Ask();
  Service();
}

// Sends the request, and repeats it until a reply arrives, because both may be lost.
void PingListener::Ask() {
  constexpr double kReplyTimeoutSeconds = 0.5;
  // A connection made 0.1 s after the start allows requests at about 0.1, 0.6, 1.1 and 1.6 s
  // before the timeout at 2 s.
  _nextRequestTime = Time::RealSinceStart() + kReplyTimeoutSeconds;
  Peer().OpCustom(OperationCode, {}, false);
}

void PingListener::StopCheck() {
  _isActive = false;
  if (Peer().State() != PeerState::Disconnected) Disconnect();
}

void PingListener::OnStatusChanged(StatusCode statusCode) {
  // Ask also moves `_nextRequestTime`, so ServiceCheck does not send a second request right away.
  if (statusCode == StatusCode::Connect) Ask();
  if (statusCode == StatusCode::Disconnect) _isActive = false;
}

void PingListener::OnOperationResponse(const OperationResponse& response) {
  // Repeated requests can bring several replies. The first one ends the check, and later ones are
  // ignored.
  if (!_isActive) return;
  if (response.code == OperationCode) {
    constexpr int kAvailable = 1;
    Availabe = response.parameters.GetOr(kAvailable, false);
    Ping = Peer().RoundTripTime();
  }
  StopCheck();
}

std::string PingListener::ToString() const {
  return Format("{0} Available:{1} Ping:{2}", ServerConf->Host(), Availabe, Ping);
}

ServerCheckerHelper& ServerCheckerHelper::Init() {
  static int counter = 0;
  // Check waits for at least one physics step before it raises OnComplete, so a handler added
  // right after Init is in time.
  return SceneObject::Create(Format("ServerCheckerHelper_{0}", ++counter)).AddComponent<ServerCheckerHelper>();
}

Routine ServerCheckerHelper::Check() {
  for (const ServerConfigPtr& server : ServerConfigManager::Instance().GetAllBattleServers()) {
    _allServers.push_back(std::make_unique<PingListener>(server));
    _allServers.back()->BeginCheck();
  }
  const double endTime = Time::RealSinceStart() + MAX_TIMEOUT;
  Log::Info("SCH Begin: {0}", Time::RealSinceStart());
  const auto isWaiting = [this] {
    // With no servers this stays true, so the loop runs until `endTime` and the result is empty.
    return _allServers.empty() ||
           std::ranges::any_of(_allServers, [](const auto& server) { return server->IsActive(); });
  };
  do {
    co_await NextPhysicsStep();
    for (const auto& server : _allServers) server->ServiceCheck();
  } while (isWaiting() && Time::RealSinceStart() < endTime);
  if (isWaiting()) Log::Info("SCH OnComplete force");
  // The list is a temporary, so a handler that needs it later must copy it.
  OnComplete(TakeResult());
  SceneObject::Destroy(&Owner());
}

BaseServersConfig::List ServerCheckerHelper::TakeResult() {
  // Servers without a reply have the maximum ping and go last: 40, no reply, 25 becomes 25, 40, no
  // reply.
  std::ranges::stable_sort(_allServers, {}, [](const auto& server) { return server->Ping; });
  const auto isAvailable = [](const auto& server) { return server->Availabe; };
  const bool isAnyAvailable = std::ranges::any_of(_allServers, isAvailable);
  if (!isAnyAvailable) Log::Error("SCH Add all servers not have availServers");
  BaseServersConfig::List result;
  for (const auto& server : _allServers) {
    if (!isAnyAvailable || isAvailable(server)) result.push_back(server->ServerConf);
  }
  Log::Info("SCH All End: {0}", Time::RealSinceStart());
  return result;
}
