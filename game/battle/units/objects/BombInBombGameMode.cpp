#include "game/battle/units/objects/BombInBombGameMode.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/units/core/BattleUnitsFactory.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/platform/VibrationController.h"

using namespace engine;
using battle::BombState;

namespace {

const bool isBombDefined = BattleUnitsFactory::Define<BombInBombGameModeBattleUnitUncontrollable>(
    BattleUnitType::BombInBombGameMode, BattleUnitsFactory::Owned::ByEither);

}  // namespace

// --- View

ENGINE_DESCRIBE(BombInBombGameModeBattleUnitView) {
  is.Base<BattleUnitViewBase>();
  using View = BombInBombGameModeBattleUnitView;
  is.Fields<&View::_bombBeepPlayer, &View::_rigidBody, &View::_collider, &View::_sight, &View::_dropBombAudioSource>();
  is.Fields<&View::_thirdLookHandsLocalPos, &View::_thirdLookHandsLocalRot, &View::_thirdLookChestLocalPos,
            &View::_thirdLookChestLocalRot, &View::_plantingPosOffset, &View::_plantingRotOffset>();
  is.Fields<&View::_flair, &View::_flairDroppedColor, &View::_flairPlantedColor>();
}

void BombInBombGameModeBattleUnitView::OnCreate() {
  SetPhysicsState(false, false);
}

void BombInBombGameModeBattleUnitView::SetPhysicsState(bool active, bool colliderActiveState) {
  if (_collider) _collider->SetEnabled(colliderActiveState);
  if (_sight) _sight->SetEnabled(colliderActiveState);
  if (!_rigidBody) return;
  _rigidBody->SetKinematic(!active);
  _rigidBody->interpolates = active;
}

void BombInBombGameModeBattleUnitView::MakeTargetable() {
  if (_sight) _sight->Owner().SetLayer(LayersHelper::AIM_BLOCKING);
  CollectAssistTargets();
}

void BombInBombGameModeBattleUnitView::Drop(const Vec3& origin, const Vec3& direction, float strength) {
  SetPhysicsState(false, false);  // ends the movement of an earlier drop
  Owner().SetParent(nullptr);
  Owner().SetPosition(origin);
  Owner().SetRotation(Quat::Look(direction));
  SetPhysicsState(true, true);
  Owner().SetActive(true);
  if (_rigidBody) _rigidBody->AddRelativeImpulse(Vec3{0, 5, 5} * strength, {8, 0, 0});
  PlayFlair(_flairDroppedColor);
}

void BombInBombGameModeBattleUnitView::OnCollisionEnter(const Collision&) {
  if (_dropBombAudioSource) _dropBombAudioSource->Play();
}

void BombInBombGameModeBattleUnitView::PlayFlair(const Color& color) {
  if (!_flair) return;
  _flair->StopAndClear();
  _flair->startColor = color;
  _flair->Play();
}

void BombInBombGameModeBattleUnitView::StopFlair() {
  if (_flair) _flair->Stop();
}

void BombInBombGameModeBattleUnitView::Plant(const Vec3& bombPos, const Quat& bombRot, float willExplodeInSec) {
  Owner().SetParent(nullptr);
  SetPhysicsState(false, true);
  Owner().SetPosition(bombPos);
  Owner().SetRotation(bombRot);
  Owner().SetActive(true);
  PlayFlair(_flairPlantedColor);
  if (_bombBeepPlayer) _bombBeepPlayer->Play(willExplodeInSec);
}

void BombInBombGameModeBattleUnitView::Defuse() {
  if (_bombBeepPlayer) _bombBeepPlayer->Stop();
  StopFlair();
}

void BombInBombGameModeBattleUnitView::Explode() {
  if (_bombBeepPlayer) _bombBeepPlayer->Stop();
  SetIsDeadFlag(true);
  Owner().SetActive(false);
}

void BombInBombGameModeBattleUnitView::AttachTo(SceneObject& parent, const Vec3& position, const Vec3& angles) {
  SetPhysicsState(false, false);
  if (_flair) _flair->StopAndClear();
  Owner().SetParent(&parent);
  Owner().SetLocalPosition(position);
  Owner().SetLocalRotation(Quat::Euler(angles));
}

void BombInBombGameModeBattleUnitView::AttachBombToFirstLookPlayer(SceneObject& parent) {
  Owner().SetActive(false);
  AttachTo(parent, {}, {});
}

void BombInBombGameModeBattleUnitView::AttachBombToThirdLookPlayer(SceneObject& bone,
                                                                   ThirdLookPlayerBoneToAttachBomb which) {
  which == ThirdLookPlayerBoneToAttachBomb::Hands ? AttachTo(bone, _thirdLookHandsLocalPos, _thirdLookHandsLocalRot)
                                                  : AttachTo(bone, _thirdLookChestLocalPos, _thirdLookChestLocalRot);
  Owner().SetActive(true);
}

// --- State from the server

// Removes the owner from the record. The bomb may have a bearer, but never an owner, because nobody is responsible for
// its explosion.
static battle::BattleUnitDataContract WithoutOwner(battle::BattleUnitDataContract record) {
  record.OwnerActorID.reset();
  return record;
}

BombInBombGameModeBattleUnitUncontrollable::BombInBombGameModeBattleUnitUncontrollable(
    const battle::BattleUnitDataContract& record, IBattle* battle)
    : BattleUnitBase(WithoutOwner(record), battle),
      _bearer(battle && record.OwnerActorID ? battle->GetPlayer(*record.OwnerActorID) : nullptr) {}

BombInBombGameModeBattleUnitView* BombInBombGameModeBattleUnitUncontrollable::View() const {
  return dynamic_cast<BombInBombGameModeBattleUnitView*>(BattleUnitView());
}

LoadedBattleUnitInfo BombInBombGameModeBattleUnitUncontrollable::LoadView() const {
  return PersonModelLoader::LoadBombBattleUnit("Bomb", LayersHelper::DROPPED_WEAPON);
}

void BombInBombGameModeBattleUnitUncontrollable::ReturnModel(SceneObject& model, BattleUnitViewBase&) {
  SceneObject::Destroy(&model);
}

void BombInBombGameModeBattleUnitUncontrollable::PrepareView(BattleUnitViewBase& view) {
  view.SetTeam(BattleTeam::Terror);  // the bomb belongs to Terror, even if nobody carries it
  View()->MakeTargetable();
}

Vec3 BombInBombGameModeBattleUnitUncontrollable::CurrentPosition() const {
  return _bearer ? _bearer->WorldPosition() : BattleUnitBase::CurrentPosition();
}

void BombInBombGameModeBattleUnitUncontrollable::SetState(BombState state) {
  _state = state;
  Log::Info("[BombInBombGameModeBattleUnitUncontrollable.{0}] UnitID={1}, pos={2}", state, UnitID(), CurrentPosition());
}

void BombInBombGameModeBattleUnitUncontrollable::Pick(IBattlePlayer& bearer) {
  SetState(BombState::Picked);
  _bearer = &bearer;
}

void BombInBombGameModeBattleUnitUncontrollable::Drop(const Vec3& origin, const Vec3& direction, float strength) {
  SetState(BombState::Dropped);
  _bearer = _planter = nullptr;
  WhenPlantingWillFinish.reset();
  if (View()) View()->Drop(origin, direction, strength);
}

void BombInBombGameModeBattleUnitUncontrollable::StartPlanting(IBattlePlayer& planter, int whenPlantingWillFinish) {
  SetState(BombState::Planting);
  _planter = &planter;
  WhenPlantingWillFinish = whenPlantingWillFinish;
}

void BombInBombGameModeBattleUnitUncontrollable::InterruptPlanting() {
  SetState(BombState::Picked);
  _planter = nullptr;
  WhenPlantingWillFinish.reset();
}

void BombInBombGameModeBattleUnitUncontrollable::PlantBomb(const Vec3& bombPos, const Vec3& bombRot,
                                                           float willExplodeInSec) {
  SetState(BombState::Planted);
  _bearer = nullptr;
  WhenPlantingWillFinish.reset();
  if (View()) View()->Plant(bombPos, Quat::Euler(bombRot), willExplodeInSec);
}

void BombInBombGameModeBattleUnitUncontrollable::StartDefusing(IBattlePlayer& defuser, int whenDefusingWillFinish) {
  SetState(BombState::Defusing);
  _defuser = _lastDefuser = &defuser;
  WhenDefusingWillFinish = whenDefusingWillFinish;
}

void BombInBombGameModeBattleUnitUncontrollable::InterruptDefusing() {
  if (_state == BombState::Defusing) SetState(BombState::Planted);
  _defuser = nullptr;
  WhenDefusingWillFinish.reset();
}

void BombInBombGameModeBattleUnitUncontrollable::DefuseBomb() {
  SetState(BombState::Defused);
  WhenDefusingWillFinish.reset();
  if (View()) View()->Defuse();
}

void BombInBombGameModeBattleUnitUncontrollable::Explode(const Vec3& blowPos) {
  SetState(BombState::Exploded);
  WhenDefusingWillFinish.reset();
  if (View()) View()->Explode();
  BattleEffectsManager::Instance().BattleUnitsEffectManager().LaunchBattleUnit("BombInBombGameModeBlowEffect", blowPos);
}

void BombInBombGameModeBattleUnitUncontrollable::PlayAdditionalAffectsEffectsOnLocalPlayer() {
  BattleEffectsManager::Instance().ExplosionCameraEffect(CurrentPosition(), 10, 100);
  VibrationController::Instance().Vibrate(350, 254);
}

void BombInBombGameModeBattleUnitUncontrollable::PlayAdditionalInjuryEffectsOnLocalPlayer(
    IFirstLookBattlePlayer& localPlayer, const Vec3& hitPoint, int totalDamage) {
  BattleEffectsManager::Instance().HitEffect(hitPoint, DamageSoundInfo(localPlayer, totalDamage), localPlayer, false);
}
