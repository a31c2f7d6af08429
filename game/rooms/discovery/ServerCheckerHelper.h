#pragma once

#include "engine/scene/Component.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

// Asks one battle server whether it takes players, and measures how fast it answers.
class PingListener : public Listener {
 public:
  static constexpr const char* AppName = "PING";
  static constexpr uint8_t OperationCode = 1;
  static constexpr double Timeout = 2;  // seconds

  explicit PingListener(ServerConfigPtr conf);

  void BeginCheck();
  // Until the check is over.
  void ServiceCheck();
  bool IsActive() const { return _isActive; }

  const ServerConfigPtr ServerConf;
  bool Availabe = false;
  int Ping = std::numeric_limits<int>::max();  // milliseconds; the maximum until there is an answer
  std::string ToString() const;

  void OnOperationResponse(const engine::OperationResponse& response) override;
  void OnStatusChanged(engine::StatusCode statusCode) override;

 private:
  void Ask();
  void StopCheck();

  bool _isActive = false;
  double _timeoutMaxExecute = 0, _nextQuestion = 0;  // on the real clock
};

// Finds the battle servers that take players, all at once:
//
//   ServerCheckerHelper::Init().OnComplete.Add(this, &MatchMakerConnector::OnRefreshBattleServers);
//
// It is gone after its answer.
class ServerCheckerHelper : public engine::Component {
 public:
  static ServerCheckerHelper& Init();

  // The available servers, the fastest first; all of them when none says that it is available. Raised once.
  engine::Event<const BaseServersConfig::List&> OnComplete;

  void OnCreate() override { StartRoutine(Check()); }

 private:
  static constexpr double MAX_TIMEOUT = 7;  // seconds
  engine::Routine Check();
  BaseServersConfig::List TakeResult();

  std::vector<std::unique_ptr<PingListener>> _allServers;
};
