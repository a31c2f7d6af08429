/*
 * Shows place, leader and personal progress in modes without teams. Both panels read the local
 * player's and the leader's entries from the shared GameScore in UpdateScores. The gun game panel
 * also listens to its mode: a kill lights the first skull, and a new stage changes the weapon icon
 * and lights both skulls until ShowKills restores the real count. _prevStageIndex remembers the
 * last stage, to tell a rise from a drop.
 */
#include "game/ui/battle/panels/scores/HUDScoresDeathmatchV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/panels/messages/FragSigns.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(HUDScoresWithoutTeams) {
  is.Base<BaseHUDScoresV2>();
  is.Fields<&HUDScoresWithoutTeams::_placeValueLabel, &HUDScoresWithoutTeams::_bestPlayerScoreLabel>();
}
ENGINE_DESCRIBE(HUDScoresDeathmatchV2) {
  is.Base<HUDScoresWithoutTeams>();
  is.Fields<&HUDScoresDeathmatchV2::_scoreValueLabel>();
}
ENGINE_DESCRIBE(HUDScoresGunGame) {
  using G = HUDScoresGunGame;
  is.Base<HUDScoresWithoutTeams>();
  is.Fields<&G::_firstKill, &G::_secondKill, &G::_nextWpn, &G::_firstKillAlphaTween, &G::_secondKillAlphaTween,
            &G::_nextLoc, &G::_progressLabel, &G::_activeSkullColor, &G::_inactiveSkullColor>();
}

void HUDScoresWithoutTeams::FillPlace(int place) {
  _placeValueLabel->SetText(ToText(place));
}

void HUDScoresWithoutTeams::FillLeader(std::optional<int> hisScore) {
  // Hides the label without a leader, so that no old score stays visible.
  _bestPlayerScoreLabel->Owner().SetActive(hisScore.has_value());
  if (!hisScore) return;
  _bestPlayerScoreLabel->SetText(Localisation::Translate("HUD/txtLeader", {{"VALUE", ToText(*hisScore)}}));
}

const ScorePlayer* HUDScoresWithoutTeams::MyScore() const {
  return Score().GetPlayer(Battle().LocalPlayer()->UserID());
}

const ScorePlayer* HUDScoresWithoutTeams::Leader() const {
  // Reads only the first team, so the score must have at least one.
  return Score().Teams().front().GetBestPlayer();
}

// --- Deathmatch

void HUDScoresDeathmatchV2::FillKills(int kills, int fragLimit) {
  _scoreValueLabel->SetText(Format("<color=#FFFFFF>{0}</color><color=#C0BCB5>/{1}</color>", kills, fragLimit));
}

void HUDScoresDeathmatchV2::UpdateScores() {
  // Without an entry for the local player, the place and the kills keep their last text.
  if (const ScorePlayer* const me = MyScore()) {
    FillPlace(me->Position);
    FillKills(me->Kills, FragLimit());
  }
  FillLeader(Leader() ? std::optional(Leader()->Kills) : std::nullopt);
}

// --- Gun game

void HUDScoresGunGame::Init(IBattle& battle) {
  HUDScoresWithoutTeams::Init(battle);
  // Each handler is removed before it is added, so that a repeated Init does not make it run twice
  // per event.
  battle.GameMode().OnWarmupFinishedEvent.Remove(this, &HUDScoresGunGame::OnWarmupFinished);
  battle.GameMode().OnWarmupFinishedEvent.Add(this, &HUDScoresGunGame::OnWarmupFinished);
  auto* const mode = dynamic_cast<GunGameGameMode*>(&battle.GameMode());
  if (!mode) return;
  mode->OnPlayerKillsChanged.Remove(this, &HUDScoresGunGame::OnPlayerKillsChanged);
  mode->OnPlayerKillsChanged.Add(this, &HUDScoresGunGame::OnPlayerKillsChanged);
  mode->OnPlayerWpnDataChanged.Remove(this, &HUDScoresGunGame::OnStageChanged);
  mode->OnPlayerWpnDataChanged.Add(this, &HUDScoresGunGame::OnStageChanged);
  // Takes over the current stage, so that the first change is compared with it and not with 0.
  // This matters if the panel is initialised in the middle of a battle.
  _prevStageIndex = mode->WeaponDataOf(battle.LocalPlayer()->ActorID()).GunGameWeaponIndex;
  FillStage(_prevStageIndex, mode->WeaponIDs());
  ShowKills();
}

// Sets the colours of the skulls again, because a fade is cancelled when the display is disabled.
void HUDScoresGunGame::OnEnable() {
  HUDScoresWithoutTeams::OnEnable();
  if (HasBattle()) ShowKills();
}

void HUDScoresGunGame::ShowKills() {
  // OnWarmupFinished and the other handlers can rely on a battle, but this method checks for one
  // itself and shows both skulls as inactive if the mode is not a gun game.
  const auto* const mode = HasBattle() ? dynamic_cast<const GunGameGameMode*>(&Battle().GameMode()) : nullptr;
  const bool hasKill = mode && mode->WeaponDataOf(Battle().LocalPlayer()->ActorID()).CurrentKillsCount > 0;
  hasKill ? Light(*_firstKill, *_firstKillAlphaTween) : FadeToInactive(*_firstKill, *_firstKillAlphaTween);
  // The second skull is only lit for a moment on a stage change, so the resting state has at most
  // the first one lit.
  FadeToInactive(*_secondKill, *_secondKillAlphaTween);
}

void HUDScoresGunGame::UpdateScores() {
  if (const ScorePlayer* const me = MyScore()) FillPlace(me->Position);
  const auto* const mode = dynamic_cast<const GunGameGameMode*>(&Battle().GameMode());
  const ScorePlayer* const leader = Leader();
  // The leader's score is his stage, counted from 1 for display, and not his kills.
  FillLeader(mode && leader ? std::optional(mode->WeaponDataOf(leader->ActorID).GunGameWeaponIndex + 1) : std::nullopt);
}

void HUDScoresGunGame::FillStage(int stage, std::span<const int> weaponIDs) {
  const int count = static_cast<int>(weaponIDs.size());
  // With 3 weapons, stage 1 is followed by index 2, and stage 2 is final because 2 + 1 >= 3. The
  // second skull is hidden on the final stage.
  const bool isFinal = stage + 1 >= count;
  _secondKill->Owner().SetActive(!isFinal);
  _progressLabel->SetText(Format("{0}/{1}", stage + 1, count));
  _nextLoc->SetTerm(isFinal ? "Battlescreens/txtFinal" : "Battlescreens/txtNext");
  // On the final stage the index is clamped to the last weapon, so the icon shows that weapon
  // itself: with 3 weapons, stage 2 gives 3, clamped to 2. An empty list must not be indexed and
  // gives no icon.
  const Weapon* const next =
      count > 0 ? FindItem(ShopManager::Instance().Weapons, weaponIDs[Clamp(stage + 1, 0, count - 1)]) : nullptr;
  _nextWpn->SetEnabled(next != nullptr);
  if (next) _nextWpn->SetSprite(FragSigns::OfWeapon(*next));
}

void HUDScoresGunGame::OnStageChanged(int stage) {
  // The cast cannot fail while the battle stays the same, because Init only subscribes this
  // handler in a gun game.
  OnPlayerWpnDataChanged(stage, dynamic_cast<GunGameGameMode&>(Battle().GameMode()).WeaponIDs());
}

void HUDScoresGunGame::OnPlayerKillsChanged(int /*kills*/) {
  // The count is not needed: any reported change lights the first skull.
  Light(*_firstKill, *_firstKillAlphaTween);
}

void HUDScoresGunGame::OnPlayerWpnDataChanged(int stage, std::span<const int> weaponIDs) {
  FillStage(stage, weaponIDs);
  // Stores the new stage while comparing it with the old one. An unchanged stage counts as risen,
  // and only a real drop does not.
  const bool hasRisen = stage >= std::exchange(_prevStageIndex, stage);
  // After a drop or on reaching the final stage, the first skull goes dark at once, without the
  // moment in which both are lit.
  if (!hasRisen || stage + 1 == std::ssize(weaponIDs)) return FadeToInactive(*_firstKill, *_firstKillAlphaTween);
  Light(*_firstKill, *_firstKillAlphaTween);
  Light(*_secondKill, *_secondKillAlphaTween);
  // Shows the actual kills after the fade, because the player may already have one with the new weapon.
  _secondKillAlphaTween->AddOnFinished({this, &HUDScoresGunGame::ShowKills});
}

void HUDScoresGunGame::OnWarmupFinished() {
  // The colours change at once, while the tweens run backwards from their current value.
  _firstKill->SetColor(_inactiveSkullColor);
  _secondKill->SetColor(_inactiveSkullColor);
  _firstKillAlphaTween->PlayReverse();
  _secondKillAlphaTween->PlayReverse();
}

void HUDScoresGunGame::Light(Image& skull, TweenAlphaV3& fade) const {
  // A tween that is already at its end is not started again, so a lit skull does not fade in anew.
  if (fade.Value() < 1) fade.PlayForward();
  skull.SetColor(_activeSkullColor);
}

void HUDScoresGunGame::FadeToInactive(Image& skull, TweenAlphaV3& fade) const {
  // Puts the tween back to its start, so that the next Light finds a value below 1 and plays it.
  fade.JumpTo(0);
  skull.SetColor(_inactiveSkullColor);
}
