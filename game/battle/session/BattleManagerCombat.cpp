// Hits, kills and rewards that the server has decided.

#include "game/assets/audio/SoundManager.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/SessionUnits.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/RewardType.h"
#include "game/net/battle/events/CombatEvents.h"

using namespace engine;
using namespace battle;

namespace {

using FragType = FragKill::FragType;

// Health and energy damage weigh the same here, so a hit that drains 12 energy and no health still
// totals 12. ShotMe and ShotEnemy drop a hit whose total is below 1.
int TotalDamage(const ShotTarget& target) {
  return target.HealthDamage + target.EnergyDamage;
}

// Returns the player with this id, or null. The range is checked, because some actor ids in a kill message have more
// than the usual 8 bits.
IBattlePlayer* PlayerWithId(const IBattlePlayersList& players, std::optional<int> actorID) {
  // A missing id and one outside 0 to 255 both give null. Without the range check, 300 cut to 8
  // bits would become 44 and could name a different player.
  return actorID && std::in_range<uint8_t>(*actorID) ? players.GetPlayer(*actorID) : nullptr;
}

// Returns whether the kill is a domination or a revenge. If `killTypes` has several of these, the last one counts.
FragType DefineFragType(std::span<const uint8_t> killTypes) {
  FragType type = FragType::None;
  // Values other than these two leave the type as it is, so an ordinary kill ends as None, while a
  // domination followed by a revenge ends as Revenge.
  for (const uint8_t reward : killTypes) {
    if (RewardType{reward} == RewardType::KillDomination) type = FragType::Domination;
    if (RewardType{reward} == RewardType::KillRevenge) type = FragType::Revenge;
  }
  return type;
}

// Marks players whom the local player dominates, and those who dominate the local player.
void KillGameScore(GameScore& score, const IBattlePlayer& killer, const IBattlePlayer& victim, FragType type) {
  // Past this check exactly one of the two is the local player. Kills between two other players
  // and the local player's own suicide change no marks.
  if (killer.IsLocalPlayer() == victim.IsLocalPlayer()) return;
  ScorePlayer* const other = score.GetPlayer((killer.IsLocalPlayer() ? victim : killer).UserID());
  if (!other) return;
  // Any death at this player's hands ends the local player's domination over him, whatever the
  // type, while Nemesis needs a domination kill. In the other direction, Nemesis is cleared by a
  // revenge alone; an ordinary kill by the local player changes nothing.
  if (victim.IsLocalPlayer()) {
    if (type == FragType::Domination) other->Nemesis = true;
    other->Victim = false;
  } else if (type == FragType::Domination) {
    other->Victim = true;
  } else if (type == FragType::Revenge) {
    other->Nemesis = false;
  }
}

void PlayRewardSound(IBattlePlayer& player, RewardType rt) {
  // The range test relies on the order of the enum: every value from KillX2Cabine to
  // KillX25MoreCabine plays the headshot sound, so a reward inserted between them would play it
  // too.
  if (rt == RewardType::KillCabine || (rt >= RewardType::KillX2Cabine && rt <= RewardType::KillX25MoreCabine)) {
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::Headshot);
  }
  if (rt == RewardType::KillFirstBlood) player.PlayVoiceEvent(VoiceEventType::FirstBlood);
  if (rt == RewardType::KillX2) player.PlayVoiceEvent(VoiceEventType::DoubleKill);
}

}  // namespace

// --- Hits

void BattleManager::PlayerShot(ActorId actorID, const Shot& shot) {
  // An unknown shooter or an empty weapon slot drops the whole shot, including its damage to
  // targets, because the steps below need both.
  IBattlePlayer* const shooter = GetPlayer(actorID);
  BattleWeapon* const weapon = shooter ? shooter->WeaponController()->Item(shot.WpnSlotIndex) : nullptr;
  if (!weapon) return;
  for (const ShotTarget& target : shot.Targets) {
    if (target.TargetType == ShotTargetType::BATTLE_UNIT) {
      // TargetID is a unit's id here, but an actor's id for a player target below. The cast yields
      // null for a shooter who is no BaseCombatUnit, and that null is passed on.
      Units().ShotBattleUnit(dynamic_cast<BaseCombatUnit*>(shooter), target.TargetID, target.HealthDamage,
                             target.EnergyDamage);
    }
    if (target.TargetType != ShotTargetType::PLAYER) continue;
    IsLocalPlayer(target.TargetID) ? ShotMe(*shooter, target, shot.HitPoint, *weapon)
                                   : ShotEnemy(*shooter, target, shot.HitPoint, *weapon);
  }
  // From here on the steps run once per shot, not per target: three targets give up to three hits
  // but one OnShot and one OnPlayerMadeShot. A shot without targets gets them as well.
  PlayThirdLookShotEffect(shot, *weapon, *shooter);
  shooter->OnShot(*weapon);
  OnPlayerMadeShot(*shooter, *weapon);
}

void BattleManager::PlayThirdLookShotEffect(const Shot& shot, const BattleWeapon& weapon, IBattlePlayer& shooter) {
  // The cast selects shooters seen from outside. The local player's own shot returns here without
  // this effect.
  auto* const remote = dynamic_cast<IThirdLookBattlePlayer*>(&shooter);
  if (!remote) return;
  const BaseWeaponViewController* const view = weapon.WeaponView();
  BattleEffectsManager::Instance().ThirdLookShotEffect(shot, *remote, weapon.Type, view ? view->ShotTarget() : nullptr);
}

void BattleManager::ShotMe(IBattlePlayer& shooter, const ShotTarget& shotTarget, const Vec3& hitPoint,
                           const BattleWeapon& shotWpn) {
  if (TotalDamage(shotTarget) < 1) return;
  // PlayerShot has already matched the target's id to the local player, so _localPlayer is used
  // without a check.
  IFirstLookBattlePlayer& victim = *_localPlayer;
  // The event and the effect come before Hit, so their handlers run before the victim has
  // processed this damage.
  OnLocalPlayerHitByEnemy(&shooter, victim, shooter.Body());
  BattleEffectsManager::Instance().HitEffect(hitPoint, DamageSoundInfo(victim, TotalDamage(shotTarget)), victim,
                                             shotWpn.IsCloseCombatWeapon());
  victim.Hit(shotTarget);
}

void BattleManager::ShotEnemy(IBattlePlayer& shooter, const ShotTarget& shotTarget, const Vec3& hitPoint,
                              const BattleWeapon& shotWpn) {
  ThirdLookBattlePlayer* const victim = FindThirdLookPlayer(shotTarget.TargetID);
  if (!victim || TotalDamage(shotTarget) < 1) return;
  BattleEffectsManager& effects = BattleEffectsManager::Instance();
  effects.HitThirdLookEffect(hitPoint, shotTarget.HitZone, DamageSoundInfo(*victim, TotalDamage(shotTarget)), &shooter,
                             *victim, true, shotWpn.IsCloseCombatWeapon());
  victim->Hit(shotTarget, shooter.WorldPosition());
  // Damage text and the hit event are feedback for the local player's own shots. For other
  // shooters the victim still shows the effect and takes the hit above.
  if (!shooter.IsLocalPlayer()) return;
  effects.ShowGameplayDamageTextForLocalPlayerHit(shotTarget, *victim);
  OnLocalPlayerHitEnemy(shotTarget.HitZone);
}

void BattleManager::PlayerImpact(const ImpactEvent& impact) {
  if (IBattlePlayer* const player = GetPlayer(impact.TargetId)) {
    // Values absent from the message are passed as 0, so the player always gets a complete update.
    player->ImpactUpdate(ImpactType{impact.ImpactType}, impact.HealthDamage.value_or(0),
                         impact.EnergyDamage.value_or(0), impact.ImpactValue.value_or(0));
  }
}

void BattleManager::UpdatePlayerEnergy(const UpdatePlayerHealthEvent& health) {
  if (IBattlePlayer* const player = GetPlayer(health.ActorNr)) {
    player->UpdateHealth(health.Health, health.MaxHealth, health.Energy, health.MaxEnergy);
  }
}

// --- Kills

void BattleManager::KillPlayer(const KillPlayerEvent& kpe) {
  IBattlePlayer* const killer = GetPlayer(kpe.ActorNr);
  IBattlePlayer* const victim = PlayerWithId(*this, kpe.TargetID);
  // Both players must be known, otherwise the message changes nothing: no body falls, and no
  // score, mode or event hears of it.
  if (!killer || !victim) return;
  // endGame stays false, so KillMe and KillEnemy take their real death paths. A message without a
  // direction gives a zero impulse, and one without a hit zone counts as BASE.
  const Death death{.killer = killer,
                    .killerType = kpe.KillerType,
                    .impulse = kpe.CharacterThrowingDir.value_or(Vec3{}),
                    .hitZone = kpe.HitZone.value_or(PlayerHitZone::BASE)};
  victim->IsLocalPlayer() ? KillMe(death) : KillEnemy(*victim, death);
  // A kill by the game mode adds no death to the score, no kill table entry and no rewards, but
  // the mode and the event handlers below are still told of it.
  if (kpe.KillerType != KillerType::GameMode) {
    _gameMode->GameScore().OnPlayerKilled(victim->UserID());
    KillFrag(*killer, *victim, kpe);
  }
  _battleCameraController->UpdatePlayerCount();
  UpdateTargets();
  _gameMode->ProcessPlayerDeath(*killer, *victim, kpe.KillerType, kpe.KillerDamageSourceInnerType,
                                kpe.KillerDamageSourceDataBaseID);
  OnPlayerKilled(*killer, *victim, kpe.KillerType, kpe.KillerDamageSourceInnerType);
  if (victim->IsLocalPlayer()) OnLocalPlayerKilled();
}

void BattleManager::KillMe(const Death& death) {
  IFirstLookBattlePlayer& player = *_localPlayer;
  // Tested before the killer type, because KillAllPlayers fills in endGame alone and leaves the
  // other fields at their defaults.
  if (death.endGame) return player.Hide();
  if (death.killerType == KillerType::GameMode) return player.InstantKill(death.killerType);
  // Cuts off what the player's speaker is playing before the death voice starts below.
  SoundManager::StopCurrentSound(player.SpeakerAudioSource(), true);
  // The kill camera path needs both a weapon kill and the player's option; other deaths go
  // straight to Kill. The two calls get the same arguments.
  if (death.killerType == KillerType::Weapon && OptionsManager::EnableKillCamera()) {
    player.KillSpawnDummyNextFrame(false, death.impulse, death.hitZone, death.killerType);
  } else {
    player.Kill(false, death.impulse, death.hitZone, death.killerType);
  }
  player.PlayVoiceEvent(VoiceEventType::Death);
}

void BattleManager::KillEnemy(IBattlePlayer& victim, const Death& death) {
  // Follows the order of KillMe: hiding first, then the mode's instant kill, and a death with
  // impulse and voice last.
  if (death.endGame) return victim.Hide();
  if (death.killerType == KillerType::GameMode) return victim.InstantKill(death.killerType);
  victim.Kill(false, death.impulse, death.hitZone, death.killerType);
  victim.PlayVoiceEvent(VoiceEventType::Death);
}

void BattleManager::KillAllPlayers(bool endGame) {
  // The killer stays null, so overrides of KillMe and KillEnemy must check it before use. These
  // deaths bypass KillPlayer, so they add no score, kill table entry or kill event.
  const Death death{.endGame = endGame};
  for (const Ref<ThirdLookBattlePlayer>& player : _thirdLookPlayers) {
    if (player) KillEnemy(*player, death);
  }
  KillMe(death);
  if (endGame) Units().RemoveAllBattleUnit({});  // removes smoke and other units before the podium is shown
}

void BattleManager::KillFrag(IBattlePlayer& killer, IBattlePlayer& victim, const KillPlayerEvent& kpe) {
  GameScore& score = _gameMode->GameScore();
  const FragType type = DefineFragType(kpe.KillType);
  KillGameScore(score, killer, victim, type);
  FragKill frag(killer, victim, _localPlayer->UserID());
  frag.FType = type;
  frag.KillerType = kpe.KillerType;
  frag.KillerDamageSourceInnerType = kpe.KillerDamageSourceInnerType;
  frag.KillerDamageSourceInnerID = kpe.KillerDamageSourceDataBaseID;
  frag.LauncherID = kpe.LauncherID;
  frag.PlayerHitZone = kpe.HitZone.value_or(PlayerHitZone::BASE);
  // Health, energy and level that the message lacks are stored as 0.
  frag.KillerHealth = kpe.KillerHealth.value_or(0);
  frag.KillerEnergy = kpe.KillerEnergy.value_or(0);
  frag.KillerLvl = kpe.PlayerLevel.value_or(0);

  IBattlePlayer* const assistant = PlayerWithId(*this, kpe.AssistActorID);
  const bool hasAssisted = assistant && assistant->IsLocalPlayer();
  // At most one list is applied, with the victim's role first: a local player who kills himself
  // gets DeadType and not KillType. The assist list counts when he is neither victim nor killer.
  if (victim.IsLocalPlayer()) {
    AddGotRewardArray(victim, kpe.DeadType);
  } else if (killer.IsLocalPlayer()) {
    AddGotRewardArray(killer, kpe.KillType);
    BattleEffectsManager::Instance().ShowGameplayDamageKill(victim);
  } else if (hasAssisted) {
    AddGotRewardArray(*assistant, kpe.AssistType);
  }
  // For a domination or revenge, only the assistant sees the assist.
  if (assistant && (type == FragType::None || hasAssisted))
    frag.SetAssistant(*assistant, score.GetPlayerTeam(assistant->UserID()));
  // Added last, once the assistant and the other fields are set.
  score.AddFrag(frag);
}

// --- Rewards

void BattleManager::ApplyReward(ActorId actorID, std::span<const RewardType> rewards) {
  IBattlePlayer* const player = GetPlayer(actorID);
  if (!player) return;
  for (const RewardType rt : rewards) AddGotReward(*player, rt);
}

void BattleManager::AddGotRewardArray(IBattlePlayer& player, std::span<const uint8_t> rewards) {
  for (const uint8_t rt : rewards) AddGotReward(player, RewardType{rt});
}

void BattleManager::AddGotReward(IBattlePlayer& player, RewardType rt) {
  // Rewards of other players end here, so callers may pass any player. Everything below concerns
  // the local player.
  if (!player.IsLocalPlayer()) return;
  PlayRewardSound(player, rt);
  // Recorded before the configuration is consulted. A reward that is missing there or disabled
  // still gets its sound, this entry and the medal event, but brings no money, killstreak points
  // or icon.
  _allReceivedRewards.push_back(rt);
  if (const RewardData* data = BattleServerConfigsController::RewardsConfig().GetReward(rt); data && data->Enable()) {
    player.TryApplyGameMoneyReward(data->GMMoney);
    if (player.BattleKillstreakCtrl()) player.BattleKillstreakCtrl()->AddRewardKillstreakScore(*data);
    if (!BattleRewardsConfig::GetSpriteName(rt).empty()) OnKillRewardEvent(rt);
  }
  OnLocalUserGotMedalReward(rt);
}

void BattleManager::ProcessIncreaseKillstreakScoresEvent(std::optional<ActorId> actorID, int16_t scoresToAdd) {
  for (const Ref<IBattlePlayer>& player : _players) {
    // With an id, that actor alone is affected. Without one, a player counts when RequestsOf finds
    // a way to send requests for him, which marks the fighters run by this client.
    const bool isAffected = actorID ? player->ActorID() == *actorID : RequestsOf(player->ActorID()) != nullptr;
    if (isAffected && player->BattleKillstreakCtrl())
      player->BattleKillstreakCtrl()->IncreaseKillstreakScore(scoresToAdd);
  }
}
