#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/Routine.h"
#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

// This folder has a connector for each way into a room: through the matchmaker, with a squad, as a spectator, or back
// after a lost connection.

class BattleServerConnectionController;
class LoadingBattleWindowV2;
namespace engine {
struct Scene;
}

// One attempt to get the player from the menu into a battle room. RoomConnectorsFactory keeps the current one.
class IRoomConnector : public engine::Object {
 public:
  // Returns false if the attempt is refused. The player then stays in the menu.
  virtual bool Start() = 0;
  // Ends the attempt: closes what it has opened, and drops its subscriptions. Idempotent.
  virtual void Dispose() = 0;
};

// The steps that all attempts share. An attempt opens the loading window, finds a room in Search, and waits there until
// the battle begins, which takes over the connection. The attempt also ends when the player cancels, when it shows an
// error, and when other code loads another scene.
class BaseRoomConnector : public IRoomConnector {
 public:
  void Dispose() override;

 protected:
  // `name` begins this attempt's lines in the log.
  explicit BaseRoomConnector(const char* name);
  static BattleServerConnectionController& Controller();

  // Returns whether the first kit that is not empty has a main weapon. If not, shows an error popup.
  static bool CheckEquippedWeapons();

  // Shows the searching view, with map and mode if they are known, and then calls Search.
  void OpenLoadingWindow(RoomConnectionMode connectionMode, MapPtr map = nullptr, GameModeType mode = {});
  virtual void Search() = 0;
  // Call the handler when the game-logic server is connected, or after `seconds`. Both keep waiting during a change of
  // scene, and are cancelled when the attempt ends. WaitConnectionToGameLogicServer has no timeout.
  void WaitConnectionToGameLogicServer(engine::Callback<> onConnected);
  void Wait(float seconds, engine::Callback<> then);

  // Returns the server that a tester has set, otherwise `chosen`.
  static ServerConfigPtr ForcedServerOr(ServerConfigPtr chosen);
  // Connects, loads the server's configuration if it is not cached, and calls SendRequest. Calls FollowRoom once the
  // server has let the player into a room. Returns false if the controller refuses to connect.
  bool ConnectToServer(ServerConfigPtr server);
  virtual void SendRequest() {}
  virtual void OnConnectionErrorEvent(const std::string& reason);
  const ServerConfigPtr& BattleServer() const { return _battleServer; }

  // Called when the player has joined a room. Waits until the battle begins.
  void FollowRoom();
  // Shows an error popup. Only called between entering the room and the start of the battle.
  virtual void OnDisconnectedFromServerEvent(const std::string& reason, bool isManagedDisconnection);

  virtual void OnCancelSearchingBtnClickedHandler();  // returns to the menu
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

  engine::Ref<LoadingBattleWindowV2> _ui;  // may be null: the attempt continues without the window
  ServerConfigPtr _battleServer;
  bool _isDisposed = false;
};
