// Gallery pages for the menu's progress windows.

#include "engine/scene/FrameLoop.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/records/JsonRatings.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/profile/AchievementViews.h"
#include "game/ui/menu/profile/ChangeNamePopupV2.h"
#include "game/ui/menu/profile/LeagueUserActionPopupV2.h"
#include "game/ui/menu/profile/MedalsWindowV2.h"
#include "game/ui/menu/progress/AbilityWindow.h"
#include "game/ui/menu/progress/DailyRewardPopupV2.h"
#include "game/ui/menu/progress/GachimuchiWindow.h"
#include "game/ui/menu/progress/LevelPopups.h"
#include "game/ui/menu/progress/NewLeaguePopupV2.h"
#include "game/ui/menu/progress/SeasonPopups.h"
#include "game/ui/menu/quests/GameEventsWindow.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

using MenuGallery::ShowWindow, SamplePlayer::kNewcomer, SamplePlayer::kVeteran;

// Passing false picks the free button, so the page needs no advert. The badges show levels 4 and
// 5.
void ShowLevelMoment() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewLevelVideoPopupV2>()->Show(5, false);
  // Runs the frame loop before the page is done, so that the popup's tweens can advance.
  FrameLoop::Run(2);
}

// Builds the event by hand with only the level set. The reward tiles still come from
// SEventsManager, from its entry for level 5.
void ShowLevelRewards() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewLevelPopupV2>()->ProcessNewLvlData({.Level = 5});
}

// Uses the same lookup as the real flow, so the page shows obtainable catalogue items that need
// exactly level 3.
void ShowNewEquipment() {
  SamplePlayer::SignIn(kNewcomer);
  PopupManagerV2::Instance().Show<NewAvailableEquipmentPopupV2>()->Fill(NewAvailableEquipmentPopupV2::ItemsOfLevel(3));
}

// Sets the clock into the first season, and gives the player some of its points.
void BeginSeason() {
  constexpr int64_t kInSeason = 1'768'000'000;
  // Stores the difference, not a fixed time, so the clock goes on running from there. If the local
  // clock reads 1'767'999'000, the difference is 1000. Set first, so that the season lookup below
  // sees the shifted clock.
  UnixTime::TimeDifferenceWithPHP = kInSeason - UnixTime::GetLocalUnixSeconds();
  LocalUser::SetSeasonPoints(7600);
  // Enters the common line only. With s = 3, its steps with an index below 3 count as taken, and
  // step 3 is the next to claim.
  if (const auto pass = SeasonsManager::Instance().CurrentPass())
    ProfileParts::SetUserSeason({.sid = pass->Common->ID, .s = 3});
}

// For popups that need no data from the caller. The sign-in comes first, because BeginSeason
// writes into the signed-in player's data.
template <class Popup>
void ShowPopup() {
  SamplePlayer::SignIn(kNewcomer);
  BeginSeason();
  PopupManagerV2::Instance().Show<Popup>();
}

// ShowPopup returns nothing, so the popup is fetched back as the top one. The cast to a reference
// throws std::bad_cast if a popup of another class is on top.
void ShowMissedRewards() {
  ShowPopup<SeasonPassRewardPromoPopup>();
  const auto pass = SeasonsManager::Instance().CurrentPass();
  auto& popup = dynamic_cast<SeasonPassRewardPromoPopup&>(*PopupManagerV2::Instance().TopPopup());
  // Takes the third reward of the common line, so the sample season needs at least three. Without
  // a running season, the popup stays unfilled.
  if (pass) popup.Fill(pass->Common->RewardItems[2].reward, *pass->Legendary);
}

// Shared by pages that differ only in window and player. The sample values are set in the
// callback, because ShowWindow is what receives the player.
void ShowWithPoints(WindowType type, std::string_view player) {
  ShowWindow(type, player, [](WindowBaseV2&) {
    LocalUser::SetTrophies(310);
    ProfileParts::SetUserGlory({.mid = 1, .s = 3});
    BeginSeason();
  });
}

// Completes every third achievement, and gives the others some progress.
void CompleteSomeAchievements() {
  // The choice depends on the ID, not on the position in the list. With a MaxValue of 30, ID 6
  // gets 30 and is complete, while ID 7 gets 10 and isn't.
  AchievementManager& achievements = AchievementManager::Instance();
  std::vector<JSON_BaseDataAchievement> progress;
  for (const Achievement& each : achievements.Achievements())
    progress.push_back(
        {.i = each.ID, .v = each.ID % 3 == 0 ? each.MaxValue : each.MaxValue / 3, .c = each.ID % 3 == 0});
  achievements.MergeUsersAchievementProgressesIntoBaseList(progress);
}

// Shows the achievements in the quests window.
void ShowGoals() {
  // The static_cast is unchecked and relies on this window type being a GameEventsWindow; change
  // the two together.
  ShowWindow(WindowType::GameEventsWindow, kNewcomer, [](WindowBaseV2& window) {
    CompleteSomeAchievements();
    static_cast<GameEventsWindow&>(window).ShowQuestPanel();
  });
}

void ShowLeagues() {
  ShowWindow(WindowType::Leadersboard, kNewcomer, [](WindowBaseV2&) {
    LocalUser::SetTrophies(310);
    JSON_Leagues table;
    // Trophies fall by 15 per row, from 440 to 275, so the player's 310 lie between row 8 with 320
    // and row 9 with 305. Rows 0, 3, 6 and 9 carry a tag, so the table shows rows with and without
    // one.
    for (int i = 0; i < 12; ++i)
      table.l13.push_back({.i = i + 100,
                           .n = Format("Player{0}", i * 37),
                           .l = 20 - i,
                           .tr = 440 - 15 * i,
                           .ct = i % 3 == 0 ? "FOG" : ""});
    // Equals the number of rows built above; keep the two in step.
    table.c13 = 12;
    LeagueManager::Instance().Take(table);
  });
}

// Differs from ShowPopup in preparing achievements instead of a season. Their progress is merged
// before the popup opens, because the popup is handed no data and has to find the completed ones
// itself.
template <class Popup>
void ShowReached() {
  SamplePlayer::SignIn(kNewcomer);
  CompleteSomeAchievements();
  PopupManagerV2::Instance().Show<Popup>();
}

// Shows some abilities at different ranks; others need a higher level.
void ShowAbilities() {
  // The ability list is replaced as a whole, so the page doesn't depend on what the sample player
  // had before.
  ShowWindow(WindowType::AbilityWindow, kNewcomer, [](WindowBaseV2&) {
    LocalUser::SetLevel(10);
    LocalUser::SetGCur(40);
    BaseData::Instance().Abilities = {{1, 1}, {2, 3}, {8, 2}};
  });
}

// Compares rank 2 of an ability with rank 1 of the same one. Both results are dereferenced, so the
// catalogue must contain both.
void ShowAbilityUpgrade() {
  SamplePlayer::SignIn(kNewcomer);
  const AbilityManagerV2& abilities = AbilityManagerV2::Instance();
  PopupManagerV2::Instance().Show<AbilityUpgradePopup>()->Fill(*abilities.Find(1, 2), *abilities.Find(1, 1));
}

// The season is set up before the list is read. If the list is empty, no popup opens.
void ShowChances() {
  SamplePlayer::SignIn(kVeteran);
  BeginSeason();
  const std::vector<GachaToSpin> gachas = GachaManager::Instance().GachasToSpinList();
  if (!gachas.empty()) PopupManagerV2::Instance().Show<GachaInfoPopup>()->Fill(gachas.front());
}

// Marks the medals as owned, except those whose ItemID is divisible by 3: 4 and 5 are owned, 6
// isn't. Returns the window so that ShowMedalInfo can carry on with it.
WindowBaseV2& ShowMedals() {
  return ShowWindow(WindowType::Medals, kVeteran, [](WindowBaseV2&) {
    for (const auto& medal : MedalsList::Instance().Medals) medal->IsBuyed = medal->ItemID % 3 != 0;
  });
}

void ShowMedalInfo() {
  const WindowBaseV2& window = ShowMedals();
  // Gives the window some frames to build its medals, because the next line needs a button that
  // already exists. It clicks the first one it finds.
  FrameLoop::Run(0.1f);
  window.Owner().GetComponentInChildren<MedalRewardInfoBtn>()->OnClicked();
}

// The lambdas bind arguments, or drop the window that ShowMedals returns. Functions and template
// instances that already fit are listed directly.
const Gallery::Pages pages = {
    {"ProgressMedals", [] { ShowMedals(); }},
    {"ProgressMedalInfo", &ShowMedalInfo},
    {"ProgressRatings", [] { ShowWindow(WindowType::RatingSelection, kNewcomer); }},
    {"ProgressBattleMedals",
     [] { ShowWindow(WindowType::BattleRewards, kNewcomer, [](WindowBaseV2&) { CompleteSomeAchievements(); }); }},
    {"ProgressGoals", &ShowGoals},
    {"ProgressLeagues", &ShowLeagues},
    {"ProgressLeagueUser", [] { PopupManagerV2::Instance().Show<LeagueUserActionPopupV2>()->Fill("Lazy_Lynx", 1234); }},
    {"ProgressAchievements",
     [] { ShowWindow(WindowType::Quests, kNewcomer, [](WindowBaseV2&) { CompleteSomeAchievements(); }); }},
    {"ProgressAchieved", &ShowReached<CompleteAchievementsPopupV2>},
    {"ProgressNewMedal", &ShowReached<NewMedalPopupV2>},
    {"ProgressChangeName", &ShowPopup<ChangeNamePopupV2>},
    {"ProgressGlory", [] { ShowWithPoints(WindowType::WayToGlory, kNewcomer); }},
    {"ProgressSeason", [] { ShowWithPoints(WindowType::SeasonPass, kNewcomer); }},
    {"ProgressSeasonShop", [] { ShowWithPoints(WindowType::SeasonPassesShop, kNewcomer); }},
    {"ProgressSeasonRank", &ShowPopup<SeasonLevelUpPopupV2>},
    {"ProgressSeasonMissed", &ShowMissedRewards},
    {"ProgressDailyBonus", &ShowPopup<DailyRewardPopupV2>},
    {"ProgressNewLeague", &ShowPopup<NewLeaguePopupV2>},
    {"ProgressAbilities", &ShowAbilities},
    {"ProgressAbilityUpgrade", &ShowAbilityUpgrade},
    {"ProgressGacha", [] { ShowWithPoints(WindowType::GachimuchiWindow, kVeteran); }},
    {"ProgressGachaInfo", &ShowChances},
    {"ProgressLevels", [] { ShowWindow(WindowType::LevelInfoWindow, kNewcomer); }},
    {"ProgressLevelsTop", [] { ShowWindow(WindowType::LevelInfoWindow, kVeteran); }},
    {"ProgressNewLevel", &ShowLevelMoment},
    {"ProgressLevelRewards", &ShowLevelRewards},
    {"ProgressNewEquipment", &ShowNewEquipment},
};

}  // namespace
