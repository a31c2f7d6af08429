// How bots capture and defend control points.
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/bots/brain/ControlPointBotContext.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/maps/settings/ControlPoint.h"

using namespace engine;

namespace {

// Base of the tasks in this file. Initialize throws std::runtime_error if the mode has no control points.
template <class Kind>
class ControlPointTask : public Kind {
 public:
  void Initialize(const Blackboard& blackboard) override {
    Kind::Initialize(blackboard);
    _pointBotContext = dynamic_cast<ControlPointBotContext*>(&this->Context());
    if (!_pointBotContext) throw std::runtime_error("the mode has no control points");
  }

 protected:
  ControlPointBotContext& Plan() const { return *_pointBotContext; }
  const ControlPoint* Selected() const { return _pointBotContext->SelectedPoint.Get(); }
  bool IsOwn(const ControlPoint& point) const { return point.GetTeam() == static_cast<int>(this->Body().Team()); }

 private:
  Ref<ControlPointBotContext> _pointBotContext;
};

}  // namespace

// Whether there is a point that the bot should capture. Selects that point until it has been captured. Prefers the
// nearest one, but each teammate that heads for a point makes it count as further away.
struct HasControlPointToCaptureCondition : ControlPointTask<BaseCondition> {
  int minFriendlyCaptureProgress = 90;

  bool NeedsCapturing(const ControlPoint& point) const {
    return !IsOwn(point) || point.State != ControlPointState::Captured || point.Progress < minFriendlyCaptureProgress;
  }

  bool Check() override {
    if (Selected()) {
      if (NeedsCapturing(*Selected())) return true;
      Plan().SelectedPoint = nullptr;
      return false;
    }
    constexpr float kMetresPerTeammate = 12;  // added to the distance for each teammate who heads for the same point
    const ControlPoint* best = nullptr;
    float leastCost = 0;
    for (const Ref<ControlPoint>& point : Plan().Mode.ControlPoints()) {
      if (!point || !NeedsCapturing(*point)) continue;
      const auto others = static_cast<float>(Plan().Shared.GetPointLoad(Body().Team(), *point));
      const float cost = Distance(point->WorldPosition(), Bot().GetPosition()) + others * kMetresPerTeammate;
      if (best && cost >= leastCost) continue;
      best = point.Get();
      leastCost = cost;
    }
    Plan().SelectedPoint = best;
    return best != nullptr;
  }
  static void Describe(ClassBuilder<HasControlPointToCaptureCondition>& is);
};
ENGINE_DESCRIBE(HasControlPointToCaptureCondition) {
  is.Fields<&HasControlPointToCaptureCondition::minFriendlyCaptureProgress>();
}

struct IsAtSelectedPointCondition : ControlPointTask<BaseCondition> {
  bool Check() override {
    return Selected() && Distance(Selected()->WorldPosition(), Bot().GetPosition()) < Selected()->Radius();
  }
  static void Describe(ClassBuilder<IsAtSelectedPointCondition>& is);
};
ENGINE_DESCRIBE(IsAtSelectedPointCondition) {}

// Whether the selected point belongs to the bot's team, but could easily be lost.
struct NeedProtectPointCondition : ControlPointTask<BaseCondition> {
  float maxCapturedPointProgressToProtect = 80;

  bool Check() override {
    const ControlPoint* const point = Selected();
    return point && IsOwn(*point) && point->State != ControlPointState::None &&
           point->Progress < maxCapturedPointProgressToProtect;
  }
  std::string Info() const override { return Format("CapturedPointProgress < {0}", maxCapturedPointProgressToProtect); }
  static void Describe(ClassBuilder<NeedProtectPointCondition>& is);
};
ENGINE_DESCRIBE(NeedProtectPointCondition) {
  is.Fields<&NeedProtectPointCondition::maxCapturedPointProgressToProtect>();
}

struct MoveToControlPointAction : ControlPointTask<SimpleMoveToPointAction> {
  float pointRadiusFactorToPatrol = 0.7f;

  void OnEnter() override {
    ControlPointTask::OnEnter();
    const ControlPoint* const point = Selected();
    if (!point) return;
    SetTargetPoint(GenerateRandomPointAround(point->WorldPosition(), point->Radius() * pointRadiusFactorToPatrol));
  }
  void OnPointReached() override {}
  static void Describe(ClassBuilder<MoveToControlPointAction>& is);
};
ENGINE_DESCRIBE(MoveToControlPointAction) {
  is.Base<SimpleMoveToPointAction>();
  is.Fields<&MoveToControlPointAction::pointRadiusFactorToPatrol>();
}

// The bot walks around inside the point until its team has captured it.
struct CapturePointAction : ControlPointTask<BaseZoneScaledRadiusPatrolAction> {
  std::optional<Vec3> PatrolPoint() const override {
    return Selected() ? std::optional(Selected()->WorldPosition()) : std::nullopt;
  }
  float MaxRadius() const override { return Selected() ? Selected()->Radius() : 0; }
  std::string PatrolPointDescription() const override { return Selected() ? Selected()->ToString() : "none"; }
  static void Describe(ClassBuilder<CapturePointAction>& is);
};
ENGINE_DESCRIBE(CapturePointAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

struct ResetSelectedPointRefAction : ControlPointTask<BaseAction> {
  Status OnProcess(float) override {
    Plan().SelectedPoint = nullptr;
    return Status::Success;
  }
  static void Describe(ClassBuilder<ResetSelectedPointRefAction>& is);
};
ENGINE_DESCRIBE(ResetSelectedPointRefAction) {}
