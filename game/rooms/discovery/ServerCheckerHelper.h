#pragma once

#include "engine/scene/Component.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

// Asks one battle server whether it accepts players, and measures its ping.
class PingListener : public Listener {
 public:
  static constexpr const char* AppName = "PING";
  static constexpr uint8_t OperationCode = 1;
  static constexpr double Timeout = 2;  // seconds

  explicit PingListener(ServerConfigPtr conf);

  void BeginCheck();
  // Call this repeatedly until IsActive() returns false.
  void ServiceCheck();
  bool IsActive() const { return _isActive; }

  const ServerConfigPtr ServerConf;
  bool Availabe = false;
  int Ping = std::numeric_limits<int>::max();  // milliseconds; the maximum until there is a reply
  std::string ToString() const;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;

 private:
  void Ask();
  void StopCheck();

  bool _isActive = false;
  double _timeoutMaxExecute = 0, _nextRequestTime = 0;  // seconds of real time
};

// Finds the battle servers that accept players. All are checked at the same time:
//
//   ServerCheckerHelper::Init().OnComplete.Add(this, &MatchMakerConnector::OnRefreshBattleServers);
//
// It destroys itself after OnComplete.
class ServerCheckerHelper : public engine::Component {
 public:
  static ServerCheckerHelper& Init();

  // The available servers, sorted by ping. If none is available, all servers. Raised once.
  engine::Event<const BaseServersConfig::List&> OnComplete;

  void OnCreate() override { StartRoutine(Check()); }

 private:
  static constexpr double MAX_TIMEOUT = 7;  // seconds
  engine::Routine Check();
  BaseServersConfig::List TakeResult();

  std::vector<std::unique_ptr<PingListener>> _allServers;
};
