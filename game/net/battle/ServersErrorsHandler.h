#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"
#include "game/battle/protocol/BattleProtocol.h"
#include "game/net/protocol/GameLogicProtocol.h"

class BattleServerConnectionController;
class GMNetworkManager;
class PopupInfoV2;

// Turns failures of the game-logic server and of the battle connection into what the player sees of them, and into what
// follows once he has seen it: the battle is left, or the game closes or starts anew.
class ServersErrorsHandler : public engine::Object {
 public:
  ServersErrorsHandler(BattleServerConnectionController& battleConnection, GMNetworkManager& gameLogic);

  // The game-logic server's errors.
  void Subscribe();
  void Unsubscribe();
  // Those of the battle connection that begins now. Whoever looks for a battle hears of them first.
  void SubscribeToBattleServerConnectionCtrlEvents();
  // For a caller that copes with whatever happens to this connection.
  void UnsubscribeFromBattleServerConnectionCtrlEvents();
  // For one that only copes with its loss. Subscribing ends this.
  void IgnoreLossOfBattleConnection();
  // Closing the popup leaves the battle.
  void ShowBattleConnectionLost(const std::string& reason);

  void BattleNetworkManager_OnBattleNotificationEvent(battle::NotificationType nt);
  void ShowOnAllServersRefreshingFailedPopup();

  // `onClosed` runs when the player or the timer closes the popup, however late, or at once where no popup can be
  // shown. It does not run when the popup goes with its scene.
  void ShowErrorPopupWithLocalization(const std::string& titleTerm, const std::string& msgTerm, bool destroyByTimer,
                                      std::function<void()> onClosed);
  void ShowErrorPopup(const std::string& title, const std::string& msg, bool destroyByTimer,
                      std::function<void()> onClosed);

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

  // A popup of this term that closes itself, and then the battle is left.
  void ShowAndLeave(const std::string& msgTerm, const std::string& reason);
  std::function<void()> Leave(const std::string& reason) const;

  engine::Ref<BattleServerConnectionController> _battleConnection;
  engine::Ref<GMNetworkManager> _gameLogic;
  engine::Ref<PopupInfoV2> _unreachable;  // tells that no game-logic server answers, until one does
};
