/*
 * Each helper connects to one server, tries to enter one room and reports the result to its owner
 * through a callback. Connect opens the connection, OnConnected passes control to the subclass,
 * and the controller's replies drive the remaining steps. One subclass first asks which room a
 * user is in, another waits for the lobby before it reconnects. Failures go through Fail and
 * Finish, which disposes the helper before it reports.
 */
#include "game/rooms/connectors/RoomConnectingHelpers.h"

#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/connection/BattleServerConnectionController.h"

using namespace engine;
using namespace battle;

namespace {

BattleServerConnectionController& Controller() {
  return BattleServerConnectionController::Instance();
}

}  // namespace

// `subject` serves only the error messages and tells what was sought: for room 17 it is RoomID=17.
RoomConnectingHelper::RoomConnectingHelper(const char* name, ServerConfigPtr server, std::string subject,
                                           WorkDone onWorkDone)
    : Server(std::move(server)), _name(name), _subject(std::move(subject)), _onWorkDone(std::move(onWorkDone)) {}

void RoomConnectingHelper::Connect() {
  // The handlers are added before the call to the controller's Connect, so an event raised while
  // it runs is not missed.
  Controller().OnConnectedToServerEvent.Add(this, &RoomConnectingHelper::OnConnected);
  Controller().OnConnectionErrorEvent.Add(this, [this](const std::string& reason) {
    Fail("OnConnectionErrorHandler", Format("Server={0}, reason={1}", *Server, reason));
  });
  // Stays subscribed through the later steps, so a connection lost while waiting for a reply ends
  // the helper as a failure.
  Controller().OnDisconnectedFromServerEvent.Add(this, [this](const std::string& reason, bool isManaged) {
    Fail("OnDisconnectedFromServerHandler",
         Format("Server={0}, reason={1}, {2}, isManagedDisconnection={3}", *Server, reason, _subject, isManaged));
  });
  if (!Controller().Connect(Server))
    Fail("ConnectToServer", Format("Can't connect. Server={0}, {1}", *Server, _subject));
}

// Unlike BaseRoomConnector, goes on to the next step without waiting for the configuration.
void RoomConnectingHelper::OnConnected() {
  // The battle needs the configuration. The server replies in order, so it arrives before the room.
  if (!BattleServerConfigsController::Switch(Server->HostV4())) Controller().RequestServerConfig();
  OnConnectedToServerHandler();
}

void RoomConnectingHelper::JoinAsSpectator(int roomID) {
  Controller().OnJoinedToRoomEvent.Add(this, [this, roomID](ReturnCode rc, const std::string&) {
    if (rc == ReturnCode::Ok) return Succeed();
    Fail("OnJoinedToRoomHandler", Format("Cant join room! rc={0}, Server={1}, RoomID={2}", rc, *Server, roomID));
  });
  Controller().JoinRoomAsSpectator(roomID);
}

void RoomConnectingHelper::Fail(const char* step, const std::string& error) {
  Log::Error("[{0}.{1}] {2}", _name, step, error);
  // Comes before the report: the owner may start another helper in its callback, and a later
  // Disconnect would close that helper's connection.
  Controller().Disconnect();
  Finish(false, error);
}

void RoomConnectingHelper::Finish(bool result, const std::string& error) {
  Dispose();
  // Nothing may use the members after this call, because the owner may replace the helper in it.
  _onWorkDone(*this, result, error);
}

// --- RoomConnectingToUsersRoomHelper

RoomConnectingByIDHelper::RoomConnectingByIDHelper(ServerConfigPtr server, int roomID, WorkDone onWorkDone)
    : RoomConnectingHelper("RoomConnectingByIDHelper", std::move(server), Format("RoomID={0}", roomID),
                           std::move(onWorkDone)),
      _roomID(roomID) {}

RoomConnectingToUsersRoomHelper::RoomConnectingToUsersRoomHelper(ServerConfigPtr server, int userID,
                                                                 WorkDone onWorkDone)
    : RoomConnectingHelper("RoomConnectingToUsersRoomHelper", std::move(server), Format("UserID={0}", userID),
                           std::move(onWorkDone)),
      _userID(userID) {}

void RoomConnectingToUsersRoomHelper::OnConnectedToServerHandler() {
  Controller().OnGetUsersRoomIDResponse.Add(this, &RoomConnectingToUsersRoomHelper::OnGetUsersRoomIDResponse);
  Controller().RequestUsersRoomID(_userID);
}

void RoomConnectingToUsersRoomHelper::OnGetUsersRoomIDResponse(const GetUsersRoomIDResponse& r, ReturnCode rc) {
  Controller().OnGetUsersRoomIDResponse.RemoveReceiver(*this);
  if (rc == ReturnCode::Ok) return JoinAsSpectator(r.RoomID);
  // Set before Fail, because the owner is called from within it and receives this helper.
  _isForbidden = rc == ReturnCode::InvalidOperation;
  Fail("OnGetUsersRoomIDResponse",
       Format("Cant get users room id! r={0}, rc={1}, Server={2}, RoomID=0, UserID={3}", r, rc, *Server, _userID));
}

// --- RoomsReconnectingHelper

RoomsReconnectingHelper::RoomsReconnectingHelper(ServerConfigPtr battleServer, int roomID, WorkDone onWorkDone)
    : RoomConnectingHelper("RoomsReconnectingHelper", std::move(battleServer), Format("RoomID={0}", roomID),
                           std::move(onWorkDone)),
      _roomID(roomID) {}

void RoomsReconnectingHelper::OnConnectedToServerHandler() {
  Log::Info("[RoomsReconnectingHelper.OnConnectedToServerHandler] Server={0}", *Server);
  // Being connected is not enough: the reconnect request is sent only after the lobby has let the
  // player in.
  Controller().OnJoinedToLobbyEvent.Add(this, &RoomsReconnectingHelper::OnJoinedToLobbyHandler);
}

void RoomsReconnectingHelper::OnJoinedToLobbyHandler(ReturnCode rc) {
  Log::Info("[RoomsReconnectingHelper.OnJoinedToLobbyHandler] returnCode={0}", rc);
  Controller().OnJoinedToLobbyEvent.RemoveReceiver(*this);
  if (rc != ReturnCode::Ok) {
    return Fail("OnJoinedToLobbyHandler", Format("Can't join to lobby! Server={0}, returnCode={1}", *Server, rc));
  }
  // Subscribed before the request, so that the reply finds its handler.
  Controller().OnReconnectedToRoomEvent.Add(this, &RoomsReconnectingHelper::OnReconnectedToRoomHandler);
  if (!Controller().ReconnectRoom(_roomID)) {
    Fail("JoinToCurrentRoom", Format("Can't connect to room! RoomID={0}", _roomID));
  }
}

void RoomsReconnectingHelper::OnReconnectedToRoomHandler(ReturnCode rc, const std::string& debugMsg) {
  Log::Info("[RoomsReconnectingHelper.OnReconnectedToRoomEventHandler] rc={0}, debugMsg={1}", rc, debugMsg);
  if (rc == ReturnCode::Ok) return Succeed();
  // The other failures here, such as a lost connection, leave this data alone. It is cleared
  // before Fail, so that it is already gone when the owner's callback runs.
  BattleServerConnectionController::CleanLastDisconnectedRoomData();  // the server no longer keeps the player's place
  Fail("OnReconnectedToRoomHandler",
       Format("Can't reconnect! Server={0}, returnCode={1}, roomID={2}", *Server, rc, _roomID));
}
