#pragma once

#include <vector>

#include "engine/navigation/NavAgent.h"
#include "game/battle/bots/senses/BotVisionManager.h"
#include "game/battle/bots/skill/AISettings.h"

class AgentLinkMover;
class BattleAI;
class ThirdLookBattlePlayer;

// The target that a bot has selected. Distance and angle are those of the last sighting.
struct CurrentTargetData : AssistTargetResultData {
  bool HasTarget() const { return static_cast<bool>(OwnerUnit); }
  std::string ToString() const;

  bool IsVisible = false;
  bool IsBot = false;                     // a bot of this client, or a unit of such a bot
  float WhenTargetUnitWillBeReseted = 0;  // game time at which the bot forgets the target, postponed by each sighting
};

// The invisible part of a bot, on the root of the template "FighterAI_calculator". Its agent walks, and the visible
// body follows. It selects a target among the visible enemies, remembers the last attacker, and turns towards one of
// them.
class BattlePlayerAICalculator : public engine::Component {
 public:
  // The bot changes its target only if the new one is this many metres closer.
  static constexpr float MAX_DIST_BETWEEN_CUR_AND_BEST_ASSIST_TARGET_TO_SELECT_THE_BEST = 3;
  static constexpr float ATTACK_TIME_PERIOD = 3;  // seconds for which the bot remembers an attacker

  // --- Life cycle. The object comes from the pool, and returns to it.
  static BattlePlayerAICalculator& Instantiate(ThirdLookBattlePlayer& botPlayer, BattleAI& battleAI);
  void Spawn(const engine::Vec3& position, float yaw);
  void Kill();
  void AddToPool();

  // --- Updates, in this order
  void Walk(float seconds);
  void SyncOrigins(float seconds);  // moves the eye and shot positions to the head, after the body has been moved
  void UpdateVision(bool mayStartNewCheck);
  void UpdateSelectedTarget();
  void UpdateTargetsAvailability();
  void UpdateRotation(float seconds);

  // --- Targets
  void UpdatePossibleTargets();  // call after each spawn, death or change of players
  const CurrentTargetData& SelectedTarget() const { return _selectedTarget; }
  void ResetSelectedTarget() { _selectedTarget = {}; }
  void Hit(BaseCombatUnit& attackUnit);
  bool HasAttackUnit() const { return static_cast<bool>(_attackUnit); }
  BaseCombatUnit* AnyTarget() const;  // the selected target, or else the last attacker, or null
  BaseCombatUnit* TryGetTargetUnit() const { return AllowTargetUpdate_OLD ? AnyTarget() : nullptr; }
  bool IsSelectedTargetInWpnRange() const;  // also false while the target is not visible
  float WeaponRange() const;                // maximum distance for attacks with the current weapon
  bool CanReachTargetWithCurrentWeapon(const engine::Vec3& targetPos) const;
  bool AllowTargetUpdate_OLD = true;  // false while the bot is blinded

  // --- Look direction
  void SetLookDirection(const engine::Vec3& dir);  // used while there is no target
  engine::Quat OrbitalRotation() const;
  engine::Vec3 OrbitalForward() const { return OrbitalRotation() * engine::Vec3::Forward(); }
  engine::Vec3 DesiredRotation() const;  // degrees; x: 0 is up, 180 is down; y: the yaw
  engine::SceneObject& ShotOrigin() const { return *_shotOrigin; }

  // --- Movement
  engine::NavAgent& Agent() const { return *_navMeshAgent; }
  engine::Vec3 Position() const;
  bool IsInAir() const { return _navMeshAgent->Crossing().has_value(); }
  void ResetAgentDestination();    // stops the agent; if it is crossing a link, such as a jump, it completes that first
  uint8_t PlayerPushProgress = 0;  // AIPoint weight of the last destination that the bot has reached in this life

  ::AISettings AISettings;
  BotVisionManager VisionMngr;

  static void Describe(engine::ClassBuilder<BattlePlayerAICalculator>& is);

 private:
  void Init(BattleAI& battleAI, ThirdLookBattlePlayer& botPlayer);
  bool IsValidCombatUnitToBeTarget(const BaseCombatUnit* unit) const;
  void CalculateAssistTargetsToScan();
  std::span<const AssistTargetResultData> GetVisibleTargetsSortedByDist();
  void UpdateSighting(const AssistTargetResultData& result);
  void SetSelectedTarget(const AssistTargetResultData& result);
  void TurnTowards(const engine::Vec3& direction, float speed, float seconds);
  void SetAngles(float yaw, float pitch);

  // --- Set by the template
  engine::Ref<engine::NavAgent> _navMeshAgent;
  engine::Ref<AgentLinkMover> _linkMover;
  engine::Ref<engine::SceneObject> _visibilityOrigin, _shotOrigin;
  engine::Vec3 _visibilityOriginOffset, _shotOriginOffset;  // offsets from the head, relative to the look direction
  float _shotOriginSyncLerpPower = 5;

  engine::Ref<BattleAI> _battleAI;
  engine::Ref<ThirdLookBattlePlayer> _botPlayer;
  engine::Ref<engine::SceneObject> _headBone;

  std::vector<engine::Ref<BaseCombatUnit>> _possibleTargets;
  std::vector<AssistTargetData> _assistTargetsToScan;
  CurrentTargetData _selectedTarget;
  engine::Ref<BaseCombatUnit> _attackUnit;
  float _whenBotLastTimeWasAttacked = 0;  // game time

  float _yaw = 0, _pitch = 0;  // degrees; positive pitch is down
  engine::Vec3 _targetLookDir = engine::Vec3::Forward();
};
