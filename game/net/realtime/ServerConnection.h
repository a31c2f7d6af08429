#pragma once

#include "engine/scene/Component.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

// This folder has the common parts of all realtime connections: base classes of listeners and connections, and
// authentication.

// Base class of the connections to the game-logic, clan and social servers. It chooses the server, connects to it, and
// reconnects after a disconnection.
//
// A player always starts with the same server of a list. Three seconds after a disconnection, the same server is tried
// again; after several disconnections in a row, the next one in the list. When all servers have failed three times, the
// network is probed again and the counters are reset. This continues until a connection succeeds or StopReconnecting is
// called.
class ServerConnection : public engine::Component {
 public:
  static constexpr float CONNECT_TIMEOUT = 3.0f;  // seconds before a reconnection

  // Connects to the player's server. Returns false if the list is empty or no attempt could start. Success is reported
  // later by the listener.
  virtual bool Connect();
  // Uses TCP if the server has a TCP port and the attempt can start, otherwise UDP.
  virtual bool Connect(const ServerConfigPtr& server);
  void Disconnect();

  bool Connected() const;
  int Ping() const;  // milliseconds; 0 without a connection
  std::string GetPeerState() const;
  std::string GetOverallStateDescription() const;

  ServerConfigPtr CurrentServerInfo;  // the server of the current connection, or of the last attempt

  void OnPhysicsStep() override;

 protected:
  // The settings that differ between the types of servers.
  struct Kind {
    ServerNetworkType type;
    const char* application;
    int disconnectionsBeforeSwitch;  // after this number of disconnections in a row, the next server is tried
    const char* logName;             // prefix of the log lines
    // Log lines: the server list is empty; another server is tried ({0}: reason of the disconnection); all servers have
    // failed ({0}: number of disconnections).
    const char *emptyListLog, *switchLog, *allFailedLog;
  };
  explicit ServerConnection(const Kind& kind) : _kind(kind) {}

  virtual Listener* GetListener() const = 0;
  virtual BaseServersConfig::List Servers() const;
  // Called when every listed server has failed several times in a row. The network is being probed.
  virtual void OnAllServersFailed() {}

  // Derived classes call these functions when the listener has connected or disconnected.
  void CountConnection();
  void CountDisconnection(const std::string& reason);  // also schedules a reconnection
  void StopReconnecting();
  // Returns the server after the current one. Returns the first server if the current one is the last, or is not in the
  // list.
  ServerConfigPtr NextServer(const BaseServersConfig::List& servers) const;

 private:
  engine::Routine Reconnect(ServerConfigPtr server);

  const Kind _kind;
  int _disconnectCounter = 0;  // number of disconnections since the last connection, or since all servers failed
  engine::RoutineHandle _reconnecting;
};
