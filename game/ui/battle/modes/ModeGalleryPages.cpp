/*
 * Builds sample screens of the battle modes with fixed values, without a running mode. Most pages
 * start with ShowModeWith, which shows the HUD, a score panel and the mode's objective; the page
 * then fills the panel it returns and adds countdowns, world pointers or the shop. Objects in the
 * world are placed relative to the main camera. The table at the end ties page names to these
 * functions.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/text/Localisation.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/net/battle/modes/ModeProtocol.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/modes/GameModeScreens.h"
#include "game/ui/battle/panels/scores/CS_HUDScores.h"
#include "game/ui/battle/panels/scores/HUDScoresDeathmatchV2.h"
#include "game/ui/battle/panels/shop/InGameShopPanel.h"
#include "game/ui/battle/popups/rounds/RoundPopups.h"
#include "game/ui/battle/widgets/BattleGallery.h"
#include "game/ui/battle/widgets/TeamViewPanelV2.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/world/pointers/PlantPointPointers.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

// Gallery pages for what each mode adds to the HUD.

namespace {

using enum BattleTeam;

// Shows the mode's objective, and sample scores.
template <class Scores>
Scores& ShowModeWith(GameModeType mode, const std::string& scoresPanel, float bannerHeight = 0) {
  BattleGallery::Show<HUDViewV2>("Battle/HUD/View");
  // The panel's class and path come from the caller, not from the ScoresPanel field of the mode's
  // row, so a change of that field has to be repeated in the page.
  Scores& scores = BattleGallery::Show<Scores>("Battle/Panels/" + scoresPanel);
  scores.FillTime(254);
  const GameModeScreens& screens = *GameModeScreens::Of(mode);
  // A mode without an objective, such as BOMB, gets no banner, and bannerHeight then has no
  // effect.
  if (!screens.Objective.empty()) {
    auto& banner = BattleGallery::Show<ObjectiveMessage>("Battle/HUD/Objective");
    UiRect& rect = UiRect::Of(banner.Owner());
    // Despite its name, bannerHeight is a shift downwards from the template's position; 0 leaves
    // the banner in place.
    rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, bannerHeight});
    banner.Show(screens.Objective);
    if (!screens.Worth.empty()) banner.ShowKillValue(screens.Worth, 50, 2000);
  }
  return scores;
}

// Moves the panel down by `lower`, so that a page can show two countdowns at once. Show gets the
// moment of the end in battle time, not a duration: 14'000 ms after now, which is 14 seconds.
void ShowCountdown(std::string_view term, bool isGood, float lower = 0) {
  auto& panel = BattleGallery::Show<ModeCountdownPanel>("Battle/HUD/ModeCountdown");
  UiRect& rect = UiRect::Of(panel.Owner());
  rect.SetAnchoredPosition(rect.AnchoredPosition() - Vec2{0, lower});
  panel.Show(term, BattleTimeMSec() + 14'000, isGood);
}

// Creates an object on the ground, `right` and `ahead` metres from the viewer.
SceneObject& PlaceOnGround(float right, float ahead) {
  const SceneObject& eye = Camera::Main()->Owner();
  SceneObject& place = SceneObject::Create("Place");
  // Only the camera's turn around the vertical axis is used; with its pitch, a viewer looking down
  // would push the place below the ground. The ground is taken to be 1.7 below the eye and is not
  // looked up in the scene.
  place.SetPosition(eye.Position() + Quat::Euler(0, eye.EulerAngles().y, 0) * Vec3{right, -1.7f, ahead});
  return place;
}

// Adds up to three pointers and numbers them from 0 in the order of the list: left, far ahead,
// right. Callers use these ids in UpdatePointerView. With a count of 2, id stops at 2 and the
// third place is not created.
template <class Controller>
Controller& ShowPointers(const char* look, int count) {
  auto& pointers = BattleGallery::Show<Controller>(look);
  int id = 0;
  // The first element spells out std::pair, because the element type of the list is deduced from
  // it.
  for (const auto& [right, ahead] : {std::pair{-7.f, 16.f}, {1.f, 25.f}, {9.f, 14.f}}) {
    if (id < count) pointers.AddPointer(id++, PlaceOnGround(right, ahead), 0);
  }
  pointers.SetActivePointers(true);
  return pointers;
}

void PointTo(const char* look) {
  auto& pointer = BattleGallery::Show<HUDUIPointerToWorldV2>(look);
  pointer.Init(PlaceOnGround(3, 12), 0);
  pointer.Enable();
}

void ShowPointsMode() {
  // Each of the three ids below shows another state: captured, being captured at 0.4, and
  // untouched.
  ShowModeWith<HUDScoresV2>(GameModeType::CONTROL_POINTS, "ControlPointScores").Fill({Swat, 640}, {Terror, 215}, 2000);
  auto& points = ShowPointers<ControlPointPointerController>("Battle/World/ControlPointers", 3);
  points.UpdatePointerView(0, ControlPointState::Captured, true, 1);
  points.UpdatePointerView(1, ControlPointState::Capture, false, 0.4f);
  points.UpdatePointerView(2, ControlPointState::None, false, 0);
}

void ShowBombMode() {
  auto& scores = ShowModeWith<HUDBombScoresV2>(GameModeType::BOMB, "BombScores");
  scores.Fill({Terror, 3}, {Swat, 4}, 0);
  scores.FillAlivePlayers(2, 4, 5);
  // Two pointers give the ids 0 and 1, which are updated below.
  auto& sites = ShowPointers<BombPlantAreaPointerController>("Battle/World/PlantPointers", 2);
  sites.UpdatePointerView(0, battle::BombState::Planting, 0.6f);
  sites.UpdatePointerView(1, battle::BombState::None, 0);
  PointTo("Battle/World/DroppedBomb");
  // Shows a planted bomb and a dropped one.
  const auto bombAt = [](float right) -> std::pair<BombInBombGameModeBattleUnitView&, Vec3> {
    // The first member is a reference, so the view can still be changed through the const pairs
    // below.
    return {*Templates::Instantiate("Prefabs/BattleUnits/Bomb")->GetComponent<BombInBombGameModeBattleUnitView>(),
            PlaceOnGround(right, 6).Position()};
  };
  const auto [ticking, site] = bombAt(1.5f);
  ticking.Plant(site, {}, 30);
  // Stands 1.1 metres to the right of the planted bomb, at the same distance from the viewer.
  const auto [waiting, ground] = bombAt(2.6f);
  // The drop starts half a metre above the ground.
  waiting.Drop(ground + Vec3{0, 0.5f, 0}, Vec3::Forward());
  BattleGallery::BeforeScreenshot([] {}, 0.5f);
}

void ShowCoinsMode() {
  // The objective is lowered by 100, more than the 60 of ShowRushMode, as this page has two
  // countdowns under each other instead of one.
  ShowModeWith<HUDScoresV2>(GameModeType::MONEY_BAG, "TeamScores", 100).Fill({Swat, 10}, {Terror, 4}, 10);
  ShowCountdown("HUD/txtOwnTeamWinsIn", true);
  ShowCountdown("HUD/txtEnemyWinsIn", false, 46);
  PointTo("Battle/World/MoneyBag");
}

void ShowRushMode() {
  ShowModeWith<HUDScoresV2>(GameModeType::DEADLINE_RUSH, "TeamScores", 60).Fill({Swat, 750}, {Terror, 400}, 2000);
  ShowCountdown("HUD/txtRushLeft", false);
}

void ShowLadderMode() {
  auto& scores = ShowModeWith<HUDScoresGunGame>(GameModeType::GUN_GAME, "GunGameScores");
  scores.FillPlace(2);
  scores.FillLeader(5);
  // The round brackets make a ladder of ten zeros; curly ones would make a single element with the
  // value 10.
  scores.FillStage(2, std::vector<int>(10));
}

void ShowKnivesMode() {
  auto& scores = ShowModeWith<HUDScoresDeathmatchV2>(GameModeType::DEATHMATCH_KNIVES, "DeathmatchScores");
  scores.FillPlace(3);
  scores.FillKills(6, 15);
  scores.FillLeader(9);
}

void ShowClosedShop(const char* whenItOpens) {
  ShowModeWith<HUDScoresV2>(GameModeType::CS_TEAM_DEATHMATCH, "TeamScores");
  auto& shop = BattleGallery::Show<InGameShopPanel>("Battle/Panels/InGameShop");
  shop.FillHead(250, {});
  shop.ShowEarned(250);
  shop.SayWhenItOpens(whenItOpens);
}

// Returns a scoreboard with ten fighters, three of them dead.
GameScore& SampleOfRounds() {
  // Comes before the loop, which reads LocalUser::UserID().
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  // Static, so that the returned reference outlives the call. Each call builds the scoreboard anew
  // in the same place, which ends the one returned before.
  static std::optional<GameScore> score;
  score.emplace(GameModeType::CS_BOMB, Swat);
  // Even indices join Swat and odd ones Terror, five each. Index 3 becomes actor 4 with user 33,
  // dead, in Terror; index 4 becomes actor 5 in Swat and carries the local user's id.
  for (int i = 0; i < 10; ++i) {
    score
        ->AddPlayer({.ActorID = i + 1, .UserID = i == 4 ? LocalUser::UserID() : 30 + i, .CardId = i + 1},
                    i % 2 ? Terror : Swat)
        ->IsDead = i % 4 == 3;
  }
  score->SetTeamPoints(Swat, 3);
  score->SetTeamPoints(Terror, 2);
  return *score;
}

void ShowShopMode() {
  auto& scores = ShowModeWith<CS_HUDScores>(GameModeType::CS_BOMB, "ShopScores", 30);
  // The points repeat those set in SampleOfRounds; change both together.
  scores.Fill({Swat, 3}, {Terror, 2}, 0);
  scores.FillPlayers(SampleOfRounds(), Swat);
  auto& shop = BattleGallery::Show<InGameShopPanel>("Battle/Panels/InGameShop");
  Templates::FindPart(shop.Owner(), "List")->SetActive(true);
  shop.FillHead(1450, 12);
  shop.ShowEarned(250);
  std::vector<InGameShopRow::Content> rows;
  for (const char* const term :
       {"HUD/shop.PISTOLS", "HUD/shop.SUBMACHINE_GUN", "HUD/txtDefuseKit", "HUD/shop.EQUIPMENT"}) {
    // The key follows from the number of rows added so far, so the ShopRow values have to be
    // consecutive in ShopAction.
    const auto key = static_cast<ShopAction>(static_cast<int>(ShopAction::ShopRow_1) + std::ssize(rows));
    // Gives 350, 950, 1550 and 2150. Against the 1450 passed to FillHead, the first two rows are
    // affordable and the last two are not, so the page shows both looks. Keep the two 1450s equal.
    const int cost = 350 + 600 * static_cast<int>(rows.size());
    rows.push_back({key, Localisation::Translate(term), cost, cost <= 1450});
  }
  rows.push_back({ShopAction::ShopBack, Localisation::Translate("HUD/shopBack"), {}});
  shop.FillRows(std::move(rows));
  shop.ShowRefusal(battle::CS_ModeActionResult::GrenadeSlotIsBusyByAnotherGrenade);
}

// ShowClosedShop takes an argument, so its two pages, which differ only in the term, wrap it in
// lambdas.
const BattleGallery::Pages modePages = {
    {"ModePoints", &ShowPointsMode},
    {"ModeBomb", &ShowBombMode},
    {"ModeCoins", &ShowCoinsMode},
    {"ModeRush", &ShowRushMode},
    {"ModeLadder", &ShowLadderMode},
    {"ModeKnives", &ShowKnivesMode},
    {"ModeShop", &ShowShopMode},
    {"ModeShopClosed", [] { ShowClosedShop("HUD/shopOpensWithLife"); }},
    {"ModeShopClosedInRound", [] { ShowClosedShop("HUD/shopOpensWithRound"); }},
    {"ModeHalfTime",
     [] {
       // This page opens just the popup, without the HUD and score panel of the others.
       PopupManagerV2::Instance().Show<TDMComplexGameModeHalfResultPopup>()->Fill(
           Terror, Swat, "Battlescreens/txtBombDefused", SampleOfRounds(), 60);
     }},
};

}  // namespace
