#include "game/battle/contracts/BaseCombatUnit.h"

#include "engine/base/Format.h"
#include "game/battle/contracts/IBattlePlayer.h"

using namespace engine;

Vec3 Combatant::WorldPosition() const {
  return Body().Position();
}

Vec3 Combatant::ViewDirection() const {
  return Body().Forward();
}

void Combatant::SetTeam(BattleTeam team) {
  const BattleTeam previous = std::exchange(_team, team);
  if (previous != team) OnTeamChangedEvent(*this, previous, team);
}

ENGINE_DESCRIBE(AssistTarget) {
  is.Fields<&AssistTarget::BodyTargetType>();
}

ENGINE_DESCRIBE(BaseCombatUnit) {
  is.Fields<&BaseCombatUnit::_targetPoints>();
}

AssistTarget* BaseCombatUnit::BaseTarget() const {
  for (const Ref<AssistTarget>& point : _targetPoints) {
    if (point && point->BodyTargetType == BodyTargetType::Body) return point.Get();
  }
  return nullptr;
}

void BaseCombatUnit::CollectAssistTargets() {
  const auto points = Owner().GetComponentsInChildren<AssistTarget>();
  _targetPoints.assign(points.begin(), points.end());
}

std::string IBattlePlayer::ToIDsAndNameString() const {
  return Format("UID={0}, AID={1}, UN={2}", UserID(), ActorID(), UserName());
}
