// The homing rocket. The owner's client controls its flight.

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/units/objects/RocketBattleUnit.h"
#include "game/battle/weapons/TrajectoryUtils.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"

using namespace engine;

ENGINE_DESCRIBE(RocketHomingBattleUnitView) {
  using Self = RocketHomingBattleUnitView;
  is.Base<RocketBattleUnitView>();
  is.Fields<&Self::_moveLerpPower, &Self::_sqrDistToFlyForward, &Self::_aimDeltaLerpPower,
            &Self::_prepareToAttachAudioSource>();
}

void RocketHomingBattleUnitView::PlayPrepareToAttachSound() {
  if (_prepareToAttachAudioSource) _prepareToAttachAudioSource->Play();
}

namespace {

class RocketHomingBattleUnitUncontrollable : public BattleUnitBase, public IBlowableBattleUnit {
 public:
  RocketHomingBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle)
      : BattleUnitBase(record, battle),
        blowRadius(BattleUnitsFactory::Required(record.BlowRadius, "BlowRadius")),
        moveSpeed(BattleUnitsFactory::Required(record.MoveSpeed, "MoveSpeed")),
        maxAimDeltaInRad(BattleUnitsFactory::Required(record.MaxAimDeltaInRad, "MaxAimDeltaInRad")),
        _systemName(ModelOf(BattleUnitsFactory::Required(record.KillstreakID, "KillstreakID"))) {}

  const float blowRadius;  // metres
  const float moveSpeed;   // metres per second
  const float maxAimDeltaInRad;

  RocketHomingBattleUnitView* View() const { return static_cast<RocketHomingBattleUnitView*>(BattleUnitView()); }

  bool HasLeft() const override { return !View() || !View()->HasSmoke(); }

  bool CanVictimTrackThisUnitPosition() const override { return false; }
  void ProcessBlowingData(const Vec3& blowPos, std::optional<int>) override {
    StopFollowing();
    if (View()) View()->SetRocketVisible(false);
    BattleEffectsManager::Instance().BattleUnitsEffectManager().LaunchBattleUnit("ParrotExplo", blowPos);
  }

 protected:
  LoadedBattleUnitInfo LoadView() const override { return PersonModelLoader::LoadBattleUnit(_systemName, -1); }
  void PrepareView(BattleUnitViewBase&) override { View()->SetRocketVisible(true); }
  void ShowEnd(battle::DestroyReason) override { View()->SetRocketVisible(false); }
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  // Returns the name of the rocket's model: the launcher's system name without its prefix of two letters and an
  // underscore.
  static std::string ModelOf(int killstreakID) {
    constexpr size_t kPrefixLength = 3;
    const KillStreak* const launcher = FindItem(ShopManager::Instance().KillStreaks, killstreakID);
    const auto name = launcher ? std::optional(launcher->SystemName.substr(kPrefixLength)) : std::nullopt;
    return BattleUnitsFactory::Required(name, "known KillstreakID");
  }

  const std::string _systemName;
};

class RocketHomingBattleUnitControllable : public IBattleUnitControllable {
 public:
  RocketHomingBattleUnitControllable(RocketHomingBattleUnitUncontrollable& unit, const IBattle& battle)
      : _unit(unit), _battle(battle), _moveDirection(unit.View()->Owner().Forward()) {}

  void CustomUpdateControllableUnit() override {
    if (_hasSentBlow || !_unit.View()) return;
    const BaseCombatUnit* const target = Target();
    if (target && _passedSqrDist > _unit.View()->SqrDistToFlyForward()) TurnTo(*target);
    const float sqrReach = Configuration::RocketHomingActivationSqrRadius;
    if (target && TeamScaner::Scan(_unit.CurrentPosition(), sqrReach, _unit, _battle)) return Blow();
    Fly();
  }

  void OnBlown(std::optional<int>) override {
    if (_hasSentBlow) _unit.Report(battle::BattleUnitUtilizeRequest{});
  }

 private:
  // Keeps one target until it dies. Chooses the enemy who is nearest to the line of the owner's view direction. For the
  // local player, the enemy must be visible.
  const BaseCombatUnit* Target() {
    if (_agroUnit && !_agroUnit->IsDead()) return _agroUnit.Get();
    _agroUnit = nullptr;
    _curAimDeltaInRad = 0;
    const IBattlePlayer* const owner = _unit.UnitOwner();
    if (!owner) return nullptr;
    float best = 0;
    for (BaseCombatUnit* const enemy :
         TeamScaner::GetDistanceSortedActiveTargetsForBattleUnit(*_unit.View(), _battle)) {
      const auto* const seen = dynamic_cast<const BaseThirdLookCombatUnit*>(enemy);
      if (owner->IsLocalPlayer() && !(seen && seen->VisibilityInfo.IsVisible)) continue;
      const Vec3 way = (owner->WorldPosition() - enemy->WorldPosition()).Normalized();
      const float score = std::abs(Dot(owner->Body().Forward(), way));
      if (score > best) {
        best = score;
        _agroUnit = enemy;
      }
    }
    return _agroUnit.Get();
  }

  void TurnTo(const BaseCombatUnit& target) {
    constexpr Vec3 kChestOffset{0, 1.275f, 0};
    const RocketHomingBattleUnitView& view = *_unit.View();
    _curAimDeltaInRad +=
        (_unit.maxAimDeltaInRad - _curAimDeltaInRad) * Clamp01(view.AimDeltaLerpPower() * Time::Delta());
    const Vec3 desired = (target.WorldPosition() + kChestOffset - _unit.CurrentPosition()).Normalized();
    // `_curAimDeltaInRad` is the maximum rotation in 1/60 second.
    constexpr float kFramesPerSecond = 60;
    _moveDirection = RotateTowards(Quat::Look(_moveDirection), Quat::Look(desired),
                                   _curAimDeltaInRad * kRadToDeg * kFramesPerSecond * Time::Delta()) *
                     Vec3::Forward();
    if (!std::exchange(_hasSquawked, true)) _unit.View()->PlayPrepareToAttachSound();
  }

  void Fly() {
    // A larger body would start inside a wall that is right in front of the launcher, and pass through it.
    constexpr float kBodyRadius = TrajectoryUtils::kWallClearance - 0.01f;
    const Vec3 from = _unit.CurrentPosition();
    const float distance = _unit.moveSpeed * _unit.View()->MoveLerpPower() * Time::Delta();
    const RaycastHit hit = Physics::SphereCast({from, _moveDirection}, kBodyRadius, distance,
                                               _battle.GetLayerMaskForShooting(*_unit.UnitOwner()));
    const Vec3 to = from + _moveDirection * (hit ? hit.distance : distance);
    const Vec3 rotation = Quat::Look(_moveDirection).EulerAngles();
    _unit.SetPositionAndRotation(to, rotation);
    _passedSqrDist += (to - from).SqrLength();
    if (hit) return Blow();
    constexpr int kReportIntervalMSec = 30;
    if (BattleTimeMSec() < _nextReport) return;
    _nextReport = BattleTimeMSec() + kReportIntervalMSec;
    _unit.Report(battle::BattleUnitMoveRequest{
        .Timestamp = BattleTimeMSec(), .Position = to, .Rotation = battle::PackedAngles(rotation)});
  }

  void Blow() {
    _hasSentBlow = true;
    const Vec3 point = _unit.CurrentPosition();
    const BlowReach reach{.radius = _unit.blowRadius * BlowReach::kSearchRadiusFactor};
    _unit.Report(battle::BattleUnitBlowRequest{.BlowPoint = point,
                                               .BlowTargets = FindBlowTargets(_unit, point, reach, _battle)});
  }

  RocketHomingBattleUnitUncontrollable& _unit;
  const IBattle& _battle;
  Vec3 _moveDirection;
  Ref<BaseCombatUnit> _agroUnit;
  float _passedSqrDist = 0;  // sum of the squares of the distances flown in each frame
  float _curAimDeltaInRad = 0;
  int _nextReport = 0;
  bool _hasSentBlow = false, _hasSquawked = false;
};

std::unique_ptr<IBattleUnitControllable> RocketHomingBattleUnitUncontrollable::CreateControl() {
  return View() ? std::make_unique<RocketHomingBattleUnitControllable>(*this, Battle()) : nullptr;
}

const bool isRocketHomingDefined = BattleUnitsFactory::Define<RocketHomingBattleUnitUncontrollable>(
    BattleUnitType::RocketHoming, BattleUnitsFactory::Owned::ByPlayer);

}  // namespace
