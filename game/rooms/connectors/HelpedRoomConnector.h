#pragma once

#include <memory>

#include "game/rooms/connectors/BaseRoomConnector.h"
#include "game/rooms/connectors/RoomConnectingHelpers.h"

// An attempt to enter a certain room. A RoomConnectingHelper handles the connection.
class HelpedRoomConnector : public BaseRoomConnector {
 public:
  void Dispose() override;

 protected:
  using BaseRoomConnector::BaseRoomConnector;

  // Connects to the server and enters the room with a new helper. Replaces the previous helper, which may be the
  // caller.
  template <class Helper>
  void Connect(ServerConfigPtr server, int id) {
    _connectingHelper = std::make_shared<Helper>(
        std::move(server), id, RoomConnectingHelper::WorkDone{this, &HelpedRoomConnector::OnHelperWorkDone});
    std::shared_ptr(_connectingHelper)->Connect();
  }
  virtual void OnHelperSucceeded() { FollowRoom(); }
  virtual void OnHelperFailed(const RoomConnectingHelper& helper, const std::string& error);
  // Ends the attempt and shows the error. When the popup closes, the player leaves the room.
  void ShowDisconnected(const std::string& error, bool destroyByTimer);

 private:
  void OnHelperWorkDone(const RoomConnectingHelper& helper, bool success, const std::string& error);
  // Does nothing, because ServersErrorsHandler already shows the error.
  void OnDisconnectedFromServerEvent(const std::string&, bool) override {}

  std::shared_ptr<RoomConnectingHelper> _connectingHelper;
};
