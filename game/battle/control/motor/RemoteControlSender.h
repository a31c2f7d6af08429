#pragma once

#include <cstdint>
#include <optional>

class IBattleRequests;
class ISoldierController;

// Tells the battle server where the local fighter is, as often as the server wants to know. Call one of the two in
// every frame.
class RemoteControlSender {
 public:
  void SendMove(IBattleRequests& requests, const ISoldierController& soldier);
  // For rooms without ENABLE_SIM_TICK.
  void SendTransform_OLD(IBattleRequests& requests, const ISoldierController& soldier);

 private:
  std::optional<int> _lastSendTime_OLD;  // milliseconds, the server's
  uint8_t _sequenceID = 0;
};
