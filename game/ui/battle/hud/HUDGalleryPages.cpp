#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/List.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"
#include "game/battle/contracts/PlayerProfile.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/WeaponType.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/BattleGallery.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/HUDImpactsPanelV2.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/widgets/aim/CrosshairViews.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/aim/HUDHitsPointersV2.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"
#include "game/ui/battle/widgets/notices/BadConnectionIconV2.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/widgets/notices/BattleEndingCountdownV2.h"
#include "game/ui/battle/widgets/notices/HUDKillRewardV2.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

// The gallery's pages of a fighter's HUD.

namespace {

template <class T>
T& WidgetIn(const Component& whole) {
  return *whole.Owner().GetComponentInChildren<T>(true);
}

// Shows the HUD as after a spawn, with this weapon in hand.
HUDViewV2& ShowHudAfterSpawn(WeaponType type = WeaponType::MACHINE_GUN, const char* model = "MG_Badger",
                             float health = 100) {
  HUDViewV2& view = BattleGallery::Show<HUDViewV2>("Battle/HUD/View");
  view.Crosshairs().SetType(type);
  view.Crosshairs().SetRectSize(8);
  view.WeaponPanel().MainWpnView().SetWeaponTexture(model);
  view.WeaponPanel().MainWpnView().SetAmmoValues(30, 30, 120);
  view.BoosterBtn().Fill(2, 1, health < 100);

  Templates::Instantiate("Battle/HUD/LeftTopPanel", &view.Owner());
  auto& bars = WidgetIn<HUDHealthBarsV2>(view);
  bars.FillHealth(health, 100);
  bars.FillArmor(health / 4, 25);
  return view;
}

void FillAllGear(HUDViewV2& view) {
  const HUDGrenadeBtnV2::Carried frag{"Frag", GrenadeType::Explosive, 2, 0.4f}, smoke{"Smoke", GrenadeType::Smoke, 0};
  view.ExplosiveGrenadeBtn().Fill(&frag);
  view.TacticalGrenadeBtn().Fill(&smoke);
  using Streak = HUDKillStreakActivationPanelV2::Killstreak;
  view.KillStreakActivationPanel().FillKillStreaks(
      {Streak{.SpriteName = "ks_Radar", .Cost = 300}, Streak{.SpriteName = "ks_Turret", .Cost = 800}}, 450);
}

void ShowLowHealth() {
  HUDViewV2& view = ShowHudAfterSpawn(WeaponType::SUB_MACHINE_GUN, "SMG_Wasp", 34);
  view.WeaponPanel().MainWpnView().SetAmmoValues(7, 30, 60);
  view.BloodOverlay().StartTween();
  view.BoosterBtn().SetAnimationState(true);
  for (int type = 1; type <= 7; ++type) WidgetIn<HUDImpactsPanelV2>(view).ShowImpact(static_cast<ImpactType>(type));
  BattleGallery::BeforeScreenshot([&view] {
    SceneObject& player = SceneObject::Create("Player");
    for (const Vec3 shooter : {Vec3{10, 0, 6}, Vec3{-20, 0, -30}})
      view.HitPointers().NextPointer().Init(player, shooter, nullptr);
    view.Crosshairs().ShowHitIndicators(PlayerHitZone::BASE);
    WidgetIn<BadConnectionIconV2>(view).ShowPing(400);
  });
}

void ShowKill() {
  HUDViewV2& view = ShowHudAfterSpawn(WeaponType::SHOT_GUN, "SG_Boar", 82);
  view.Crosshairs().SetRectSize(34);
  view.KillReward().AnimationInterval = 10;
  view.KillReward().Add(RewardType::KillCabine);
  BattleGallery::BeforeScreenshot([&view] { view.Crosshairs().ShowKillIndicators("[OWL] Ranger_07"); });
}

void ShowGear() {
  HUDViewV2& view = ShowHudAfterSpawn(WeaponType::ROCKET_LAUNCHER, "FL_Salamander");
  FillAllGear(view);
  view.ToastMessagePanel().ShowKillStreakReadyMsg(KillStreakType::Radar, {}, {});
  view.WeaponPickPanel().Activate(HUDMainWeaponPanelItemViewV2::SignOf("SR_Lynx"), "Lynx");
  WidgetIn<HUDKnifeBtnV2>(view).SetButtonGOState(true);
  view.PlaceKillStreakBtn().SetButtonGOState(true);
  BattleGallery::BeforeScreenshot([&view] { view.Crosshairs().ShowHitIndicators(PlayerHitZone::HEAD); });
}

void ShowBomb() {
  HUDViewV2& view = ShowHudAfterSpawn(WeaponType::GRENADE_LAUNCHER, "HG_Rhino");
  using Streak = HUDKillStreakActivationPanelV2::Killstreak;
  view.KillStreakActivationPanel().FillKillStreaks(
      {Streak{
           .SpriteName = "ks_Dog", .Cost = 500, .CooldownMSec = 30'000, .CooldownProgress = 0.5f, .IsInCooldown = true},
       Streak{.SpriteName = "ks_RCBombCar", .Cost = 600, .IsInUsageLimit = true}},
      900);
  const HUDGrenadeBtnV2::Carried charge{"Frag", GrenadeType::RemoteExplosive},
      flash{"Flash", GrenadeType::Flashbang, 1};
  view.ExplosiveGrenadeBtn().Fill(&charge);
  view.ExplosiveGrenadeBtn().UpdateRemoteExplosiveBlowState(true);
  view.TacticalGrenadeBtn().Fill(&flash);
  view.ToastMessagePanel().ShowBombHasBeenPlantedMsg();
  view.ToastMessagePanel().ShowAdditionalMsg(
      Localisation::Translate("Battlescreens/leftSecondsToExplosion", {{"SEC", "40"}}));
  view.ShowPlantingDifusingBtn(false);
  view.ShowPlantingDifusingProgressBar(false, 0.6f);
  view.SetDropBombBtnVisibility(true);
}

void ShowTouch() {
  HUDViewV2& view = ShowHudAfterSpawn();
  FillAllGear(view);
  for (auto* const part : view.Owner().GetComponentsInChildren<TouchScreenSwitch>(true)) {
    part->SetEnabled(false);
    part->Show(true);
  }
  for (auto* const part : view.Owner().GetComponentsInChildren<TouchPlace>(true)) part->Take(true);
}

void ShowZoomed(WeaponType type, const char* model) {
  HUDCrossHairsV2& crosshairs = ShowHudAfterSpawn(type, model).Crosshairs();
  crosshairs.SetZoomOverlayState(true, type);
  crosshairs.SetContainerState(false);
}

void ShowWarmup(int seconds) {
  ShowHudAfterSpawn(WeaponType::ONE_HANDED_COLD_ARMS, "OHCA_Fang")
      .WeaponPanel()
      .MainWpnView()
      .SetAmmoValuesState(false);
  WarmupMessage& message = BattleGallery::Show<WarmupMessage>("Battle/HUD/Warmup");
  message.Show();
  message.UpdateTimerLabel(seconds);
}

// Shows a banner `row` lines below its usual position, so that a page can show several banners.
template <class T>
T& BannerInRow(const std::string& name, int row) {
  T& banner = BattleGallery::Show<T>("Battle/HUD/" + name);
  UiRect& rect = UiRect::Of(banner.Owner());
  rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, 100.0f * row});
  return banner;
}

void ShowBanners() {
  BannerInRow<RoundBeginningMessage>("RoundBeginning", 0).Show(3, 12);
  BannerInRow<WinnerTeamMsgPanel>("WinnerTeam", 1).Show(BattleTeam::Swat, BattleTeam::Swat, false);
  auto& lost = BannerInRow<WinnerTeamMsgPanel>("WinnerTeam", 2);
  lost.Show(BattleTeam::Terror, BattleTeam::Swat, false);
  lost.Explain("Battlescreens/txtBombExploded");
  BannerInRow<GunGameMsgPanel>("GunGameStage", 4)
      .Show(2, "Weapons/w_MG_Heron_name", SpriteAtlasCache::Sign("MG_Heron"));
  BannerInRow<GunGameBecomeLeaderPanel>("GunGameLeader", 5)
      .Show(ScorePlayer({.UserName = "Ranger_07"}, BattleTeam::Swat));
  BattleGallery::Show<BattleEndingCountdownV2>("Battle/HUD/EndingCountdown").Show(4.6f);
}

// Shows the icons of all medals and weapons.
void ShowSignsOfBattle() {
  std::vector<Sprite*> signs;
  for (const auto& sign : Signs::All().Sprites()) {
    if (sign->Name().starts_with("Medal_") || Templates::Load("Models/Weapons/" + sign->Name()))
      signs.push_back(sign.get());
  }
  FillList<CanvasGroup>(Gallery::Show("Gallery/BattleSigns"), std::ssize(signs), [&](int i, CanvasGroup& cell) {
    cell.Owner().Child(0).GetComponent<Image>()->SetSprite(signs[i]);
  });
}

const BattleGallery::Pages hudPages = {
    {"HudSigns", &ShowSignsOfBattle},
    {"HudCalm", [] { ShowHudAfterSpawn(); }},
    {"HudHurt", &ShowLowHealth},
    {"HudKill", &ShowKill},
    {"HudGear", &ShowGear},
    {"HudBomb", &ShowBomb},
    {"HudTouch", &ShowTouch},
    {"HudScope", [] { ShowZoomed(WeaponType::SNIPER_RIFLE, "SR_Osprey"); }},
    {"HudOptic", [] { ShowZoomed(WeaponType::MACHINE_GUN, "MG_Heron"); }},
    {"HudWarmup", [] { ShowWarmup(24); }},
    {"HudBeReady", [] { ShowWarmup(3); }},
    {"HudBanners", &ShowBanners},
    {"HudVisor", [] { ShowHudAfterSpawn(WeaponType::GATLING_GUN, "GG_Mammoth").SetJuggernautOverlayVisibility(true); }},
    {"HudPlane",
     [] {
       HUDMGPlaneOverlay& plane = ShowHudAfterSpawn().MGPlaneOverlay();
       plane.Show(SceneObject::Create("Seat"));
       plane.ShowWhatIsLeft(18, 164);
       BattleGallery::BeforeScreenshot([&plane] { plane.OnShot(); });
     }},
    {"HudBlind",
     [] {
       ShowHudAfterSpawn();
       BattleGallery::Show<HUDBlindOverlayV2>("Battle/HUD/Blindness").StartSequence(nullptr, 0.7f);
     }},
};

}  // namespace
