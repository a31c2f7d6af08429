#include "game/battle/bots/senses/BattlePlayerAICalculator.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/legs/AgentLinkMover.h"
#include "game/battle/bots/skill/BotStaticParams.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

std::string CurrentTargetData::ToString() const {
  return Format(
      "[CurrentTargetData] HasTarget={0}, IsVisible={1}, IsBot={2}, AssistTarget={3}, \nDistanceToTarget={4}, "
      "AngleToTarget={5}, \nOwnerUnit={6}",
      HasTarget(), IsVisible, IsBot, AssistTarget ? AssistTarget->BodyTargetType : BodyTargetType::None,
      DistanceToTarget, AngleToTarget, OwnerUnit ? OwnerUnit->Owner().Name() : "");
}

// --- Life cycle

BattlePlayerAICalculator& BattlePlayerAICalculator::Instantiate(ThirdLookBattlePlayer& botPlayer, BattleAI& battleAI) {
  const Ref<SceneObject> object = FighterManager::GetRemotePlayerAICalculator();
  const Ref calculator = object->GetComponent<BattlePlayerAICalculator>();
  calculator->Init(battleAI, botPlayer);
  return *calculator;
}

void BattlePlayerAICalculator::Init(BattleAI& battleAI, ThirdLookBattlePlayer& botPlayer) {
  _battleAI = &battleAI;
  _botPlayer = &botPlayer;
  _headBone = botPlayer.ThirdLookMainAnimator().GetBodyPart(HumanBone::Head)->boneTransform;
  AISettings = ::AISettings(battleAI.AIData());
  _navMeshAgent->walksByItself = false;
  _linkMover->InitializeParameters(AISettings::JUMP_HEIGHT, AISettings::JUMP_DURATION);
  Kill();
}

void BattlePlayerAICalculator::Spawn(const Vec3& position, float yaw) {
  PlayerPushProgress = 0;
  AllowTargetUpdate_OLD = true;
  Owner().SetPosition(position);
  _navMeshAgent->SetEnabled(true);
  _navMeshAgent->Warp(position);
  SetAngles(yaw, 0);
  _targetLookDir = OrbitalForward();
  _shotOrigin->SetPosition(_headBone->Position());
  UpdatePossibleTargets();
}

// Clears the targets, because they are out of date at the next spawn.
void BattlePlayerAICalculator::Kill() {
  StopAllRoutines();
  _navMeshAgent->SetEnabled(false);
  VisionMngr.Dispose();
  ResetSelectedTarget();
  _attackUnit = nullptr;
}

void BattlePlayerAICalculator::AddToPool() {
  Kill();
  Owner().SetActive(false);
  if (PoolWrapper::HasInstance()) PoolWrapper::Instance().AddObjectToPool(GroupKey::Characters, &Owner(), true);
}

// --- Vision

void BattlePlayerAICalculator::SyncOrigins(float seconds) {
  const Vec3 head = _headBone->Position();
  const Quat look = _shotOrigin->Rotation();
  _visibilityOrigin->SetPosition(head + look * _visibilityOriginOffset);
  _shotOrigin->SetPosition(
      Lerp(_shotOrigin->Position(), head + look * _shotOriginOffset, _shotOriginSyncLerpPower * seconds));
}

void BattlePlayerAICalculator::UpdatePossibleTargets() {
  const IBattle& battle = _battleAI->Battle();
  _possibleTargets.clear();
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (!player || player == _botPlayer.Get() || player->IsDead()) continue;
    if (battle.GameMode().ArePlayersEnemies(*_botPlayer, *player)) {
      _possibleTargets.push_back(dynamic_cast<BaseCombatUnit*>(player.Get()));
    }
  }
  for (BattleUnitViewBase* const unit : battle.DamageableUnitViews()) {
    if (battle.GameMode().IsPlayerEnemyForCombatUnit(*_botPlayer, *unit)) _possibleTargets.push_back(unit);
  }
}

bool BattlePlayerAICalculator::IsValidCombatUnitToBeTarget(const BaseCombatUnit* unit) const {
  return unit && !unit->IsDead() && unit->MustTakePartInAutoAiming() && unit->BaseTarget() &&
         CanReachTargetWithCurrentWeapon(unit->WorldPosition());
}

void BattlePlayerAICalculator::CalculateAssistTargetsToScan() {
  const Vec3 eyes = _visibilityOrigin->Position(), forward = _visibilityOrigin->Forward();
  _assistTargetsToScan.clear();
  for (const Ref<BaseCombatUnit>& unit : _possibleTargets) {
    if (!IsValidCombatUnitToBeTarget(unit.Get())) continue;
    if (Angle(forward, unit->BaseTarget()->Owner().Position() - eyes) >= AISettings.MaxAngle) continue;
    for (const Ref<AssistTarget>& point : unit->GetTargetPoints()) {
      if (point) _assistTargetsToScan.push_back({unit, point});
    }
  }
}

void BattlePlayerAICalculator::UpdateVision(bool mayStartNewCheck) {
  if (VisionMngr.IsBusy()) return VisionMngr.Update();
  if (!mayStartNewCheck) return;
  CalculateAssistTargetsToScan();
  _assistTargetsToScan.empty() ? VisionMngr.ResetCurrentCalculatedVisibleTargets()
                               : VisionMngr.StartCastingJob(*_visibilityOrigin, _assistTargetsToScan);
}

// --- Targets

// Leaves out targets who have died or left since the last vision check.
std::span<const AssistTargetResultData> BattlePlayerAICalculator::GetVisibleTargetsSortedByDist() {
  const std::span<AssistTargetResultData> seen = VisionMngr.VisibleTargets();
  const auto gone = std::ranges::partition(seen, [](const AssistTargetResultData& result) {
    return result.OwnerUnit && result.AssistTarget && !result.OwnerUnit->IsDead();
  });
  const auto living = seen.first(seen.size() - gone.size());
  const bool goesForHead = living.size() > 1 && AISettings.Headshot >= Random::Range(0, 100);
  std::ranges::sort(living, {}, [=](const AssistTargetResultData& result) {
    const BodyTargetType part = result.AssistTarget->BodyTargetType;
    const int priority = goesForHead && part == BodyTargetType::Head ? 0 : BotStaticParams::GetDefaultPriority(part);
    return std::pair(priority, result.DistanceToTarget);
  });
  return living;
}

void BattlePlayerAICalculator::UpdateSelectedTarget() {
  if (!AllowTargetUpdate_OLD) return;
  const std::span<const AssistTargetResultData> seen = GetVisibleTargetsSortedByDist();
  _selectedTarget.IsVisible = false;
  if (seen.empty()) return;
  const auto current = std::ranges::find(seen, _selectedTarget.OwnerUnit, &AssistTargetResultData::OwnerUnit);
  const bool keepsTarget = current != seen.end() && current->DistanceToTarget - seen.front().DistanceToTarget <
                                                        MAX_DIST_BETWEEN_CUR_AND_BEST_ASSIST_TARGET_TO_SELECT_THE_BEST;
  keepsTarget ? UpdateSighting(*current) : SetSelectedTarget(seen.front());
}

void BattlePlayerAICalculator::UpdateSighting(const AssistTargetResultData& result) {
  static_cast<AssistTargetResultData&>(_selectedTarget) = result;
  _selectedTarget.IsVisible = true;
  _selectedTarget.WhenTargetUnitWillBeReseted = Time::Now() + AISettings.LastTargetMemoryDurInSeconds;
}

// Also adapts the bot's skill, which depends on its target.
void BattlePlayerAICalculator::SetSelectedTarget(const AssistTargetResultData& result) {
  UpdateSighting(result);
  const IBattlePlayer* player = dynamic_cast<const IBattlePlayer*>(result.OwnerUnit.Get());
  if (!player) player = result.OwnerUnit->UnitOwner();
  _selectedTarget.IsBot = player && _battleAI->IsBotPlayer(player->ActorID());
  AISettings.SetupValues(
      player ? _battleAI->Indexation().GetPlayerProgressRation(player->UserID(), AISettings.OwnerTeamKoef) : 0);
}

void BattlePlayerAICalculator::UpdateTargetsAvailability() {
  if (!AllowTargetUpdate_OLD) return;
  const CurrentTargetData& target = _selectedTarget;
  if (!target.HasTarget() || target.OwnerUnit->IsDead() || Time::Now() > target.WhenTargetUnitWillBeReseted) {
    ResetSelectedTarget();
  }
  if (_attackUnit && (_attackUnit->IsDead() || Time::Now() - _whenBotLastTimeWasAttacked > ATTACK_TIME_PERIOD)) {
    _attackUnit = nullptr;
  }
}

void BattlePlayerAICalculator::Hit(BaseCombatUnit& attackUnit) {
  _attackUnit = &attackUnit;
  _whenBotLastTimeWasAttacked = Time::Now();
  // A new attacker is more important than a target that is no longer visible.
  if (!_selectedTarget.IsVisible) ResetSelectedTarget();
}

BaseCombatUnit* BattlePlayerAICalculator::AnyTarget() const {
  return (_selectedTarget.HasTarget() ? _selectedTarget.OwnerUnit : _attackUnit).Get();
}

float BattlePlayerAICalculator::WeaponRange() const {
  using enum WeaponType;
  const BattleWeapon* const weapon = _botPlayer->WeaponController()->CurrentWeapon();
  if (!weapon) return 0;
  const bool isShortRange =
      weapon->IsCloseCombatWeapon() || weapon->Type == FLAMER || weapon->Type == SHOT_GUN || weapon->Type == SNOW_GUN;
  return isShortRange ? weapon->ActualWeaponRangeForBots() : static_cast<float>(AISettings.DefaultAttackRange);
}

bool BattlePlayerAICalculator::IsSelectedTargetInWpnRange() const {
  return _selectedTarget.IsVisible && _selectedTarget.DistanceToTarget < WeaponRange();
}

bool BattlePlayerAICalculator::CanReachTargetWithCurrentWeapon(const Vec3& targetPos) const {
  const BattleWeapon* const weapon = _botPlayer->WeaponController()->CurrentWeapon();
  return !weapon || !weapon->IsCloseCombatWeapon() || Navigation::Sample(targetPos, _navMeshAgent->radius);
}

// --- Look direction

void BattlePlayerAICalculator::SetLookDirection(const Vec3& dir) {
  _targetLookDir = dir.SqrLength() < 1e-10f ? Vec3::Forward() : dir;
}

void BattlePlayerAICalculator::UpdateRotation(float seconds) {
  const Vec3 eyes = _shotOrigin->Position();
  if (_selectedTarget.IsVisible) {
    _targetLookDir = _selectedTarget.OwnerUnit->WorldPosition() - Position();
    return TurnTowards(_selectedTarget.AssistTarget->Owner().Position() - eyes, AISettings.MinPower, seconds);
  }
  if (!_selectedTarget.HasTarget() && _attackUnit) _targetLookDir = _attackUnit->WorldPosition() - Position();
  TurnTowards(_targetLookDir, AISettings.Reaction, seconds);
}

void BattlePlayerAICalculator::TurnTowards(const Vec3& direction, float speed, float seconds) {
  const Vec3 wanted = Quat::Look(direction).EulerAngles();
  const float share = SmoothingFactor(speed / 60, seconds);
  SetAngles(LerpAngle(_yaw, wanted.y, share), LerpAngle(_pitch, wanted.x, share));
}

void BattlePlayerAICalculator::SetAngles(float yaw, float pitch) {
  _yaw = Repeat(yaw, 360);
  _pitch = DeltaAngle(0, pitch);
  const Quat look = Quat::Euler(_pitch, _yaw, 0);
  _visibilityOrigin->SetRotation(look);
  _shotOrigin->SetRotation(look);
}

Quat BattlePlayerAICalculator::OrbitalRotation() const {
  return Quat::AngleAxis(_yaw, Vec3::Up());
}

Vec3 BattlePlayerAICalculator::DesiredRotation() const {
  return {90 + _pitch, _yaw, 0};
}

// --- Movement

// Walks in small steps. A single long step would cut corners, where the server has walls.
void BattlePlayerAICalculator::Walk(float seconds) {
  constexpr float kMaxStepSeconds = 0.02f;
  const int steps = CeilToInt(seconds / kMaxStepSeconds);
  for (int step = 0; step < steps; ++step) {
    _navMeshAgent->Walk(seconds / static_cast<float>(steps));
    _linkMover->MoveAcrossLink(seconds / static_cast<float>(steps));
  }
}

Vec3 BattlePlayerAICalculator::Position() const {
  return Owner().Position();
}

// Stops the agent. If it is crossing a link, such as a jump, it completes that first.
void BattlePlayerAICalculator::ResetAgentDestination() {
  _navMeshAgent->ResetPath();
}

ENGINE_DESCRIBE(BattlePlayerAICalculator) {
  using Self = BattlePlayerAICalculator;
  is.Fields<&Self::_navMeshAgent, &Self::_linkMover, &Self::_visibilityOrigin, &Self::_shotOrigin,
            &Self::_visibilityOriginOffset, &Self::_shotOriginOffset, &Self::_shotOriginSyncLerpPower>();
}
