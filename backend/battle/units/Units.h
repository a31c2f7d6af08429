#pragma once

#include <functional>
#include <list>
#include <vector>

#include "backend/battle/fight/Fighter.h"
#include "backend/battle/units/UnitKinds.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

// This folder has what is in a fight besides its fighters: whatever is thrown, placed, dropped, driven and flown.
namespace backend {

class Fight;

// One battle unit. Its owner's client moves it, aims it and names whom it hits.
struct Unit {
  static constexpr int kNever = std::numeric_limits<int>::max();

  battle::BattleUnitDataContract record;  // as whoever comes is told of it
  const UnitKind* kind = &UnitKind::Of(BattleUnitType::None);

  BlastStats blast;
  std::optional<WeaponStats> gun;  // all its rounds are loaded. A bite is one, too
  int rounds = 0, nextShot = 0;
  int shotsLeft = 0;  // special ones

  // Where it is, and how fast it may be. One that is worn is where its owner is.
  MoveHistory moveHistory;
  // Of one that flies by itself since then, for so long: metres a second, at most. Of a throw, over the ground.
  float flightSpeed = 0;
  int flewFrom = 0, fliesForMSec = kNever;
  std::vector<engine::Vec3> throwPath;  // as its owner's client works it out
  std::optional<battle::BattleUnitMoveEvent> unsentMove;

  // Times are the fight's.
  int blowsFrom = 0, blowsLeft = 1, blowsIntervalMSec = 0;
  bool isTriggered = false;  // a mine
  std::optional<engine::Vec3> blownAt;
  bool isBroken = false;  // a wreck: it blows once more
  int endsAt = kNever;
  battle::DestroyReason endsBy = battle::DestroyReason::Timeout;
  bool isDestructionPending = false;  // it breaks as soon as all have heard of the damage

  int16_t ID() const { return record.UnitID; }
  uint8_t Owner() const { return record.OwnerActorID.value_or(0); }
};

// Of a flight, which goes on by steps of a tenth of a second.
inline float MetresASecond(float velocity, const ThrowTrajectoryConfig& flight) {
  return velocity * 10 * flight.MoveSpeedScale;
}

// The battle units of one fight: here is decided who has them, what their shots and blows do, and when they end.
class Units {
 public:
  explicit Units(Fight& fight) : _fight(fight) {}

  // --- What a mode places: the bomb, a defuse kit. It stays until the mode removes it, whoever dies. Each gets an id
  // here, which is never 0.
  int16_t Add(battle::BattleUnitDataContract record);
  // The same for one that an event of the mode carries: nobody is told of it here.
  const battle::BattleUnitDataContract& Enlist(battle::BattleUnitDataContract record);
  // Null once it is gone. The mode writes into it who bears it, or where it lies.
  battle::BattleUnitDataContract* Find(int16_t id);
  void Remove(int16_t id);
  // Whatever anybody has placed or thrown, too; a round begins with this. Death areas stay.
  void RemoveAll(std::vector<int16_t> exceptions = {});
  // Hurts everybody near this place, whichever side he is on. It stays.
  void Explode(int16_t id, const engine::Vec3& place, float damage, float radius);

  // --- What anybody may run into
  // Kills whoever of this team stays inside for so long; of None, everybody.
  int16_t AddDeathArea(const engine::Bounds& bounds, BattleTeam victims = BattleTeam::None, float delaySeconds = 0);

  // --- For the rest of the fight
  const std::list<Unit>& All() const { return _units; }
  // A fighter's. All hear of it.
  Unit& Launch(const Fighter& owner, Unit unit);
  void End(int16_t id, battle::DestroyReason reason);
  void Tick();
  void OnLeaving(const Fighter& owner);   // nobody simulates them any more
  void OnHandOver(const Fighter& owner);  // to another client
  // A fighter's bullet, stroke or spray. Nothing when it cannot have hit.
  std::optional<battle::ShotTarget> TakeShot(Fighter& shooter, const Referee::Shot& shot,
                                             const battle::ShotTarget& claim);
  // Once all have heard of the damage.
  void ApplyPendingDestruction();

  // --- What a client asks
  void Move(Fighter& owner, const battle::BattleUnitMoveRequest& request);
  void Shoot(Fighter& owner, const battle::BattleUnitShotRequest& request);
  void LaunchSpecialShot(Fighter& owner, const battle::BattleUnitSpecialShotRequest& request);
  void Activate(Fighter& owner, const battle::BattleUnitActivateRequest& request);
  void Blow(Fighter& owner, const battle::BattleUnitBlowRequest& request);
  void Utilize(Fighter& owner, const battle::BattleUnitUtilizeRequest& request);
  void EnterDeathArea(Fighter& fighter, const battle::EnterDeathAreaRequest& request);

 private:
  static bool Endangers(const Unit& area, const Fighter& fighter, float leeway);  // of the living
  void KillWhoeverStaysInDeathAreas();
  int16_t NextID();
  bool Forget(int16_t id);
  void RemoveIf(const std::function<bool(const Unit&)>& isMeant);
  Unit* FindUnit(int16_t id);
  // Null, and a foul where it is one, for a unit that is not his.
  Unit* FindHis(Fighter& fighter, int16_t id);
  const MoveHistory& MoveHistoryOf(const Unit& unit) const;
  static Cause CauseOf(const Unit& unit);
  bool AreEnemies(const Fighter& one, const Unit& other) const;

  std::optional<battle::BattleUnitShotTarget> LandShot(Fighter& owner, const Unit& unit,
                                                       const battle::BattleUnitShotRequest& request, int time);
  bool IsNearMap(const engine::Vec3& place) const;  // else whatever blows there hurts nobody
  Verdict JudgeSpecialShot(const Unit& unit, const std::vector<battle::Vector3Time>& path) const;
  Verdict JudgeBlow(const Unit& unit, const engine::Vec3& point) const;
  float FurthestFlight(const Unit& unit) const;
  std::vector<engine::Vec3> FindThrowPath(const Unit& unit) const;
  bool IsOnThrowPath(const Unit& unit, const engine::Vec3& point) const;
  // Of those that are claimed, and of the owner himself, each with what it has cost him. What is in doubt costs
  // nothing; the worst of it goes to `worst`.
  std::vector<battle::BattleUnitShotTarget> Blast(Fighter& owner, const Unit& unit, const engine::Vec3& point,
                                                  std::vector<battle::BattleUnitShotTarget> claims);
  std::optional<battle::BattleUnitShotTarget> BlastFighter(const Unit& unit, const engine::Vec3& point, Fighter& victim,
                                                           PlayerHitZone claimed, Verdict& worst);
  std::optional<battle::BattleUnitShotTarget> BlastUnit(const Unit& unit, const engine::Vec3& point, Unit& victim,
                                                        Verdict& worst);
  // Returns what it has lost.
  static Vitals Hurt(Unit& victim, float damage);
  void LaunchChild(const Fighter& owner, const Unit& parent, const engine::Vec3& point,
                   const battle::BattleUnitThrowOriginData& origin);

  Fight& _fight;
  std::list<Unit> _units;
  int16_t _lastID = 0;
};

}  // namespace backend
