/*
 * Leaves the connecting to a helper, and turns its report into either following the room or ending
 * the attempt with an error popup.
 */
#include "game/rooms/connectors/HelpedRoomConnector.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/diagnostics/GameError.h"

using namespace engine;

void HelpedRoomConnector::Dispose() {
  if (_connectingHelper) _connectingHelper->Dispose();
  BaseRoomConnector::Dispose();
}

void HelpedRoomConnector::OnHelperWorkDone(const RoomConnectingHelper& helper, bool success, const std::string& error) {
  Log::Info("[{0}.OnRoomConnectingHelperWorkDone] success={1}", _name, success);
  // A failure handler may call Connect, which replaces _connectingHelper while the old helper is
  // still running this call. The copy keeps that helper, and so the `helper` reference, alive
  // until the end.
  const std::shared_ptr<RoomConnectingHelper> keptAlive = _connectingHelper;
  if (success) return OnHelperSucceeded();
  OnHelperFailed(helper, error);
}

void HelpedRoomConnector::OnHelperFailed(const RoomConnectingHelper&, const std::string& error) {
  ShowDisconnected(error, false);
}

void HelpedRoomConnector::ShowDisconnected(const std::string& error, bool destroyByTimer) {
  Dispose();
  ShowGameError({.title = "Disconnected from server!",
                 .text = error,
                 .destroyByTimer = destroyByTimer,
                 .onClosed = {&Controller(), [error] { Controller().LeaveRoomByError(error); }}});
}
