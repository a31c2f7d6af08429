#pragma once

#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/net/Server.h"
#include "engine/scene/FrameLoop.h"
#include "game/net/protocol/RecordEvents.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/profile/user/LocalUser.h"
#include "tests/game/profile/Profile.h"

// Signs in a player of level 20, and runs an application to which the client connects. It records the client's
// messages, and sends those of the test.
class FakeServer {
 public:
  static constexpr int kUser = 7;

  FakeServer(ServerNetworkType type, std::string application, int count = 1) : _application(std::move(application)) {
    engine::Time::UseManualClock();
    GiveProfile(engine::Format(R"({{"info":{{"u_id":{0},"un":"Ann","lvl":20}}}})", kUser));
    std::vector<JSON_SrvItem> items;
    for (int i = 0; i < count; ++i) {
      items.push_back({.i = i, .t = static_cast<int>(type), .h = engine::Format("server{0}.inproc", i), .tcp = 4530});
      server.ListenInProcess(items.back().h + ":4530");
    }
    ServerConfigManager::Instance().Update(items, "EU");
    server.applications[_application].onOperation = [this](engine::ServerClient& client,
                                                           const engine::OperationRequest& request) {
      heard.push_back(request);
      if (onOperation) onOperation(client, request);
    };
  }

  // Returns the text form of all messages since the last call.
  std::vector<std::string> Take() {
    std::vector<std::string> texts;
    for (const engine::OperationRequest& request : std::exchange(heard, {})) {
      texts.push_back(engine::Format("{0} {1}", request.code, request.parameters));
    }
    return texts;
  }

  // Sends to all clients. The message has arrived when the call returns.
  template <class Record>
  void Tell(const Record& record) {
    Send(MessageOf(record));
  }
  void Send(const engine::EventData& event) { SendAny(event); }
  void Answer(auto code, engine::Dictionary parameters = {}, int16_t returnCode = 0) {
    SendAny(engine::OperationResponse{
        .code = static_cast<uint8_t>(code), .returnCode = returnCode, .parameters = std::move(parameters)});
  }

  engine::Server server;
  std::vector<engine::OperationRequest> heard;
  std::function<void(engine::ServerClient&, const engine::OperationRequest&)> onOperation;

 private:
  void SendAny(const auto& message) {
    for (engine::ServerClient* client : server.Clients(_application)) client->Send(message);
    engine::FrameLoop::Run(0.1f);
  }
  std::string _application;
};
