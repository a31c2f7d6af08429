#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "backend/battle/kits/Gear.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/RewardType.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/state/MapWaypoints.h"

namespace battle {
struct BaseGameModeData;
}

namespace backend {

class Fight;
struct Cause;
struct Fighter;

// The rules of a game mode, as its fight needs them. Each fight has its own object, which keeps the mode's state and
// acts through the functions of Fight. It never changes health or rounds itself. The modes are in
// backend/battle/modes/.
class BattleRules {
 public:
  // Creates the rules of the fight's mode, which must be a playable one. The battle lasts `durationMSec`, unless the
  // scores end it sooner.
  static std::unique_ptr<BattleRules> For(Fight& fight, int durationMSec);
  virtual ~BattleRules() = default;

  // --- The course of the battle
  // Called when the first player is ready. Starts a warm-up of at most `longestWarmupMSec`, in which the others can
  // finish loading. Kills and points of the warm-up do not count. 0: no warm-up.
  virtual void Open(int longestWarmupMSec) = 0;
  virtual void CutWarmupShort() = 0;  // called when all players have loaded
  virtual void Tick() = 0;
  virtual bool IsWarmingUp() const = 0;
  virtual bool IsOver() const = 0;
  virtual int BeganAt() const = 0;  // when the warm-up ended and the battle began
  virtual int EndsAt() const = 0;   // end of the current state

  // --- Teams
  // Returns the team with places for `players` more players, or nothing. Places of bots count as free.
  virtual std::optional<BattleTeam> ChooseTeam(int players) const = 0;
  virtual BattleTeam ChooseBotsTeam() const = 0;
  virtual bool AreEnemies(const Fighter& one, const Fighter& other) const = 0;

  // --- Lives
  virtual bool MaySpawn(const Fighter& fighter) const = 0;
  virtual MapPlace ChooseSpawn(const Fighter& fighter) const = 0;
  virtual Gear GearFor(const Fighter& fighter, int kitNumber) const = 0;
  // Returns how long a fighter is invulnerable after a spawn. `usual` is the duration in the room's settings.
  virtual int ShieldMSec(int usual) const = 0;
  virtual bool AllowsBoosters() const = 0;
  virtual bool AllowsKillstreaks() const = 0;
  virtual bool AllowsDrops() const = 0;  // whether fighters can drop weapons, also by dying
  virtual void OnSpawn(Fighter& fighter) = 0;
  // Called before the clients are notified of the death. The mode drops what the fighter carries, such as the bomb.
  virtual void OnDying(Fighter& fighter) = 0;
  // Called after clients are notified. If there is no killer, `killer` is the victim.
  virtual void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) = 0;
  virtual void OnLeaving(Fighter& fighter) = 0;  // called for dead fighters, too

  // --- Messages
  // Handles a GameModeUniqueOperation of this client. Returns false if this mode has no such operation.
  virtual bool Serve(uint8_t client, const engine::OperationRequest& request) = 0;
  // Adds the mode's settings and its current state for a client that joins. `receiver` is null for a spectator.
  virtual void FillState(battle::BaseGameModeData& state, const Fighter* receiver) const = 0;
  virtual battle::MapWaypointsDataContract Waypoints() const = 0;
  // Called when the newcomer's client has received the whole game state.
  virtual void OnGameStateSent(Fighter& newcomer) = 0;

  // --- The end
  struct Outcome {
    bool hasWon = false, hasLost = false;
    std::vector<RewardType> rewards;
  };
  virtual Outcome OutcomeFor(const Fighter& fighter) const = 0;
};

}  // namespace backend
