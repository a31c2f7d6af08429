#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/Routine.h"
#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

// This folder has a connector for each way into a room: by the matchmaker, with a squad, as a spectator, or back after
// a break.

class BattleServerConnectionController;
class LoadingBattleWindowV2;
namespace engine {
struct Scene;
}

// One attempt to get the player from the menu into a battle room. RoomConnectorsFactory keeps the current one.
class IRoomConnector : public engine::Object {
 public:
  // False when the attempt is refused: the player stays in the menu.
  virtual bool Start() = 0;
  // Closes what the attempt has opened; it hears and does nothing more. Harmless a second time.
  virtual void Dispose() = 0;
};

// The steps that all attempts share. One opens the loading window, finds its room in Search, and follows the room until
// it plays; then the battle takes the connection over. It also ends when the player cancels, when it shows an error,
// and when anybody else leads the player to another scene.
class BaseRoomConnector : public IRoomConnector {
 public:
  void Dispose() override;

 protected:
  // The name begins its lines in the log.
  explicit BaseRoomConnector(const char* name);
  static BattleServerConnectionController& Controller();

  // Whether the first kit that is in use has a main weapon; the player is told if not.
  static bool CheckEquippedWeapons();

  // Shows the searching view, with the map and the mode where they are known, and then calls Search.
  void OpenLoadingWindow(RoomConnectionMode connectionMode, MapPtr map = nullptr, GameModeType mode = {});
  virtual void Search() = 0;
  // These last as long as the attempt, whatever the scene. The first has no time limit.
  void WaitConnectionToGameLogicServer(engine::Callback<> onConnected);
  void Wait(float seconds, engine::Callback<> then);

  // The server that a tester has set takes the place of any other.
  static ServerConfigPtr ForcedServerOr(ServerConfigPtr chosen);
  // Connects, makes sure of the server's configuration and calls SendRequest. The room that comes of it is followed.
  // False when the controller refuses.
  bool ConnectToServer(ServerConfigPtr server);
  virtual void SendRequest() {}
  virtual void OnConnectionErrorEvent(const std::string& reason);
  const ServerConfigPtr& BattleServer() const { return _battleServer; }

  // The controller is in the room.
  void FollowRoom();
  // Between entering the room and its start.
  virtual void OnDisconnectedFromServerEvent(const std::string& reason, bool isManagedDisconnection);

  virtual void OnCancelSearchingBtnClickedHandler();  // back to the menu
  virtual void OnCancelWaitingPlayersBtnClickedHandler() {}
  void ReturnToMenu();
  // Ends the attempt; closing the popup leads to the menu.
  void ShowErrorPopup(const std::string& msg);

  const char* const _name;

 private:
  engine::Routine InitFirstLoadingWindow(engine::Scene scene, RoomConnectionMode connectionMode, MapPtr map,
                                         GameModeType mode);
  void FillMapInfo(const Map& map, GameModeType mode) const;
  engine::Routine WaitForGameLogic(engine::Callback<> onConnected);
  engine::Routine WaitAndCall(float seconds, engine::Callback<> then);

  void OnSceneChange(const std::string& scene);
  void OnConnectedToServerEvent();
  void OnServerConfigReceived();
  void OnJoinedToRoomEvent(battle::ReturnCode rc, const std::string& debugMsg);
  void ProcessRoomState(RoomState rs);

  engine::Ref<LoadingBattleWindowV2> _ui;  // an attempt also goes on without
  ServerConfigPtr _battleServer;
  bool _isDisposed = false;
};
