#pragma once

#include "engine/base/Enum.h"

ENGINE_ENUM(BattleLeaveReasonType, int32_t, None, EndOfBattle, LeaveByUser, Error, LeaveRoomWithoutDisconnecting,
            RoomSearchingOrCreatingTimeout, WaitingForAnotherPlayersStucking);

// What the menu learns of the last battle.
struct LastFinishedBattleDataContainer {
  static inline BattleLeaveReasonType LastBattleLeaveReason = BattleLeaveReasonType::None;
};
