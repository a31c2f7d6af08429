#pragma once

#include "game/net/battle/BattleListener.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/servers/ServerConfig.h"

// Gets information from one battle server over a short connection. The owner calls Update until IsRefreshed.
class BaseServerInfoListener : public BattleListener {
 public:
  ENGINE_NESTED_ENUM(BattlePingState, uint8_t, None = 1, Connecting, Connected,
                     Ready,         // the server has replied; the connection is being closed
                     Disconected);  // the connection ended without a reply

  explicit BaseServerInfoListener(ServerConfigPtr serverConfig);

  // Returns false if the connection could not be started. With `isInfiniteUpdate` it stays open after the reply.
  virtual bool Start(bool isInfiniteUpdate) = 0;
  void Update() override;

  // Returns whether the request has finished since the last call, or a connection of an infinite update was lost.
  bool TakeOutcome() { return std::exchange(_hasOutcome, false); }
  // Why there is no reply. Empty if there is one.
  const std::string& Error() const { return _error; }

  const ServerConfigPtr ServerConfig;
  bool IsAvailable() const { return _isAvailable; }  // the server accepts players
  bool IsRefreshed() const { return _isRefreshed; }  // the server has replied, or the request has failed
  std::string ToString() const;

  void OnOperationResponse(const engine::OperationResponse& response) override;

 protected:
  bool Start(bool isInfiniteUpdate, const char* appName, const std::optional<engine::Dictionary>& authData);
  void OnConnected() override;
  void OnEnded(engine::StatusCode reason) override;
  virtual void OnAvailable() = 0;
  // Call this when the server's reply is complete.
  void OnAnswered();

 private:
  void OnJoinedToLobby(const battle::JoinLobbyResponse& response, battle::ReturnCode returnCode);
  void FinishRequest(std::string error);

  BattlePingState _state = BattlePingState::None;
  bool _isInfiniteUpdate = false;
  bool _isAvailable = false, _isRefreshed = false, _hasOutcome = false;
  std::string _error;
  float _timeToDisconnect = 0;  // seconds until the timeout; counted down by Update
};

// Asks whether the server accepts players, and measures its ping.
class BattleServerPingListener : public BaseServerInfoListener {
 public:
  using BaseServerInfoListener::BaseServerInfoListener;
  bool Start(bool isInfiniteUpdate) override;

 private:
  void OnAvailable() override { OnAnswered(); }
};

// Gets the server's rooms and their changes, and passes them to RoomListManager.
class BattleServerInfoListener : public BaseServerInfoListener {
 public:
  using BaseServerInfoListener::BaseServerInfoListener;
  bool Start(bool isInfiniteUpdate) override;

  void OnEvent(const engine::EventData& event) override;

 private:
  void OnAvailable() override {}  // no request is needed: the server sends its list by itself
};
