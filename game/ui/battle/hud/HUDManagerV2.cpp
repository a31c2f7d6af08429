#include "game/ui/battle/hud/HUDManagerV2.h"

#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/AdditionalValues.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/hud/HUDBuilders.h"
#include "game/ui/battle/hud/HUDGrenades.h"
#include "game/ui/battle/hud/HUDKillstreaks.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/aim/HUDHitsPointersV2.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDMoveJoystick.h"
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"
#include "game/ui/battle/widgets/controls/TouchDoubleTapController.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/battle/widgets/notices/HUDKillRewardV2.h"
#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/ui/battle/world/HUDPointedUserNickname.h"
#include "game/ui/battle/world/damage/GameplayDamageTextManager.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/uikit/ItemPicture.h"

using namespace engine;

HUDManagerV2::HUDManagerV2() = default;
HUDManagerV2::~HUDManagerV2() = default;

std::unique_ptr<CombatUnitsInfoPanelsManager> HUDManagerV2::CreateInfoPanels(BattleManager& battle) const {
  return std::make_unique<CombatUnitsInfoPanelsManager>(battle);
}

void HUDManagerV2::Clean() {
  _chatManager.reset();
  _damageTexts.reset();
  _grenades.reset();
  _killstreaks.reset();
  HUDManagerBase::Clean();
}

void HUDManagerV2::SetKillReward(RewardType type) {
  HUDViewComp().KillReward().Add(type);
}

void HUDManagerV2::SetMovementJoystickActiveState(bool active) {
  HUDViewComp().MovementJoystick().Owner().SetActive(active);
}

IFirstLookBattlePlayer& HUDManagerV2::LocalPlayer() const {
  return *Battle().LocalPlayer();
}

// --- Event subscriptions

void HUDManagerV2::Subscribe() {
  FollowOptions();
  FollowLocalPlayer();
  FollowBattle();
  FollowControls();
  FollowInfoPanels();
  _chatManager = std::make_unique<BattleChatManager>(Battle(), LocalPlayer());
  _damageTexts = std::make_unique<GameplayDamageTextManager>(*InfoPanelsMngr());
  _killstreaks =
      std::make_unique<HUDKillstreaks>(dynamic_cast<BattleManager&>(Battle()), HUDViewComp(), *LeftTopPanel());
  _grenades =
      std::make_unique<HUDGrenades>(dynamic_cast<BattleManager&>(Battle()), HUDViewComp(), LeftTopPanel()->Radar());
}

void HUDManagerV2::FollowOptions() {
  OptionsManager::OnOptionChanged.Add(_subscriptions, [this](OptionFieldType type, auto&&) { OnOptionChanged(type); });
  HUDLayoutDataManager::Instance().OnLayoutHasBeenChangedEvent.Add(_subscriptions,
                                                                   [this] { HUDViewComp().UpdateLayout(); });
  Devices::OnDevicesChanged.Add(_subscriptions, [this] {
    HUDViewComp().UpdateLayout();
    HUDViewComp().UpdateJumpButtonState();
  });
}

void HUDManagerV2::FollowLocalPlayer() {
  IFirstLookBattlePlayer& player = LocalPlayer();
  player.OnHealthChangedEvent.Add(_subscriptions, [this](auto&&...) { OnHealthHasBeenChanged(); });
  player.OnEnergyChangedEvent.Add(_subscriptions, [this](auto&&...) { LeftTopPanel()->HealthBars().UpdateArmor(); });
  player.OnEffectStart.Add(_subscriptions,
                           [this](Combatant&, ImpactType type, uint8_t strength) { OnEffectStart(type, strength); });
  player.OnEffectEnd.Add(_subscriptions, [this](Combatant&, ImpactType type) { OnEffectEnd(type); });

  const auto updateFireButtons = [this](auto&&...) { HUDViewComp().UpdateFireBtnState(); };
  player.OnWeaponSwitchingHasBeenStartedEvent.Add(_subscriptions, updateFireButtons);
  player.OnWeaponSwitchingHasBeenFinishedEvent.Add(_subscriptions, updateFireButtons);
  player.SoldierController()->OnZoomOverlay.Add(_subscriptions,
                                                [this](const ZoomOverlay& overlay) { OnZoomOverlay(overlay); });
}

void HUDManagerV2::FollowBattle() {
  IBattle& battle = Battle();
  battle.OnSpawnPlayer.Add(_subscriptions, [this](IBattlePlayer* player, bool success) {
    if (player && success) OnSpawnPlayer(*player);
  });
  battle.OnPlayerKilled.Add(_subscriptions,
                            [this](IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType type, auto&&) {
                              OnKillPlayer(killer, victim, type);
                            });
  battle.OnPlayerRemoved.Add(_subscriptions, [this](IBattlePlayer& player) { OnPlayerRemove(player); });

  battle.OnLocalPlayerHitEnemy.Add(_subscriptions,
                                   [this](PlayerHitZone zone) { Crosshairs().ShowHitIndicators(zone); });
  battle.OnLocalPlayerHitByEnemy.Add(_subscriptions,
                                     [this](IBattlePlayer* shooter, IBattlePlayer& victim, SceneObject& from) {
                                       if (shooter && shooter != &victim)
                                         HUDViewComp().HitPointers().Show(victim, from, *shooter);
                                     });
  battle.OnWeaponHardlySwitchedForLocalPlayerEvent.Add(_subscriptions, [this] { WeaponPanel().Fill(); });
  battle.OnBattleUnitHasBeenAdded.Add(_subscriptions, [this](BattleUnitBase& unit) {
    const bool isOwnPlane = unit.Type() == BattleUnitType::MGPlane && unit.UnitOwner() == &LocalPlayer();
    if (isOwnPlane) Builder().BlindOverlay()->Hide();
  });

  IGameMode& mode = battle.GameMode();
  mode.GameScore().OnLocalPlayerKillFragAddedEvent.Add(_subscriptions, [this](const FragKill& frag) {
    if (!frag.IsSuicide()) Crosshairs().ShowKillIndicators(frag.VictimShowedName);
  });
  mode.PlayerVisibilityManager().OnPlayerIsCloseEvent.Add(_subscriptions,
                                                          [this](auto&) { WeaponPanel().UpdateCloseTarget(); });
}

void HUDManagerV2::FollowControls() {
  Battle().InputCtrl()->OnCrouchStateChangedEvent.Add(
      _subscriptions, [this](bool isCrouching) { HUDViewComp().CrouchBtnView().UpdateBtnStateSprite(isCrouching); });
  Battle().InputCtrl()->OnFoundDroppedWeaponEvent.Add(_subscriptions,
                                                      [this](Component* dropped) { OnFoundDroppedWeapon(dropped); });
  HUDViewComp().TouchDoubleTapController().OnDoubleTapPerformed.Add(
      _subscriptions, [this] { LocalPlayer().SoldierController()->OnDoubleTapJump(); });
}

void HUDManagerV2::FollowInfoPanels() {
  CombatUnitsInfoPanelsManager& panels = *InfoPanelsMngr();
  panels.OnLocalPlayerIsLookingAtCombatUnitEvent.Add(_subscriptions, [this](BaseThirdLookCombatUnit& unit) {
    const auto* const fighter = dynamic_cast<IBattlePlayer*>(&unit);
    if (IsInPlane()) return;
    HUDPointedUserNickname& name = HUDViewComp().PointedNickname();
    fighter ? name.Show(*fighter, Battle().GameMode().IsEnemyForLocalPlayer(unit)) : name.Hide();
  });
  panels.OnLocalPlayerIsNotLookingAtAnyCombatUnitEvent.Add(_subscriptions,
                                                           [this] { HUDViewComp().PointedNickname().Hide(); });
  Builder().KillCamOverlay()->OnTakingPicture.Add(
      &panels, [&panels](bool isTaking) { panels.SetAllUnitsPanelVisible(!isTaking); });
}

// --- The local player

// Whether the player is the gunner of a plane. He then sees through its camera, so effects on his body are not shown.
bool HUDManagerV2::IsInPlane() const {
  return HUDViewComp().MGPlaneOverlay().IsActiveAndEnabled();
}

void HUDManagerV2::OnOptionChanged(OptionFieldType type) {
  using enum OptionFieldType;
  if (type == AutoShooting || type == ExtraShootButton) HUDViewComp().UpdateFireBtnState();
  if (type == ControlLayout || type == NewAiming) HUDViewComp().UpdateLayout();
  if (type == DoubleTapJump) HUDViewComp().UpdateJumpButtonState();
}

void HUDManagerV2::OnHealthHasBeenChanged() {
  HUDViewV2& view = HUDViewComp();
  const bool isLow = LocalPlayer().Health() <= HUDHealthBarsV2::kLowHealth;
  LeftTopPanel()->HealthBars().UpdateHealth();
  view.BoosterBtn().SetAnimationState(isLow);
  isLow ? view.BloodOverlay().StartTween() : view.BloodOverlay().Hide();
}

void HUDManagerV2::OnEffectStart(ImpactType type, uint8_t strength) {
  IFirstLookBattlePlayer& player = LocalPlayer();
  if (type == ImpactType::Blindness) {
    if (IsInPlane()) return;
    auto lastView = player.SoldierController()->GetCapturedView(Renderer::Width(), Renderer::Height());
    return Builder().BlindOverlay()->StartSequence(std::move(lastView), strength * 0.01f);
  }
  LeftTopPanel()->ShowImpact(type);
  if (type == ImpactType::Frost) SoundManager::Instance().PlayGameEvent(GameSoundEventType::Freezing);
  if (!player.Audio()) return;
  if (type == ImpactType::Poison) player.PlayVoiceEvent(VoiceEventType::Cough);
  if (type == ImpactType::Fire) player.PlayVoiceEvent(VoiceEventType::Burning);
}

void HUDManagerV2::OnEffectEnd(ImpactType type) {
  type == ImpactType::Blindness ? Builder().BlindOverlay()->EndSequence() : LeftTopPanel()->HideImpact(type);
  if (type == ImpactType::Frost && !LocalPlayer().IsDead())
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::Defrosting);
}

void HUDManagerV2::OnZoomOverlay(const ZoomOverlay& overlay) {
  const BattleWeapon* const weapon = LocalPlayer().WeaponController()->CurrentWeapon();
  Crosshairs().SetZoomOverlayState(overlay.isOverlayShown, weapon ? weapon->Type : WeaponType::NONE);
  Crosshairs().SetContainerState(overlay.isCrosshairShown);
  HUDViewComp().SetSniperZoom(overlay.isSniperZoom);
}

// --- Spawns, deaths and leaving players

void HUDManagerV2::OnSpawnPlayer(IBattlePlayer& player) {
  if (player.IsLocalPlayer()) Builder().KillCamOverlay()->Hide();
}

void HUDManagerV2::OnKillPlayer(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType) {
  if (!victim.IsLocalPlayer()) {
    Builder().KillCamOverlay()->OnDeathOf(victim.Body());
    return WeaponPanel().UpdateCloseTarget(&victim);
  }
  HUDViewComp().ResetView();
  Builder().BlindOverlay()->Hide();
  if (killerType == battle::KillerType::Weapon && &killer != &victim && OptionsManager::EnableKillCamera()) {
    Builder().KillCamOverlay()->Show(victim.Body(), killer.Body());
  }
}

void HUDManagerV2::OnPlayerRemove(IBattlePlayer& player) {
  if (!player.IsLocalPlayer()) WeaponPanel().UpdateCloseTarget(&player);
}

// Offers the weapon in reach to the player. Null hides the offer.
void HUDManagerV2::OnFoundDroppedWeapon(Component* dropped) {
  HUDPickUpPanelV2& panel = HUDViewComp().WeaponPickPanel();
  const auto* const drop = dynamic_cast<const DropWeaponBehaviour*>(dropped);
  if (!drop) return panel.Deactivate();
  Weapon* const item = FindItem(ShopManager::Instance().Weapons, drop->DropData().WpnID);
  const auto carries = [&](const auto& slot) { return slot.second && slot.second->WeaponID == drop->DropData().WpnID; };
  const bool isAmmo = std::ranges::any_of(Battle().LocalPlayer()->WeaponController()->Slots(), carries);
  const auto& parts = drop->DropData().Parts;
  const auto paint = parts.find(WeaponPartType::SKIN);
  if (item)
    return panel.Activate(PaintedWeaponPicture(*item, paint != parts.end() ? paint->second : ""), item->Name, isAmmo);
  Log::Error("[HUDManagerV2.OnFoundDroppedWeaponEvent] Can't find weapon in shop! WeaponID={0}.",
             drop->DropData().WpnID);
}
