/*
 * Turns errors of the game-logic server and of the battle connection into popups, whose close
 * actions leave the battle, close the game or restart it. Handlers build a GameError, pass it
 * through Logged and show it with ShowGameError, or with GameErrorPopupV2::Tell where the popup is
 * kept in a member to avoid showing it twice. The two sources are subscribed separately, and the
 * loss of the battle connection can be muted on its own. Once a battle is finished, a lost
 * connection shows no popup, so that the results screen can follow.
 */
#include "game/battle/connection/ServersErrorsHandler.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using namespace battle;

namespace {

// Logs the error now, and again when its popup disappears.
GameError Logged(GameError error) {
  // Translated here so that both log lines carry the same text. The callback below holds its own
  // copy, because it runs after this function has returned.
  const std::string msg = Localisation::Translate(error.text);
  Log::Error("[SEH.ShowErrorPopup(...)] msg={0}, destroyByTimer={1}", msg, error.destroyByTimer);
  // This replaces an onGone set by the caller. Callers put their own action into onClosed.
  error.onGone = {&ServersErrorsHandler::Instance(),
                  [msg] { Log::Error("[SEH.ShowErrorPopup(...)] Error popup has been destroyed! msg={0}", msg); }};
  return error;
}

}  // namespace

ServersErrorsHandler::ServersErrorsHandler()
    : _battleConnection(&BattleServerConnectionController::Instance()), _gameLogic(&GMNetworkManager::Instance()) {}

void ServersErrorsHandler::Subscribe() {
  // Unsubscribe first, so that a repeated call leaves one registration of each handler.
  Unsubscribe();
  _gameLogic->OnConnectionFailed.Add(this, &ServersErrorsHandler::GameLogic_OnConnectionFailed);
  _gameLogic->OnChangeConnectionState.Add(this, &ServersErrorsHandler::GameLogic_OnChangeConnectionState);
  _gameLogic->OnErrorEvent.Add(this, &ServersErrorsHandler::GameLogic_OnErrorEvent);
}

void ServersErrorsHandler::Unsubscribe() {
  if (!_gameLogic) return;
  _gameLogic->OnConnectionFailed.RemoveReceiver(*this);
  _gameLogic->OnChangeConnectionState.RemoveReceiver(*this);
  _gameLogic->OnErrorEvent.RemoveReceiver(*this);
}

void ServersErrorsHandler::SubscribeToBattleServerConnectionCtrlEvents() {
  // Unsubscribe first, so that these handlers move to the end of each event's list and run last.
  UnsubscribeFromBattleServerConnectionCtrlEvents();
  using Handler = ServersErrorsHandler;
  BattleServerConnectionController& battle = *_battleConnection;
  battle.OnGameLogicServerErrorEvent.Add(this, &Handler::BattleServerConnectionCtrl_OnGameLogicServerErrorEvent);
  battle.OnOperationErrorEvent.Add(this, &Handler::BattleServerConnectionCtrl_OnOperationErrorEvent);
  battle.OnConnectionErrorEvent.Add(this, &Handler::BattleServerConnectionCtrl_OnConnectionErrorEvent);
  battle.OnDisconnectedFromServerEvent.Add(this, &Handler::BattleServerConnectionCtrl_OnDisconnectedFromServerEvent);
}

void ServersErrorsHandler::UnsubscribeFromBattleServerConnectionCtrlEvents() {
  BattleServerConnectionController& battle = *_battleConnection;
  battle.OnGameLogicServerErrorEvent.RemoveReceiver(*this);
  battle.OnOperationErrorEvent.RemoveReceiver(*this);
  // The remaining two events are removed there, so that the list of events that mean a lost
  // connection is kept in one place.
  IgnoreLossOfBattleConnection();
}

// The other two events stay subscribed: operation errors, and game-logic errors passed on by the
// battle server, still show their popups.
void ServersErrorsHandler::IgnoreLossOfBattleConnection() {
  _battleConnection->OnConnectionErrorEvent.RemoveReceiver(*this);
  _battleConnection->OnDisconnectedFromServerEvent.RemoveReceiver(*this);
}

// --- Popups

Callback<> ServersErrorsHandler::Leave(const std::string& reason) const {
  // The state of the battle is read when the popup closes, not when it is created, so a battle
  // that finishes while the popup is open is not left. The reason is captured by value, since the
  // caller's string may be gone by then.
  return {_battleConnection.Get(), [this, reason] {
            // If the battle is over, do not leave it here. The results screen follows, and leads to the menu.
            if (!IsBattleOver()) _battleConnection->LeaveRoomByError(reason);
          }};
}

Callback<> ServersErrorsHandler::Close(const std::string& reason) const {
  return {this, [reason] { CustomSceneManager::CloseTheGame(reason); }};
}

Callback<> ServersErrorsHandler::Restart(const std::string& reason) const {
  return {this, [reason] { CustomSceneManager::RestartGame(CustomSceneManager::RestartType::RestartProcess, reason); }};
}

void ServersErrorsHandler::ShowOnAllServersRefreshingFailedPopup() {
  Log::Error("[SEH.BattleServersManager_OnAllServersRefreshingFailedEvent()]");
  ShowGameError(Logged({.text = "Errors/CantRefreshAnyBattleServer",
                        .onClosed = Restart("All battle servers were failed to refresh!")}));
}

// --- The game-logic server

void ServersErrorsHandler::GameLogic_OnConnectionFailed() {
  Log::Error("[SEH.GameLogic_OnConnectionFailed()]");
  // During a battle, do not show the popup: it would take the controls from the player, although a battle does not need
  // this connection. The client keeps trying to connect, and each failure raises this event again after half a minute,
  // so the popup appears after the battle.
  if (_unreachable || _battleConnection->Battle()) return;
  // Keeping the popup makes the check above skip further failures while it is open, and lets
  // GameLogic_OnChangeConnectionState close it. It has no onClosed action: the player may dismiss
  // it and go on while the client keeps trying.
  _unreachable = GameErrorPopupV2::Tell(Logged({.text = "Errors/CantConnectToGMServer"}));
}

void ServersErrorsHandler::GameLogic_OnChangeConnectionState() {
  // This runs at each change to the connected state, whether or not the popup was ever shown.
  if (_gameLogic->Connected()) PopupManagerV2::Instance().DestroyPopup(_unreachable.Get());
}

void ServersErrorsHandler::GameLogic_OnErrorEvent(GameLogicErrorType errorType, const std::string& errorMsg) {
  Log::Error("[SEH.GameLogic_OnErrorEvent()] errorType={0}, errorMsg={1}", errorType, errorMsg);
  const std::string term = Format("Errors/GameLogicErrorType_{0}", errorType);
  // There is no default case: an error type that is not listed is only logged, by the line above.
  // A new type that needs a popup needs a case here and a text under the key built above.
  switch (errorType) {
    case GameLogicErrorType::DataReadError:
    case GameLogicErrorType::DataBrokenError:
      return ShowGameError(Logged({.text = term,
                                   .destroyByTimer = true,
                                   .onClosed = Leave(Format("SEH.GameLogic_OnErrorEvent errorType={0}", errorType))}));
    case GameLogicErrorType::AuthError:
      // The last parentheses run the returned action at once, so the game restarts without a
      // popup.
      return Restart("GameLogicErrorType.AuthError")();
    case GameLogicErrorType::MultijoinError:
      // Closing the first popup closes the game, so a repeated error does not need a second one.
      if (_signedInElsewhere) return;
      _signedInElsewhere = GameErrorPopupV2::Tell(
          Logged({.text = term, .destroyByTimer = true, .onClosed = Close("GameLogicErrorType.MultijoinError")}));
      return;
    case GameLogicErrorType::SaveError:
      // In a battle, the popup would take the controls from the player.
      if (!_unsaved && !_battleConnection->Battle()) _unsaved = GameErrorPopupV2::Tell(Logged({.text = term}));
      return;
  }
}

// --- The battle

void ServersErrorsHandler::BattleNetworkManager_OnBattleNotificationEvent(NotificationType nt) {
  Log::Error("[SEH.BattleNetworkManager_OnBattleNotificationEvent()] nt={0}", nt);
  switch (nt) {
    case NotificationType::MoveCheating:
    case NotificationType::TimeCheating:
    case NotificationType::PingOverhead:
    case NotificationType::ActivityIdle:
      // The server may close the connection next. A popup about that would cover this one and offer to reconnect.
      IgnoreLossOfBattleConnection();
      // Leave is not used for the close action, because it does nothing once the battle is
      // finished. A kicked player must leave in that state too, and the data for returning to the
      // room must be removed.
      return ShowGameError(Logged({.text = Format("Errors/BattleNotificationType_{0}", nt),
                                   .destroyByTimer = true,
                                   .onClosed = {_battleConnection.Get(), [this, nt] {
                                                  _battleConnection->LeaveRoomByError(Format(
                                                      "SEH.BattleNetworkManager_OnBattleNotificationEvent nt={0}", nt));
                                                  // The player was kicked and cannot return.
                                                  BattleServerConnectionController::CleanLastDisconnectedRoomData();
                                                }}}));
    default:
      // Other types are only logged. The loss of the connection is still handled for them, because
      // it is muted only in the cases above.
      Log::Error("[SEH.ProcessBattleNotificationType()] Unexpected Notification Type: {0}", nt);
  }
}

void ServersErrorsHandler::BattleServerConnectionCtrl_OnGameLogicServerErrorEvent(
    OperationCode battleOpCode, ReturnCode battleReCode, gamelogic::GameLogicOperationReturnCode gmReCode) {
  Log::Error(
      "[SEH.BattleServerConnectionCtrl_OnGameLogicServerErrorEvent()] battleOpCode={0}, battleReCode={1}, "
      "gmReCode={2}",
      battleOpCode, battleReCode, gmReCode);
  const std::string reason = Format("GMReturnCode.{0}", gmReCode);
  // A player who is signed in elsewhere gets the game closed, as for MultijoinError in
  // GameLogic_OnErrorEvent. Every other code restarts it.
  const bool isElsewhere = gmReCode == gamelogic::GameLogicOperationReturnCode::GLPlayerMultijoinError;
  ShowGameError(Logged({.text = "Errors/GameLogicServerErrorFromBattleServer",
                        .destroyByTimer = true,
                        .onClosed = isElsewhere ? Close(reason) : Restart(reason)}));
}

void ServersErrorsHandler::BattleServerConnectionCtrl_OnOperationErrorEvent(OperationCode opCode, ReturnCode reCode) {
  Log::Error("[SEH.BattleServerConnectionCtrl_OnOperationErrorEvent()] opCode={0}, reCode={1}", opCode, reCode);
  // These keys have two underscores before the code, unlike the keys of the other handlers.
  // Translations for new codes must follow this form.
  const std::string term = Format("Errors/BattleReturnCode__{0}", reCode);
  const std::string reason =
      Format("SEH.BattleServerConnectionCtrl_OnOperationErrorEvent opCode={0}, reCode={1}", opCode, reCode);
  // The code decides how far the player is sent back: most listed errors only leave the battle,
  // while AuthInvalid closes the game.
  switch (reCode) {
    case ReturnCode::UnkownError:
    case ReturnCode::SystemError:
    case ReturnCode::PlayerIsKicked:
    case ReturnCode::ServerActorCount:
      return ShowGameError(Logged({.text = term, .destroyByTimer = true, .onClosed = Leave(reason)}));
    case ReturnCode::AuthInvalid:
      return ShowGameError(Logged({.text = term,
                                   .destroyByTimer = true,
                                   .onClosed = Close(Format("{0}:BattleReturnCode.AuthInvalid", opCode))}));
    case ReturnCode::RoomNotFound:
      // The title and text show the operation and the code themselves, and `term` is not used.
      return ShowGameError(Logged({.title = Format("Operation {0} error!", opCode),
                                   .text = Format("ReturnCode={0}", reCode),
                                   .destroyByTimer = true,
                                   .onClosed = Leave(reason)}));
    case ReturnCode::MaxPlayers:
      // This code is expected, so it gets no popup and is kept out of the report of unknown codes
      // below.
      return;
    default:
      // An unknown code is reported but shows no popup, and this handler does not take the player
      // out of the battle.
      ExceptionAnalytic::Instance().AddException(
          "[SEH.BattleServerConnectionCtrl_OnOperationErrorEvent(...)] Unknown return code! opCode={0}, reCode={1}",
          opCode, reCode);
  }
}

bool ServersErrorsHandler::IsBattleOver() const {
  // Without a battle the result is false, so a connection lost before the battle exists still gets
  // its popup.
  const BattleManager* const battle = _battleConnection->Battle();
  return battle && battle->WorldState() == WorldStateType::Finish;
}

void ServersErrorsHandler::BattleServerConnectionCtrl_OnConnectionErrorEvent(const std::string& reason) {
  Log::Error("[SEH.BattleServerConnectionCtrl_OnConnectionErrorEvent()] reason={0}", reason);
  // Checked after logging, so that the loss can be found in the log even when no popup appears.
  if (IsBattleOver()) return;
  ShowGameError(Logged(
      {.text = "Errors/BattleServerConnectionError",
       .destroyByTimer = true,
       .onClosed = Leave(Format("[SEH.BattleServerConnectionCtrl_OnConnectionErrorEvent] reason={0}", reason))}));
}

void ServersErrorsHandler::BattleServerConnectionCtrl_OnDisconnectedFromServerEvent(const std::string& reason,
                                                                                    bool isManagedDisconnection) {
  // A managed disconnection, or one after the finish, passes without a popup and without a log
  // line from this class, since the logging happens inside ShowBattleConnectionLost.
  if (!isManagedDisconnection && !IsBattleOver()) ShowBattleConnectionLost(reason);
}

// Other classes may call this directly, so the popup appears whatever the state of the battle: the
// checks are in the handler above. Leave still checks for a finished battle when the popup closes.
// The reason text has a fixed "isManagedDisconnection=False", which fits only unmanaged losses.
void ServersErrorsHandler::ShowBattleConnectionLost(const std::string& reason) {
  ShowGameError(
      Logged({.text = "Errors/HaveBeenDisconnectedFromBattleServer_Unmanaged",
              .onClosed = Leave(Format("[SEH.BattleServerConnectionCtrl_OnDisconnectedFromServerEvent] reason={0}, "
                                       "isManagedDisconnection=False",
                                       reason))}));
}
