#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/protocol/GameLogicProtocol.h"

class BattleServerConnectionController;
class GMNetworkManager;
class PopupInfoV2;

// Handles errors of the game-logic server and of the battle connection: shows a popup, and when the player closes it,
// leaves the battle, closes the game or restarts it.
class ServersErrorsHandler : public Singleton<ServersErrorsHandler> {
 public:
  ServersErrorsHandler();

  // Handles the game-logic server's errors.
  void Subscribe();
  void Unsubscribe();
  // Handles the events of the battle connection. Call it again for each new connection, so that these handlers run
  // after all that were added before.
  void SubscribeToBattleServerConnectionCtrlEvents();
  // Stops handling these events, for callers that handle all errors of the connection themselves.
  void UnsubscribeFromBattleServerConnectionCtrlEvents();
  // Stops handling only the loss of the connection, for callers that do so themselves. Subscribing again ends this.
  void IgnoreLossOfBattleConnection();
  // Shows a popup about the lost connection. When the player closes it, the battle is left.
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

  // Whether the battle has ended and its outcome is being shown. The results screen then follows even without a
  // connection to the server.
  bool IsBattleOver() const;

  // Leave, Close and Restart return the action that runs when the player closes a popup.
  engine::Callback<> Leave(const std::string& reason) const;
  engine::Callback<> Close(const std::string& reason) const;
  engine::Callback<> Restart(const std::string& reason) const;

  engine::Ref<BattleServerConnectionController> _battleConnection;
  engine::Ref<GMNetworkManager> _gameLogic;
  // The popup about the unreachable game-logic server. Closed when the client is connected again.
  engine::Ref<PopupInfoV2> _unreachable;
  // The popup that the player has signed in on another device. The server repeats this error at each reconnection.
  engine::Ref<PopupInfoV2> _signedInElsewhere;
  engine::Ref<PopupInfoV2> _unsaved;  // the popup that a change of the account could not be saved
};
