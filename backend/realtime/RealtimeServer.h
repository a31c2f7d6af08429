#pragma once

#include "engine/debug/Console.h"
#include "engine/net/Server.h"
#include "game/net/protocol/ServerRecords.h"

namespace backend {

// One of the realtime servers. It can die and come back.
class RealtimeServer : public engine::Object {
 public:
  RealtimeServer(int id, ServerNetworkType type, int number);

  // Starts it, for clients of this process or at an address of this machine. The port is for UDP and TCP; with 0 the
  // system chooses. False when it is taken.
  void ServeInProcess();
  bool Listen(const std::string& address, int tcpPort, int udpPort);
  bool Listen(const std::string& address, int port) { return Listen(address, port, port); }

  // Testers find it as "BackendGameLogic1" and the like.
  static std::string SwitchName(ServerNetworkType type, int number);
  engine::ConsoleVariable<bool> isRunning;
  void DropClients();

  ServerNetworkType Type() const { return static_cast<ServerNetworkType>(_item.t); }
  const JSON_SrvItem& Item() const { return _item; }  // as a login lists it
  engine::Server& Server() { return _server; }

 private:
  void OnRunningChanged(const bool& runs);
  bool Open();

  engine::Server _server;
  JSON_SrvItem _item;
  bool _isInProcess = false, _isOpen = false;
};

}  // namespace backend
