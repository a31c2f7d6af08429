/*
 * Brings the leader and the other members of a squad into one battle room. The leader's way is a
 * chain of callbacks: signature, loading window, server list, connection, MakeSquad, and finally
 * the report to the social server. Another member already has the server and the battle squad's
 * id, so that connector connects directly and sends JoinSquad. Failed steps are reported to the
 * player through ShowErrorPopup.
 */
#include "game/rooms/connectors/SquadConnectors.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/rooms/discovery/ServerCheckerHelper.h"
#include "game/social/SquadController.h"

using namespace engine;
using battle::ReturnCode;

void BaseSquadConnector::Connect(const ServerConfigPtr& server) {
  // The lambda copies the server pointer, because it may run after this call has returned, when
  // the caller's reference may be gone.
  WaitConnectionToGameLogicServer({this, [=, this] {
                                     if (ConnectToServer(server)) return;
                                     ShowErrorPopup(Format("Cant connect to battle server={0}", *server));
                                   }});
}

std::string BaseSquadConnector::GameLogicHost() {
  // Goes to the battle server with both MakeSquad and JoinSquad.
  return GMNetworkManager::Instance().CurrentServerInfo->HostV4();
}

void BaseSquadConnector::OnCancelWaitingPlayersBtnClickedHandler() {
  Log::Info("[{0}.OnCancelWaitingPlayersBtnClickedHandler()]", _name);
  Controller().LeaveRoomBySearchingOrCreatingTimeout();
}

// --- CreateSquadConnector

CreateSquadConnector::CreateSquadConnector(Squad* s)
    : BaseSquadConnector("CreateSquadConnector"), _squad(s), _roomSettings(s->MyRoomSettings) {}

bool CreateSquadConnector::Start() {
  Log::Info("[CreateSquadConnector.Create] squad={0}", *_squad);
  if (!CheckEquippedWeapons()) {
    Log::Error("[CreateSquadConnector.OnLoadingBattleSceneLoaded] CheckEquippedWeapons returned false. squad={0}",
               *_squad);
    return false;
  }
  // Start returns true before the signature has arrived. Later failures are therefore shown in a
  // popup and not returned.
  SquadController::Instance().SendMakeBattleSquadOnAjax({this, &CreateSquadConnector::OnGetSquadSignature});
  return true;
}

void CreateSquadConnector::OnGetSquadSignature(const std::optional<std::string>& signature) {
  // The two cases get different texts: no value is shown as an unavailable main server, and an
  // empty signature as a squad that has changed.
  if (!signature || signature->empty()) {
    Log::Error("CreateSquadConnector [Create(...)] Signature is null! _squad={0}", _squad.Get());
    return ShowErrorPopup(signature ? "Errors/squadHasChanged" : "Main server is temporary unavailable");
  }
  Log::Info("[CreateSquadConnector.OnGetSquadSignature] squad={0}", _squad.Get());
  // Kept until SendRequest passes it to MakeSquad, several callbacks later.
  _signature = *signature;
  // The constructor copied these settings, so they can be used here even if the squad has ended in
  // the meantime.
  OpenLoadingWindow(RoomConnectionMode::Create, _roomSettings.Map(), _roomSettings.GameMode());
}

void CreateSquadConnector::Search() {
  ServerCheckerHelper::Init().OnComplete.Add(this, &CreateSquadConnector::OnRefreshBattleServers);
}

void CreateSquadConnector::OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers) {
  // This check must stay first, since front() is undefined for an empty vector.
  if (servers.empty()) return ShowErrorPopup("Battle servers is temporary unavailable");
  Connect(ForcedServerOr(servers.front()));
}

void CreateSquadConnector::OnConnectionErrorEvent(const std::string&) {
  ShowErrorPopup("Can`t connect to battle server");
}

void CreateSquadConnector::SendRequest() {
  // The squad may have ended while the connection was being made. Everything below dereferences
  // it, so this check comes first.
  if (!_squad) return ShowErrorPopup(EnumText(ReturnCode::SquadNotExist));
  Log::Info("[CreateSquadConnector.OnConnectingDoneHandler] squad={0}, gameLogicHost={1}", *_squad, GameLogicHost());
  // Both receivers are added before the request is sent, so that no answer can arrive without one.
  Controller().OnMakeSquadEvent.Add(this, &CreateSquadConnector::BSCC_OnMakeSquadEvent);
  // The leader only receives this refusal if none of his opponents in a custom game has come.
  Controller().OnJoinSquadFailedEvent.Add(this, [this](ReturnCode) { ShowErrorPopup("Errors/squadHasNoOpponents"); });
  Controller().MakeSquad(GameLogicHost(), *_squad, _signature, RoomSettingsRequest::Of(_roomSettings));
}

void CreateSquadConnector::BSCC_OnMakeSquadEvent(ReturnCode rc, int battleSquadID, const Dictionary& data) {
  const std::string server = BattleServer()->GetServerDescriptionJson();
  // Logged before the return code is checked, so that refusals appear in the log too. The squad
  // may have ended by now; its id is then logged as 0.
  Log::Info(
      "[CreateSquadConnector.BSCC_OnMakeSquadEvent] rc={0}, squadID={1}, battleSquadID={2}, battleServerInfoJson={3}",
      rc, _squad ? _squad->ID : 0, battleSquadID, server);
  if (rc != ReturnCode::Ok) return ShowErrorPopup(EnumText(rc));
  SquadController& squads = SquadController::Instance();
  // Subscribed before sending, for the same reason as in SendRequest. The description in `server`
  // tells the social server which battle server holds the new battle squad.
  squads.OnBattleSquadReadyOpDoneEvent.Add(this, &CreateSquadConnector::SquadController_OnBattleSquadReadyOpDoneEvent);
  if (!squads.SendSquadReady(server, battleSquadID, data)) ShowErrorPopup("SendOpSquadReady error!");
}

void CreateSquadConnector::SquadController_OnBattleSquadReadyOpDoneEvent(social::ReturnCode rc) {
  Log::Info("[CreateSquadConnector.SocialNetworkManager_OnBattleSquadReadyOpDone] CurrentSquad={0}, rc={1}",
            SquadController::Instance().CurrentSquad(), rc);
  // Only the first answer matters. SquadController is shared, so the receiver is removed before
  // the result is looked at.
  SquadController::Instance().OnBattleSquadReadyOpDoneEvent.RemoveReceiver(*this);
  if (rc != social::ReturnCode::Ok) ShowErrorPopup(Format("SendOpSquadReady error! rc={0}", rc));
}

// --- JoinSquadConnector

JoinSquadConnector::JoinSquadConnector(ServerConfigPtr sc, int battleSquadID)
    : BaseSquadConnector("JoinSquadConnector"), _squadsServer(std::move(sc)), _battleSquadID(battleSquadID) {}

bool JoinSquadConnector::Start() {
  Log::Info("[JoinSquadConnector.Join] sc={0}", *_squadsServer);
  if (!CheckEquippedWeapons()) {
    Log::Error("[JoinSquadConnector.Join] CheckEquippedWeapons returned false");
    return false;
  }
  // Added before the window opens, and so before SendRequest can provoke a refusal.
  Controller().OnJoinSquadFailedEvent.Add(this, &JoinSquadConnector::OnJoinSquadFailed);
  OpenLoadingWindow(RoomConnectionMode::Join);
  return true;
}

void JoinSquadConnector::Search() {
  Connect(_squadsServer);
}

void JoinSquadConnector::SendRequest() {
  // A result of false means that the request was not sent, so no refusal event can be expected. It
  // is handled like a connection error.
  if (Controller().JoinSquad(GameLogicHost(), _battleSquadID)) return;
  Log::Error(
      "[JoinSquadConnector.OnConnectingToBattleServerDone] Can't send JoinSquad operation! gmHost={0}, "
      "_battleSquadID={1}",
      GameLogicHost(), _battleSquadID);
  OnConnectionErrorEvent("");
}

void JoinSquadConnector::OnJoinSquadFailed(ReturnCode rc) {
  // A battle squad that no longer exists gets its own text. Other codes are shown with their
  // value.
  const bool isOver = rc == ReturnCode::SquadNotExist;
  ShowErrorPopup(isOver ? "Errors/squadSearchEnded" : Format("Cant join room. ReturnCode={0}. ", rc));
}
