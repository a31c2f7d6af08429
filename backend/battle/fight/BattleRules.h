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

// What a fight asks of its game mode. Each fight has its own, which keeps whatever the mode must remember and acts
// through the verbs of Fight; it never touches health or rounds. backend/battle/modes/ has the modes.
class BattleRules {
 public:
  // Of the mode of this fight, which is one that is played. Its play lasts so long, unless the scores end it sooner.
  static std::unique_ptr<BattleRules> For(Fight& fight, int durationMSec);
  virtual ~BattleRules() = default;

  // --- The course of the battle
  // The first player is there. The others who load are waited for at most so long, in a warm-up of which nothing
  // counts; 0: nobody does.
  virtual void Open(int longestWarmupMSec) = 0;
  virtual void CutWarmupShort() = 0;  // nobody is waited for any more
  virtual void Tick() = 0;
  virtual bool IsWarmingUp() const = 0;
  virtual bool IsOver() const = 0;
  virtual int BeganAt() const = 0;  // the play that counts
  virtual int EndsAt() const = 0;   // the state that the mode is in

  // --- Sides
  // Where so many players who belong together go; nothing when they do not fit. Bots make way for them.
  virtual std::optional<BattleTeam> ChooseTeam(int players) const = 0;
  virtual BattleTeam ChooseBotsTeam() const = 0;
  virtual bool AreEnemies(const Fighter& one, const Fighter& other) const = 0;

  // --- A life
  virtual bool MaySpawn(const Fighter& fighter) const = 0;
  virtual MapPlace ChooseSpawn(const Fighter& fighter) const = 0;
  virtual Gear GearFor(const Fighter& fighter, int kitNumber) const = 0;
  virtual int ShieldMSec(int usual) const = 0;  // of a life that begins now
  virtual bool AllowsBoosters() const = 0;
  virtual bool AllowsKillstreaks() const = 0;
  virtual void OnSpawn(Fighter& fighter) = 0;
  virtual void OnDying(Fighter& fighter) = 0;  // nobody has heard of it yet: he lets go of what he carries
  // After all have heard of it. The killer is the victim himself where nobody else is.
  virtual void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) = 0;
  virtual void OnLeaving(Fighter& fighter) = 0;  // alive or not, he will be gone

  // --- What is said
  // An operation GameModeUniqueOperation of this player's client. False when the mode has none of its kind.
  virtual bool Serve(uint8_t client, const engine::OperationRequest& request) = 0;
  // For one who comes: what the mode tells everybody, and where it stands. Null: a spectator.
  virtual void FillState(battle::BaseGameModeData& state, const Fighter* receiver) const = 0;
  virtual battle::MapWaypointsDataContract Waypoints() const = 0;
  virtual void OnGameStateSent(Fighter& newcomer) = 0;  // he has all of it now

  // --- The end
  struct Outcome {
    bool hasWon = false, hasLost = false;
    std::vector<RewardType> rewards;
  };
  virtual Outcome OutcomeFor(const Fighter& fighter) const = 0;
};

}  // namespace backend
