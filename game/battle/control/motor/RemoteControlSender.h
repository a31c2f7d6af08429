#pragma once

#include <cstdint>
#include <optional>

class IBattleRequests;
class ISoldierController;

// Sends the local fighter's position to the battle server at the interval that the server has set. Call one of the two
// functions in every frame.
class RemoteControlSender {
 public:
  void SendMove(IBattleRequests& requests, const ISoldierController& soldier);
  // For rooms without ENABLE_SIM_TICK.
  void SendTransform_OLD(IBattleRequests& requests, const ISoldierController& soldier);

 private:
  std::optional<int> _lastSendTime_OLD;  // server time, milliseconds
  uint8_t _sequenceID = 0;
};
