/*
 * Plays the menu as a user would, with clicks, keys, a gamepad and simulated server events, and
 * checks the lobby, its popups, the mode grid, squads and the way into a battle. Tests usually
 * prepare the backend's player, call Start, and then change the backend account, LocalUser or a
 * manager, depending on where the change would come from. The menu reacts over later frames, so
 * where an effect isn't immediate, Settle, AwaitFade or the frame loop comes before the check. A
 * few tests need no lobby and try single functions or widgets.
 */
#include "backend/progression/Progression.h"
#include "engine/device/LocalServices.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Signs.h"
#include "game/assets/TimedVisualsManager.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/plain/RespawnGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/config/Configuration.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/net/protocol/Deployment.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/rooms/ChosenMode.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/MenuSceneManagerV2.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/frame/MainMenuHeadSaleTimerV2.h"
#include "game/ui/menu/frame/UserRankView.h"
#include "game/ui/menu/lobby/LobbyWindowV2.h"
#include "game/ui/menu/modes/BaseBattleModeItemViewV2.h"
#include "game/ui/menu/progress/GachimuchiWindow.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/ui/menu/social/SquadMembersPanels.h"
#include "game/ui/menu/social/SquadWindowV2.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/popups/InfoPopup.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;
using enum GameModeType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using TileState = GameModesGridV2::BattleModeState;

namespace {

// The words become the popup's title, which is what ReadPopups returns. Tests can thus tell by
// plain words which popups came and in what order.
InfoPopup* Say(std::string_view words) {
  InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
  popup->FillWithText(words, "");
  return popup;
}

class LobbyTest : public MenuTest {
 protected:
  // Registers the missing modes, because the grid only offers registered ones.
  LobbyTest() {
    using enum GameModeType;
    // The fixture is constructed for each test while the registered modes stay, hence the check
    // before adding. TeamDeathmatchGameMode stands in for each missing mode, as the grid needs an
    // entry and not its rules.
    for (const GameModeType mode : {CONTROL_POINTS, DEATHMATCH_KNIVES, GUN_GAME, BOMB}) {
      if (!GameModeFactory::Has(mode)) GameModeFactory::Row<TeamDeathmatchGameMode>{mode};
    }
  }
  // Builds the menu scene again, as on a return from a battle, so whatever happens once per menu
  // load happens anew.
  static void ReloadMenu() {
    MenuSceneManagerV2::ShowMenuScene();
    AwaitFade();
  }
  // Closes the popups one after the other and returns their titles. Only one may be open at a time.
  static std::vector<std::string> ReadPopups(const char* result = "None") {
    std::vector<std::string> titles;
    while (FrameLoop::RunUntil(&Popup, 2.5f)) {
      // Gives a second popup the time to open wrongly beside the first, which the count would then
      // reveal.
      FrameLoop::Run(0.1f);
      EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
      titles.push_back(dynamic_cast<InfoPopup&>(*Popup()).Title());
      Popup()->Destroy(result);
    }
    return titles;
  }
  static void OpenModes() {
    Click("Mode");
    AwaitFade();
  }
  static TileState StateOf(GameModeType mode) {
    return Part<BaseBattleModeItemViewV2>(EnumName(mode)).BattleModeState();
  }
  // Yields null until the battle is initialised, so the function can be handed to RunUntil as a
  // condition.
  static BattleManager* Battle() {
    BattleManager* const battle = ConnectionManager::BattleServerConnectionController().Battle();
    return battle && battle->IsInit() ? battle : nullptr;
  }
  // The lobby may be active while the screen is still faded, and input at that time could be lost,
  // so both conditions must hold. Returns false after 10 seconds.
  static bool AwaitLobby() {
    return FrameLoop::RunUntil([] { return Active() == WindowType::Lobby && GlobalUIFaderV2::Instance().Value() == 0; },
                               10);
  }
};

// The LevelUpdate step takes this flag and clears it, so each time it is set it yields one popup.
// The popup order test relies on it being true at first.
bool hasNewLevel = true;

// Throws after a frame, so the error arises in a routine that is already running and not in the
// call that creates it.
Routine FailingStep() {
  co_await NextFrame();
  throw std::runtime_error("a step that fails");
}

}  // namespace

// --- the start

TEST_F(LobbyTest, ANewLevelCanBeConfirmedInTheMenuAfterABattle) {
  Start();
  // The second load is the point of the test: the menu that replaced the first one must still
  // process the event and answer it.
  ReloadMenu();
  SEventsManager& events = SEventsManager::Instance();
  int answers = 0;
  events.OnSEventProcessingDoneEvent.Add(this, [&](bool, const NewLvlSEvent&) { ++answers; });
  events.Confirm({.EventID = 1, .Level = 2});
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return answers == 1; }, 30));
}

TEST_F(LobbyTest, TheDrawsOfThePlayerMayArriveAfterHeHasLeftTheLobby) {
  Start();
  ASSERT_TRUE(Part("GachaPanel/Gacha").IsActive());
  // Drops the errors logged during the start, so that the last check sees only what the late draws
  // cause.
  Errors();
  GMNetworkManager::OnProfileUpToDate();  // loads the gachas again
  // The lobby is left before Settle lets the answer arrive, so the answer finds the lobby's panel
  // no longer in use.
  Windows().ShowInstantly(WindowType::BattleModes);
  Settle();
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(LobbyTest, WhoLooksAtAnotherDrawMeanwhileIsToldWhatHeHasWon) {
  player.info.acur = 100;
  player.luck = "b";  // a prize that is not a chest, because chests are opened automatically
  Start();
  GachaManager& draws = GachaManager::Instance();
  ASSERT_GE(draws.GachasToSpinList().size(), 2u);
  // The draw is remembered by its id, because another one is chosen before the prize is announced.
  const int id = draws.GachasToSpinList()[0].Data->ID;
  draws.Choose(id);
  Windows().ShowInstantly(WindowType::GachimuchiWindow);
  Settle();
  Part<GachimuchiWindow>("GachimuchiWindow").OnSpinClicked();
  Windows().ShowInstantly(WindowType::Lobby);
  draws.Choose(draws.GachasToSpinList()[1].Data->ID);
  Windows().ShowInstantly(WindowType::GachimuchiWindow);
  Settle();
  // RecievedItems holds indices into the draw's RewardItems, not the rewards themselves.
  const GachaToSpin draw = *draws.Find(id);
  ASSERT_EQ(draw.RecievedItems.size(), 1u);
  const Reward& won = draw.Data->RewardItems[draw.RecievedItems[0]].reward;
  auto& popup = dynamic_cast<GachaRewardPopup&>(*engine::Ref(Popup()));
  const auto texts = [&] {
    std::vector<std::string> all;
    for (const Text* text : popup.Owner().GetComponentsInChildren<Text>()) all.push_back(text->GetText());
    return all;
  };
  // The texts are read first, then the popup is filled with the prize that was really won. If they
  // don't change, the popup already showed that prize and not one of the draw now chosen.
  const std::vector<std::string> shown = texts();
  popup.Fill(won);
  EXPECT_EQ(shown, texts());
}

TEST_F(LobbyTest, AWonChestOpensOnlyWhenTheLightHasReachedIt) {
  player.info.acur = 100;
  Start();
  const GachaData& draw = *GachaManager::Instance().GachasToSpinList().at(0).Data;
  // Asks the backend's own function which prize the current luck would give, without spinning.
  const auto isChestNext = [&] {
    return draw.RewardItems.at(backend::DrawPrize(player, draw.ID).at(0)).reward.kind == Reward::Kind::Chest;
  };
  // Tries "a", "aa", "aaa" and so on until the next prize is a chest. This keeps the test valid
  // when the list of prizes changes.
  for (player.luck = "a"; !isChestNext();) player.luck += "a";
  Windows().ShowInstantly(WindowType::GachimuchiWindow);
  Settle();
  auto& window = Part<GachimuchiWindow>("GachimuchiWindow");
  window.OnSpinClicked();
  const Button& chances = Part<Button>("GachimuchiWindow/Chances");  // lists the prizes that the player has
  // While the light runs, neither the list of chances nor a click on a prize may give away the
  // result.
  EXPECT_FALSE(chances.IsInteractable());
  const Text& chance = Part<Text>("GachimuchiWindow/Chance");
  const std::string before = chance.GetText();
  FrameLoop::Run(1);
  for (auto* const prize : window.Owner().GetComponentsInChildren<GachimuchiRewardItemView>()) {
    prize->OnItemClicked();
    EXPECT_EQ(chance.GetText(), before);
  }
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return !window.IsBusy(); }, 20));
  EXPECT_TRUE(chances.IsInteractable());
  // The light has just stopped and the window is still there. The chest opens a little later,
  // within 5 seconds.
  EXPECT_EQ(Active(), WindowType::GachimuchiWindow);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return Active() == WindowType::ChestOpening; }, 5));
}

TEST_F(LobbyTest, APrizeIsShownThoughItsDrawHasEndedMeanwhile) {
  player.info.acur = 100;
  player.luck = "b";
  Start();
  GachaManager& draws = GachaManager::Instance();
  Windows().ShowInstantly(WindowType::GachimuchiWindow);
  Settle();
  Part<GachimuchiWindow>("GachimuchiWindow").OnSpinClicked();
  const GachaData& draw = *draws.GachasToSpinList().at(0).Data;
  // One level above the draw's maximum makes it unavailable while the spin is still going on.
  LocalUser::SetLevel(static_cast<int16_t>(draw.LevelMax + 1));
  ASSERT_FALSE(draw.IsAvailable());
  Settle();
  // Popup() may still be null here. A dynamic_cast of a null pointer gives null, so the condition
  // just stays false.
  EXPECT_TRUE(FrameLoop::RunUntil([] { return dynamic_cast<GachaRewardPopup*>(Popup()); }));
}

TEST_F(LobbyTest, TheFirstPopupsComeInTheirOrderAndANewLevelAtAnyTime) {
  using PreHomeSteps::UntilClosed;
  // The steps are added in a different order from the one expected below: daily, level, offer. The
  // order thus comes from PreHomeStep and not from the calls to Add.
  PreHomeSteps::Add(PreHomeStep::SpecialOffers, [] { return UntilClosed(Say("offer")); });
  // A step with nothing to show passes null to UntilClosed, and the next step follows.
  PreHomeSteps::Add(PreHomeStep::LevelUpdate,
                    [] { return UntilClosed(std::exchange(hasNewLevel, false) ? Say("level") : nullptr); });
  // A step that throws must not keep the later ones from running.
  PreHomeSteps::Add(PreHomeStep::NewLeague, &FailingStep);
  PreHomeSteps::Add(PreHomeStep::DailyBonuses, [] { return UntilClosed(Say("daily")); });
  Start();
  EXPECT_EQ(Active(), WindowType::Lobby);
  EXPECT_FALSE(Part("TopNotifications").IsActive());
  EXPECT_THAT(ReadPopups(), ElementsAre("daily", "level", "offer"));
  EXPECT_TRUE(Part("TopNotifications").IsActive());
  // No reload here: a new level is announced in a lobby that is already open, while the other
  // steps wait for the next menu load.
  hasNewLevel = true;
  EXPECT_THAT(ReadPopups(), ElementsAre("level"));

  // The tutorial is shown once, in place of the popups.
  CustomSceneManager::OnSceneFullyLoaded.Add([](const std::string&) {
    MenuSceneManagerV2::OnMenuTutorialWanted.RemoveAll();  // the real tutorial has its own tests
    MenuSceneManagerV2::OnMenuTutorialWanted.Add([](bool isFast) { Say(isFast ? "short tutorial" : "tutorial"); });
  });
  // Both flags must be set before the reload, because they are read while the menu loads.
  MenuSceneManagerV2::StartMenuTutorOnMenuLoading = MenuSceneManagerV2::StartFastTutorial = true;
  ReloadMenu();
  hasNewLevel = true;
  // The level is held back while the tutorial is active, though its flag is already set. Once
  // IsTutorialActive is false, its popup comes.
  EXPECT_THAT(ReadPopups(), ElementsAre("short tutorial"));
  EXPECT_FALSE(Part("TopNotifications").IsActive());
  MenuSceneManagerV2::IsTutorialActive = false;
  EXPECT_THAT(ReadPopups(), ElementsAre("level"));
  EXPECT_TRUE(Part("TopNotifications").IsActive());
  ReloadMenu();
  // The tutorial isn't repeated, and the usual popups are back. "level" is missing because its
  // flag was used up above.
  EXPECT_THAT(ReadPopups(), ElementsAre("daily", "offer"));
}

TEST(MenuChests, OnlyThoseThatAnAdvertOrAWaitOpensAreLeftAndUnknownOnes) {
  LoggedLines log;
  std::vector<int> left;
  for (int type = 1; type <= 32; ++type) {
    if (MenuSceneManagerV2::ShouldIgnoreChest(static_cast<ChestType>(type))) left.push_back(type);
  }
  EXPECT_THAT(left, ElementsAre(1, 11, 12, 14, 19, 20, 21, 26, 27, 28, 29, 32));
  EXPECT_THAT(log.Take(LogLevel::Error), SizeIs(2));  // the chest types 20 and 21 are unknown
}

TEST_F(LobbyTest, NobodyWhoIsNotSignedInGetsThere) {
  Start();
  std::string reason;
  CustomSceneManager::OnRestart.Add(this, [&](auto, const std::string& why) { reason = why; });
  // With the user's data gone, loading the menu must ask for a restart and give the reason,
  // instead of showing a lobby without a player.
  LocalUser::Clean();
  ReloadMenu();
  EXPECT_EQ(reason, "GameLogicErrorType.AuthError");
}

TEST_F(LobbyTest, OffersAFewPacksAtTheStartAndThoseOfANewLevel) {
  LobbyOffers::OnOffersWanted.Add([](std::vector<LobbyOffers::Offer>& offers) {
    // Five offers stand against a limit of three, so the counts below show the limit at work.
    for (const int level : {1, 2, 3, 4, 31}) offers.push_back({level, [level] { return Say(ToText(level)); }});
  });
  Configuration::LobbyRandomPopups = 3;
  Start();
  // This closing result breaks the series off after one offer. The other two of the three come on
  // the next visit to the lobby, and a further menu load brings none.
  EXPECT_THAT(ReadPopups(PopupInfoV2::INTERRUPTION_CLOSING_RESULT), SizeIs(1));
  Windows().ShowInstantly(WindowType::Lobby);
  EXPECT_THAT(ReadPopups(), SizeIs(2));
  ReloadMenu();
  EXPECT_THAT(ReadPopups(), IsEmpty());
  // An offer made for the level just reached is shown although the three are used up.
  LocalUser::SetLevel(31);
  ReloadMenu();
  EXPECT_THAT(ReadPopups(), ElementsAre("31"));
}

TEST_F(LobbyTest, WarnsOfADeletionOnce) {
  Start();
  LocalUser::SetTime2Delete(Now() + 1000);
  // Shows the lobby twice, yet one warning is expected.
  for (int i = 0; i < 2; ++i) Windows().ShowInstantly(WindowType::Lobby);
  EXPECT_THAT(ReadPopups(), ElementsAre("Attention"));
}

// --- contents of the lobby

TEST_F(LobbyTest, TheTopBarFollowsThePlayerAndTheServer) {
  Start();
  EXPECT_EQ(TextOf("Player/Name"), LocalUser::Name());
  LocalUser::SetVCur(101'000);
  FrameLoop::Run(0.35f);
  // The number counts up to its new value. On the way it shows full hundreds, from 100 100 to 100
  // 900.
  EXPECT_THAT(TextOf("Credits/Label"), testing::MatchesRegex("100 [1-9]00"));
  FrameLoop::Run(1);
  EXPECT_EQ(TextOf("Credits/Label"), "101 000");

  // These values change on the backend's account, so the client learns of them only through the
  // refresh.
  player.info.rcur = 77;
  player.info.exp = {.cur = 2500, .min = 0, .max = 10'000};
  LocalUser::RequestRefreshLite();
  FrameLoop::Run(2);
  EXPECT_EQ(TextOf("Gold/Label"), "77");
  EXPECT_EQ(Part<Image>("Exp/Fill").FillAmount(), 0.25f);

  EXPECT_EQ(TextOf("Premium/Time"), "(hidden)");
  LocalUser::ExtendPremium(5);
  FrameLoop::Run(1.1f);
  EXPECT_NE(TextOf("Premium/Time"), "(hidden)");
  // By now 8.1 seconds have passed, more than the 5 that were added, so the label must have
  // vanished without a new profile.
  FrameLoop::Run(7);
  EXPECT_EQ(TextOf("Premium/Time"), "(hidden)");

  const struct {
    int exp, min, max;
    float bar;
    const char* label;
  } cases[] = {{1200, 1000, 1100, 200 / 210.0f, "200 / 210"}, {900, 1000, 1100, 0, "0 / 200"}, {5, 5, 5, 0, "0 / 0"}};
  // The rewards are sorted by level, so the last key is the highest level. One below it still has
  // a level to come.
  const int lastLevel = SEventsManager::Instance().NewLevelRewards().rbegin()->first;
  LocalUser::SetLevel(lastLevel - 1);
  for (const auto& [exp, min, max, bar, label] : cases) {
    Part<UserRankView>("Player").FillExp(exp, min, max);
    EXPECT_FLOAT_EQ(Part<Image>("Exp/Fill").FillAmount(), bar);
    EXPECT_EQ(TextOf("Points"), label);
  }
  LocalUser::SetLevel(lastLevel);
  // The same numbers at the last level are capped at the full span, 1100 - 1000 = 100.
  Part<UserRankView>("Player").FillExp(1200, 1000, 1100);
  EXPECT_EQ(TextOf("Points"), "100 / 100") << "no level follows the last";
  // The number is on the dark plate, not on the card's image.
  const Rect plate = UiRect::Of(Part("Plate")).ScreenRect(), figure = UiRect::Of(Part("Points")).ScreenRect();
  // Tests both ends of the text, since a long number could stick out on either side.
  for (const float end : {figure.x, figure.x + figure.width}) {
    EXPECT_TRUE(plate.Contains({end, figure.Center().y}));
  }
  EXPECT_GT(Part<Image>("Plate").GetColor().a, 0.8f);
}

TEST_F(LobbyTest, FromLevelThreeHeTakesPartInTheSeasonAndItDressesTheLoadingScreens) {
  const auto look = [] {
    return TimedVisualsManager::Instance().GetVisualObject(TimedVisualsManager::VisualType::Background);
  };
  player.info.lvl = 2;
  player.seasons.pop_back();  // removes the pass of the current season
  Start();
  // This object is kept and not fetched again, so IsOpened below must follow the player's new
  // level by itself.
  const GroupedSeasonPass pass = SeasonsManager::Instance().CurrentPass().value();
  EXPECT_FALSE(pass.IsOpened() || Part("SeasonPanel/Season").IsActive() || look());
  // The level is raised on the backend too, so that a profile loaded later agrees with the local
  // one.
  player.info.lvl = 3;
  LocalUser::SetLevel(3);
  Settle();
  EXPECT_TRUE(pass.IsOpened());
  EXPECT_TRUE(Part("SeasonPanel/Season").IsActive());
  ASSERT_TRUE(look());
  // The background must name an image that exists among the signs, otherwise the loading screen
  // would have nothing to show.
  EXPECT_TRUE(Signs::All().Find(look()->background));
}

TEST_F(LobbyTest, ThePackThatHeWearsIsUpgradedWithoutLeavingTheLobby) {
  constexpr int kDayPack = 701;
  player.inventory.wr.push_back({.id = kDayPack});
  // The pack must be owned and worn. The enum's values start one higher than the indices of the
  // wear slots, hence the - 1.
  player.kits[1].wears[static_cast<int>(CCWearType::Others) - 1] = kDayPack;
  Start();
  Click("Recommended");
  ASSERT_TRUE(Popup());
  Click(*Ref(Templates::FindPart(Popup()->Owner(), "Price")));
  Settle();
  ASSERT_TRUE(Popup());
  // Paying in the first popup leads to a second one that confirms the upgrade, still above the
  // lobby.
  EXPECT_EQ(Popup()->CurrentType(), PopupType::CompleteUpgradePopup);
}

TEST(SaleTimer, RunsFromNineAndFromFour) {
  Configuration::SaleDurationSec = 7200;
  const auto left = [](int hour, int minute) {
    return MainMenuHeadSaleTimerV2::SecondsLeft({.hour = hour, .minute = minute}).value_or(-1);
  };
  // Each sale lasts 7200 seconds, from 9:00 and from 16:00. At 10:59, 7200 - 7140 = 60 are left;
  // at 16:30, 7200 - 1800 = 5400. The end itself, 11:00 or 18:00, is already outside. -1 stands
  // for no sale.
  EXPECT_THAT((std::array{left(8, 59), left(9, 0), left(10, 59), left(11, 0), left(16, 30), left(18, 0)}),
              ElementsAre(-1, 7200, 60, -1, 5400, -1));
}

TEST_F(LobbyTest, FreeGoldIsOfferedWhileThereIsAnAdvertButNotToANewcomer) {
  // The adverts and their key are set up before Start, so that the menu finds them when it is
  // built.
  RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  Start();
  Configuration::AdsIronSourceCount = 10;
  const SceneObject& panel = Part("Gold/Free");
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return panel.IsActive(); }));
  LocalUser::SetLevel(1);
  // The panel need not react at once to the new level, so it gets 2.1 seconds to disappear.
  FrameLoop::Run(2.1f);
  EXPECT_FALSE(panel.IsActive());
}

TEST_F(LobbyTest, EveryButtonLeadsSomewhere) {
  Start();
  Errors();
  for (const char* button :
       {"Entries/Equipment", "Entries/Shop", "BlackMarket", "Abilities", "Quests", "Friends", "Social/Squad",
        "Social/Clan", "Ratings", "News", "Player", "Keys", "Credits", "Gold", "Premium", "Settings", "Mode"}) {
    Click(button);
    AwaitFade();
    // A button may open a popup or lead to another window. Escape must then bring the lobby back,
    // because the next button is looked up there.
    ASSERT_TRUE(Popup() || Active() != WindowType::Lobby) << button;
    Press("escape");
    AwaitFade();
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(LobbyTest, ALevelOpensButtonsAndMarksWhatIsNew) {
  player.info.lvl = 2;
  Start();
  Click("BlackMarket");
  // A locked button doesn't open anything and names the level it needs instead.
  EXPECT_FALSE(Popup());
  EXPECT_EQ(TextOf("BlackMarket/Level"), Format("Level {0}", Configuration::MinLevelToUseBlackMarket));
  EXPECT_EQ(TextOf("Mode/Badge/Label"), "(hidden)");

  player.info.lvl = 7;
  LocalUser::SetLevel(7);
  EXPECT_TRUE(Part<Button>("BlackMarket").IsUsable());
  // One mode counts as new at this level, the knives, and the check below confirms that control
  // points isn't marked. Looking at the modes is enough to clear the badge.
  EXPECT_EQ(TextOf("Mode/Badge/Label"), "1");
  OpenModes();
  EXPECT_TRUE(Part("DEATHMATCH_KNIVES/New").IsActive());
  EXPECT_FALSE(Part("CONTROL_POINTS/New").IsActive());
  Click("Home");
  AwaitFade();
  EXPECT_EQ(TextOf("Mode/Badge/Label"), "(hidden)");
}

TEST_F(LobbyTest, AGuestWhoseLevelFoundsNoSquadGetsBackIntoHis) {
  player.info.lvl = Configuration::MinLevelToUseSquads - 1;
  Start();
  Click("Social/Squad");
  // Below the needed level the button can't found a squad, so he stays in the lobby.
  EXPECT_EQ(Active(), WindowType::Lobby);
  // Calls the handler as if the server had answered that he joined. The last argument is 1001 and
  // not his own id, so the squad is another's.
  const auto self = WriteRecord(social::SquadPlayerEntry{.UserId = player.Id(), .Name = "Guest"});
  ConnectionManager::SocialNetworkManager().OnJoinedToSquadOpDone(
      {5, {{self}}, Squad::LobbyType::Open, GameModeType::TEAM_DEATHMATCH, "Default", 1001}, social::ReturnCode::Ok);
  // Leaves whatever window the joining has opened, so that the click below is what leads to the
  // squad.
  Windows().ShowInstantly(WindowType::Friends);
  Windows().ShowInstantly(WindowType::Lobby);
  Click("Social/Squad");
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::SquadWindow);
}

TEST_F(LobbyTest, AnInvitationFromAMemberOfTheSquadDoesNotEndIt) {
  Start();
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Part("TopNotifications").IsActive(); }));
  constexpr int kFriend = 1001, kSquad = 5, kFriendsOldSquad = 4;
  SocialNetworkManager& server = ConnectionManager::SocialNetworkManager();
  const auto entryOf = [](int user) { return WriteRecord(social::SquadPlayerEntry{.UserId = user, .Name = "Guest"}); };
  // Both players are already together in squad 5. The invitation that follows still names squad 4,
  // where the friend was before.
  server.OnJoinedToSquadOpDone({kSquad,
                                {{entryOf(player.Id()), entryOf(kFriend)}},
                                Squad::LobbyType::Open,
                                GameModeType::TEAM_DEATHMATCH,
                                "Default",
                                player.Id()},
                               social::ReturnCode::Ok);
  server.OnInviteToSquadEvent({{.UserID = kFriend}, kFriendsOldSquad, kFriend, "Friend", ""});
  AwaitFade();
  Click("Invitation/Accept");
  AwaitFade();
  const Squad* const squad = SquadController::Instance().CurrentSquad();
  ASSERT_TRUE(squad);
  // Accepting must neither leave squad 5 nor move the player to squad 4.
  EXPECT_EQ(squad->ID, kSquad);
  EXPECT_EQ(Active(), WindowType::SquadWindow);
}

TEST_F(LobbyTest, NobodyIsOfferedAChangeToAFullTeam) {
  Start();
  social::Entries members;
  for (int i = 0; i < 5; ++i) {
    // Members 0 to 3 go to team 1 and member 4 to team 2, which makes the first team full with
    // four.
    members.push_back(
        WriteRecord(social::SquadPlayerEntry{.UserId = player.Id() + i, .Name = "Guest", .Team = i < 4 ? 1 : 2}));
  }
  ConnectionManager::SocialNetworkManager().OnJoinedToSquadOpDone(
      {5, members, Squad::LobbyType::Private, GameModeType::TEAM_DEATHMATCH, "Default", player.Id()},
      social::ReturnCode::Ok);
  Windows().ShowInstantly(WindowType::SquadWindow);
  AwaitFade();
  // Selects the first member of the given team. The first of the actions then offered is the
  // change of team.
  const auto canChangeTeam = [](const char* team) {
    Part(team).Child(0).GetComponent<MemberListPanelScrollListItemV2>()->OnItemClicked();
    return Part("MemberActions/Actions").Child(0).GetComponent<Button>()->IsInteractable();
  };
  // A member of the full first team may move to the second, which has free seats, but not the
  // other way round.
  EXPECT_TRUE(canChangeTeam("TeamSeats/First"));
  EXPECT_FALSE(canChangeTeam("TeamSeats/Second"));
}

TEST_F(LobbyTest, NobodyWaitsForAFriendWhoHasGoneAfterHisBattle) {
  backend::Account& bob = backend.accounts.Create("Player1001");
  player.friends = {bob.Id()};
  bob.friends = {player.Id()};
  Start();
  SocialNetworkManager& server = ConnectionManager::SocialNetworkManager();
  const auto bobIs = [&](UserOnlineStatus state) {
    // The manager updates its record of the friend first, then the server's event is raised with
    // that record, so listeners find the new state in both places.
    Friend* const known = FriendsManager::Instance().ProcessFriendOnlineStatusChanging({{.UserID = bob.Id()}, state});
    ASSERT_TRUE(known);
    server.OnFriendOnlineStatusChangedEvent(*known);
    AwaitFade();
  };
  bobIs(UserOnlineStatus::InBattle);
  const auto self = WriteRecord(social::SquadPlayerEntry{.UserId = player.Id(), .Name = "Guest"});
  server.OnJoinedToSquadOpDone(
      {5, {{self}}, Squad::LobbyType::Open, GameModeType::TEAM_DEATHMATCH, "Default", player.Id()},
      social::ReturnCode::Ok);
  SquadWindowV2::OpenFor(bob.Id());
  AwaitFade();
  // While Bob is in a battle the squad window says that it waits for him. Once he is offline, that
  // note must go.
  EXPECT_THAT(TextOf("NeedMore"), HasSubstr("Player1001"));
  bobIs(UserOnlineStatus::Offline);
  EXPECT_THAT(TextOf("NeedMore"), testing::Not(HasSubstr("Player1001")));
}

TEST_F(LobbyTest, AFriendsNewNameIsSeenInTheFriendsWindow) {
  backend::Account& bob = backend.accounts.Create("Player1001");
  player.friends = {bob.Id()};
  bob.friends = {player.Id()};
  Start();
  const auto nameOfBob = [&] {
    const Friend* const known = FriendsManager::Instance().FindFriend(bob.Id());
    return known ? known->Name : "";
  };
  EXPECT_EQ(nameOfBob(), "Player1001");
  // The name changes on the backend alone, without an event. Opening the friends window must fetch
  // it.
  bob.info.un = "Bob";
  Windows().ShowInstantly(WindowType::Friends);
  AwaitFade();
  EXPECT_EQ(nameOfBob(), "Bob");
}

TEST_F(LobbyTest, TheArrowsReachEveryButtonOnAnyScreen) {
  Start();
  for (const auto& [width, height] : {std::pair{1024, 768}, {2340, 1080}, {1600, 900}}) {
    for (const WindowType window : {WindowType::Lobby, WindowType::BattleModes, WindowType::Weapons}) {
      Renderer::Resize(width, height);
      Windows().ShowInstantly(window);
      AwaitFade();
      // The first press just gives the focus to some control, which is where the search begins.
      Press("up");
      std::vector<Selectable*> reached{Pointer::Focused()};
      // A breadth-first search: the list grows while it is walked, so it needs an index, because
      // push_back would invalidate iterators.
      for (size_t i = 0; i < reached.size(); ++i) {
        for (const char* key : {"up", "left", "down", "right"}) {
          // The press before has moved the focus, so it is put back before each direction is
          // tried.
          Pointer::SetFocus(reached[i]);
          Press(key);
          if (std::ranges::count(reached, Pointer::Focused()) == 0) reached.push_back(Pointer::Focused());
        }
      }
      for (Selectable* control : Windows().Owner().GetComponentsInChildren<Selectable>()) {
        // Works both ways: a usable control that takes focus must be reachable, and one that is
        // disabled or takes no focus must not be.
        EXPECT_EQ(std::ranges::count(reached, control) > 0, control->IsUsable() && control->TakesFocus())
            << control->Owner().Name() << " at " << width;
      }
    }
  }
}

TEST_F(LobbyTest, TheStickLeadsACursorWhoseClickIsTheOnlyOne) {
  // Called for its effect: it creates the manager that turns the stick into a cursor.
  CursorControllerManager::Instance();
  Start();
  Devices::SimulateGamepad(true);
  AwaitFade();
  Press("dpup", &Devices::SimulateGamepadButton);  // the focus is on the battle button
  const Rect mode = UiRect::Of(Part("Fight/Mode")).ScreenRect();
  ASSERT_TRUE(FrameLoop::RunUntil([&] {
    // Leans the stick fully towards the button until the cursor is within 40 pixels of its centre,
    // then lets go, which ends the loop. The stick's vertical axis runs opposite to the screen's,
    // hence the minus sign below.
    const Vec2 way = mode.Center() - Devices::MousePosition(), lean = way.Length() > 40 ? way / way.Length() : Vec2{};
    Devices::SimulateGamepadAxis("leftx", lean.x);
    Devices::SimulateGamepadAxis("lefty", -lean.y);
    return lean == Vec2{};
  }));
  FrameLoop::Run(0.1f);
  Press("a", &Devices::SimulateGamepadButton);
  AwaitFade();
  // The focus is still on the battle button. If the press went there as well as to the cursor, a
  // search would begin instead of the choice of modes.
  EXPECT_EQ(Active(), WindowType::BattleModes);
  Press("b", &Devices::SimulateGamepadButton);
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::Lobby);
}

TEST_F(LobbyTest, KitsAreBoughtAndSwitched) {
  Start();
  Click("Kit3");
  // Kits are bought in order, so without the second kit the third offers a hint and no purchase.
  EXPECT_FALSE(Popup());
  EXPECT_THAT(TextOf("Kit3/Hint/Label"), HasSubstr("Kit 3. Buy the kits before"));
  Click("Cups");
  EXPECT_THAT(TextOf("Cups/Hint/Label"), HasSubstr("Trophies"));
  // Opening one hint closes the one before.
  EXPECT_EQ(TextOf("Kit3/Hint/Label"), "(hidden)");
  Click("Kit2");
  ASSERT_TRUE(Popup());
  AwaitFade();
  // The return key confirms the purchase, and the new kit is chosen at once.
  Press("return");
  Settle();
  ASSERT_EQ(Kit().Slot, 2);
  // Changes the weapon of the second kit. The first must still have its own when it is chosen
  // again.
  Kit().WeaponSlot.Set(WeaponOf(kHeron), true, false);
  EXPECT_EQ(TextOf("Kit/Main/Name"), "Heron");
  Click("Kit1");
  EXPECT_EQ(TextOf("Kit/Main/Name"), "Badger");
}

TEST_F(LobbyTest, GrenadesUsedInABattleAreSubtractedEvenIfItsReportIsLate) {
  Start();
  FrameLoop::Run(15);  // if a battle's report arrives soon after the start, the client loads the profile again
  ASSERT_EQ(TextOf("Kit/Gear/Item/Count"), "20");
  // Saves two used grenades on the backend, past the client. The menu must find out by itself: 20
  // - 2 = 18.
  backend.gameLogic.Save(player, {.UsedGrenades = gamelogic::UserSaveData::UsedItems{{kFrag, 2}}});
  Settle();
  EXPECT_EQ(TextOf("Kit/Gear/Item/Count"), "18");
}

TEST_F(LobbyTest, AnAchievementIsOnTheBadgeEvenIfTheReportOfItsBattleIsLate) {
  constexpr int kFirstBattle = 201;
  Start();
  FrameLoop::Run(15);  // as above
  const std::string before = TextOf("Entries/Quests/Badge/Label");
  // Completes the achievement on the backend alone. Only a change of the badge is checked, because
  // the number before depends on the player's other entries.
  const gamelogic::Achievement complete{.ID = kFirstBattle, .Value = 1, .Complete = true};
  backend.gameLogic.Save(player, {.Achievement = std::vector{complete}});
  Settle();
  EXPECT_NE(TextOf("Entries/Quests/Badge/Label"), before);
}

TEST_F(LobbyTest, TheQuestsOfANewDayAppearWhileThePlayerLooksAtThem) {
  Start();
  // Marks the quests in all slots as claimed, so the panel shows the time until new ones and the
  // sign for done.
  player.quests.claimed = backend::QuestBook::kSlots;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  EXPECT_THAT(TextOf("Quests/Hint"), HasSubstr("New quests in"));
  EXPECT_TRUE(Part("Quests/Done").IsActive());

  DailyQuestsManager& quests = DailyQuestsManager::Instance();
  // Moves the clock one second past the moment of renewal. The quests must then arrive without a
  // new start or a click.
  Time::AdvanceReal(static_cast<double>(quests.SecLeftToAllQuestsUpdating()) + 1);
  FrameLoop::Run(2);
  Settle();
  const ActiveQuest* const quest = quests.GetCurrentQuest();
  ASSERT_TRUE(quest);
  EXPECT_EQ(TextOf("Quests/Count"), Format("0/{0}", quest->TargetValue));
  EXPECT_FALSE(Part("Quests/Done").IsActive());

  // With no quests at all, the panel falls back to its general hint and hides the chest.
  quests.InitTodayQuests({});
  EXPECT_EQ(TextOf("Quests/Hint"), Localisation::Translate("Menu/hintQuests"));
  EXPECT_FALSE(Part("Quests/Chest").IsActive());
}

TEST_F(LobbyTest, TheChosenKitOutlivesARestartWhileThePlayerHasIt) {
  // Gives the player a second kit without buying it.
  player.kits[2] = player.kits[1];
  Start();
  Click("Kit2");
  Restart();
  EXPECT_EQ(Kit().Slot, 2);
  // The remembered kit no longer exists after this, so the next start must fall back to the first.
  player.kits.erase(2);
  Restart();
  EXPECT_EQ(Kit().Slot, 1);
}

TEST_F(LobbyTest, TheSearchPromisesNoLongerThanTheseServersTake) {
  Start();
  Scenes::Load("LoadingBattle");
  auto& window = *Scenes::FindComponent<LoadingBattleWindowV2>();
  // The window is driven directly, without a real search, so the estimate is there as soon as the
  // search is announced.
  window.Init(RoomConnectionMode::Fast, {}, {});
  window.OnSearchingForRoom();
  EXPECT_THAT(Templates::FindPart(window.Owner(), "Estimate")->GetComponent<Text>()->GetText(),
              testing::ContainsRegex("about [2-4] s"));
}

// --- modes and battles

TEST_F(LobbyTest, OnlyAnOpenModeThatTheGridShowsIsKept) {
  player.info.lvl = 7;
  Start();
  OpenModes();
  // NONE is the tile that is selected as long as the player has chosen no mode.
  EXPECT_EQ(StateOf(NONE), TileState::Selected);
  EXPECT_EQ(StateOf(DEATHMATCH_KNIVES), TileState::Unlocked);
  EXPECT_EQ(StateOf(GUN_GAME), TileState::Locked);
  EXPECT_EQ(TextOf("GUN_GAME/Locked/Label"), "Level 10");
  EXPECT_EQ(GameModesGridV2::GetModeState(MONEY_BAG), TileState::UnderDevelopment);
  Click("GUN_GAME");
  AwaitFade();
  // A click on a locked tile leaves the selection as it was.
  EXPECT_EQ(StateOf(NONE), TileState::Selected);

  Click("CONTROL_POINTS");
  Click("TEAM_DEATHMATCH");  // ignored, because the tiles are still animated
  AwaitFade();
  EXPECT_EQ(StateOf(CONTROL_POINTS), TileState::Selected);
  EXPECT_EQ(StateOf(NONE), TileState::Unlocked);
  // The choice must survive a restart and name the mode on the lobby's button.
  Restart();
  EXPECT_EQ(TextOf("Fight/Mode/Name"), "Control points");

  // The player chose this mode on another server, where all modes are open. Here it is still locked.
  ChosenMode::Set(GUN_GAME);
  // Set accepts the mode, but reading it checks whether it is open here, and a locked one counts
  // as no choice.
  EXPECT_EQ(ChosenMode::Get(), NONE);
}

TEST_F(LobbyTest, ASquadsGridHasNoRandomModeAndKeepsNoChoice) {
  Start();
  // Builds a small grid with two tiles: a plain one, which is the random mode, and one for BOMB.
  const SceneObject& popup = SceneObject::Clone(*Templates::Read(R"({"GameModesGridV2":{"isPopup":true},"children":[
    {"template":"Menu/ModeTile"},{"template":"Menu/ModeTile","BaseBattleModeItemViewV2":{"battleMode":"BOMB"}}]})",
                                                                 "Grid"));
  auto& grid = *popup.GetComponent<GameModesGridV2>();
  grid.RemoveRandomModeViewItem();
  EXPECT_FALSE(popup.Child(0).IsActive());
  grid.SelectMode(TEAM_DEATHMATCH);
  AwaitFade();
  popup.Child(1).GetComponent<Button>()->Click();
  AwaitFade();
  // Without the random tile, NONE can't be selected, so BOMB stays. The player's own choice
  // outside the squad must not change either.
  grid.SelectMode(NONE);
  AwaitFade();
  EXPECT_EQ(grid.SelectedMode, BOMB);
  EXPECT_EQ(ChosenMode::Get(), NONE);
}

TEST_F(LobbyTest, TheBattleButtonSearchesAndCancelLeadsBack) {
  Start();
  Errors();
  Click("Battle");
  ASSERT_TRUE(FrameLoop::RunUntil(&Scenes::FindComponent<LoadingBattleWindowV2>, 2));
  Click(*Templates::FindPart(Scenes::FindComponent<LoadingBattleWindowV2>()->Owner(), "Searching/Cancel"));
  ASSERT_TRUE(AwaitLobby());
  // Lets a minute pass in steps of a quarter second, so that a late answer to the cancelled search
  // would have the time to open a battle or a popup.
  FrameLoop::Run(60, 0.25f);
  EXPECT_EQ(Active(), WindowType::Lobby);
  EXPECT_FALSE(Battle() || Popup() || Windows().IsBlocked());
}

TEST_F(LobbyTest, AGamepadChoosesAModeEntersItsRoomAndComesBack) {
  Start();
  Devices::SimulateGamepad(true);
  const auto press = [](std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) Press(button, &Devices::SimulateGamepadButton);
    AwaitFade();
  };
  press({"dpup", "dpup", "a"});  // the first press only shows which button has the focus: the battle button
  ASSERT_EQ(Active(), WindowType::BattleModes);
  press({"dpleft", "dpup", "dpleft", "dpleft", "a"});
  EXPECT_EQ(StateOf(SHORT_TEAM_DEATHMATCH), TileState::Selected);
  // After the mode is chosen, the same button starts the search without another move of the focus.
  press({"a"});
  ASSERT_TRUE(FrameLoop::RunUntil(&Battle, 90, 0.1f));
  EXPECT_EQ(Battle()->GameMode().Type(), SHORT_TEAM_DEATHMATCH);

  BattleServerConnectionController::Instance().LeaveRoomByUser();
  ASSERT_TRUE(AwaitLobby());
  EXPECT_EQ(Part<LobbyWindowV2>("Lobby").SelectedMode(), SHORT_TEAM_DEATHMATCH);
  EXPECT_FALSE(Popup() || Windows().IsBlocked());
  AwaitFade();
  // No direction is pressed first: after the return from a battle, the battle button must have the
  // focus again.
  press({"a"});
  EXPECT_TRUE(FrameLoop::RunUntil(&Battle, 90, 0.1f));
}

TEST_F(LobbyTest, SmallWidgetsSayWhenALockOpensAndFindTheMessageBefore) {
  Start();
  const SceneObject& screen = SceneObject::Clone(*Templates::Read(R"({
    "AccesLimiterUIHover":{"locLabel":"Hint"},"BaseScrollPanelWithAutoScrollV2":{"table":"Table"},"children":[
      {"name":"Hint","term":""},
      {"name":"Table","column":0,"children":[{"height":9},{"height":9,"active":false},{"height":9}]}]})",
                                                                  "Widgets"));
  // A level of -1 means that no level opens the lock.
  for (const auto& [level, text] : {std::pair{-1, "Coming soon"}, {12, "Opens at level 12"}}) {
    screen.GetComponent<AccesLimiterUIHover>()->SetLevel(level);
    EXPECT_EQ(screen.Child(0).GetComponent<Text>()->GetText(), text);
  }
  const auto& chat = *screen.GetComponent<BaseScrollPanelWithAutoScrollV2>();
  const SceneObject& table = *chat.Table();
  // The child before is inactive and is skipped. The first child gets the table itself, and an
  // inactive child has no place in the row and gets null.
  EXPECT_EQ(chat.GetPrevActiveTransform(table.Child(2)), &table.Child(0));
  EXPECT_EQ(chat.GetPrevActiveTransform(table.Child(0)), &table);
  EXPECT_EQ(chat.GetPrevActiveTransform(table.Child(1)), nullptr);
}

TEST(MenuWidgets, AShortLastRowStandsInTheMiddle) {
  SceneObject& grid = SceneObject::Create("Grid");
  // Cell 1 is inactive, so five cells are laid out: three in the first row at -100, 0 and 100, and
  // two in the second. These are centred at -50 and 50, and the hidden cell leaves no gap.
  for (int i = 0; i < 6; ++i) SceneObject::Create("Cell", &grid).SetActive(i != 1);
  grid.AddComponent<CenteredUIGrid>().Reposition();
  const std::pair<int, Vec3> places[] = {
      {0, {-100, 0, 0}}, {2, {0, 0, 0}}, {3, {100, 0, 0}}, {4, {-50, -100, 0}}, {5, {50, -100, 0}}};
  for (const auto& [cell, place] : places) EXPECT_EQ(grid.Child(cell).LocalPosition(), place) << cell;
  // There is no fixture to clean up after this test, so it destroys its grid itself.
  SceneObject::DestroyNow(&grid);
}

TEST_F(LobbyTest, AClansNameInTheNoteOfAnExclusionIsPlainText) {
  Start();
  // The name contains a text tag. If the message were rich text, the tag would take effect and
  // vanish instead of being shown as typed.
  ClanExtended clan{JSON_Clan{.n = "<size=90>Owls"}};
  ClanNetworkManager::OnLocalUserExcludedEvent(&clan);
  const Text& message = *Templates::FindPart(Popup()->Owner(), "Message")->GetComponent<Text>();
  EXPECT_THAT(message.GetText(), HasSubstr("<size=90>Owls"));
  EXPECT_FALSE(message.IsRich());
}

TEST(LoadingCircle, GoesOnWhereItStood) {
  SceneObject& circle = SceneObject::Clone(
      *Templates::Read(R"({"LoadingCircle":{"centerAnchorTr":"self","angels":[0,30,60]}})", "Circle"));
  // After 1.15 seconds the circle stands at its second angle, 30. Switching it off and on must not
  // set it back to the first, 0.
  FrameLoop::Run(1.15f);
  circle.SetActive(false);
  circle.SetActive(true);
  EXPECT_NEAR(circle.LocalEulerAngles().z, 30, 0.01f);
  FrameLoop::Shutdown();
}
