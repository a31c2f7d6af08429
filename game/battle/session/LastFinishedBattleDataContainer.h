#pragma once

#include <memory>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/core/types/BattleTeam.h"

class BaseGameMode;
struct RoomSettingsResponse;
enum class RewardType : uint8_t;

ENGINE_ENUM(BattleLeaveReasonType, int32_t, None, EndOfBattle, LeaveByUser, Error, LeaveRoomWithoutDisconnecting,
            RoomSearchingOrCreatingTimeout, WaitingForAnotherPlayersStucking);

// What remains after a battle: why the player left, and the data for the result screens. The data belong to the last
// battle that was played to its end, which may be an earlier battle than the one just left.
struct LastFinishedBattleDataContainer {
  static inline BattleLeaveReasonType LastBattleLeaveReason = BattleLeaveReasonType::None;

  // Its Clean function has been called, but the scores can still be read.
  static inline std::shared_ptr<const BaseGameMode> GameMode;
  static inline std::vector<RewardType> AllReceivedByLocalUserBattleRewards;
  static inline BattleTeam LocalPlayerTeam = BattleTeam::None;
  static inline std::shared_ptr<const RoomSettingsResponse> RoomSettings;
  static bool HasValidData() { return GameMode != nullptr; }

  // Raised in the scene between a finished battle and the menu. A subscriber shows the results, and then loads the
  // menu. Without subscribers the menu is loaded at once.
  static inline engine::Event<> OnShowResults;
};
