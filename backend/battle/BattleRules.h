#pragma once

#include <memory>
#include <optional>

#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeType.h"

namespace backend {

class Room;

// What a game mode decides in a room. Each room has its own, which may keep whatever the mode must remember.
class BattleRules {
 public:
  // Null for a mode that is not played.
  static std::unique_ptr<BattleRules> For(GameModeType mode);
  virtual ~BattleRules() = default;

  // Where so many players who belong together go; nothing when they do not fit. Bots make way for them.
  virtual std::optional<BattleTeam> ChooseTeam(const Room& room, int players) const = 0;
  virtual BattleTeam ChooseBotsTeam(const Room& room) const = 0;
  // Whether the scores end the battle before its time.
  virtual bool IsDecided(const Room& room) const = 0;
};

}  // namespace backend
