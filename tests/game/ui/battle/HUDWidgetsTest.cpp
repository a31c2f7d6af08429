#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/input/OnScreenControl.h"
#include "engine/json/Json.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Widgets.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/config/BattleRewardsConfig.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/WeaponType.h"
#include "game/net/battle/config/GameModeConfigs.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/HUDPartsVisibility.h"
#include "game/ui/battle/widgets/aim/CrosshairViews.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"
#include "game/ui/battle/widgets/layout/DraggableItems.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"
#include "game/ui/battle/widgets/notices/BadConnectionIconV2.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/widgets/notices/BattleEndingCountdownV2.h"
#include "game/ui/battle/widgets/notices/HUDKillRewardV2.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "tests/game/Support.h"
#include "tests/game/battle/Fakes.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;

class HUDWidgets : public testing::Test {
 protected:
  HUDWidgets() { SoundManager::Instance().Init(); }
  ~HUDWidgets() override { FrameLoop::Shutdown(); }

  template <class T>
  T& Make(const std::string& name) {
    return *Templates::Instantiate("Battle/HUD/" + name, &canvas)->GetComponentInChildren<T>(true);
  }
  SceneObject& Part(std::string_view path) const { return display::Part(canvas, path); }
  bool Shows(std::string_view path) const { return display::VisibleAlpha(Part(path)) > 0; }
  std::string Says(std::string_view path) const { return display::Words(Part(path)); }
  Image& Picture(std::string_view path) const { return *Part(path).GetComponent<Image>(); }

  SceneObject& canvas = widgets::AddCanvas("Battle").Owner();
  HUDViewV2& view = Make<HUDViewV2>("View");
};

TEST_F(HUDWidgets, HealthIsRoundedUpAndWarnsFromSeventyDown) {
  auto& bars = Make<HUDHealthBarsV2>("Health");
  bars.FillHealth(70.5f, 100);
  EXPECT_EQ(Says("Health"), "71");
  EXPECT_EQ(Picture("HealthBar/Fill").GetColor(), Color{});
  bars.FillHealth(70, 100);
  EXPECT_NE(Picture("HealthBar/Fill").GetColor(), Color{});
  bars.UpdateFully();  // there is no player yet
  EXPECT_EQ(Says("Health"), "0");
  EXPECT_EQ(Picture("ArmorBar/Fill").FillAmount(), 0);
}

TEST_F(HUDWidgets, TheCrosshairClosesAndItsMarksFadeAlikeAtAnyFrameRate) {
  HUDCrossHairsV2& crosshairs = view.Crosshairs();
  crosshairs.ShowHitIndicators(PlayerHitZone::HEAD);  // the player has no weapon yet
  crosshairs.SetType(WeaponType::SNIPER_RIFLE);
  for (const int rate : {30, 60, 240}) {
    const auto run = [&](float seconds) {
      for (int frame = 0; frame < RoundToInt(seconds * rate); ++frame) FrameLoop::Step(1.0f / rate);
    };
    crosshairs.SetRectSize(200);
    run(1);
    crosshairs.SetRectSize(37.9f);
    run(2);
    EXPECT_EQ(UiRect::Of(Part("Kick")).Width(), 75) << rate;

    crosshairs.ShowHitIndicators(PlayerHitZone::BASE);
    run(0.3f);
    EXPECT_NEAR(display::VisibleAlpha(Part("Gun/Hit")), 0.43f, 0.05f) << rate;
    EXPECT_FALSE(Shows("Gun/HeadHit"));
  }

  crosshairs.ShowKillIndicators("<b>Ann");
  crosshairs.ShowHitIndicators(PlayerHitZone::HEAD);
  EXPECT_FALSE(Shows("Gun/Hit") || Shows("Gun/HeadHit"));
  EXPECT_FALSE(Part("Victim/Name").GetComponent<Text>()->IsRich());
  FrameLoop::Run(0.15f);
  crosshairs.ShowHitIndicators(PlayerHitZone::HEAD);
  EXPECT_TRUE(Shows("Gun/HeadHit"));
}

TEST_F(HUDWidgets, EachOfTheLastSecondsTicks) {
  Time::UseManualClock();
  FrameLoop::Run(1);  // loads the sounds
  const auto isHeard = [] {
    return std::ranges::any_of(SoundManager::Instance().Owner().GetComponentsInChildren<AudioSource>(),
                               &AudioSource::IsPlaying);
  };
  Make<BattleEndingCountdownV2>("EndingCountdown").Show(3);
  int ticks = 0;
  for (int frame = 0; frame < 50; ++frame) {
    const bool wasHeard = isHeard();
    FrameLoop::Step(0.1f);
    ticks += isHeard() && !wasHeard;
  }
  EXPECT_EQ(ticks, 3);
}

TEST_F(HUDWidgets, AMedalCoversNeitherTheLastSecondsNorTheResultOfARound) {
  auto& countdown = Make<BattleEndingCountdownV2>("EndingCountdown");
  countdown.Show(5);
  auto& result = Make<WinnerTeamMsgPanel>("RoundWinner");
  result.Show(BattleTeam::Swat, BattleTeam::Swat, false);
  result.Explain("Battlescreens/txtEnemiesFell");
  view.KillReward().Add(RewardType::KillX2);
  FrameLoop::Run(1);
  const Rect medal = UiRect::Of(Part("Medals/Centre")).ScreenRect();
  const Rect seconds = UiRect::Of(display::Part(countdown.Owner(), "Second")).ScreenRect();
  const Rect reason = UiRect::Of(display::Part(result.Owner(), "Reason")).ScreenRect();
  EXPECT_LT(seconds.x + seconds.width, medal.x);
  EXPECT_GT(reason.y, medal.y + medal.height);
}

TEST_F(HUDWidgets, MedalsWaitForEachOtherAndNoneOutlivesTheDisplay) {
  const auto watch = [&](float seconds) {
    std::vector<std::string> seen;
    FrameLoop::RunUntil(
        [&] {
          const std::string sign = display::SignOn(Part("Centre/Sign"));
          if (!sign.empty() && (seen.empty() || seen.back() != sign)) seen.push_back(sign);
          return false;
        },
        seconds);
    return seen;
  };
  for (const RewardType type : {RewardType::KillCabine, RewardType::KillX2, RewardType::KillRevenge})
    view.KillReward().Add(type);
  EXPECT_EQ(watch(5), (std::vector<std::string>{"Medal_KillCabine", "Medal_KillX2", "Medal_KillRevenge"}));
  EXPECT_FALSE(Shows("Medals"));

  for (const RewardType type : {RewardType::KillX3, RewardType::KillX4, RewardType::KillX5})
    view.KillReward().Add(type);
  FrameLoop::Run(1.3f);  // until the middle of the animation
  view.Owner().SetActive(false);
  view.Owner().SetActive(true);
  EXPECT_FALSE(Shows("Medals"));
  view.KillReward().Add(RewardType::KillAssist);
  FrameLoop::Run(0.6f);
  EXPECT_EQ(Says("Centre/Name"), "ASSIST");
  EXPECT_EQ(UiRect::Of(Part("Centre")).AnchoredPosition(), Vec2{});
  EXPECT_EQ(watch(3), std::vector<std::string>{"Medal_KillAssist"});
}

TEST_F(HUDWidgets, EveryMedalAndToastHasItsSignAndItsWords) {
  LoggedLines log;
  for (int number = 0; number < 256; ++number) {
    const auto type = static_cast<RewardType>(number);
    const std::string& sign = BattleRewardsConfig::GetSpriteName(type);
    if (sign.empty()) continue;
    EXPECT_TRUE(Signs::All().Find(sign) && Localisation::HasTerm(RewardHelper::GetNameLocalizationTerm(type))) << sign;
  }
  using Toast = HUDToastMessagePanelV2::MessageType;
  for (const auto& [name, type] : EnumInfoOf(Toast{}).Entries()) {
    if (static_cast<Toast>(type) == Toast::None) continue;
    view.ToastMessagePanel().Show(static_cast<Toast>(type));
    const std::string& term = Part("Toast/Label").GetComponent<LocalisedText>()->Term();
    EXPECT_TRUE(Localisation::HasTerm(term) && term.ends_with(name)) << name;
  }
  EXPECT_EQ(log.Take(LogLevel::Error), std::vector<std::string>{});
}

TEST_F(HUDWidgets, AKillstreakIsAnnouncedOnceAndTakesTheControlsWhileItLasts) {
  HUDKillStreakActivationPanelV2& panel = view.KillStreakActivationPanel();
  HUDKillStreakActivationPanelV2::Slots slots;
  slots[0] = {.Type = KillStreakType::Turret,
              .UnitType = BattleUnitType::TurretMovable,
              .SpriteName = "ks_Turret",
              .Cost = 300};
  const auto toastAfter = [&](int oldScore, int score) {
    panel.UpdateKillStreaksReadyStates(slots, score, oldScore);
    FrameLoop::Run(1);
    const std::string words = Says("Toast/Label");
    FrameLoop::Run(2);
    return words;
  };
  EXPECT_EQ(toastAfter(0, 299), "");
  EXPECT_EQ(toastAfter(299, 300), "Crawler turret is ready");
  EXPECT_EQ(toastAfter(300, 400), "");
  slots[0] = {.Type = KillStreakType::Samurai, .SpriteName = "ks_Samurai", .Cost = 300};
  EXPECT_EQ(toastAfter(0, 300), "Long blade is ready");
  EXPECT_FALSE(Shows("First/Limit"));
  slots[0]->IsBlockedByAnother = true;
  panel.UpdateKillstreakViewStates(slots, 300);
  EXPECT_TRUE(Shows("First/Limit"));
  EXPECT_FALSE(Shows("Killstreaks/Second"));
  slots[0]->IsInCooldown = true;
  slots[0]->CooldownMSec = 30'000;
  slots[0]->CooldownProgress = 0.5f;
  EXPECT_EQ(toastAfter(0, 300), "");
  panel.UpdateKillstreakViewStates(slots, 300);
  EXPECT_EQ(Says("First/Cooldown"), "15");
  EXPECT_FALSE(Shows("First/Limit")) << "it hides the seconds";
  for (const auto& [isInHand, keys] : {std::pair(true, "K+8"), {false, "8"}}) {
    slots[0]->IsInHand = isInHand;
    panel.UpdateKillstreakViewStates(slots, 300);
    EXPECT_EQ(Says("First/Hint/Key/Cap/Look/Plate/Letter"), keys);
  }

  auto& player = SceneObject::Create("Player").AddComponent<FakeFighter>();
  for (const KillStreakType placed : {KillStreakType::Turret, KillStreakType::Wall}) {
    panel.OnKillStreakHasBeenLaunched(player, placed);
    EXPECT_FALSE(Shows("WeaponItem") || Part("FreeHandPrompts").IsActive() || Part("ZoomBtn").IsActiveSelf());
    panel.OnKillStreakHasBeenActivated(player, placed);
    EXPECT_TRUE(Shows("WeaponItem") && Part("FreeHandPrompts").IsActive() && Part("ZoomBtn").IsActiveSelf());
  }
  // What the hands cannot do with the weapon of a killstreak is not offered.
  for (const auto& [type, part] : {std::pair(KillStreakType::Flamer, "FreeHandPrompts"),
                                   {KillStreakType::Juggernaut, "FreeHandPrompts"},
                                   {KillStreakType::Juggernaut, "ZoomBtn"},
                                   {KillStreakType::Shield, "ZoomBtn"}}) {
    panel.OnKillStreakHasBeenActivated(player, type);
    EXPECT_FALSE(Part(part).IsActiveSelf()) << part;
    panel.OnKillStreakHasBeenFinished(player, type);
    EXPECT_TRUE(Part(part).IsActiveSelf()) << part;
  }
  panel.OnKillStreakHasBeenActivated(player, KillStreakType::Flamer);
  panel.OnKillStreakHasBeenActivated(player, KillStreakType::Radar);
  EXPECT_FALSE(Shows("KnifeItem"));
  view.ResetView();
  EXPECT_TRUE(Shows("KnifeItem"));
}

TEST_F(HUDWidgets, ASlotShowsWhatIsLeftAndWhetherItCanBeUsed) {
  using enum HUDGrenadeBtnV2::ViewState;
  struct Case {
    HUDGrenadeBtnV2::Carried grenade;
    HUDGrenadeBtnV2::ViewState state;
    bool canBePressed;
  };
  for (const Case& c : {Case{{"Frag", GrenadeType::Explosive, 2, 0.4f}, Cooldown, true},
                        Case{{"Halloween", GrenadeType::Explosive, 1, 1}, Active, true},
                        Case{{"Smoke", GrenadeType::Smoke, 0, 1}, Inactive, false},
                        Case{{"Frag", GrenadeType::RemoteExplosive, 0, 1}, Inactive, true}}) {
    view.ExplosiveGrenadeBtn().Fill(&c.grenade);
    EXPECT_EQ(view.ExplosiveGrenadeBtn().CurrentViewState(), c.state);
    EXPECT_EQ(Part("ExplosiveGrenadeBtn/Button").GetComponent<OnScreenControl>()->IsEnabled(), c.canBePressed);
  }
  view.ExplosiveGrenadeBtn().Fill(nullptr);
  EXPECT_FALSE(Shows("ExplosiveGrenadeBtn"));

  view.BoosterBtn().Fill(1, 1, false);
  EXPECT_EQ(view.BoosterBtn().CurrentViewState(), Inactive);
  view.BoosterBtn().SetAnimationState(true);
  FrameLoop::Run(0.3f);
  EXPECT_GT(Picture("BoosterBtn/Pulse").GetColor().a, 0.5f);
  view.BoosterBtn().Fill(0, 0, true);
  EXPECT_EQ(Picture("BoosterBtn/Pulse").GetColor().a, 0);
}

TEST_F(HUDWidgets, AModeHidesItsPartsAndTheServerSaysWhichGrenadesKnivesAllow) {
  auto& parts = *view.GetComponent<HUDPartsVisibilityControllerForGameMode>();
  GameModeConfigs configs;
  configs.Set(GameModeType::DEATHMATCH_KNIVES, GameModeConfigs::KnivesDMModeConfig{false, true});
  parts.Init(GameModeType::TEAM_DEATHMATCH, configs);
  parts.ChangeState(false);
  EXPECT_TRUE(Shows("WeaponItem"));

  parts.Init(GameModeType::BOMB, configs);
  parts.ChangeState(false);
  EXPECT_FALSE(Shows("WeaponItem"));
  parts.ChangeState(false);  // hidden twice, so it must also be restored twice
  parts.RestoreState();
  EXPECT_FALSE(Shows("WeaponItem"));
  parts.RestoreState();
  EXPECT_TRUE(Shows("WeaponItem"));
  parts.ChangeState(false);
  parts.ResetToDefaults();
  EXPECT_TRUE(Shows("WeaponItem"));

  parts.Init(GameModeType::DEATHMATCH_KNIVES, configs);
  for (const bool wanted : {false, true}) {
    parts.ChangeState(wanted);
    EXPECT_FALSE(Part("ExplosiveGrenadeBtn").IsActive());
    EXPECT_TRUE(Part("TacticalGrenadeBtn").IsActive());
  }
}

TEST_F(HUDWidgets, TheTutorialKeepsOnlyWhatIsMarked) {
  Part("Crosshairs").AddComponent<HUDTutorialObject>().MustBeDisabledForTutor = false;
  Part("Medals").AddComponent<HUDTutorialObject>().MustBeDestroyedForTutor = true;
  HUDTutorialLayout(view.Owner()).Prepare();
  EXPECT_TRUE(Part("Crosshairs").IsActive());
  EXPECT_FALSE(Part("Killstreaks").IsActive());
  EXPECT_EQ(Templates::FindPart(canvas, "Medals"), nullptr);
}

TEST_F(HUDWidgets, ALayoutComesBackAsItWasStored) {
  HUDLayoutDataManager& store = HUDLayoutDataManager::Instance();
  Canvas::UpdateAll();
  const HUDLayoutV2 layout(view.Owner());
  const Vec3 usual = Part("ReloadBtn").LocalPosition();

  auto& reload = *Part("ReloadBtn").GetComponent<BaseDraggableItemWithBoundsV2>();
  reload.SetPositionAndScale({-120.5f, 180, 0}, {2, 2, 1}, 0.501f);
  layout.Store(3);
  EXPECT_NE(
      Preferences::GetString("GameHUDConstructorJsonDataKey_33_LayoutIndex3")
          .find(
              R"({"name":"InspectBtn","position":{"x":"-120.5","y":"180","z":"0"},"scale":{"x":"2","y":"2","z":"1"},"alpha":51})"),
      std::string::npos)
      << store.GetUserLayoutJSON(3);
  layout.Restore(2);  // this layout was never stored
  EXPECT_EQ(reload.Owner().LocalPosition(), usual);
  EXPECT_EQ(usual, Vec3(-440, 210, 0));
  layout.Restore(3);
  EXPECT_EQ(Part("InspectBtn").LocalPosition(), Vec3(-120.5f, 180, 0));
  EXPECT_FLOAT_EQ(reload.CanvasGroup().Alpha(), 0.51f);

  // A layout from a wider screen leaves nothing outside of this one.
  reload.SetPositionAndScale({-3000, 180, 0}, {1, 1, 1}, 1);
  layout.Store(4);
  layout.Restore(4);
  EXPECT_FLOAT_EQ(UiRect::Of(reload.Owner()).ScreenRect().x, 0);
  layout.Store(4);
  layout.FitToDevice();
  EXPECT_FLOAT_EQ(UiRect::Of(reload.Owner()).ScreenRect().x, 0);
  EXPECT_EQ(reload.Position(), Vec3(-3000, 180, 0));
  layout.Restore(4);
  EXPECT_EQ(reload.Position(), Vec3(-3000, 180, 0));

  // On a touch screen, the controls that the player has not moved are larger.
  for (const bool isTouch : {true, false}) {
    Devices::UseMouseAsFinger(isTouch);
    layout.Restore(3);
    EXPECT_EQ(Part("BoosterBtn").LocalScale().x, isTouch ? 1.5f : 1);
    EXPECT_EQ(reload.Owner().LocalScale().x, 2);
    layout.Store(3);
  }

  layout.Restore(R"([{"name": "ReloadBtn", "position": {"x": "left", "y": " 5e1 ", "z": "0"}, "scale": {}}])");
  EXPECT_EQ(reload.Owner().LocalPosition(), Vec3(1, 50, 0));
  EXPECT_EQ(reload.CanvasGroup().Alpha(), 1);
  EXPECT_THROW(layout.Restore("{}"), JsonError);
}

TEST_F(HUDWidgets, AHiddenPartKeepsItsPlaceIfTheWindowChanges) {
  const int width = Renderer::Width(), height = Renderer::Height();
  Renderer::Resize(width * 2, height);
  Canvas::UpdateAll();
  SceneObject& health = Make<HUDHealthBarsV2>("Health").Owner();
  const Vec2 place = UiRect::Of(health).AnchoredPosition();
  health.SetActive(false);
  Renderer::Resize(width, height);
  health.SetActive(true);
  EXPECT_EQ(UiRect::Of(health).AnchoredPosition(), place);
}

TEST_F(HUDWidgets, ABadConnectionIsShownInThreeGrades) {
  for (const auto& [ping, grade] : {std::pair{-1, ""}, {300, ""}, {301, "3"}, {350, "2"}, {450, "1"}, {1000, "1"}}) {
    view.Owner().GetComponentInChildren<BadConnectionIconV2>()->ShowPing(ping);
    EXPECT_EQ(display::SignOn(Part("Connection")), *grade ? Format("IconBadInternetConnection_{0}", grade) : "")
        << ping;
  }
}

TEST_F(HUDWidgets, ABannerThatIsShownAgainStaysItsWholeTime) {
  auto& stage = Make<GunGameMsgPanel>("GunGameStage");
  stage.Show(3);
  FrameLoop::Run(2);
  EXPECT_EQ(display::Words(display::Part(stage.Owner(), "Label")), "New weapon");
  stage.Show(3);
  FrameLoop::Run(2);
  EXPECT_EQ(display::Words(display::Part(stage.Owner(), "Label")), "One weapon back");
  FrameLoop::Run(0.6f);
  EXPECT_FALSE(stage.IsShowed());
}

TEST_F(HUDWidgets, ThePlanesFrameSwaysTheShortWayRound) {
  SceneObject& seat = SceneObject::Create("Seat");
  seat.SetEulerAngles({0, 359, 0});
  view.MGPlaneOverlay().Show(seat);
  seat.SetEulerAngles({0, 1, 0});
  FrameLoop::Step();
  EXPECT_NEAR(Part("Sway").LocalPosition().x, -7, 1);
}

TEST_F(HUDWidgets, ThePlanesGunDoesNotClimbWhileItFires) {
  constexpr float kShotInterval = 0.1f;
  SceneObject& seat = SceneObject::Create("Seat");
  view.MGPlaneOverlay().Show(seat);
  for (int shot = 0; shot < 20; ++shot) {
    view.MGPlaneOverlay().OnShot();
    EXPECT_LE(Part("Recoil").LocalPosition().y, 20) << shot;
    FrameLoop::Run(kShotInterval);
  }
}

TEST_F(HUDWidgets, ACrosshairTakesAColourAfterItsDelay) {
  view.Crosshairs().SetType(WeaponType::MACHINE_GUN);
  view.Crosshairs().CurrentView()->TweenColorTo({1, 0, 0, 1});
  FrameLoop::Run(0.05f);
  EXPECT_EQ(Picture("Gun/Up").GetColor().g, 1);
  FrameLoop::Run(1);
  EXPECT_NEAR(Picture("Gun/Up").GetColor().g, 0, 0.01f);
}

TEST_F(HUDWidgets, AHelmetShowsOnTheArmour) {
  auto& bars = Make<HUDHealthBarsV2>("Health");
  bars.SetHasHelmet(true);
  EXPECT_EQ(display::SignOn(Part("ArmorSign")), "Helmet");
  bars.SetHasHelmet(false);
  EXPECT_EQ(display::SignOn(Part("ArmorSign")), "Shield");
}
