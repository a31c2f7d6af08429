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

// What outlives a battle: why it was left, and all that its results show. The data are those of the last battle that
// was played to its end, which need not be the last one.
struct LastFinishedBattleDataContainer {
  static inline BattleLeaveReasonType LastBattleLeaveReason = BattleLeaveReasonType::None;

  static inline std::shared_ptr<const BaseGameMode> GameMode;  // cleaned, but with its scoreboard
  static inline std::vector<RewardType> AllReceivedByLocalUserBattleRewards;
  static inline BattleTeam LocalPlayerTeam = BattleTeam::None;
  static inline std::shared_ptr<const RoomSettingsResponse> RoomSettings;
  static bool HasValidData() { return GameMode != nullptr; }

  // Raised in the scene between a finished battle and the menu. Whoever shows the results takes the player on to the
  // menu afterwards; where nobody listens, he goes there at once.
  static inline engine::Event<> OnShowResults;
};
