#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/protocol/GameLogicProtocol.h"

class BattleServerConnectionController;
class GMNetworkManager;
class PopupInfoV2;

// Turns failures of the game-logic server and of the battle connection into what the player sees of them, and into what
// follows once he has seen it: the battle is left, or the game closes or starts anew.
class ServersErrorsHandler : public Singleton<ServersErrorsHandler> {
 public:
  ServersErrorsHandler();

  // The game-logic server's errors.
  void Subscribe();
  void Unsubscribe();
  // The events of the battle connection that begins now. Whoever looks for a battle hears of them first.
  void SubscribeToBattleServerConnectionCtrlEvents();
  // For a caller that copes with whatever happens to this connection.
  void UnsubscribeFromBattleServerConnectionCtrlEvents();
  // For one that only copes with its loss. Subscribing ends this.
  void IgnoreLossOfBattleConnection();
  // Closing the popup leaves the battle.
  void ShowBattleConnectionLost(const std::string& reason);

  void BattleNetworkManager_OnBattleNotificationEvent(battle::NotificationType nt);
  void ShowOnAllServersRefreshingFailedPopup();

 private:
  void GameLogic_OnConnectionFailed();
  void GameLogic_OnChangeConnectionState();
  void GameLogic_OnErrorEvent(GameLogicErrorType errorType, const std::string& errorMsg);
  void BattleServerConnectionCtrl_OnGameLogicServerErrorEvent(battle::OperationCode battleOpCode,
                                                              battle::ReturnCode battleReCode,
                                                              gamelogic::GameLogicOperationReturnCode gmReCode);
  void BattleServerConnectionCtrl_OnOperationErrorEvent(battle::OperationCode opCode, battle::ReturnCode reCode);
  void BattleServerConnectionCtrl_OnConnectionErrorEvent(const std::string& reason);
  void BattleServerConnectionCtrl_OnDisconnectedFromServerEvent(const std::string& reason, bool isManagedDisconnection);

  // The battle shows its end and leads to the results without the server.
  bool IsBattleOver() const;

  // What may follow a popup.
  engine::Callback<> Leave(const std::string& reason) const;
  engine::Callback<> Close(const std::string& reason) const;
  engine::Callback<> Restart(const std::string& reason) const;

  engine::Ref<BattleServerConnectionController> _battleConnection;
  engine::Ref<GMNetworkManager> _gameLogic;
  engine::Ref<PopupInfoV2> _unreachable;  // tells that no game-logic server answers, until one does
};
