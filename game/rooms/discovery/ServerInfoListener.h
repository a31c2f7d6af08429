#pragma once

#include "game/net/battle/BattleListener.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/servers/ServerConfig.h"

// Asks one battle server one question over a short connection. Whoever started it calls Update until the question is
// settled.
class BaseServerInfoListener : public BattleListener {
 public:
  ENGINE_NESTED_ENUM(BattlePingState, uint8_t, None = 1, Connecting, Connected,
                     Ready,         // answered; the connection ends by itself
                     Disconected);  // the connection ended without an answer

  explicit BaseServerInfoListener(ServerConfigPtr serverConfig);

  // False when nothing can come of it. With `isInfiniteUpdate` the connection stays after the answer.
  virtual bool Start(bool isInfiniteUpdate) = 0;
  void Update() override;

  // Whether the question has been settled, or the connection that was to stay has been lost, since this was last asked.
  bool TakeOutcome() { return std::exchange(_hasOutcome, false); }
  // Why there is no answer; empty after one.
  const std::string& Error() const { return _error; }

  const ServerConfigPtr ServerConfig;
  bool IsAvailable() const { return _isAvailable; }  // the server takes players
  bool IsRefreshed() const { return _isRefreshed; }  // answered or given up
  std::string ToString() const;

  void OnOperationResponse(const engine::OperationResponse& response) override;

 protected:
  bool Start(bool isInfiniteUpdate, const char* appName, const std::optional<engine::Dictionary>& authData);
  void OnConnected() override;
  void OnEnded(engine::StatusCode reason) override;
  virtual void OnAvailable() = 0;
  // The server has said all.
  void OnAnswered();

 private:
  void OnJoinedToLobby(const battle::JoinLobbyResponse& response, battle::ReturnCode returnCode);
  void Settle(std::string error);

  BattlePingState _state = BattlePingState::None;
  bool _isInfiniteUpdate = false;
  bool _isAvailable = false, _isRefreshed = false, _hasOutcome = false;
  std::string _error;
  float _timeToDisconnect = 0;  // seconds of servicing that are left
};

// Does the server take players, and how fast is it?
class BattleServerPingListener : public BaseServerInfoListener {
 public:
  using BaseServerInfoListener::BaseServerInfoListener;
  bool Start(bool isInfiniteUpdate) override;

 private:
  void OnAvailable() override { OnAnswered(); }
};

// Which rooms does it have? They and their changes go to RoomListManager.
class BattleServerInfoListener : public BaseServerInfoListener {
 public:
  using BaseServerInfoListener::BaseServerInfoListener;
  bool Start(bool isInfiniteUpdate) override;

  void OnEvent(const engine::EventData& event) override;

 private:
  void OnAvailable() override {}  // the server sends its list
};
