#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "backend/battle/kits/Gear.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeType.h"
#include "game/core/types/RewardType.h"
#include "game/maps/MapPlaces.h"

namespace battle {
struct BaseGameModeData;
}

namespace backend {

class Fight;
struct Fighter;

// What a game mode decides. Each fight has its own, which may keep whatever the mode must remember. The defaults are
// those of a deathmatch. A mode acts through the verbs of Fight; it sends only events of its own, and never touches
// health or rounds.
class BattleRules {
 public:
  // Null for a mode that is not played.
  static std::unique_ptr<BattleRules> For(GameModeType mode);
  virtual ~BattleRules() = default;

  // --- Sides
  // Where so many players who belong together go; nothing when they do not fit. Bots make way for them.
  virtual std::optional<BattleTeam> ChooseTeam(const Fight& fight, int players) const = 0;
  virtual BattleTeam ChooseBotsTeam(const Fight& fight) const = 0;
  virtual bool AreEnemies(const Fighter& one, const Fighter& other) const = 0;

  // --- A life
  virtual bool MaySpawn(const Fight&, const Fighter&) const { return true; }
  // Of his team's places, one that no enemy sees, far from the nearest.
  virtual MapPlace ChooseSpawn(const Fight& fight, const Fighter& fighter) const;
  virtual Gear KitFor(const Fighter& fighter, int kitNumber) const;
  enum class Action : uint8_t { Shot, Blade, Switch, Booster, Grenade, Killstreak, DropWeapon, PickWeapon };
  virtual bool Allows(const Fighter&, Action) const { return true; }
  // After all have heard of it. The killer is the victim himself where nobody else is.
  virtual void OnKill(Fight&, Fighter& /*killer*/, Fighter& /*victim*/) {}

  // --- The mode's own course
  // An operation GameModeUniqueOperation of this player. False when the mode has none.
  virtual bool Serve(Fight&, Fighter& /*sender*/, const engine::OperationRequest&) { return false; }
  virtual void Tick(Fight&) {}
  // For one who comes: the warm-up, or a single round that lasts as long as the battle.
  virtual void FillState(const Fight& fight, battle::BaseGameModeData& state) const;

  // --- The end
  // The room's limit that so many kills reach.
  virtual int LimitOf(int kills) const { return kills; }
  // Whether the scores end the battle before its time.
  virtual bool IsDecided(const Fight& fight) const = 0;
  struct Outcome {
    bool hasWon = false, hasLost = false;
    std::vector<RewardType> rewards;
  };
  virtual Outcome OutcomeFor(const Fight& fight, const Fighter& fighter) const = 0;
};

}  // namespace backend
