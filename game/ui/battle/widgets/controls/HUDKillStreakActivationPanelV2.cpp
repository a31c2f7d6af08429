/*
 * Shows two killstreak slots against the player's score, and tracks which killstreaks currently
 * hide other HUD controls. FillKillStreaks sets up the slots completely,
 * UpdateKillstreakViewStates then refreshes only their changing state, and
 * UpdateKillStreaksReadyStates adds the announcements. The launch, interruption, activation and
 * finish events go through HideHUDItems and RestoreHUDItems, which share the list
 * _killstreaksHidingControls so that each hiding is undone once.
 */
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

using StreakPanel = HUDKillStreakActivationPanelV2;

ENGINE_DESCRIBE(StreakPanel::ViewData) {
  is.Fields<&StreakPanel::ViewData::MainPanelGO, &StreakPanel::ViewData::CooldownPanel,
            &StreakPanel::ViewData::IsBusyByUsageCountTextPanel, &StreakPanel::ViewData::NotEmptyMainWidget,
            &StreakPanel::ViewData::Tex, &StreakPanel::ViewData::BorderSprite,
            &StreakPanel::ViewData::ProgressBarSprite, &StreakPanel::ViewData::NeededPointsLabel,
            &StreakPanel::ViewData::CooldownTimeLabel, &StreakPanel::ViewData::ReadyTint,
            &StreakPanel::ViewData::NotReadyTint, &StreakPanel::ViewData::PaidBorderColor,
            &StreakPanel::ViewData::BorderColor, &StreakPanel::ViewData::Cap, &StreakPanel::ViewData::CallAction,
            &StreakPanel::ViewData::PutAwayAction>();
}
ENGINE_DESCRIBE(StreakPanel::HUDItemsToDisable) {
  is.Fields<&StreakPanel::HUDItemsToDisable::Type, &StreakPanel::HUDItemsToDisable::Objs>();
}
ENGINE_DESCRIBE(HUDKillStreakActivationPanelV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDKillStreakActivationPanelV2::_currentPointsCountLabel, &HUDKillStreakActivationPanelV2::_ks_1_view,
            &HUDKillStreakActivationPanelV2::_ks_2_view, &HUDKillStreakActivationPanelV2::_toastMsgPanelView,
            &HUDKillStreakActivationPanelV2::_hudItemsToDisable>();
}

// --- The slot of one killstreak

void StreakPanel::ViewData::Fill(const std::optional<Killstreak>& ks, int score) {
  MainPanelGO->SetActive(ks.has_value());
  // An empty slot still runs through the update with a default killstreak, which puts the key cap
  // back to CallAction if the old one was in hand.
  if (!ks) return UpdateStateView({}, 0);
  Tex->SetSprite(SpriteAtlasCache::Sign(ks->SpriteName));
  NeededPointsLabel->SetText(ToText(ks->Cost));
  UpdateStateView(*ks, score);
}

void StreakPanel::ViewData::UpdateStateView(const Killstreak& ks, int score) {
  // The cap is only touched when the value flips, as this runs in each frame.
  if (std::exchange(_isInHand, ks.IsInHand) != ks.IsInHand) Cap->SetAction(ks.IsInHand ? PutAwayAction : CallAction);
  // Paid means affordable and not cooling down. It ignores the usage limit and blocking, so the
  // bar can look ready while the icon below stays grey.
  const bool isPaid = score >= ks.Cost && !ks.IsInCooldown;
  // A score of 300 for a cost of 400 fills 0.75. The lower bound of 1 prevents a division by zero
  // for a free killstreak.
  ProgressBarSprite->SetFillAmount(static_cast<float>(score) / std::max(1, ks.Cost));
  ProgressBarSprite->SetColor(isPaid ? ReadyTint : NotReadyTint);
  NeededPointsLabel->SetColor(isPaid ? ReadyTint : NotReadyTint);
  Tex->SetColor(IsKillStreakReady(ks, score) && !ks.IsBlockedByAnother ? ReadyTint : NotReadyTint);
  BorderSprite->SetColor(isPaid ? PaidBorderColor : BorderColor);

  NotEmptyMainWidget->SetAlpha(ks.IsInCooldown ? 0.3f : 1);
  CooldownPanel->SetActive(ks.IsInCooldown);
  // Shows whole seconds, rounded down: 30000 ms at a progress of 0.25 leave 22.5 s, shown as 22.
  // During the last second the label reads 0.
  if (ks.IsInCooldown)
    CooldownTimeLabel->SetText(ToText(static_cast<int>(ks.CooldownMSec * (1 - ks.CooldownProgress) / 1000)));
  // Explains why a killstreak that is paid for still cannot be called.
  IsBusyByUsageCountTextPanel->SetActive(isPaid && (ks.IsInUsageLimit || ks.IsBlockedByAnother));
}

// --- The panel

void StreakPanel::FillKillStreaks(const Slots& slots, int score) {
  _ks_1_view.Fill(slots[0], score);
  _ks_2_view.Fill(slots[1], score);
  _currentPointsCountLabel->Owner().SetActive(slots[0] || slots[1]);
  _currentPointsCountLabel->SetText(ToText(score));
}

// Does not touch the icon, the cost or the visibility of a slot. When a slot gets another
// killstreak or becomes empty, FillKillStreaks must run.
void StreakPanel::UpdateKillstreakViewStates(const Slots& slots, int score) {
  if (slots[0]) _ks_1_view.UpdateStateView(*slots[0], score);
  if (slots[1]) _ks_2_view.UpdateStateView(*slots[1], score);
}

void StreakPanel::UpdateKillStreaksReadyStates(const Slots& slots, int score, int oldScoreValue) {
  FillKillStreaks(slots, score);
  for (const std::optional<Killstreak>& ks : slots) {
    // Only the step across the cost counts: for a cost of 400, going from 350 to 420 announces the
    // killstreak, going from 400 to 450 does not. One that is in cooldown or at its usage limit at
    // that moment is passed over.
    if (!ks || oldScoreValue >= ks->Cost || !IsKillStreakReady(*ks, score)) continue;
    _toastMsgPanelView->ShowKillStreakReadyMsg(ks->Type, ks->SpriteName, ks->UnitType);
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::KillstreakIsReady);
  }
}

void StreakPanel::ResetView() {
  _toastMsgPanelView->Hide();
  RestoreHiddenControls();
}

// --- Controls that are hidden during a killstreak

// Whether the player carries the killstreak first, and then places it. Such a killstreak hides controls until it is
// placed. All others hide them as long as they are active.
static bool IsPlaced(KillStreakType type) {
  return type == KillStreakType::Turret || type == KillStreakType::Wall;
}

// Ends because each call of RestoreHUDItems removes its type from the list.
void StreakPanel::RestoreHiddenControls() {
  while (!_killstreaksHidingControls.empty()) RestoreHUDItems(_killstreaksHidingControls.back());
}

void StreakPanel::OnKillStreakHasBeenLaunched(IBattlePlayer& localPlayer, KillStreakType type) {
  _toastMsgPanelView->HideKillStreakReadyMsg(type);
  if (type == KillStreakType::Radar) localPlayer.PlayVoiceEvent(VoiceEventType::Radar);
  if (type == KillStreakType::AntiRadar)
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::KillstreakUsedByTeammate);
  if (IsPlaced(type)) HideHUDItems(type);
}

void StreakPanel::OnKillStreakLaunchingHasBeenInterrupted(KillStreakType type) {
  if (IsPlaced(type)) RestoreHUDItems(type);
}

void StreakPanel::OnKillStreakHasBeenActivated(const IBattlePlayer& localPlayer, KillStreakType type) {
  if (!IsPlaced(type)) return HideHUDItems(type);
  // If the player is dead, the controls stay hidden and the type stays in the list, so that
  // RestoreHiddenControls can still bring them back later.
  if (!localPlayer.IsDead()) RestoreHUDItems(type);
}

void StreakPanel::OnKillStreakHasBeenFinished(const IBattlePlayer& localPlayer, KillStreakType type) {
  if (!IsPlaced(type) && !localPlayer.IsDead()) RestoreHUDItems(type);
}

void StreakPanel::HideHUDItems(KillStreakType type) {
  const auto group = std::ranges::find(_hudItemsToDisable, type, &HUDItemsToDisable::Type);
  // A type without a group is never put in the list, which RestoreHUDItems relies on. A type
  // already listed is not hidden twice, since one restore has to undo it.
  if (group == _hudItemsToDisable.end() || std::ranges::count(_killstreaksHidingControls, type) > 0) return;
  _killstreaksHidingControls.push_back(type);
  for (const Ref<HUDPartVisibilityCtrlV2>& part : group->Objs) part->ChangeState(false);
}

void StreakPanel::RestoreHUDItems(KillStreakType type) {
  // Nothing is restored for a type that hides nothing, so events may arrive repeatedly or without
  // a launch. After a successful erase the group must exist, and the search below needs no check.
  if (std::erase(_killstreaksHidingControls, type) == 0) return;
  const auto group = std::ranges::find(_hudItemsToDisable, type, &HUDItemsToDisable::Type);
  for (const Ref<HUDPartVisibilityCtrlV2>& part : group->Objs) part->RestoreState();
}
