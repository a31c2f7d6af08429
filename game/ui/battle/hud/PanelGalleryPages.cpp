#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/HUDLeftTopPanelSpectator.h"
#include "game/ui/battle/panels/HUDLeftTopPanelV2.h"
#include "game/ui/battle/panels/HUDPlayerDamageableBattleUnitsHPProgressBar.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"
#include "game/ui/battle/panels/chat/BattleChatView.h"
#include "game/ui/battle/panels/messages/InGameMessagesControllerV2.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/panels/scores/HUDScoresDeathmatchV2.h"
#include "game/ui/battle/panels/scores/HUDScoresV2.h"
#include "game/ui/battle/popups/chat/ChatPopup.h"
#include "game/ui/battle/widgets/BattleGallery.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/world/HUDPointedUserNickname.h"
#include "game/ui/battle/world/damage/DamageCanvasManager.h"
#include "game/ui/battle/world/damage/GameplayDamageText.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

// The gallery's pages of the panels at the edges of the screen, and of the markers in the world.

namespace {

using enum BattleTeam;

// A fighter with a position, a team and a name, but no model.
class PosedFighter : public ThirdLookBattlePlayer {
 public:
  void Pose(int userID, const char* name) {
    _profile = {.UserID = userID, .UserName = name};
    _isDead = false;
  }
  void Fall() { _isDead = true; }
  void SetTeam(BattleTeam team) override { Combatant::SetTeam(team); }
};

class PosedUnit : public BattleUnitViewBase {
 public:
  PosedUnit() {
    _isDead = false;
    _health = 240;
    _maxHealth = 400;
  }
  bool MustTakePartInAutoAiming() const override { return false; }
  bool MustShowCombatUnitInfoPanel() const override { return true; }
  bool MustBeVisibleOnRadar() const override { return true; }
};

Camera& GalleryEye() {
  return *Camera::Main();
}

// Creates an object with the component T at `place`: metres to the right, up and ahead of the viewer's feet.
template <class T>
T& PoseAt(const Vec3& place, BattleTeam team, float heading = 0) {
  const SceneObject& eye = GalleryEye().Owner();
  const Quat turn = Quat::Euler(0, eye.EulerAngles().y, 0);
  SceneObject& object = SceneObject::Create("Posed");
  object.SetActive(false);
  object.SetPositionAndRotation(eye.Position() + turn * place - Vec3::Up() * 1.7f, turn * Quat::Euler(0, heading, 0));
  T& posed = object.AddComponent<T>();
  posed.SetTeam(team);
  return posed;
}

PosedFighter& FighterAt(const Vec3& place, BattleTeam team, float heading = 0, int userID = 0, const char* name = "") {
  PosedFighter& fighter = PoseAt<PosedFighter>(place, team, heading);
  fighter.Pose(userID, name);
  return fighter;
}

PosedUnit& UnitAt(const Vec3& place, BattleTeam team, BattleUnitType type, GrenadeType grenade = GrenadeType::None) {
  PosedUnit& unit = PoseAt<PosedUnit>(place, team);
  unit.UnitType = type;
  unit.GType = grenade;
  return unit;
}

// --- The radar

HUDLeftTopPanelV2& ShowLeftPanels() {
  auto& panel = BattleGallery::Show<HUDLeftTopPanelV2>("Battle/HUD/LeftTopPanel");
  panel.HealthBars().FillHealth(100, 100);
  panel.HealthBars().FillArmor(25, 25);
  HUDRadarPanelV2& radar = panel.Radar();
  PosedFighter& me = FighterAt({}, Swat);
  radar.Init(me, "Harbor", me.Owner().AddComponent<HUDLeftTopPanelSpectator>());
  radar.ShowAllPoints = true;
  radar.AddPoint(FighterAt({-8, 0, 4}, Swat, 30));
  radar.AddPoint(FighterAt({20, 0, -40}, Swat, 200));
  for (const Vec3 place : {Vec3{5, 0, 15}, Vec3{16, 3, 6}, Vec3{-30, 0, 40}}) radar.AddPoint(FighterAt(place, Terror));
  for (PosedFighter* const fallen : {&FighterAt({-12, 0, -10}, Swat), &FighterAt({-3, 0, 12}, Terror)}) {
    radar.AddPoint(*fallen);
    fallen->Fall();
    radar.KillPoint(*fallen);
  }
  return panel;
}

void ShowSpectator() {
  auto& panel = BattleGallery::Show<HUDLeftTopPanelSpectator>("Battle/Panels/Spectator");
  panel.HealthBars().FillHealth(64, 100);
  panel.HealthBars().FillArmor(18, 25);
  PosedFighter& followed = FighterAt({}, Swat);
  panel.Radar().Init(followed, "Harbor", followed.Owner().AddComponent<HUDLeftTopPanelSpectator>());
  panel.Radar().ShowAllPoints = true;
  for (const Vec3 place : {Vec3{5, 0, 15}, Vec3{16, 3, 6}}) panel.Radar().AddPoint(FighterAt(place, Terror));
  panel.Owner()
      .Find("Followed")
      ->GetComponent<Text>()
      ->SetText(
          "U=1000 A=3\nN=Ranger_07 Ct=OWL\nT=Swat(1)\nLvl=38 Lg=2\nIsDead=False\nApproximateSpeedInUnitsInSec=5.20\n"
          "ApproximateFirerateInSec=9.87\nCurrentFirerateInSec=10.00\nPing=34");
  panel.Owner().Find("Connection")->GetComponent<Text>()->SetText("MyPing=28\nServerID=2");
}

HUDRadarPanelV2& ShowRadarWithUnits() {
  HUDLeftTopPanelV2& panel = ShowLeftPanels();
  HUDRadarPanelV2& radar = panel.Radar();
  PosedUnit& turret = UnitAt({9, 0, -6}, Swat, BattleUnitType::Turret);
  radar.AddPoint(turret);
  radar.AddPoint(UnitAt({-17, 0, 10}, Terror, BattleUnitType::Dog));
  radar.AddPoint(UnitAt({-2, 0, -15}, Swat, BattleUnitType::Grenade, GrenadeType::Explosive));
  radar.AddPoint(UnitAt({40, -3, -8}, Swat, BattleUnitType::BombInBombGameMode));
  panel.PlayerDamageableBattleUnitsHPProgressBar()->UpdateView(turret);
  return radar;
}

// --- Messages

std::vector<BattleChatMessage> SomeChat() {
  const auto line = [](int actor, const char* name, BattleTeam team, const char* text, bool isToTeam) {
    return BattleChatMessage{actor, name, team, text, isToTeam ? Swat : BattleTeam{0}, 0, Swat, 1};
  };
  return {line(2, "Ranger_07", Swat, "Two at the crane, one of them up on the containers. Careful!", true),
          line(3, "<b>Капитан</b>", Terror, "Хорошая игра!", false), line(1, "Player", Swat, "On my way", true)};
}

void ShowMessages() {
  auto& table = BattleGallery::Show<InGameMessagesControllerV2>("Battle/Panels/Messages");
  BattleGallery::BeforeScreenshot(
      [&table] {
        const PosedFighter &me = FighterAt({}, Swat, 0, 1, "Player"), &mate = FighterAt({}, Swat, 0, 2, "Ranger_07");
        const PosedFighter &foe = FighterAt({}, Terror, 0, 3, "Капитан"),
                           &other = FighterAt({}, Terror, 0, 4, "WWWWWWWWWWWWWWWWWWWW");
        const auto kill = [&](const PosedFighter& killer, const PosedFighter& victim, WeaponType type,
                              PlayerHitZone zone) {
          FragKill frag(killer, victim, me.UserID());
          frag.KillerType = battle::KillerType::Weapon;
          frag.KillerDamageSourceInnerType = static_cast<uint8_t>(type);
          frag.PlayerHitZone = zone;
          return frag;
        };
        FragKill frags[] = {kill(me, foe, WeaponType::GATLING_GUN, PlayerHitZone::HEAD),
                            kill(other, mate, WeaponType::FLAMER, PlayerHitZone::BASE),
                            kill(mate, other, WeaponType::FLAMER, PlayerHitZone::NUTS),
                            kill(mate, other, WeaponType::FLAMER, PlayerHitZone::NUTS),
                            kill(foe, foe, WeaponType::NONE, PlayerHitZone::BASE)};
        frags[3].SetAssistant(me, Swat);
        for (const FragKill& frag : frags) table.OnFrag(std::array{&frag});
        table.OnAddUser(ScorePlayer(mate.Profile(), Swat));
        table.OnRemoveUser(ScorePlayer(foe.Profile(), Terror));
        for (const BattleChatMessage& message : SomeChat()) table.OnChatMessage(message);
      },
      0.2f);
}

void FillChatIn(const SceneObject& screen) {
  for (const BattleChatMessage& message : SomeChat())
    screen.GetComponentInChildren<BattleChatView>()->OnChatMessage(message);
}

SceneObject& OpenByTouch(std::string_view toggle) {
  SceneObject& panel = ShowLeftPanels().Owner();
  auto& touch = *panel.GetComponent<TouchScreenSwitch>();
  touch.SetEnabled(false);
  touch.Show(true);
  Templates::FindPart(panel, toggle)->GetComponent<Toggle>()->SetOn(true);
  return panel;
}

void ShowChatPopupPage() {
  GameScore score(GameModeType::TEAM_DEATHMATCH, Swat);
  int userID = 0;
  for (const char* const name : {"Player", "Ranger_07", "WWWWWWWWWWWWWWWWWWWW", "Капитан"}) {
    score.AddPlayer({.UserID = ++userID, .UserName = name, .Level = userID * 9}, Swat);
  }
  ChatPopup& popup = *PopupManagerV2::Instance().Show<ChatPopup>();
  popup.Init(score, 1);
  FillChatIn(popup.Owner());
}

// --- Scores

template <class T>
T& ScoresInRow(const std::string& name, int row) {
  T& scores = BattleGallery::Show<T>("Battle/Panels/" + name);
  UiRect& rect = UiRect::Of(scores.Owner());
  rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, 110.0f * row});
  scores.FillTime(427 - 120 * row);
  return scores;
}

void ShowScoresOfModes() {
  ScoresInRow<HUDScoresV2>("TeamScores", 0).Fill({Terror, 7}, {Swat, 38}, 50);
  ScoresInRow<HUDScoresV2>("ControlPointScores", 1).Fill({Swat, 640}, {Terror, 215}, 1000);
  auto& bomb = ScoresInRow<HUDBombScoresV2>("BombScores", 4);
  bomb.Fill({Terror, 3}, {Swat, 4}, 0);
  bomb.FillAlivePlayers(2, 4, 5);
  bomb.FillTime(33);
  bomb.SetViewState(HUDBombScoresV2::ViewState::Bomb);
  auto& deathmatch = ScoresInRow<HUDScoresDeathmatchV2>("DeathmatchScores", 2);
  deathmatch.FillPlace(10);
  deathmatch.FillKills(12, 30);
  deathmatch.FillLeader(27);
  auto& gunGame = ScoresInRow<HUDScoresGunGame>("GunGameScores", 3);
  gunGame.FillPlace(2);
  gunGame.FillLeader(5);
  gunGame.FillStage(2, std::vector<int>(10));
  gunGame.OnPlayerKillsChanged();
}

// --- In the world

template <class Panel = ThirdLookBattlePlayerInfoPanel>
Panel& InfoPanelAt(const Vec3& place, bool isEnemy, const char* look = CombatUnitsInfoPanelsManager::kFighterPanel) {
  Panel& panel = *Templates::Instantiate(look)->GetComponent<Panel>();
  panel.Init(FighterAt(place, isEnemy ? Terror : Swat), isEnemy);
  panel.SetTotalVisibility(true);
  panel.CustomLateUpdate(GalleryEye().Owner());
  return panel;
}

void ShowMarkers() {
  InfoPanelAt({-9, 1.7f, 30}, false);
  InfoPanelAt({14, 1.7f, 60}, true);
  InfoPanelAt({-5, 1.7f, 8}, false).SetHealBoosterVisibility(true);
  InfoPanelAt({5, 1.7f, 9}, false).ShowBombPlantingIndicator(2000, 5000);
  BattleGallery::BeforeScreenshot(
      [] {
        for (const bool isEnemy : {false, true}) {
          ThirdLookBattlePlayerInfoPanel& hurt = InfoPanelAt({isEnemy ? 0.6f : -1.0f, 1.7f, 6}, isEnemy);
          hurt.SetHP(0.6f, true);
          hurt.SetArmor(0.4f, true);
          hurt.ShowBlindIndicator(isEnemy ? 100 : 30);
          if (!isEnemy) hurt.ShowBombDefusingIndicator(1000, 5000);
        }
        InfoPanelAt<ThirdLookCombatUnitInfoPanel>({3, 0.85f, 7}, true, "Battle/World/TurretInfo").SetHP(0.3f, true);
        InfoPanelAt<ThirdLookCombatUnitInfoPanel>({-2, 0, 5}, false, "Battle/World/ShieldInfo").SetArmor(0.7f, true);

        auto& numbers = *Templates::Instantiate("Battle/World/DamageCanvas")->GetComponent<DamageCanvasManager>();
        const Vec3 head = FighterAt({0.6f, 1.9f, 6}, Terror).WorldPosition();
        for (const auto& [damage, zone] :
             {std::pair{20, PlayerHitZone::BASE}, {20, PlayerHitZone::BASE}, {35, PlayerHitZone::HEAD}}) {
          numbers.SetDamage(head, {.TargetID = 1, .HitZone = zone, .HealthDamage = damage});
        }
        Templates::Instantiate("Battle/World/DamageText")
            ->GetComponent<GameplayDamageText>()
            ->Show(GalleryEye().Owner(), FighterAt({-3, 1.5f, 7}, Terror).Owner(), 60, 8, PlayerHitZone::BASE, false);
      },
      0.2f);
}

void ShowPointers() {
  HUDViewV2& view = BattleGallery::Show<HUDViewV2>("Battle/HUD/View");
  view.PointedNickname().Fill("[OWL] Ranger_07", true);
  HUDGrenadePointerControllerV2& grenades = view.GrenadePointerCtrl();
  int id = 0;
  for (const auto& [place, name] :
       {std::pair{Vec3{2, 1, 8}, "Frag"}, {Vec3{-6, 1, 1}, "Flash"}, {Vec3{3, 0, -4}, "Fire"}}) {
    grenades.AddPointer(++id, FighterAt(place, Terror).Owner(), name, 0.2f);
  }
  SceneObject& fromAbove = view.AirplaneEnemyPointerCtrl().Owner();
  for (const Vec3 place : {Vec3{-5, 1, 14}, Vec3{40, 4, 12}}) {
    auto& pointer = SceneObject::Clone(*fromAbove.GetComponentInChildren<HUDUIPointerToWorldV2>(true), &fromAbove);
    pointer.Init(FighterAt(place, Terror).Owner(), 0);
    pointer.Enable();
  }
}

const BattleGallery::Pages panelPages = {
    {"PanelsFight",
     [] {
       ShowLeftPanels();
       ScoresInRow<HUDScoresV2>("TeamScores", 0).Fill({Swat, 24}, {Terror, 19}, 50);
       ShowMessages();
     }},
    {"PanelsModes",
     [] {
       ShowScoresOfModes();
       HUDRadarPanelV2& radar = ShowRadarWithUnits();
       radar.SetScaningActive(true);
       radar.SetTeammateUsedAntiRadarIndicatorState(true);
     }},
    {"PanelsPointers",
     [] {
       ShowPointers();
       HUDRadarPanelV2& radar = ShowLeftPanels().Radar();
       radar.SetNoiseEffectState(true);
       radar.SetEnemyUsedRadarIndicatorState(true);
     }},
    {"PanelsMarkers", &ShowMarkers},
    {"PanelsSpectator",
     [] {
       ShowSpectator();
       ScoresInRow<HUDScoresV2>("TeamScores", 0).Fill({Swat, 24}, {Terror, 19}, 50);
     }},
    {"PanelsChat", [] { FillChatIn(OpenByTouch("WriteBtn")); }},
    {"PanelsSamples", [] { OpenByTouch("SamplesBtn"); }},
    {"PanelsChatPopup", &ShowChatPopupPage},
};

}  // namespace
