#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/net/Server.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/servers/ServerConfigManager.h"

// A battle server in this process, listed like those of a login reply. The test handles the requests of its battles.
class TestBattleServer : public engine::Server {
 public:
  explicit TestBattleServer(int id) : address(engine::Format("battle{0}.inproc", id)) {
    ListenInProcess(engine::Format("{0}:5055", address));
    // Both applications reply to the same requests.
    for (const char* application : {"PING", "ROOMS"}) {
      applications[application].onOperation = [this](engine::ServerClient& client,
                                                     const engine::OperationRequest& request) {
        ++questions;
        if (isSilent || questions <= lostQuestions) return;
        client.Send(engine::OperationResponse{
            .code = request.code,
            .returnCode = returnCode,
            .parameters = engine::WriteRecord(battle::JoinLobbyResponse{.Available = isAvailable})});
        if (client.ApplicationName() == "ROOMS" && sendsRooms) SendRooms(battle::EventCode::RoomList, rooms);
      };
    }
  }

  // Sends an event to all clients in a battle.
  void SendToAll(auto code, engine::Dictionary parameters) {
    for (engine::ServerClient* client : Clients("BATTTLE")) {
      client->Send(engine::EventData{.code = static_cast<uint8_t>(code), .parameters = parameters});
    }
  }
  void SendRooms(battle::EventCode code, const engine::Dictionary& rows) {
    for (engine::ServerClient* client : Clients("ROOMS")) {
      client->Send(engine::EventData{.code = static_cast<uint8_t>(code), .parameters = {{245, rows}}});
    }
  }

  const std::string address;
  bool isAvailable = true, isSilent = false, sendsRooms = true;
  int16_t returnCode = 0;
  int questions = 0, lostQuestions = 0;
  engine::Table rooms;
};

// Creates `count` servers and lists only these. Their ids start at 1.
inline std::vector<std::unique_ptr<TestBattleServer>> ListBattleServers(int count) {
  std::vector<std::unique_ptr<TestBattleServer>> servers;
  std::vector<JSON_SrvItem> items;
  for (int id = 1; id <= count; ++id) {
    servers.push_back(std::make_unique<TestBattleServer>(id));
    items.push_back(
        {.i = id, .t = static_cast<int>(ServerNetworkType::Battle), .h = servers.back()->address, .udp = 5055});
  }
  ServerConfigManager::Instance().Update(items, "eu");
  return servers;
}
