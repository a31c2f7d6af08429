#pragma once

#include <functional>
#include <list>
#include <vector>

#include "backend/battle/fight/Fighter.h"
#include "backend/battle/units/UnitKinds.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

// This folder has everything in a fight besides the fighters: what is thrown, placed, dropped, driven and flown.
namespace backend {

class Fight;

// One battle unit. Its owner's client moves it, aims it and reports whom it hits.
struct Unit {
  static constexpr int kNever = std::numeric_limits<int>::max();

  battle::BattleUnitDataContract record;  // as sent to clients
  const UnitKind* kind = &UnitKind::Of(BattleUnitType::None);
  std::optional<int> launcher;  // id of the weapon that launched this grenade

  BlastStats blast;
  std::optional<WeaponStats> gun;  // the unit's gun, or a dog's bite; it never reloads
  int rounds = 0, nextShot = 0;
  int shotsLeft = 0;  // number of special shots left, such as bombs

  // The unit's latest positions, and the limit of its speed. If a fighter wears the unit, his positions count instead.
  MoveHistory moveHistory;
  // For projectiles: the maximum speed in metres a second, when the flight started, and how long it can last. For
  // thrown objects, the speed is only its horizontal part.
  float flightSpeed = 0;
  int flewFrom = 0, fliesForMSec = kNever;
  std::vector<engine::Vec3> throwPath;  // positions on the path of a throw; the owner's client calculates the same path
  std::optional<battle::BattleUnitMoveEvent> unsentMove;

  // When the next blow is due, how many are left, and the time between them. Times are those of the fight.
  int blowsFrom = 0, blowsLeft = 1, blowsIntervalMSec = 0;
  bool isTriggered = false;  // whether a mine was triggered
  std::optional<engine::Vec3> blownAt;
  bool isBroken = false;  // whether it is a wreck, which will explode
  int endsAt = kNever;
  battle::DestroyReason endsBy = battle::DestroyReason::Timeout;
  bool isDestructionPending = false;  // no health left; it is destroyed after the damage was sent to clients

  int16_t ID() const { return record.UnitID; }
  uint8_t Owner() const { return record.OwnerActorID.value_or(0); }
  // Whether a flying unit can have reached this place since its last move that has arrived. Later moves may be missing,
  // because they are not sent reliably.
  bool CanHaveFlownTo(const engine::Vec3& place, int now) const {
    MoveHistory ahead = moveHistory;
    return kind->topSpeed > 0 && ahead.StepTo(place, now) == Verdict::Fair;
  }
};

// Converts a velocity to metres a second. The unit of `velocity` is `MoveSpeedScale` metres per 100 ms.
inline float MetresASecond(float velocity, const ThrowTrajectoryConfig& flight) {
  return velocity * 10 * flight.MoveSpeedScale;
}

// The battle units of one fight. Decides who owns them, what their shots and blows do, and when they end.
class Units {
 public:
  explicit Units(Fight& fight) : _fight(fight) {}

  // --- Units that belong to the mode, such as the bomb or a defuse kit. They stay until the mode removes them, even if
  // the fighter who carries them dies. Ids are never 0.
  int16_t Add(battle::BattleUnitDataContract record);
  // Like Add, but does not notify clients, because the mode sends its own event with the unit.
  const battle::BattleUnitDataContract& AddWithoutEvent(battle::BattleUnitDataContract record);
  // Returns the unit's record, in which the mode may change owner and position. Null if the unit no longer exists.
  battle::BattleUnitDataContract* Find(int16_t id);
  void Remove(int16_t id);
  // Removes all units when a round starts, also what fighters have placed and thrown. Keeps `exceptions` and death
  // areas.
  void RemoveAll(std::vector<int16_t> exceptions = {});
  // Hurts all fighters near this place, whichever team they are on. The unit stays.
  void Explode(int16_t id, const engine::Vec3& place, float damage, float radius);

  // --- Hazards of the map
  // Adds an area that kills fighters of the team `victims` who stay inside for `delaySeconds`. None: both teams.
  int16_t AddDeathArea(const engine::Bounds& bounds, BattleTeam victims = BattleTeam::None, float delaySeconds = 0);

  // --- Called by Fight and its other parts
  const std::list<Unit>& All() const { return _units; }
  // Adds a fighter's unit and notifies all clients.
  Unit& Launch(const Fighter& owner, Unit unit);
  void End(int16_t id, battle::DestroyReason reason);
  void Tick();
  void OnLeaving(const Fighter& owner);  // removes the owner's units, because no client simulates them any more
  // Called when `owner`, a bot, moves to another client. Removes the units that the new client cannot control.
  void OnHandOver(const Fighter& owner);
  // Applies a fighter's bullet, stroke or spray to a unit. Returns the damage, or nothing if it cannot have hit.
  std::optional<battle::ShotTarget> TakeShot(Fighter& shooter, const Referee::Shot& shot,
                                             const battle::ShotTarget& claim);
  // Ends the units that have been destroyed. Called after clients were sent the damage.
  void ApplyPendingDestruction();

  // --- Requests
  void Move(Fighter& owner, const battle::BattleUnitMoveRequest& request);
  void Shoot(Fighter& owner, const battle::BattleUnitShotRequest& request);
  void LaunchSpecialShot(Fighter& owner, const battle::BattleUnitSpecialShotRequest& request);
  void Activate(Fighter& owner, const battle::BattleUnitActivateRequest& request);
  void Blow(Fighter& owner, const battle::BattleUnitBlowRequest& request);
  void Utilize(Fighter& owner, const battle::BattleUnitUtilizeRequest& request);
  void EnterDeathArea(Fighter& fighter, const battle::EnterDeathAreaRequest& request);

 private:
  static bool Endangers(const Unit& area, const Fighter& fighter, float toleranceMetres);  // the fighter must be alive
  void KillWhoeverStaysInDeathAreas();
  int16_t NextID();
  bool Forget(int16_t id);
  void RemoveIf(const std::function<bool(const Unit&)>& isMeant);
  Unit* FindUnit(int16_t id);
  // Returns the fighter's unit with this id, or null. Counts a foul if the unit belongs to somebody else.
  Unit* FindOwn(Fighter& fighter, int16_t id);
  const MoveHistory& MoveHistoryOf(const Unit& unit) const;
  static Cause CauseOf(const Unit& unit);
  bool AreEnemies(const Fighter& one, const Unit& other) const;

  std::optional<battle::BattleUnitShotTarget> LandShot(Fighter& owner, const Unit& unit,
                                                       const battle::BattleUnitShotRequest& request, int time);
  bool IsNearMap(const engine::Vec3& place) const;  // whether the place is on the map or close to it
  Verdict JudgeSpecialShot(const Unit& unit, const std::vector<battle::Vector3Time>& path) const;
  Verdict JudgeBlow(const Unit& unit, const engine::Vec3& point) const;
  float FurthestFlight(const Unit& unit) const;
  std::vector<engine::Vec3> FindThrowPath(const Unit& unit) const;
  bool IsOnThrowPath(const Unit& unit, const engine::Vec3& point) const;
  // Applies the blast to the targets that the client has reported, and to the owner. Returns those that were hit, with
  // the damage done. Targets that are too far away are ignored. The worst verdict counts against the owner, but only
  // once for the whole blast.
  std::vector<battle::BattleUnitShotTarget> Blast(Fighter& owner, const Unit& unit, const engine::Vec3& point,
                                                  std::vector<battle::BattleUnitShotTarget> claims);
  // BlastFighter and BlastUnit damage one victim and return the damage done, or nothing if the blast does not reach it.
  // If the victim is too far away for an honest claim, they store this verdict in `worst` unless it has a worse one.
  std::optional<battle::BattleUnitShotTarget> BlastFighter(const Unit& unit, const engine::Vec3& point, Fighter& victim,
                                                           PlayerHitZone claimed, Verdict& worst);
  std::optional<battle::BattleUnitShotTarget> BlastUnit(const Unit& unit, const engine::Vec3& point, Unit& victim,
                                                        Verdict& worst);
  // Returns what the unit has lost.
  static Vitals Hurt(Unit& victim, float damage);
  void LaunchChild(const Fighter& owner, const Unit& parent, const engine::Vec3& point,
                   const battle::BattleUnitThrowOriginData& origin);

  Fight& _fight;
  std::list<Unit> _units;
  int16_t _lastID = 0;
};

}  // namespace backend
