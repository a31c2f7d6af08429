#include "game/battle/units/objects/TrajectoryPointsBattleUnit.h"

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/units/core/TeamScaner.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

class ProjectileControl : public IBattleUnitControllable {
 public:
  ProjectileControl(const ProjectileBattleUnit& unit, const IBattle& battle) : _unit(unit), _battle(battle) {}

  void CustomUpdateControllableUnit() override {
    if (_hasSentBlow) return;
    const float sqrRadius = _unit.BlastParameters().activationSqrRadius;
    if (_unit.HasArrived()) {
      Blow(_unit.LastTrajectoryPos());
    } else if (sqrRadius > 0 && TeamScaner::Scan(_unit.CurrentPosition(), sqrRadius, _unit, _battle)) {
      Blow(_unit.CurrentPosition());
    }
  }

  void OnBlown(std::optional<int>) override {
    if (_hasSentBlow) _unit.Report(battle::BattleUnitUtilizeRequest{});
  }

 private:
  void Blow(const Vec3& point) {
    _hasSentBlow = true;
    _unit.Report(battle::BattleUnitBlowRequest{
        .BlowPoint = point, .BlowTargets = FindBlowTargets(_unit, point, _unit.BlastParameters().reach, _battle)});
  }

  const ProjectileBattleUnit& _unit;
  const IBattle& _battle;
  bool _hasSentBlow = false;
};

std::vector<battle::Vector3Time> PathOf(const battle::BattleUnitDataContract& record) {
  std::optional<std::vector<battle::Vector3Time>> path;
  if (!record.MoveVector3TimeTrajectory.empty()) path = record.MoveVector3TimeTrajectory;
  return BattleUnitsFactory::Required(path, "MoveVector3TimeTrajectory");
}

}  // namespace

// --- Path

TrajectoryPointsBattleUnit::TrajectoryPointsBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle)
    : BattleUnitBase(record, battle), _moveTrajectory(PathOf(record)) {}

bool TrajectoryPointsBattleUnit::HasArrived() const {
  return _moveTrajectory.back().Timestamp < BattleTimeMSec();
}

void TrajectoryPointsBattleUnit::PrepareView(BattleUnitViewBase& view) {
  _interpolator = view.GetComponent<INetworkInterpolator>();
  if (!_interpolator) return;
  _interpolator->Clean();
  _interpolator->Init(*this);
  _interpolator->StartReceiving(view.Owner().Position(), view.Owner().EulerAngles());
  for (const auto& [position, time] : _moveTrajectory) _interpolator->ReceiveTransform({position, std::nullopt, time});
  _interpolator->UpdateInterpolator(true);
}

void TrajectoryPointsBattleUnit::ReleaseView(BattleUnitViewBase&) {
  StopMoving();
}

void TrajectoryPointsBattleUnit::StopMoving() {
  if (!_interpolator) return;
  _interpolator->StopReceiving();
  _interpolator->Clean();
  _interpolator = nullptr;
}

void TrajectoryPointsBattleUnit::CustomUpdateView() {
  if (_interpolator) _interpolator->UpdateInterpolator(false);
  BattleUnitBase::CustomUpdateView();
}

void TrajectoryPointsBattleUnit::ProcessInterpolationResults(const Vec3& position, const Vec3& rotation) {
  SetPositionAndRotation(position, rotation);
}

// --- Explosion

ProjectileBattleUnit::ProjectileBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, Blast blast)
    : TrajectoryPointsBattleUnit(record, battle), _blast(std::move(blast)) {}

std::unique_ptr<IBattleUnitControllable> ProjectileBattleUnit::CreateControl() {
  return std::make_unique<ProjectileControl>(*this, Battle());
}

void ProjectileBattleUnit::ProcessBlowingData(const Vec3& blowPos, std::optional<int>) {
  StopMoving();
  if (BattleUnitViewBase* const view = BattleUnitView()) {
    view->SetIsDeadFlag(true);
    HideBody(*view);
  }
  BattleEffectsManager::Instance().BattleUnitsEffectManager().LaunchBattleUnit(_blast.effect, blowPos,
                                                                               _blast.effectNormal);
}

void ProjectileBattleUnit::HideBody(BattleUnitViewBase& view) {
  view.Owner().SetActive(false);
}
