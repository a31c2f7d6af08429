/*
 * Runs a gunship that flies a fixed path while a gunner fires from its side. The unit object holds
 * the path, the weapon and the start time, and its view holds the camera, the two muzzles and the
 * sounds. Where this client controls the plane, a control object moves it, aims and fires on every
 * update, and needs the view to exist first. Its shots are drawn at once and then raised as an
 * event and reported. Shots that arrive as battle events are drawn only where there is no control,
 * so that a shot does not appear twice.
 */
#include "game/battle/units/air/MGPlaneBattleUnit.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/air/PlaneRun.h"
#include "game/battle/units/air/SpecialShots.h"
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/config/SoundOptionListener.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;

// --- View

class MGPlaneBattleUnitView : public BattleUnitViewBase {
 public:
  engine::Camera& Camera() const { return *_camera; }
  SceneObject& Muzzle() const { return _isGunOnTheLeft ? *_muzzleLeft : *_muzzleRight; }

  // Moves the gunner's camera to the side of the gun. In the template, it is on the right.
  void SetGunSide(bool isLeft) {
    _isGunOnTheLeft = isLeft;
    const Vec3 place = _cameraContainer->LocalPosition();
    const float side = isLeft ? -1.0f : 1.0f;
    // The absolute value makes the result independent of the current side: with x = 3, left gives
    // -3 and a later call for right gives 3 again. The yaw below follows the same sign, so the
    // camera faces outwards.
    _cameraContainer->SetLocalPosition({side * std::abs(place.x), place.y, place.z});
    _cameraContainer->SetLocalEulerAngles({0, side * 90, 0});
  }
  // Switches to the gunner's view from inside the plane, or back. Inside, the sounds are not spatial, and the engines
  // are quieter.
  void SetCameraState(bool isOn) {
    _cameraContainer->SetActive(isOn);
    for (AudioSource* const sound : Owner().GetComponentsInChildren<AudioSource>(true)) sound->isInWorld = !isOn;
    _engines->SetVolumePercent(isOn ? _enginesVolumeInside : 1);
  }
  // Turns the gunner's camera smoothly. `look`: degrees relative to the door, to the right and down.
  void RotateCamera(Vec2 look) {
    SceneObject& eye = _camera->Owner();
    // At speed 10, a frame of 0.02 s covers 0.2 of the remaining turn. The clamp keeps a frame
    // longer than 0.1 s from turning past the target.
    const float share = Clamp01(_cameraRotationSpeed * Time::Delta());
    eye.SetLocalRotation(Lerp(eye.LocalRotation(), Quat::Euler(look.y, look.x, 0), share));
  }
  void PlayShot() { _audioSource->PlayOnce(_audioSource->clip.Get()); }
  static void Describe(ClassBuilder<MGPlaneBattleUnitView>& is);

 private:
  Ref<engine::Camera> _camera;
  Ref<SceneObject> _cameraContainer, _muzzleLeft, _muzzleRight;
  Ref<AudioSource> _audioSource;
  Ref<SoundOptionListener> _engines;
  float _enginesVolumeInside = 0.2f;  // low, so that the player can hear the gun and the battle
  float _cameraRotationSpeed = 10;    // fraction of the remaining rotation per second
  bool _isGunOnTheLeft = false;
};
ENGINE_DESCRIBE(MGPlaneBattleUnitView) {
  using Self = MGPlaneBattleUnitView;
  is.Base<BattleUnitViewBase>();
  is.Fields<&Self::_camera, &Self::_cameraContainer, &Self::_muzzleLeft, &Self::_muzzleRight, &Self::_audioSource,
            &Self::_engines, &Self::_enginesVolumeInside, &Self::_cameraRotationSpeed>();
}

// --- Unit

MGPlaneBattleUnitUncontrollable::MGPlaneBattleUnitUncontrollable(const battle::BattleUnitDataContract& record,
                                                                 IBattle* battle)
    : BattleUnitBase(record, battle),
      waypoints(FlightPathOf(record, *battle, battle->MapWaypointsMngr().Data().MGPlaneSwatWaypoints,
                             battle->MapWaypointsMngr().Data().MGPlaneTerrorWaypoints)),
      durationMSec(BattleUnitsFactory::Positive(record.DurationMSec, "DurationMSec")),
      _wpn(BattleUnitsFactory::CreateBattleWeaponForBattleUnit(record, *battle)),
      _startTime(Time::Now()) {
  // Weapon(), WpnType() and ProcessShootingData dereference the weapon without a check, so a
  // record that yields none is passed to the factory's check for required values here.
  if (!_wpn) BattleUnitsFactory::Required(std::optional<int>(), "WeaponData");
}
MGPlaneBattleUnitUncontrollable::~MGPlaneBattleUnitUncontrollable() = default;

// The cast is unchecked: the model loaded for this unit must carry an MGPlaneBattleUnitView. The
// result is null while there is no view, and callers test for that.
MGPlaneBattleUnitView* MGPlaneBattleUnitUncontrollable::View() const {
  return static_cast<MGPlaneBattleUnitView*>(BattleUnitView());
}

// Counts from the moment this object was created. With 30000 ms, a start at 100 s and the time now
// 112 s, 18 s are left; after the end the result stays 0 and does not go negative.
float MGPlaneBattleUnitUncontrollable::SecondsLeft() const {
  return std::max(0.0f, _startTime + static_cast<float>(durationMSec) * 0.001f - Time::Now());
}

engine::Camera* MGPlaneBattleUnitUncontrollable::PlaneCamera() const {
  return View() ? &View()->Camera() : nullptr;
}

LoadedBattleUnitInfo MGPlaneBattleUnitUncontrollable::LoadView() const {
  return PersonModelLoader::LoadBattleUnit(
      std::string(KillStreak::GetKillstreakModelnameByType(KillStreakType::MGPlane)), -1);
}

void MGPlaneBattleUnitUncontrollable::PrepareView(BattleUnitViewBase& view) {
  // Fly() turns the plane only gradually from its current rotation, so it has to face along the
  // first leg from the start.
  view.Owner().SetRotation(Quat::Look(waypoints.MiddlePoint - waypoints.StartPoint));
  View()->SetGunSide(waypoints.GunOnTheLeftSide);
  View()->SetCameraState(false);
}

void MGPlaneBattleUnitUncontrollable::ReleaseView(BattleUnitViewBase&) {
  // Undoes the gunner's view, so that the released view has its camera off and its sounds spatial
  // again.
  View()->SetCameraState(false);
}

void MGPlaneBattleUnitUncontrollable::ProcessShootingData(const battle::BattleUnitShotEvent& shotData) {
  _wpn->OnShot();
  // The weapon is told of the shot in both cases, but a controlling client has already drawn it in
  // CustomUpdateControllableUnit.
  if (!Control()) {
    ShowShot(shotData.HitPoint, shotData.HitNormal, shotData.ShotTarget ? &*shotData.ShotTarget : nullptr);
  }
}

void MGPlaneBattleUnitUncontrollable::ShowShot(const Vec3& hitPoint, const std::optional<Vec3>& hitNormal,
                                               const battle::BattleUnitShotTarget* target) {
  if (!View()) return;
  battle::ShotTarget hit;
  if (target) {
    hit = {.TargetID = target->TargetID,
           .TargetType = target->TargetType,
           .HitZone = target->HitZone,
           .WallHitZone = target->WallHitZone};
  }
  // The gunner sees the gun that the HUD draws, so the tracers start there and not at the model's muzzle.
  constexpr Vec3 kGunBeforeEye{0, -0.5f, 1.5f};
  // Asks the camera itself and not who owns the plane, so the tracer matches what is on screen,
  // also after the gunner has died and the view has gone back outside.
  const bool isSeenFromInside = View()->Camera().IsActiveAndEnabled();
  const Vec3 muzzle =
      isSeenFromInside ? View()->Camera().Owner().TransformPoint(kGunBeforeEye) : View()->Muzzle().Position();
  BattleEffectsManager& effects = BattleEffectsManager::Instance();
  effects.BattleUnitGunTracerEffect(muzzle, hitPoint, hitNormal, target ? &hit : nullptr);
  if (!isSeenFromInside) effects.ShowMGPlaneShootingSparkEffect(View()->Muzzle());
  View()->PlayShot();
}

namespace {

// --- Flight and gunner

// Flies the gunship and fires its gun. The local player aims the gun; for a bot, it aims at the nearest enemy.
class MGPlaneBattleUnitControllable : public IBattleUnitControllable {
 public:
  // Dereferences the view and the owner, so both must exist; CreateControl() checks the view. The
  // unit is kept by reference and must outlive this object.
  MGPlaneBattleUnitControllable(MGPlaneBattleUnitUncontrollable& unit, const IBattle& battle)
      : _unit(unit),
        _battle(battle),
        _run(FlightPath::Of(unit.waypoints), static_cast<float>(unit.durationMSec) * 0.001f, unit.CurrentPosition()),
        _shotCalculator(unit.Weapon(), *unit.UnitOwner(), battle, unit.View()->Camera().Owner()) {
    if (IsManned()) unit.View()->SetCameraState(true);
  }
  // The view can be gone before the control ends, hence the check.
  ~MGPlaneBattleUnitControllable() override {
    if (_unit.View()) _unit.View()->SetCameraState(false);
  }

  // The order matters: the plane moves first, then the camera turns, then the gun fires, so a shot
  // starts from this update's position and direction. Aiming goes on with an empty gun; only the
  // shot is left out.
  void CustomUpdateControllableUnit() override {
    if (!_unit.View() || !_unit.UnitOwner()) return;
    Fly();
    const bool isManned = IsManned();
    // When the local owner is dead, the plane flies on but leaves the gunner's view and does not
    // fire. Automatic firing is kept for owners other than the local player.
    if (_unit.UnitOwner()->IsLocalPlayer() && !isManned) return _unit.View()->SetCameraState(false);
    const bool fires = isManned ? Look() : AimAtNearest();
    if (!fires || _unit.Weapon().LoadedAmmo <= 0) return;
    const auto shot = _shotCalculator.Fire();
    // The calculator may return no shot even while firing is requested; then nothing is shown or
    // reported in this update.
    if (!shot) return;
    _unit.ShowShot(shot->HitPoint, shot->HitNormal, &shot->ShotTarget);
    _unit.OnShotEvent(*shot);
    _unit.Report(*shot);
  }

 private:
  // Whether the local player is the gunner. A dead player is not.
  bool IsManned() const { return _unit.UnitOwner()->IsLocalPlayer() && !_unit.UnitOwner()->IsDead(); }

  void Fly() {
    const Vec3 position = _run.Advance();
    const SceneObject& body = _unit.View()->Owner();
    const Vec3 way = position - body.Position();
    // Without movement there is no direction to look in, so the present rotation is kept.
    const Quat heading = way.SqrLength() > 0 ? Quat::Look(way) : body.Rotation();
    // The share equals the frame time in seconds, so a 0.02 s frame makes 2% of the remaining
    // turn. This rounds off the change of heading along the path.
    const Vec3 rotation = Lerp(body.Rotation(), heading, Clamp01(Time::Delta())).EulerAngles();
    _unit.SetPositionAndRotation(position, rotation);
    _unit.Report(
        battle::BattleUnitMoveRequest{.Timestamp = BattleTimeMSec(), .Position = position, .Rotation = rotation});
  }

  bool Look() {
    constexpr float kMaxAsideDegrees = 70, kMaxUpDegrees = 15, kMaxDownDegrees = 80;
    // Relative to the look speed on the ground; low, because the gun's sight magnifies the view.
    constexpr float kLookSpeedFactor = 0.45f;
    const IBattleInputController* const hands = _battle.InputCtrl();
    const Vec2 turn = hands ? hands->LookInputVector() * kLookSpeedFactor : Vec2();
    // Stays set after the first movement, so automatic aim never takes the gun back. The player's
    // turns are added to the direction that the automatic aim had reached.
    _hasPlayerAimed |= turn != Vec2();
    if (_hasPlayerAimed) {
      _look += turn;
    } else if (const std::optional<Vec3> crowd = MiddleOfEnemies()) {
      const SceneObject& eye = _unit.View()->Camera().Owner();
      // The limits below are relative to the door, so the world direction is first brought into
      // the space of the camera's parent.
      const Vec3 way = Quat::Look(eye.Parent()->InverseTransformDirection(*crowd - eye.Position())).EulerAngles();
      // DeltaAngle turns 350 into -10. Without it, the clamp would read a slight turn to the left
      // as a far turn to the right and set it to 70.
      _look = {DeltaAngle(0, way.y), DeltaAngle(0, way.x)};
    }
    // Positive y looks down. The stored value itself is limited: 60 plus a turn of 15 becomes 70,
    // not 75, so turning back takes effect at once.
    _look = {std::clamp(_look.x, -kMaxAsideDegrees, kMaxAsideDegrees),
             std::clamp(_look.y, -kMaxUpDegrees, kMaxDownDegrees)};
    _unit.View()->RotateCamera(_look);
    return _unit.IsFireButtonPressed();
  }

  // Averages the positions of living enemies: two at x = 10 and x = 30 give 20, even if nobody
  // stands there. With no enemies it returns nothing, which avoids a division by zero and leaves
  // the camera where it was.
  std::optional<Vec3> MiddleOfEnemies() const {
    Vec3 sum;
    int count = 0;
    for (const Ref<IBattlePlayer>& player : _battle.BattlePlayers()) {
      if (player->IsDead() || !_battle.GameMode().ArePlayersEnemies(*_unit.UnitOwner(), *player)) continue;
      sum += player->WorldPosition();
      ++count;
    }
    return count > 0 ? std::optional(sum / static_cast<float>(count)) : std::nullopt;
  }

  // Turns the camera straight to the target in world space, without the smoothing and angle limits
  // that Look() applies. The aim is one unit above the enemy's position. Returns false without
  // enemies, so the gun stays silent.
  bool AimAtNearest() {
    const auto enemies = TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(*_unit.View(), _battle);
    if (enemies.empty()) return false;
    SceneObject& eye = _unit.View()->Camera().Owner();
    eye.SetRotation(Quat::Look(enemies.front()->WorldPosition() + Vec3::Up() - eye.Position()));
    return true;
  }

  MGPlaneBattleUnitUncontrollable& _unit;
  const IBattle& _battle;
  PlaneRun _run;
  BattleUnitShotCalculator _shotCalculator;
  Vec2 _look{0, 50};             // direction of the camera in degrees; initially down at the map
  bool _hasPlayerAimed = false;  // false until the player moves the gun; until then, it aims at the enemies by itself
};

// The type is registered as a side effect of initialising this constant.
const bool isMGPlaneDefined = BattleUnitsFactory::Define<MGPlaneBattleUnitUncontrollable>(
    BattleUnitType::MGPlane, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace

std::unique_ptr<IBattleUnitControllable> MGPlaneBattleUnitUncontrollable::CreateControl() {
  // The control's constructor takes the camera from the view, so without a view there is no
  // control.
  return View() ? std::make_unique<MGPlaneBattleUnitControllable>(*this, Battle()) : nullptr;
}
