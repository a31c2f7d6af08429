#pragma once

#include <vector>

#include "engine/navigation/NavAgent.h"
#include "game/battle/bots/senses/BotVisionManager.h"
#include "game/battle/bots/skill/AISettings.h"

class AgentLinkMover;
class BattleAI;
class ThirdLookBattlePlayer;

// Whom a bot has picked. Distance and angle are those of his last sight of him.
struct CurrentTargetData : AssistTargetResultData {
  bool HasTarget() const { return static_cast<bool>(OwnerUnit); }
  std::string ToString() const;

  bool IsVisible = false;
  bool IsBot = false;                     // one of this client's, or his unit
  float WhenTargetUnitWillBeReseted = 0;  // game time, unless he is seen again
};

// The unseen half of a bot, the root of the template "FighterAI_calculator". Its agent walks, and the body is put where
// that is. It picks a target among what he sees, remembers who has hurt him, and turns him to one of them.
class BattlePlayerAICalculator : public engine::Component {
 public:
  // Metres by which another must be nearer than the one whom he fights.
  static constexpr float MAX_DIST_BETWEEN_CUR_AND_BEST_ASSIST_TARGET_TO_SELECT_THE_BEST = 3;
  static constexpr float ATTACK_TIME_PERIOD = 3;  // seconds for which he remembers an attacker

  // --- Its life. It comes from the pool, and goes back there.
  static BattlePlayerAICalculator& Instantiate(ThirdLookBattlePlayer& botPlayer, BattleAI& battleAI);
  void Spawn(const engine::Vec3& position, float yaw);
  void Kill();
  void AddToPool();

  // --- A turn of his, in this order
  void Walk(float seconds);
  void SyncOrigins(float seconds);  // with his head, once the body stands where the agent does
  void UpdateVision(bool mayLookAnew);
  void UpdateSelectedTarget();
  void UpdateTargetsAvailability();
  void UpdateRotation(float seconds);

  // --- Whom he fights
  void UpdatePossibleTargets();  // when somebody spawns, dies or leaves
  const CurrentTargetData& SelectedTarget() const { return _selectedTarget; }
  void ResetSelectedTarget() { _selectedTarget = {}; }
  void Hit(BaseCombatUnit& attackUnit);
  bool HasAttackUnit() const { return static_cast<bool>(_attackUnit); }
  BaseCombatUnit* AnyTarget() const;  // the selected one, else the attacker, else null
  BaseCombatUnit* TryGetTargetUnit() const { return AllowTargetUpdate_OLD ? AnyTarget() : nullptr; }
  bool IsSelectedTargetInWpnRange() const;  // and seen
  float WeaponRange() const;                // within which he attacks with what he holds
  bool CanReachTargetWithCurrentWeapon(const engine::Vec3& targetPos) const;
  bool AllowTargetUpdate_OLD = true;  // false while he is blind

  // --- Where he looks
  void SetLookDirection(const engine::Vec3& dir);  // while there is nobody to look at
  engine::Quat OrbitalRotation() const;
  engine::Vec3 OrbitalForward() const { return OrbitalRotation() * engine::Vec3::Forward(); }
  engine::Vec3 DesiredRotation() const;  // degrees: x from 0, straight up, to 180; y is the yaw
  engine::SceneObject& ShotOrigin() const { return *_shotOrigin; }

  // --- Where he goes
  engine::NavAgent& Agent() const { return *_navMeshAgent; }
  engine::Vec3 Position() const;
  bool IsInAir() const { return _navMeshAgent->Crossing().has_value(); }
  void ResetAgentDestination();    // a jump is finished first
  uint8_t PlayerPushProgress = 0;  // the weight of the last point that he has reached in this life

  ::AISettings AISettings;
  BotVisionManager VisionMngr;

  static void Describe(engine::ClassBuilder<BattlePlayerAICalculator>& is);

 private:
  void Init(BattleAI& battleAI, ThirdLookBattlePlayer& botPlayer);
  bool IsValidCombatUnitToBeTarget(const BaseCombatUnit* unit) const;
  void CalculateAssistTargetsToScan();
  std::span<const AssistTargetResultData> GetVisibleTargetsSortedByDist();
  void KeepSeeing(const AssistTargetResultData& result);
  void SetSelectedTarget(const AssistTargetResultData& result);
  void TurnTowards(const engine::Vec3& direction, float speed, float seconds);
  void SetAngles(float yaw, float pitch);

  // The template's
  engine::Ref<engine::NavAgent> _navMeshAgent;
  engine::Ref<AgentLinkMover> _linkMover;
  engine::Ref<engine::SceneObject> _visibilityOrigin, _shotOrigin;
  engine::Vec3 _visibilityOriginOffset, _shotOriginOffset;  // from his head, as he looks
  float _shotOriginSyncLerpPower = 5;

  engine::Ref<BattleAI> _battleAI;
  engine::Ref<ThirdLookBattlePlayer> _botPlayer;
  engine::Ref<engine::SceneObject> _headBone;

  std::vector<engine::Ref<BaseCombatUnit>> _possibleTargets;
  std::vector<AssistTargetData> _assistTargetsToScan;
  CurrentTargetData _selectedTarget;
  engine::Ref<BaseCombatUnit> _attackUnit;
  float _whenBotLastTimeWasAttacked = 0;  // game time

  float _yaw = 0, _pitch = 0;  // degrees; down is positive
  engine::Vec3 _targetLookDir = engine::Vec3::Forward();
};
