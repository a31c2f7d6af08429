#pragma once

#include <vector>

#include "engine/wire/Value.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/net/protocol/SocialProtocol.h"
#include "game/rooms/connectors/BaseRoomConnector.h"

class Squad;

// How a squad gets into one room: the leader creates a battle squad on a battle server and reports it to the social
// server, which notifies the members. Each member joins the battle squad, and the battle server finds a room for all.
class BaseSquadConnector : public BaseRoomConnector {
 protected:
  using BaseRoomConnector::BaseRoomConnector;
  void Connect(const ServerConfigPtr& server);
  static std::string GameLogicHost();
  void OnCancelWaitingPlayersBtnClickedHandler() override;
};

// Takes the leader of a squad into the squad's room.
class CreateSquadConnector : public BaseSquadConnector {
 public:
  explicit CreateSquadConnector(Squad* s);
  bool Start() override;

 private:
  void OnGetSquadSignature(const std::optional<std::string>& signature);
  void Search() override;
  void OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers);
  void OnConnectionErrorEvent(const std::string& reason) override;
  void SendRequest() override;
  void BSCC_OnMakeSquadEvent(battle::ReturnCode rc, int battleSquadID, const engine::Dictionary& data);
  void SquadController_OnBattleSquadReadyOpDoneEvent(social::ReturnCode rc);

  engine::Ref<Squad> _squad;  // null once the squad has ended
  const MyRoomSettings _roomSettings;
  std::string _signature;
};

// Takes a member of a squad who is not the leader into the squad's room.
class JoinSquadConnector : public BaseSquadConnector {
 public:
  JoinSquadConnector(ServerConfigPtr sc, int battleSquadID);
  bool Start() override;

 private:
  void Search() override;
  void SendRequest() override;
  void OnJoinSquadFailed(battle::ReturnCode rc);

  const ServerConfigPtr _squadsServer;
  const int _battleSquadID;
};
