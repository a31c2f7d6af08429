#include "game/battle/bots/brain/BattlePlayerAIController.h"

#include "engine/base/Time.h"
#include "engine/behaviour/BehaviourGraph.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/config/MoveSendTimer.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/NetworkDev.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/profile/items/AdditionalValues.h"

using namespace engine;

BattlePlayerAIController::BattlePlayerAIController(ThirdLookBattlePlayer& botPlayer, ::BattleAI& battleAI)
    : _battleAI(&battleAI),
      _botPlayer(&botPlayer),
      _botCalculator(&BattlePlayerAICalculator::Instantiate(botPlayer, battleAI)),
      _requests(battleAI.Battle().Requests(), botPlayer.ActorID()),
      _botContext(battleAI.GlobalContext().CreateBotContext(*this)),
      _botShotController(*this) {
  botPlayer.SetupBodyPartCollidersLayer(BattleAI::DEFAULT_AI_LAYER);
  botPlayer.OnEffectStart.Add(this, &BattlePlayerAIController::OnEffectStart);
  botPlayer.OnEffectEnd.Add(this, &BattlePlayerAIController::OnEffectEnd);
  FollowSupplyCases();
  _blackboard.SetObject(std::string(BotContext::kVariable), _botContext.get());
  _blackboard.SetObject(std::string(BotsGlobalContext::kVariable), &battleAI.GlobalContext());
  _graph = BehaviourGraph::Load(Format("AIBehaviourTrees/{0}/{0}_FSM", _botContext->GameMode().Type()), _blackboard);
}

// Returns the calculator to its pool. `_botCalculator` is null if the scene was destroyed before the battle.
BattlePlayerAIController::~BattlePlayerAIController() {
  Dispose();
  if (_botCalculator) _botCalculator->AddToPool();
}

// --- Life cycle

void BattlePlayerAIController::Spawn() {
  const SceneObject& body = _botPlayer->Owner();
  _botPlayer->StopInterpolation();
  _botPlayer->SetPlayerMotionStates(0, true);
  _botCalculator->Spawn(body.Position(), body.EulerAngles().y);
  ResetSpeed();
  _isSpawned = true;
}

void BattlePlayerAIController::Kill() {
  _isSpawned = false;
  _sentMotionState = 0;
  _botCalculator->Kill();
  _botShotController.Kill();
  _botAccelerator.TotalSpeedMultiplier = 1;
  ResetSpeed();
}

// Takes over a bot from another client. This client does not know how much ammunition the bot has, so the bot reloads:
// the server's reply contains the counts. It does not know the booster's cooldown either, so the cooldown starts again.
void BattlePlayerAIController::Pass() {
  if (_botPlayer->IsDead()) return;
  _sentMotionState = _botPlayer->MotionState().ToByte();
  Spawn();
  _botShotController.Reload();
  if (BattleBooster* const booster = _botPlayer->BoosterController()->CurrentBooster()) booster->StartCooldown();
}

void BattlePlayerAIController::Dispose() {
  if (_graph && !_botCalculator) _graph->Abandon();
  _graph.reset();
}

// The bot wants the first case that lands. When somebody has taken that, it wants another one nearby.
void BattlePlayerAIController::FollowSupplyCases() {
  SupplyCasesController& cases = dynamic_cast<BattleManager&>(_battleAI->Battle()).SupplyCasesCtrl();
  cases.OnCaseDroppedEvent.Add(this, [this](SupplyCaseBattleUnit& dropped) {
    if (!CaseDropTarget) CaseDropTarget = &dropped;
  });
  cases.OnCasePickedOrRemovedEvent.Add(this, [this, &cases](SupplyCaseBattleUnit& gone) {
    constexpr float kNearSqrMetres = 1000;
    if (CaseDropTarget != &gone) return;
    const auto near = cases.CollectDroppedCasesInRange(
        GetPosition(), kNearSqrMetres, [](const SupplyCaseBattleUnit& other) { return other.IsOnTheGround(); });
    CaseDropTarget = near.empty() ? nullptr : near[Random::Range(0, static_cast<int>(near.size()))];
  });
}

void BattlePlayerAIController::OnEffectStart(Combatant&, ImpactType type, uint8_t value) {
  if (type != ImpactType::Blindness) return;
  _botCalculator->ResetSelectedTarget();
  _botCalculator->AllowTargetUpdate_OLD = value == 0;
}

void BattlePlayerAIController::OnEffectEnd(Combatant&, ImpactType type) {
  if (type == ImpactType::Blindness) _botCalculator->AllowTargetUpdate_OLD = true;
}

// --- Updates

void BattlePlayerAIController::Update(bool isPrimaryUpdateFrame) {
  if (isPrimaryUpdateFrame && _graph) _graph->Tick();
  if (!_isSpawned) return;
  BattlePlayerAICalculator& calculator = *_botCalculator;
  // Move the bot before it shoots. Otherwise the shot would start one step behind the visible head.
  Move(Time::Delta());
  if (!Configuration::ENABLE_SIM_TICK) SendTransform_OLD();
  calculator.UpdateVision(isPrimaryUpdateFrame);
  calculator.UpdateSelectedTarget();
  calculator.UpdateTargetsAvailability();
  _botShotController.Update();
  calculator.UpdateRotation(Time::Delta());
  SendMotionState();
}

void BattlePlayerAIController::Move(float seconds) {
  BattlePlayerAICalculator& calculator = *_botCalculator;
  calculator.Walk(seconds);
  const Vec3 orientation = GetOrientation();
  _botPlayer->SetPlayerMotionState(MotionStateType::AIR, calculator.IsInAir(), false);
  _botPlayer->TransformPlayer(GetPosition(), orientation.y, orientation.x, 1, seconds);
  // Send before the bot shoots, because the server checks shots from this position.
  if (Configuration::ENABLE_SIM_TICK) SendMove();
  calculator.SyncOrigins(seconds);
}

void BattlePlayerAIController::SendMove() {
  if (!MoveSendTimer::IsDue()) return;
  _requests.SendMoveNew(GetPosition(), GetOrientation(), _botPlayer->MotionState().ToByte(), _sendPosSequenceID++);
}

void BattlePlayerAIController::SendTransform_OLD() {
  const int now = _requests.GetServerTimestamp();
  if (_lastSendTime_OLD && now - *_lastSendTime_OLD <= NetworkDev::TPS) return;
  _lastSendTime_OLD = now;
  Vec3 rotation = GetOrientation();
  rotation.x *= static_cast<float>(Configuration::MoveRotationDataSendKoef);
  _requests.SendMove(GetPosition(), rotation, now);
}

void BattlePlayerAIController::SendMotionState() {
  const uint8_t state = _botPlayer->MotionState().ToByte();
  if (std::exchange(_sentMotionState, state) == state) return;
  _requests.Send(battle::AnimateStateRequest{.State = state, .Time = _requests.GetServerTimestamp()});
}

// --- The bot's weapon and behaviour

BattleWeapon* BattlePlayerAIController::CurrentWeapon() const {
  return _botPlayer->WeaponController()->CurrentWeapon();
}

std::string BattlePlayerAIController::ActiveBranch() const {
  return _graph ? _graph->ActiveBranch() : "no graph";
}

// --- Movement

Vec3 BattlePlayerAIController::GetOrientation() const {
  const Vec3 rotation = _botCalculator->DesiredRotation();
  return {rotation.x / 180, rotation.y, 0};
}

float BattlePlayerAIController::CurrentWeaponSpeedMultiplier() const {
  const BattleWeapon* const weapon = CurrentWeapon();
  return weapon ? weapon->SpeedValue : 1;
}

float BattlePlayerAIController::TopSpeed() const {
  return _botAccelerator.Speeds.MaxSpeed * _botAccelerator.TotalSpeedMultiplier * CurrentWeaponSpeedMultiplier();
}

float BattlePlayerAIController::AttainedSpeed() const {
  return _botAccelerator.CurrentSpeed * CurrentWeaponSpeedMultiplier();
}

void BattlePlayerAIController::UpdateSpeed(std::optional<float> speed) {
  _botAccelerator.Update();
  _botCalculator->Agent().speed = speed.value_or(AttainedSpeed());
}

void BattlePlayerAIController::ResetSpeed() {
  _botAccelerator.ResetCurrentSpeedAndAcceleration(_botCalculator->AISettings.RunAcceleration);
  _botCalculator->Agent().speed = _botAccelerator.CurrentSpeed;
}
