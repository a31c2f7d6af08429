/*
 * Takes a reusable fighter body through initialisation, repeated spawns and deaths, and the return
 * to the pool. Init creates most of the controllers, and InitKit fills them, at Init and again
 * when a spawn brings new equipment. Kill and InstantKill share Die and differ in what becomes of
 * the body. The flag `_isDead` connects the parts: while it is set, movement and flinching are
 * ignored and the capsule collider stays off.
 */
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/hands/boosters/ThirdLookBoosterController.h"
#include "game/battle/hands/carried/ThirdLookWeaponController.h"
#include "game/battle/hands/carried/WeaponEffectController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"
#include "game/battle/players/figure/FigureBody.h"
#include "game/battle/players/impacts/ThirdlLookImpactController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"
#include "game/battle/units/killstreaks/KillstreakKits.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/views/wear/RespawnShaderAnimator.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/battle/world/motion/MoveSnapshotsInterpolator.h"
#include "game/battle/world/motion/NetworkPlayerInterpolator.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/state/PlayerRecords.h"

using namespace engine;

// This pointer is const, so one grenade controller serves the body for its whole life, while Init
// replaces the other controllers for each new player.
ThirdLookBattlePlayer::ThirdLookBattlePlayer()
    : _grenadesCtrl(std::make_unique<ThirdLookGrenadesBattleUnitController>()) {}
// Defined here because the unique pointers need the complete types, which the header only
// declares.
ThirdLookBattlePlayer::~ThirdLookBattlePlayer() = default;

// --- Life cycle

void ThirdLookBattlePlayer::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle) {
  const battle::PlayerInfoDataContract& info = playerData.ActorInfo.value();
  // The components find each other when the object becomes active. The fighter stays hidden and cannot be hit until the
  // first spawn.
  Owner().SetActive(true);
  Hide();
  CollectAssistTargets();

  // Must be set before InitKit, which passes the battle on to the weapons.
  _battleMngr = &battle;
  _profile = PlayerProfile::Of(actorNr, playerData);
  Ping = 0;
  ResetGameModeMoney(playerData.GameModeMoney);
  ChangeHealth(static_cast<float>(info.Health), true, false);
  ChangeEnergy(static_cast<float>(info.Energy), true, false);
  SetTeam(info.Team);

  // The weapon and killstreak controllers must exist before InitKit, which fills both of them.
  const auto& hands = *GetComponent<ThirdLookBattlePlayerHandsContainer>();
  _thirdLookWpnCtrl = std::make_unique<ThirdLookWeaponController>(hands.RightHandContainer(), hands.LeftHandContainer(),
                                                                  Owner(), GetComponent<WeaponEffectController>());
  _killstreaks = std::make_unique<ThirdLookBattleKillstreaksController>(*this, battle, hands.RightHandContainer(),
                                                                        hands.LeftHandContainer());
  // Removes what the previous owner of this body was wearing.
  _appearance->Init({});
  InitKit(info.CurrentKit);
  PreloadWeapons(info.CurrentKit);
  InitAnimation();
  _impactController = std::make_unique<ThirdlLookImpactController>(
      *this, Owner(), Configuration::IMPACT_UPDATE_INTERVAL_THIRD_LOOK_SEC);
}

// A part that the kit lacks reaches its controller as null. Clothing is the exception: without it,
// the fighter keeps what he is wearing.
void ThirdLookBattlePlayer::InitKit(const battle::KitDC& kit) {
  _thirdLookWpnCtrl->InitWeaponInstances(*this, kit.Weapons ? &*kit.Weapons : nullptr, *_battleMngr);
  if (kit.Wears) _appearance->Init(*kit.Wears);
  _boosterCtrl->Init(*this, kit.Boosters ? &*kit.Boosters : nullptr);
  _grenadesCtrl->InitGrenadesData(kit.Grenades ? &*kit.Grenades : nullptr);
  _killstreaks->InitUserKillstreaksData(kit.Killstreaks ? &*kit.Killstreaks : nullptr);
}

void ThirdLookBattlePlayer::InitAnimation() {
  motionState.ResetState();
  weaponAnimator->InitDefaultRecoilData(WeaponsConfig::Instance().GetThirdLookDefaultRecoilData());
  _mainAnimator->Init(characterCollider.Get());
  // Created before the hands and the knife controller, because both receive a reference to it.
  _animatorHelper = std::make_unique<ThirdLookAnimatorHelper>(*weaponAnimator);
  _hands = std::make_unique<FigureHands>(*this, *_animatorHelper);
  _coldWeaponController = std::make_unique<ThirdlLookColdWeaponController>(*this, *weaponAnimator, *_animatorHelper);
}

void ThirdLookBattlePlayer::Spawn(const battle::SpawnDC& spawnData, uint8_t curWpnSlotIndex,
                                  int invulnerabilityDurMSec) {
  // All four values are dereferenced further down, so an incomplete record is rejected before
  // anything has changed.
  if (!spawnData.Team || !spawnData.Transform || !spawnData.Health || !spawnData.Energy) {
    return Log::Error("[ThirdLookBattlePlayer.Spawn] Spawn data is incomplete! {0}", ToIDsAndNameString());
  }
  // At the start of a round, a fighter may spawn again without having died.
  _killstreaks->ProcessOwnerDeath();
  SetPlayerMotionState(MotionStateType::AIM, false, false);
  _hands->EmptyHands();
  _boosterCtrl->Kill();
  // Without new kits, the fighter keeps the equipment of the last InitKit.
  if (spawnData.UserKits) InitKit(*spawnData.UserKits);
  // This clears `_isDead`. If it came after SetupCapsuleCollider, the collider would stay switched
  // off.
  SpawnBody(spawnData.Transform->Position(), spawnData.Transform->Rotation(), *spawnData.Team);
  LastSpawnPosition = spawnData.Transform->Position();
  ImpactEffectModification.reset();
  IsGetHitBefore = false;

  StartInvulnerability(spawnData, invulnerabilityDurMSec);
  ChangeHealth(*spawnData.Health, true, false);
  ChangeEnergy(*spawnData.Energy, true, false);
  SetupCapsuleCollider();
  StartInterpolation();
  _impactController->EnableController();
  // Spawn the weapons last, because a fighter whose weapons cannot be created can still move and be shot.
  SpawnHands(curWpnSlotIndex);
}

void ThirdLookBattlePlayer::SpawnBody(const Vec3& position, const Vec3& rotation, BattleTeam team) {
  Owner().SetPosition(position);
  // Only the turn around the vertical axis is used, so that the body stands upright: (20, 90, 0)
  // becomes (0, 90, 0).
  Owner().SetLocalEulerAngles({0, rotation.y, 0});
  SetTeam(team);
  _isDead = false;
  motionState.ResetState();
  VisibilityInfo = {};
  const std::string skin =
      FigureBody::Rise(Owner(), team, _battleMngr->GameMode().IsPlayerEnemyForLocalPlayer(*this), motionState);
  // The voice depends on the skin, which is known only after the figure has been dressed. A body
  // may lack a voice player.
  if (_voiceAudioPlayer) _voiceAudioPlayer->Init(skin);
}

void ThirdLookBattlePlayer::Kill(bool, const Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType) {
  // Read before Die sets the flag. A second kill repeats the clean-up, but does not make the body
  // fall again.
  const bool wasStanding = !_isDead;
  Die();
  _thirdLookWpnCtrl->Kill();
  if (!wasStanding) return;
  FigureBody::Fall(Owner(), shotImpulse, hz);
}

// The body disappears instead of falling, and its sound is cut off. This also works on a fighter
// who is already dead, for example to remove his body.
void ThirdLookBattlePlayer::InstantKill(battle::KillerType) {
  Die();
  mainAudioSource->Stop();
  _thirdLookWpnCtrl->InstantKill();
  FigureBody::Vanish(Owner());
}

void ThirdLookBattlePlayer::Die() {
  // Set first, because SetupCapsuleCollider below reads it to switch the collider off.
  _isDead = true;
  LastDeathPosition = Owner().Position();
  // The flags are set one at a time, because SetPlayerMotionStates ignores a dead fighter.
  SetPlayerMotionState(MotionStateType::AIM, false, false);
  SetPlayerMotionState(MotionStateType::DEAD, true, false);
  FinishPlayerInvulnerability();
  SetupCapsuleCollider();
  _impactController->DisableController();
  _hands->EmptyHands();
  _hands->HideWeaponViews();
  _boosterCtrl->Kill();
  _launchedGrenadesThrowAnimDurMsec.clear();
  _killstreaks->ProcessOwnerDeath();
}

// Init calls this before it creates the controllers, so those that may not exist yet are tested
// for null. The components set by the template need no test.
void ThirdLookBattlePlayer::Hide() {
  _isDead = true;
  FinishPlayerInvulnerability();
  StopInterpolation();
  if (_hands) _hands->EmptyHands();
  weaponAnimator->Hide();
  if (_thirdLookWpnCtrl) _thirdLookWpnCtrl->Hide();
  _boosterCtrl->Hide();
  if (_killstreaks) _killstreaks->ProcessOwnerHiding();
  if (_impactController) _impactController->DisableController();
  FigureBody::Vanish(Owner());
  characterCollider->Owner().SetActive(false);
}

void ThirdLookBattlePlayer::CustomUpdate() {
  // Only the selected interpolator is updated, although StopInterpolation resets both.
  Configuration::ENABLE_SIM_TICK ? _moveSnapshotsInterpolator->CustomUpdate() : _interpolator_OLD->CustomUpdate();
  _boosterCtrl->CustomUpdate();
  if (_animatorHelper) _animatorHelper->CustomUpdate();
  if (_impactController) _impactController->CustomUpdate();
}

// Does nothing, because a body from the pool stays hidden until it spawns.
void ThirdLookBattlePlayer::OnPop() {}

void ThirdLookBattlePlayer::OnSendToPool() {
  // Must come before the killstreaks are released, because it tells them that their owner is being
  // hidden.
  Hide();
  _boosterCtrl->Clean();
  if (_killstreaks) _killstreaks->Clean();
  _killstreaks = nullptr;
  SetupBodyPartCollidersLayer(LayersHelper::IGNORE_PHYSICS);
  Owner().SetActive(false);
  // Remove the handlers, because they were added for the player who has left.
  for (EventBase* event :
       std::initializer_list<EventBase*>{&OnHealthChangedEvent, &OnEnergyChangedEvent, &OnTeamChangedEvent,
                                         &OnEffectStart, &OnEffectRefresh, &OnEffectEnd, &OnPlayerWeaponSwitchTo}) {
    event->RemoveAll();
  }
}

void ThirdLookBattlePlayer::AddToPool() {
  PoolWrapper::Instance().AddObjectToPool(GroupKey::Characters, &Owner(), true);
}

// --- As a combat unit

void ThirdLookBattlePlayer::SetupCapsuleCollider() {
  const auto blocks = [&] {
    return _battleMngr->GameMode().IsPlayerEnemyForLocalPlayer(*this) ? Configuration::EnableEnemyCollision()
                                                                      : Configuration::EnableTeammateCollision();
  };
  characterCollider->Owner().SetLayer(LayersHelper::IGNORE_RAYCAST);
  // The order of the conditions matters: blocks() dereferences the battle, so it is called only
  // after the test for null. The result depends on whether the fighter is an enemy, so call this
  // again when that changes.
  characterCollider->Owner().SetActive(!_isDead && _battleMngr && blocks());
}

void ThirdLookBattlePlayer::SetupBodyPartCollidersLayer(int layerID) {
  for (auto* part : Owner().GetComponentsInChildren<ThirdLookPlayerBodyPart>(true)) part->Owner().SetLayer(layerID);
}

std::string ThirdLookBattlePlayer::ToString() const {
  return Format("[ThirdLookBattlePlayer] UID={0}, AID={1}, Name={2}", UserID(), ActorID(), UserName());
}

void ThirdLookBattlePlayer::PlayVoiceEvent(VoiceEventType eventType) {
  if (_voiceAudioPlayer) _voiceAudioPlayer->PlayClip(eventType);
}

// --- Movement

void ThirdLookBattlePlayer::StartInterpolation() {
  StopInterpolation();
  Configuration::ENABLE_SIM_TICK ? _moveSnapshotsInterpolator->StartReceiving() : _interpolator_OLD->StartReceiving();
}

// Also discards the received movement, so that a spawn does not interpolate from the place of the
// last death. Both interpolators are cleared, whichever is selected.
void ThirdLookBattlePlayer::StopInterpolation() {
  _moveSnapshotsInterpolator->StopReceiving();
  _moveSnapshotsInterpolator->Reset();
  _interpolator_OLD->StopReceiving();
  _interpolator_OLD->Reset();
}

void ThirdLookBattlePlayer::TransformPlayer(const Vec3& position, float orbitalRotationAngle,
                                            float upsideDownRotationAngle, float coefficient, float seconds) {
  // Movement that arrives after the death must not drag the body along.
  if (_isDead) return;
  // The whole body turns only around the vertical axis. The angle for looking up and down goes to
  // the weapon animator alone.
  Owner().SetPositionAndRotation(position, Quat::AngleAxis(orbitalRotationAngle, Vec3::Up()));
  _mainAnimator->UpdateLegs(seconds);
  weaponAnimator->SetPlayerRotation(upsideDownRotationAngle, coefficient);
}

bool ThirdLookBattlePlayer::SetPlayerMotionState(MotionStateType state, bool value, bool forceSet) {
  const bool hasChanged = motionState.SetState(state, value);
  // If a fighter who already crouches is set to crouch again, nothing is shown. With `forceSet`
  // the motion is shown again, but the result is still false.
  if (!hasChanged && !forceSet) return false;
  FigureBody::ShowMotion(Owner(), motionState, state);
  return hasChanged;
}

void ThirdLookBattlePlayer::SetPlayerMotionStates(uint8_t state, bool forceSet) {
  using enum MotionStateType;
  if (_isDead) return;
  // DEAD is left out, because it is not taken from the received byte: Die sets it.
  for (const MotionStateType flag : {AIR, CROUCH, WALK, AIM}) {
    SetPlayerMotionState(flag, PlayerMotionState::ReadState(flag, state), forceSet);
  }
}

// --- Health and armour

void ThirdLookBattlePlayer::Hit(const battle::ShotTarget& shotTarget, const Vec3& from) {
  TakeHit(shotTarget.HealthDamage, shotTarget.EnergyDamage, shotTarget.HitZone, from);
}

void ThirdLookBattlePlayer::Hit(const battle::BattleUnitShotTarget& shotTarget, const Vec3& from) {
  TakeHit(shotTarget.HealthDamage, shotTarget.EnergyDamage, shotTarget.HitZone, from);
}

// Both kinds of hit end here. Damage and the mark are recorded for a dead fighter too, but only a
// living one flinches.
void ThirdLookBattlePlayer::TakeHit(int healthDamage, int energyDamage, PlayerHitZone zone, const Vec3& from) {
  TakeDamage(healthDamage, energyDamage);
  IsGetHitBefore = true;
  if (!_isDead) Flinch(zone, from);
}

// For a shot from (0, 0, 0) at a fighter at (0, 0, 5), the axis is (1, 0, 0) in world space. If
// the zone has no bone, the axis is converted to the space of the whole body.
void ThirdLookBattlePlayer::Flinch(PlayerHitZone zone, const Vec3& from) {
  // The axis around which an upright object tips away from the shot, in the local space of the bone that was hit.
  const Vec3 axis = Cross(Vec3::Up(), Owner().Position() - from).Normalized();
  const PlayerBone* const bone = _mainAnimator->GetBodyPart(zone);
  _impactController->Hit(zone, (bone ? *bone->boneTransform : Owner()).InverseTransformDirection(axis));
}

void ThirdLookBattlePlayer::ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) {
  // Die has disabled the controller of a dead fighter, so only the damage is recorded for him.
  if (!_isDead) _impactController->UpdateEffect(type, value);
  TakeDamage(hpDmg, apDmg);
}

float ThirdLookBattlePlayer::NormalizedTotalHealth() const {
  // Before a maximum is known, the result is 0 instead of a division by zero.
  return _maxHealth > 0 ? _health / _maxHealth : 0;
}

float ThirdLookBattlePlayer::NormalizedTotalHealthAndArmor() const {
  // The sums are divided, not the two shares averaged: 50 of 100 health and 0 of 50 armour give 50
  // / 150, about 0.33.
  return _maxHealth + _maxArmor > 0 ? (_health + _armor) / (_maxHealth + _maxArmor) : 0;
}

void ThirdLookBattlePlayer::StartInvulnerability(const battle::SpawnDC& spawnData, int durationMSec) {
  // A spawn without protection also ends any protection left from before.
  if (!spawnData.IsInvulnerable) return FinishPlayerInvulnerability();
  // Counted from the server's spawn time, so a late message does not prolong the protection. With
  // a spawn at 10000, a duration of 3000 and a current time of 10200, it ends at 13000 and the
  // shader runs for 2.8 seconds.
  TimeUntilRespawnShieldWillBeActive = spawnData.SpawnTime + durationMSec;
  _respawnShaderAnimator->Init(static_cast<float>(*TimeUntilRespawnShieldWillBeActive - BattleTimeMSec()) * 0.001f);
}

bool ThirdLookBattlePlayer::IsInvulnerable() const {
  // Protection runs out by itself when the time is reached, even if FinishPlayerInvulnerability is
  // not called. No value means no protection.
  return TimeUntilRespawnShieldWillBeActive && BattleTimeMSec() < *TimeUntilRespawnShieldWillBeActive;
}

void ThirdLookBattlePlayer::FinishPlayerInvulnerability() {
  TimeUntilRespawnShieldWillBeActive.reset();
  _respawnShaderAnimator->Stop();
}

ENGINE_DESCRIBE(ThirdLookBattlePlayer) {
  using Self = ThirdLookBattlePlayer;
  is.Base<BaseCombatUnit>();
  // Most of these are used without a test for null, so the template has to set them. The voice
  // player may be missing.
  is.Fields<&Self::_interpolator_OLD, &Self::_moveSnapshotsInterpolator, &Self::characterCollider,
            &Self::mainAudioSource, &Self::_speakerAudioSource, &Self::_voiceAudioPlayer, &Self::_boosterCtrl,
            &Self::_appearance, &Self::_respawnShaderAnimator, &Self::_mainAnimator, &Self::weaponAnimator>();
}
