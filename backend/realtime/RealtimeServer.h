#pragma once

#include "engine/debug/Console.h"
#include "engine/net/Server.h"
#include "game/net/protocol/ServerRecords.h"

namespace backend {

// A realtime server, which can be stopped and started again.
class RealtimeServer : public engine::Object {
 public:
  RealtimeServer(int id, ServerNetworkType type, int number);

  // Start the server for clients of this process, or at an address of this machine. With port 0, the system chooses
  // one. Listen returns false if a port is in use.
  void ServeInProcess();
  bool Listen(const std::string& address, int tcpPort, int udpPort);
  bool Listen(const std::string& address, int port) { return Listen(address, port, port); }

  // Returns the name of the console variable `isRunning`, for example "BackendGameLogic1".
  static std::string SwitchName(ServerNetworkType type, int number);
  engine::ConsoleVariable<bool> isRunning;
  void DropClients();

  ServerNetworkType Type() const { return static_cast<ServerNetworkType>(_item.t); }
  const JSON_SrvItem& Item() const { return _item; }  // the server's entry in the reply to a login
  engine::Server& Server() { return _server; }

 private:
  void OnRunningChanged(const bool& runs);
  bool Open();

  engine::Server _server;
  JSON_SrvItem _item;
  bool _isInProcess = false, _isOpen = false;
};

}  // namespace backend
