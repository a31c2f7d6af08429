#pragma once

#include <memory>

#include "game/rooms/connectors/BaseRoomConnector.h"
#include "game/rooms/connectors/RoomConnectingHelpers.h"

// An attempt that knows which room it wants, and leaves the way there to a helper.
class HelpedRoomConnector : public BaseRoomConnector {
 public:
  void Dispose() override;

 protected:
  using BaseRoomConnector::BaseRoomConnector;

  // Takes the place of the helper before, which may be the one that reports.
  template <class Helper>
  void Connect(ServerConfigPtr server, int id) {
    _connectingHelper = std::make_shared<Helper>(
        std::move(server), id, RoomConnectingHelper::WorkDone{this, &HelpedRoomConnector::OnHelperWorkDone});
    std::shared_ptr(_connectingHelper)->Connect();
  }
  virtual void OnHelperSucceeded() { FollowRoom(); }
  virtual void OnHelperFailed(const RoomConnectingHelper& helper, const std::string& error);
  // Ends the attempt; closing the popup leaves the room by error.
  void ShowDisconnected(const std::string& error, bool destroyByTimer);

 private:
  void OnHelperWorkDone(const RoomConnectingHelper& helper, bool success, const std::string& error);
  // The connection's own error handler tells the player.
  void OnDisconnectedFromServerEvent(const std::string&, bool) override {}

  std::shared_ptr<RoomConnectingHelper> _connectingHelper;
};
