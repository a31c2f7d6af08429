/*
 * Decides, for the owner of a thrown object, when it explodes and what it hits. In each update,
 * the base class compares the server's time with _timeToBlow and calls either Watch or
 * OnTimeToBlow. Both can lead to Blow, which gathers the targets and sends one request. The
 * control then stays idle until OnBlown either sets a new time or reports the unit as used up.
 * Derived classes change the time, the watching or the choice of targets, and mines need a
 * permitted jump before they explode.
 */
#include "game/battle/units/grenades/GrenadeControls.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/grenades/GrenadeBattleUnits.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;
using battle::BattleUnitShotTarget;

namespace {

// Approximate height of the eyes above a player's position, for players whose head cannot be
// located.
constexpr Vec3 kEyeOffset{0, 1.7f, 0};
constexpr int kSettlingMSec = 100;  // between the last bounce of a grenade and its explosion

// The time of the last computed point of the path, which must have at least one point.
int EndOfFlight(const BaseThrowableBU& unit) {
  return unit.Trajectory().PointsData.back().Timestamp;
}

// Mines and charges use this instead of the flight's duration, because they lie in wait long after
// landing. Without a delay from the server, the result is the start of the flight.
int LifeEndOf(const BaseThrowableBU& unit) {
  return unit.StartOfFlight() + unit.BlowDelayMSec();
}

// Suppose a grenade starts at 10000 with a duration of 3000 and its path ends at 11200. If it
// bounces, it explodes at 13000. If it does not, it explodes at 11300, shortly after landing,
// since there is nothing more to wait for.
int FuseEndOf(const BaseThrowableBU& unit) {
  const ThrowTrajectoryConfig& flight = unit.Flight();
  const int fuse = unit.StartOfFlight() + flight.SimulationDurationMSec;
  const bool bounces = flight.ReflectVectorGravityPercent > 0;
  return bounces ? fuse : std::min(fuse, EndOfFlight(unit) + kSettlingMSec);
}

// Adds burning fires within reach. The client must do this, because the server does not know the positions of grenades.
void AddFires(std::vector<BattleUnitShotTarget>& targets, const BaseThrowableBU& unit, const Vec3& blowPoint,
              const IBattle& battle) {
  for (const Ref<BattleUnitBase>& other : battle.BattleUnits()) {
    const auto* const grenade = dynamic_cast<const BaseThrowableBU*>(other.Get());
    // Only a fire grenade that has exploded is burning. Whose side it belongs to does not matter,
    // but it must still have an owner. A null entry fails the cast, so it is skipped before it is
    // used.
    if (!grenade || grenade->GrenadeType() != GrenadeType::Fire || !grenade->IsBlown() || !other->UnitOwner()) continue;
    if (Distance(other->CurrentPosition(), blowPoint) > unit.BlowRadius()) continue;
    targets.push_back({other->UnitID(), ShotTargetType::BATTLE_UNIT});
  }
}

// Fire and gas do not damage most machines, so keep only units of these types.
template <class... Types>
void KeepOnly(std::vector<BattleUnitShotTarget>& targets, const IBattle& battle, Types... types) {
  // Players always stay in the list. A unit is removed if its type differs from all the given
  // ones: with only Dog given, a turret goes and a dog stays. Every unit in the list must still be
  // known to the battle, because its type is looked up there.
  std::erase_if(targets, [&](const BattleUnitShotTarget& target) {
    if (target.TargetType != ShotTargetType::BATTLE_UNIT) return false;
    const BattleUnitType type = battle.GetBattleUnit(target.TargetID)->Type();
    return ((type != types) && ...);
  });
}

}  // namespace

// --- Base class

void ThrownControl::CustomUpdateControllableUnit() {
  // After a request has been sent, nothing more happens until OnBlown sets a new time. Without
  // this check, a request would go out in every frame.
  if (!IsReadyToBlow()) return;
  _timeToBlow < BattleTimeMSec() ? OnTimeToBlow() : Watch();
}

void ThrownControl::OnTimeToBlow() {
  // Uses the computed end of the path, which is the same on each client, rather than the position
  // shown at the moment.
  Blow(_unit.GetLastTrajectoryPos());
}

void ThrownControl::Blow(const Vec3& blowPoint) {
  // Set before the request is sent, so that it cannot overwrite the reset in OnBlown.
  _hasSentBlow = true;
  _unit.Report(battle::BattleUnitBlowRequest{.BlowPoint = blowPoint, .BlowTargets = GetBlowTargets(blowPoint)});
}

// A new time makes the control ready again, so it watches and explodes once more. Without one, the
// exchange lets only the first call report the unit as used up.
void ThrownControl::OnBlown(std::optional<int> nextTimeToBlow) {
  if (nextTimeToBlow) {
    _timeToBlow = *nextTimeToBlow;
    _hasSentBlow = false;
  } else if (!std::exchange(_hasSentUtilize, true)) {
    _unit.Report(battle::BattleUnitUtilizeRequest{});
  }
}

// Fire takes this list and then filters it, so a change here affects fire as well. Flash, smoke
// and gas build their lists themselves.
ThrownControl::Targets ThrownControl::GetBlowTargets(const Vec3& blowPoint) const {
  const BlowReach reach{.radius = _unit.BlowRadius(),
                        .owner = true,
                        .playersAtEdge = false,
                        .ownUnits = BlowReach::OwnUnits::Hit,
                        .planes = true};
  return FindBlowTargets(_unit, blowPoint, reach, _battle);
}

// --- Explosive grenades

ExplosiveGBU_Controllable::ExplosiveGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, FuseEndOf(unit)) {}

void ExplosiveGBU_Controllable::Watch() {
  // Grenades without this setting wait for their time, even if they pass close to an enemy.
  if (!_unit.Flight().StopOnHitWithCombatUnit) return;
  const Vec3 place = _unit.CurrentPosition();
  // This is a squared distance, so a value of 4 means a reach of 2.
  const float sqrReach = Configuration::GrenadeBlowOnContactWithCombatUnitActivationSqrRadius;
  if (TeamScaner::Scan(place, sqrReach, _unit, _battle)) Blow(place);
}

ClusterExploGBU_Controllable::ClusterExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle, int blowCount)
    : ThrownControl(unit, battle, EndOfFlight(unit) + kSettlingMSec), _blowCount(blowCount) {}

// Does the work of Blow itself, because it needs one request for each bomblet. The count must be
// at least 1, since the targets of the main explosion travel with the first request.
void ClusterExploGBU_Controllable::OnTimeToBlow() {
  _hasSentBlow = true;
  const Vec3 blowPoint = _unit.GetLastTrajectoryPos();
  // A bomblet that started exactly on the ground could fall through it.
  constexpr float kAboveGround = 0.05f;
  // If the path has no last hit, there is no normal, and the bomblets start exactly at the point
  // of the explosion.
  const Vec3 start = blowPoint + _unit.Trajectory().LastHitNormal.value_or(Vec3()) * kAboveGround;
  battle::BattleUnitBlowRequest request{.BlowPoint = blowPoint, .BlowTargets = GetBlowTargets(blowPoint)};
  for (int i = 0; i < _blowCount; ++i) {
    Vec3 way = Random::OnUnitSphere();
    // Turns downward directions upward, so that no bomblet is thrown into the ground: (0.6, -0.8,
    // 0) becomes (0.6, 0.8, 0).
    way.y = std::abs(way.y);
    request.ThrowOriginDataForChildBattleUnit = {BattleTimeMSec(), start, way};
    _unit.Report(request);
    request.BlowTargets.clear();  // only the first request has the targets, so that they are damaged once
  }
}

// --- Flash grenades

static float HalfWidthOfSightAsDot() {
  constexpr float kAspectRatio = 2, kHalfDegreeInRadians = 0.017453292f / 2;
  // Widens half the angle of view by the aspect ratio and returns its cosine, which can be
  // compared directly with a dot product. For 60 degrees, the tangent of 30 is 0.577, doubled
  // 1.155, which gives about 49 degrees and a cosine of 0.65.
  return std::cos(std::atan(kAspectRatio * std::tan(OptionsManager::Fov() * kHalfDegreeInRadians)));
}

FlashbangGBU_Controllable::FlashbangGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, EndOfFlight(unit)), _minDotForFullBlind(HalfWidthOfSightAsDot()) {}

// The hit zone carries the strength of the blinding to the server. With a limit of 0.65, a value
// of 0.9 gives HEAD and 0.3 gives NUTS.
PlayerHitZone FlashbangGBU_Controllable::BlindToHitZone(float blindness) const {
  return blindness > _minDotForFullBlind ? PlayerHitZone::HEAD
         : blindness > 0                 ? PlayerHitZone::NUTS
                                         : PlayerHitZone::BASE;
}

// For the local player, the eyes are at the head's target point, which follows the body. Everyone
// else, and a body without such a point, gets the fixed height.
static Vec3 EyesOf(const IBattlePlayer& player) {
  if (!player.IsLocalPlayer()) return player.WorldPosition() + kEyeOffset;
  const auto* const body = dynamic_cast<const BaseCombatUnit*>(&player);
  if (!body) return player.WorldPosition() + kEyeOffset;
  for (const Ref<AssistTarget>& target : body->GetTargetPoints()) {
    if (target && target->BodyTargetType == BodyTargetType::Head) return target->Owner().Position();
  }
  return player.WorldPosition() + kEyeOffset;
}

// Walls and machines hide the flash. Fighters do not, because the player's own body would block the line of sight.
static bool IsFlashHidden(const Vec3& eyes, const Vec3& flash) {
  constexpr float kSurfaceMargin = 0.25f;  // metres; the ray ends before the surface on which the grenade lies
  constexpr int kSightLayers =
      LayersHelper::kMapLayers | LayersHelper::Mask(LayersHelper::AI_RESERVE_1, LayersHelper::BATTLE_UNIT);
  return static_cast<bool>(Physics::Linecast(eyes, flash - (flash - eyes).Normalized() * kSurfaceMargin, kSightLayers));
}

ThrownControl::Targets FlashbangGBU_Controllable::GetBlowTargets(const Vec3& blowPoint) const {
  Targets targets;
  const IBattlePlayer* const owner = _unit.UnitOwner();
  for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
    if (!owner || !player || player->IsDead()) continue;
    // The owner can be blinded by their own flash, but their teammates cannot. Without an owner,
    // nobody is hit, because enemies cannot be told apart.
    if (player.Get() != owner && !_battle.GameMode().ArePlayersEnemies(*player, *owner)) continue;
    const Vec3 eyes = EyesOf(*player);
    // The distance is checked first, so that a ray is cast only for players within reach.
    if (Distance(eyes, blowPoint) > _unit.BlowRadius() || IsFlashHidden(eyes, blowPoint)) continue;
    // The value is 1 for a player who looks straight at the flash, 0 at a right angle, and
    // negative if the flash is behind, in which case the player is left out.
    const float blindness = Dot((blowPoint - eyes).Normalized(), player->ViewDirection().Normalized());
    if (blindness > 0) targets.push_back({player->ActorID(), ShotTargetType::PLAYER, BlindToHitZone(blindness)});
  }
  return targets;
}

// --- Clouds and fires

SmokeGBU_Controllable::SmokeGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, EndOfFlight(unit)) {}

// Smoke hurts nobody, so its list holds only the fires that it puts out.
ThrownControl::Targets SmokeGBU_Controllable::GetBlowTargets(const Vec3& blowPoint) const {
  Targets targets;
  AddFires(targets, _unit, blowPoint, _battle);
  return targets;
}

ToxicGBU_Controllable::ToxicGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, EndOfFlight(unit) + kSettlingMSec) {}

ThrownControl::Targets ToxicGBU_Controllable::GetBlowTargets(const Vec3& blowPoint) const {
  const BlowReach reach{.radius = _unit.BlowRadius(), .owner = true, .playersAtEdge = false};
  Targets targets = FindBlowTargets(_unit, blowPoint, reach, _battle);
  // This must come before AddFires, because it would remove the fires as units of another type.
  KeepOnly(targets, _battle, BattleUnitType::Dog);
  AddFires(targets, _unit, blowPoint, _battle);
  return targets;
}

FireGBU_Controllable::FireGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, EndOfFlight(unit) + kSettlingMSec) {}

ThrownControl::Targets FireGBU_Controllable::GetBlowTargets(const Vec3& blowPoint) const {
  // Starts from the usual targets, including the owner, and then drops the machines that fire does
  // not damage.
  Targets targets = ThrownControl::GetBlowTargets(blowPoint);
  KeepOnly(targets, _battle, BattleUnitType::Turret, BattleUnitType::RadioCar, BattleUnitType::Dog);
  return targets;
}

// --- Mines and remote charges

MineGBU_Controllable::MineGBU_Controllable(const MineGBU_Uncontrollable& unit, IBattle& battle)
    : ThrownControl(unit, battle, LifeEndOf(unit)),
      _mine(unit),
      _timeWhenThrowingWillFinishMSec(EndOfFlight(unit) + 500) {}

void MineGBU_Controllable::Watch() {
  // The jump was permitted earlier, so the mine explodes at once, at the height it has reached.
  if (_mine.HasJumped()) return Blow(_mine.CurrentPosition());
  // The mine is armed 500 ms after its flight ends, for example at 20500 if it lands at 20000. The
  // search for enemies comes last, because it goes through all players and units.
  if (!_hasSentActivation && BattleTimeMSec() >= _timeWhenThrowingWillFinishMSec && IsAnyEnemyNear()) TryActivate();
}

// Even when its time is over, the mine does not explode where it lies. It asks to jump, and a
// later update finds that it has jumped and sends the explosion. If the server refuses, the next
// update asks again.
void MineGBU_Controllable::OnTimeToBlow() {
  if (_mine.HasJumped()) return Blow(_mine.CurrentPosition());
  if (!_hasSentActivation) TryActivate();
}

bool MineGBU_Controllable::IsAnyEnemyNear() const {
  constexpr float kTriggerFraction = 0.5f;  // an enemy within this fraction of the blast radius triggers the mine
  const IBattlePlayer* const owner = _mine.UnitOwner();
  if (!owner) return false;
  const Vec3 place = _mine.CurrentPosition();
  // A blast radius of 6 gives a trigger distance of 3, so an enemy who sets off the mine is well
  // within the blast.
  const float reach = _mine.BlowRadius() * kTriggerFraction;
  const IGameMode& mode = _battle.GameMode();
  for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
    if (!player || player.Get() == owner || player->IsDead() || player->IsInvulnerable()) continue;
    if (mode.ArePlayersEnemies(*owner, *player) && Distance(place, player->WorldPosition()) < reach) return true;
  }
  for (const Ref<BattleUnitBase>& unit : _battle.BattleUnits()) {
    const BattleUnitViewBase* const view = unit ? unit->BattleUnitView() : nullptr;
    // Enemy machines trigger the mine too, but only if they can be damaged and are not yet
    // destroyed.
    if (!view || !view->IsDamageable() || view->IsDead() || !mode.IsPlayerEnemyForCombatUnit(*owner, *view)) continue;
    if (Distance(place, unit->CurrentPosition()) < reach) return true;
  }
  return false;
}

void MineGBU_Controllable::TryActivate() {
  // Stops further requests while the answer is pending. It stays set after a success, so that the
  // mine asks for only one jump.
  _hasSentActivation = true;
  _mine.Report(battle::BattleUnitActivateRequest{});
}

void MineGBU_Controllable::OnActivated(bool success) {
  if (!success) _hasSentActivation = false;  // the mine may request its activation again
}

RemoteExploGBU_Controllable::RemoteExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle)
    : ThrownControl(unit, battle, LifeEndOf(unit)) {}

void RemoteExploGBU_Controllable::Explode() {
  // The owner may call this at any time, so the check prevents a second request. The charge
  // explodes where it is now, even if it is still in flight.
  if (IsReadyToBlow()) Blow(_unit.CurrentPosition());
}
