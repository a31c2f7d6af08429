#pragma once

#include "engine/scene/Component.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

// This folder has what the realtime connections share: the bases of listeners and connections, and signing in.

// What the connections to the game-logic, clan and social servers share: which server a player gets, how it is reached,
// and how a lost connection comes back.
//
// A player always starts on the same server of a list. After a disconnection the same server is tried again, 3 seconds
// later; after some in a row, the next one in the list. When all of them have failed three times over, the network
// itself is probed anew and the counting starts afresh. It goes on until a connection stands or StopReconnecting is
// called.
class ServerConnection : public engine::Component {
 public:
  static constexpr float CONNECT_TIMEOUT = 3.0f;  // seconds before a reconnection

  // To the player's server. False when none is listed or no attempt could start; success comes later.
  virtual bool Connect();
  // Over TCP where the server has a port for it and the attempt starts, else over UDP.
  virtual bool Connect(const ServerConfigPtr& server);
  void Disconnect();

  bool Connected() const;
  int Ping() const;  // milliseconds, 0 without a connection
  std::string GetPeerState() const;
  std::string GetOverallStateDescription() const;

  ServerConfigPtr CurrentServerInfo;  // of the last attempt that started

  void OnPhysicsStep() override;

 protected:
  // What differs between the kinds of servers.
  struct Kind {
    ServerNetworkType type;
    const char* application;
    int disconnectionsBeforeSwitch;  // from this one in a row on, the next server is tried
    const char* manager;             // begins the log lines
    // Log lines: no server is listed; another server is tried ({0}: why the connection was lost); all of them failed
    // ({0}: how often).
    const char *listIsEmpty, *triesOther, *allFailed;
  };
  explicit ServerConnection(const Kind& kind) : _kind(kind) {}

  virtual Listener* GetListener() const = 0;
  virtual BaseServersConfig::List Servers() const;
  // Every listed server failed several times in a row; the network is being probed.
  virtual void OnAllServersFailed() {}

  // For the handlers of the listener's events.
  void CountConnection();
  void CountDisconnection(const std::string& reason);  // and comes back later
  void StopReconnecting();
  // The one after the current server; the first after the last, or when the current one is not listed.
  ServerConfigPtr NextServer(const BaseServersConfig::List& servers) const;

  int _disconnectCounter = 0;  // since the last connection

 private:
  engine::Routine Reconnect(ServerConfigPtr server);

  const Kind _kind;
  int _totalDisconnectCounter = 0;  // since the last connection, or since all servers had failed
  engine::RoutineHandle _reconnecting;
};
