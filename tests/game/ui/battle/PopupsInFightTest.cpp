// Reads and uses the popups of a battle as a player would, against the real server.

#include <gmock/gmock.h>

#include "engine/device/LocalServices.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/protocol/Deployment.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/ui/battle/panels/messages/FragSigns.h"
#include "game/ui/battle/popups/respawn/KillerInfoPanel.h"
#include "game/ui/battle/popups/scores/TabScorePopupScrollItemV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class BattlePopups : public ClientBattleTest {
 protected:
  static constexpr int kOtherRifle = 120;

  static PopupType Top() {
    const PopupInfoV2* const top = PopupManagerV2::Instance().TopPopup();
    return top ? top->CurrentType() : PopupType::None;
  }
  static bool AwaitTop(PopupType type, float seconds = 10) {
    const bool hasCome = Await([&] { return Top() == type; }, seconds);
    Run(0.5f);
    return hasCome;
  }
  static SceneObject& PartOfTop(std::string_view path) {
    return display::Part(Ref(PopupManagerV2::Instance().TopPopup())->Owner(), path);
  }
  static std::string Says(std::string_view path) { return display::Words(PartOfTop(path)); }
  // Returns "Name kills:deaths points" for each row, from top to bottom.
  static std::vector<std::string> Lines(std::string_view table) {
    std::vector<std::string> lines;
    for (const auto* const row : PartOfTop(table).GetComponentsInChildren<TabScorePopupScrollItemV2>()) {
      const auto cell = [&](const char* name) { return display::Words(display::Part(row->Owner(), name)); };
      lines.push_back(Format("{0} {1}:{2} {3}", cell("Name"), cell("Kills"), cell("Deaths"), cell("Points")));
    }
    return lines;
  }

  static void Click(std::string_view path) {
    Devices::SimulateMouse(UiRect::Of(PartOfTop(path)).ScreenRect().Center());
    Run(0.05f);
    FireOnce();
  }
  static void Tap(std::string_view key) {
    Press(key);
    Run(0.3f);
  }
  static void TapPad(std::string_view button) {
    Devices::SimulateGamepadButton(button, true);
    Run(0.05f);
    Devices::SimulateGamepadButton(button, false);
    Run(0.5f);
  }
  static void AwaitLife() {
    ASSERT_TRUE(Await([] { return !Me().IsDead() && !Me().IsInvulnerable(); }));
    EXPECT_EQ(Top(), PopupType::None);
    EXPECT_TRUE(Devices::IsMouseLocked());
  }
  // Plays a battle that is won with one kill, up to the tab with the rewards.
  void WinAndSeeTheRewards(GameModeType mode) {
    Settings().battleKills = 1;
    Begin(1, mode);
    SpawnMe();
    Spawn(Enemy());
    ShootDown(BodyOf(Enemy()));
    ASSERT_TRUE(AwaitTop(PopupType::BattleResultsPopup, 25));
    Tap("return");
    Run(3);
  }
  // The second kit has another rifle.
  void BeginWithTwoKits() {
    EnterMenu();
    account->Give(CCItemType::WEAPON, kOtherRifle);
    account->kits[2] = account->kits[1];
    account->kits[2].weapons[0] = kOtherRifle;
    LocalUser::RequestRefreshAll({});
    Run(1);
    Begin();
  }
  void OfferAdverts(AdvertEnd end) {
    Deployment::Current().advertsKey = "test";
    static_cast<LocalAdverts&>(RewardedAdverts::Install(std::make_unique<LocalAdverts>())).end = end;
    EnterMenu();
    account->info.lvl = 2;
    LocalUser::RequestRefreshLite();
    Configuration::AdsRewardX2Enable = true;
    Configuration::AdsIronSourceCount = 10;
  }
  // Plays a battle and watches the advert. Returns the credits that the battle has paid.
  int AskForTwiceTheReward(AdvertEnd end) {
    OfferAdverts(end);
    _creditsBefore = account->info.vcur;
    WinAndSeeTheRewards(kTeams);
    const int paid = CreditsGained();
    Tap("return");
    Click("Watch");
    Run(2);
    return paid;
  }
  int CreditsGained() const { return account->info.vcur - _creditsBefore; }

 private:
  int _creditsBefore = 0;
};

}  // namespace

// The card shows killstreaks that are weapons as well as those that create units.
TEST_F(BattlePopups, TheKillersCardNamesEveryKillstreak) {
  Begin(1);
  FragKill frag(BodyOf(Enemy()), Me(), Me().UserID());
  for (const auto& killstreak : ShopManager::Instance().KillStreaks) {
    frag.KillerType = battle::KillerType::Weapon;
    frag.KillerDamageSourceInnerID = -killstreak->ItemID;
    EXPECT_EQ(KillerInfoPanel::FindDeadlyItem(frag), killstreak.get()) << killstreak->SystemName;
    frag.KillerType = battle::KillerType::BattleUnit;
    frag.KillerDamageSourceInnerType = static_cast<uint8_t>(BattleUnitType::WeaponPursuer);
    frag.KillerDamageSourceInnerID = killstreak->ItemID;
    EXPECT_EQ(KillerInfoPanel::FindDeadlyItem(frag), killstreak.get()) << killstreak->SystemName;
  }
  constexpr int kFragGrenade = 2, kSnowLauncher = 320;
  frag.KillerDamageSourceInnerType = static_cast<uint8_t>(BattleUnitType::Grenade);
  frag.KillerDamageSourceInnerID = kFragGrenade;
  EXPECT_EQ(FragSigns::GetSpriteName(frag), "kill_Grenade");
  frag.LauncherID = -kSnowLauncher;
  EXPECT_EQ(FragSigns::GetSpriteName(frag), "kill_SnowGrenadeLauncher");
  EXPECT_EQ(KillerInfoPanel::FindDeadlyItem(frag.WithLauncher())->ItemID, kSnowLauncher);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, TheKillersCardCountsHisDeathByTheDeadPlayersGrenade) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  LetKill(Enemy(), Me());
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  EXPECT_EQ(Says("ByPlayer/Mine") + ":" + Says("ByPlayer/His"), "0:1");
  SendToClient(battle::KillPlayerEvent{
      .ActorNr = Me().ActorID(), .TargetID = BodyOf(Enemy()).ActorID(), .KillerType = battle::KillerType::BattleUnit});
  EXPECT_EQ(Says("ByPlayer/Mine") + ":" + Says("ByPlayer/His"), "1:1");
}

TEST_F(BattlePopups, LeadFromTheWarmUpThroughTwoLivesToTheResultsAndTheLobby) {
  Settings().battleKills = 2;
  Begin();
  const int credits = account->info.vcur, experience = account->info.exp.cur, trophies = account->info.trop;
  const std::string me = ScoreOf(Me()).UserName, enemy = ScoreOf(BodyOf(Enemy())).UserName;
  Place(Me().UserID(), kHome, kHomeHeading);

  // In the last seconds of the warm-up players cannot spawn, and the key must not close the popup.
  battle::StartWarmupStateEvent warmup;
  warmup.WhenStateWillFinish = BattleTimeMSec() + 3000;
  SendToClient(warmup);
  Run(0.3f);
  EXPECT_EQ(Says("Seconds"), "3");
  Tap("space");
  ASSERT_EQ(Top(), PopupType::RespawnPopup);
  battle::StartRoundStateEvent round;
  round.WhenStateWillFinish = BattleTimeMSec() + 200'000;
  SendToClient(round);
  Run(0.3f);
  EXPECT_EQ(Says("Main/Name"), "Badger");
  EXPECT_EQ(Says("Booster/Count"), "10");
  EXPECT_FALSE(Devices::IsMouseLocked());
  Click("Go");
  AwaitLife();

  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  Tap("tab");
  EXPECT_THAT(Lines("Blue"), ElementsAre(Format("{0} 1:0 {1}", me, ScoreOf(Me()).Points)));
  EXPECT_THAT(Lines("Red"), ElementsAre(enemy + " 0:1 0"));
  EXPECT_TRUE(PartOfTop("Red/Dead").IsActive());
  Spawn(Enemy());
  EXPECT_FALSE(PartOfTop("Red/Dead").IsActive());

  // The score table closes when the player dies.
  LetKill(Enemy(), Me());
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  EXPECT_EQ(Says("Killer"), enemy);
  EXPECT_EQ(Says("ByPlayer/Weapon/Name"), "Badger");
  EXPECT_EQ(Says("Health"), ToText(BodyOf(Enemy()).Health()));
  EXPECT_EQ(Says("ByPlayer/Mine") + Says("ByPlayer/His"), "11");
  Tap("space");
  AwaitLife();

  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitTop(PopupType::TMBattleShortResultPopup));
  EXPECT_EQ(Says("Word"), "Victory");
  EXPECT_EQ(Says("Mine/Score") + ":" + Says("Theirs/Score"), "100:50");
  const std::string shortTrophies = Says("Trophies/Value");
  EXPECT_FALSE(Devices::IsMouseLocked());

  ASSERT_TRUE(AwaitTop(PopupType::MvpPopup));
  Run(3);
  EXPECT_EQ(Says("First/Name") + " " + Says("First/Kills"), Me().UserName() + " 2");
  EXPECT_FALSE(PartOfTop("Second").IsActive());  // the losing player is not shown
  EXPECT_THAT(Errors(), IsEmpty());
  const Ref<SceneObject> figure = Scenes::FindObject("MVP 1");
  EXPECT_NE(figure->GetComponent<MenuCharacter>()->Weapon(), nullptr);
  EXPECT_GT(figure->Position().y, 0);

  ASSERT_TRUE(AwaitTop(PopupType::BattleResultsPopup, 20));
  EXPECT_THAT(Lines("Teams/Red"), ElementsAre(testing::StartsWith(enemy + " 1:2 ")));
  Tap("return");
  Run(3);
  EXPECT_GT(account->info.vcur, credits);
  EXPECT_EQ(Says("Plain/Credits/Value"), Format("+{0}", account->info.vcur - credits));
  EXPECT_EQ(Says("Plain/Exp/Value"), Format("+{0}", account->info.exp.cur - experience));
  EXPECT_EQ(Says("Result/Trophies/Value"), Format("+{0}", account->info.trop - trophies));
  EXPECT_EQ(Says("Result/Trophies/Value"), shortTrophies);
  EXPECT_EQ(Says("Figure"),
            Format("<color=#d1f0ffff>{0}</color> / 1200", account->info.exp.cur - account->info.exp.min));

  for (int tabs = 0; tabs < 2 && Top() == PopupType::BattleResultsPopup; ++tabs) Tap("escape");
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
  EXPECT_EQ(LocalUser::VCur(), account->info.vcur);
  // Two errors are expected: leaving a room always logs LeaveRoomByTimeout, and desktops have no adverts.
  EXPECT_THAT(Errors(), Each(AnyOf(HasSubstr("LeaveRoomByTimeout"), HasSubstr("[ADS"))));
}

TEST_F(BattlePopups, ShowTheBestWithWhatTheyWearOnTheirBacks) {
  constexpr int kDayPack = 701;
  Settings().battleKills = 1;
  Begin();
  Wear* const pack = FindItem(ShopManager::Instance().Wears, kDayPack);
  ASSERT_TRUE(pack);
  Ref(LocalUser::KitsCtrl().SelectedKit())->View.SetWear(pack->WearType, pack);
  SpawnMe();
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitTop(PopupType::MvpPopup, 20));
  const BaseWearController& wears = Ref(Scenes::FindObject("MVP 1"))->GetComponent<MenuCharacter>()->wearController();
  EXPECT_TRUE(Await([&] { return wears.IsAccessoryWithNameAlreadyApplied(pack->WearType, pack->SystemName); }, 3));
}

TEST_F(BattlePopups, ShowAPlayerWithPremiumWhatTheServerPaysHim) {
  EnterMenu();
  account->info.pE = 2'000'000'000;
  account->info.exp.cur = account->info.exp.max - 1;
  LocalUser::RequestRefreshLite();
  const int credits = account->info.vcur, needed = account->info.exp.max - account->info.exp.min;
  WinAndSeeTheRewards(GameModeType::DEATHMATCH);
  EXPECT_EQ(Says("Result/Word"), "Place 1");
  EXPECT_EQ(Says("Figure"), Format("<color=#d1f0ffff>{0}</color> / {0}", needed))
      << "the rest counts for the next level";
  EXPECT_EQ(Says("Premium/Credits/Value"), ToText(account->info.vcur - credits));
}

TEST_F(BattlePopups, AnnounceNoLevelAfterTheLast) {
  EnterMenu();
  account->info.lvl = SEventsManager::Instance().NewLevelRewards().rbegin()->first;
  account->info.exp.cur = account->info.exp.max - 1;
  LocalUser::RequestRefreshLite();
  WinAndSeeTheRewards(GameModeType::DEATHMATCH);
  EXPECT_TRUE(PartOfTop("Experience/Level").IsActive());
  for (const char* const part : {"Experience/NextLevel", "Experience/NextRank", "Experience/NewLevel"})
    EXPECT_FALSE(PartOfTop(part).IsActive()) << part;
}

TEST_F(BattlePopups, SellPremiumBesideTheRewardsWhileHeCanPay) {
  OfferAdverts(AdvertEnd::Finished);
  account->info.rcur = 45;
  LocalUser::RequestRefreshLite();
  WinAndSeeTheRewards(kTeams);
  EXPECT_EQ(Says("Result/LeagueName"), "Deckhand III");
  const std::string paid = Says("Plain/Credits/Value");
  EXPECT_TRUE(PartOfTop("TakeX2").IsActive());
  Click("Premium/Price");
  ASSERT_EQ(Top(), PopupType::PurchaseConfirmationPopup);
  Click("Buy");
  ASSERT_TRUE(AwaitTop(PopupType::BattleResultsPopup, 1));
  EXPECT_EQ(Says("Plain/Credits/Value"), paid) << "the amounts do not count up again";
  Run(1);
  EXPECT_EQ(account->info.rcur, 5);
  EXPECT_TRUE(LocalUser::HavePremium());
  EXPECT_EQ(Says("Premium/Active"), "From the next battle on");
  EXPECT_FALSE(PartOfTop("Premium/Offer").IsActive());
  EXPECT_FALSE(PartOfTop("TakeX2").IsActive()) << "premium replaces the adverts";
  EXPECT_EQ(Says("Plain/Credits/Value"), paid) << "it counts from the next battle on";
}

TEST_F(BattlePopups, DoubleTheRewardForAnAdvertThatHeHasWatched) {
  const int paid = AskForTwiceTheReward(AdvertEnd::Finished);
  ASSERT_EQ(Top(), PopupType::BattleResultsPopup);
  EXPECT_GT(paid, 0);
  EXPECT_EQ(CreditsGained(), 2 * paid);
  Tap("return");
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
  EXPECT_EQ(LocalUser::VCur(), account->info.vcur);
}

TEST_F(BattlePopups, DoubleTheRewardEvenIfTheSquadsLeaderStartsABattleDuringTheAdvert) {
  OfferAdverts(AdvertEnd::Finished);
  const int before = account->info.vcur;
  WinAndSeeTheRewards(kTeams);
  const int paid = account->info.vcur - before;
  static Callback<int> endAdvert;
  LocalQuestion::show = [](const LocalQuestion&, const Callback<int>& answer) { endAdvert = answer; };
  Tap("return");
  Click("Watch");
  LocalQuestion::show = nullptr;
  ASSERT_TRUE(endAdvert);
  CustomSceneManager::LoadScene(SceneNames::LoadingBattle);
  constexpr int kWatched = 0;
  endAdvert(kWatched);
  Run(2);
  EXPECT_GT(paid, 0);
  EXPECT_EQ(account->info.vcur - before, 2 * paid);
}

TEST_F(BattlePopups, DoubleNothingForOneThatHeHasSkipped) {
  const int paid = AskForTwiceTheReward(AdvertEnd::Skipped);
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
  EXPECT_EQ(CreditsGained(), paid);
}

TEST_F(BattlePopups, TellOneWhoFellInHisRushWhy) {
  Begin(1, GameModeType::DEADLINE_RUSH);
  SpawnMe();
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup, 26));
  EXPECT_EQ(Says("Cause"), "No kill in time");
  EXPECT_FALSE(PartOfTop("ByPlayer").IsActive());
}

TEST_F(BattlePopups, LetTheDeadWatchTheirTeam) {
  Begin(5);
  SpawnMe();
  Spawn(Enemy());
  Spawn(Ally(0), kHome + Vec3{0, 0, 2});
  Spawn(Ally(1), kHome + Vec3{-2, 0, 0});
  LetKill(Enemy(), Me());
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  Click("Dismiss");
  Run(3);  // until the kill cam has ended
  const BattleCameraManager& cameras = *Battle().BattleCameraController();
  Click("Next");
  const int first = cameras.IsSpectatingPlayer(BodyOf(Ally(0))) ? 1 : 0;
  EXPECT_TRUE(cameras.IsSpectatingPlayer(BodyOf(Ally(1 - first))));
  LetKill(Enemy(), BodyOf(Ally(1 - first)));
  ASSERT_TRUE(Me().IsDead() && BodyOf(Ally(1 - first)).IsDead());
  EXPECT_TRUE(cameras.IsSpectatingPlayer(BodyOf(Ally(first))));
  Ally(first).Leave();
  Run(0.5f);
  EXPECT_FALSE(PartOfTop("Next").GetComponent<Button>()->IsInteractable());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, AskAPlayerOfTheTableToBeAFriend) {
  Begin();
  SpawnMe();
  Tap("tab");
  EXPECT_FALSE(PartOfTop("Blue/Befriend").IsActive());
  Click("Red/Befriend");
  Run(1);
  EXPECT_FALSE(PartOfTop("Red/Befriend").IsActive());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, GiveTheMouseBackOnlyWhenTheLastHasGone) {
  Begin();
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  const auto expect = [](std::string_view key, PopupType top) {
    Tap(key);
    EXPECT_EQ(Top(), top) << "after " << key;
    EXPECT_EQ(Devices::IsMouseLocked(), top == PopupType::None) << "after " << key;
  };
  expect("escape", PopupType::GameMenuPopup);
  expect("escape", PopupType::RespawnPopup);
  expect("tab", PopupType::TMTabScorePopup);
  expect("tab", PopupType::RespawnPopup);
  Tap("space");
  AwaitLife();
  expect("tab", PopupType::TMTabScorePopup);
  expect("tab", PopupType::None);
  expect("tab", PopupType::TMTabScorePopup);
  expect("escape", PopupType::None);
  expect("return", PopupType::ChatPopup);
  expect("escape", PopupType::None);
  expect("escape", PopupType::GameMenuPopup);
  Click("Leave");
  EXPECT_EQ(Top(), PopupType::LeaveBattlePopup);
  EXPECT_FALSE(Devices::IsMouseLocked());
  expect("escape", PopupType::None);

  expect("escape", PopupType::GameMenuPopup);
  Click("Settings");
  expect("escape", PopupType::None);
  expect("escape", PopupType::GameMenuPopup);
  Click("Leave");
  EXPECT_THAT(Errors(), IsEmpty());
  Click("Cancel");  // the left button leaves the battle
  EXPECT_TRUE(AwaitMenu());
}

TEST_F(BattlePopups, ServeASpectatorToo) {
  EnterMenu();
  const Other& ann = Join();
  Join();
  AwaitBattles();
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             ann.Room().properties.RoomID);
  AwaitBattle();
  Run(1);
  Errors();
  Tap("tab");
  ASSERT_EQ(Top(), PopupType::TMTabScorePopup);
  EXPECT_EQ(Lines("Blue").size() + Lines("Red").size(), 2u);
  Tap("tab");
  EXPECT_EQ(Top(), PopupType::None);
  Tap("escape");
  EXPECT_EQ(Top(), PopupType::GameMenuPopup);
  EXPECT_THAT(Errors(), IsEmpty());
}

// Bots look like players who have not replied yet, so that they cannot be recognised.
TEST_F(BattlePopups, ABotWhoIsAskedForFriendshipStaysAsked) {
  Settings().bots = BattleAIMode::MultiPlayerAI;
  Begin(0);
  SpawnMe();
  for (int times = 0; times < 2; ++times) {
    Tap("tab");
    for (auto* const row : PartOfTop("Red").GetComponentsInChildren<TabScorePopupScrollItemV2>()) {
      if (times == 0) row->OnAddToFriendBtnClicked();
      EXPECT_FALSE(display::Part(row->Owner(), "Befriend").IsActive()) << row->PlayerData()->UserID;
      EXPECT_TRUE(display::Part(row->Owner(), "Asked").IsActive()) << row->PlayerData()->UserID;
    }
    Tap("tab");
  }
}

// Open popups neither prevent death nor the next life, and are visible again afterwards.
TEST_F(BattlePopups, ThatAreOpenAtHisDeathWaitForHim) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const auto dieAndReturn = [this](PopupType open) {
    ASSERT_EQ(Top(), open);
    LetKill(Enemy(), Me());
    ASSERT_TRUE(Await([] { return !Me().IsDead() && !Me().IsInvulnerable(); }, 25));
    EXPECT_EQ(Top(), open);
    EXPECT_FALSE(Devices::IsMouseLocked());
    EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  };
  const auto close = [] {
    Tap("escape");
    EXPECT_EQ(Top(), PopupType::None);
    EXPECT_TRUE(Devices::IsMouseLocked());
  };
  Tap("escape");
  dieAndReturn(PopupType::GameMenuPopup);
  Click("Settings");
  dieAndReturn(PopupType::SettingsPopup);
  close();
  Hold("tab", 1);
  dieAndReturn(PopupType::ChatPopup);
  EXPECT_TRUE(PopupManagerV2::Instance().TopPopup()->Owner().GetComponentInChildren<InputField>()->IsFocused());
  close();
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, ThatAreOpenAtTheEndCostHimNoneOfTheResults) {
  Settings().battleSeconds = 20;
  Begin();
  Devices::SimulateGamepad(true);
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  Tap("tab");
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 15));
  EXPECT_EQ(Top(), PopupType()) << "the scores go with the popup that they covered";
  Tap("escape");
  ASSERT_EQ(Top(), PopupType::GameMenuPopup);
  Click("Settings");
  Click("Defaults");
  ASSERT_EQ(Top(), PopupType::ResetSettingsPopup);
  ASSERT_TRUE(AwaitTop(PopupType::TMBattleShortResultPopup, 25)) << "the question goes with the settings";
  EXPECT_EQ(Says("Word"), "Draw");
  PopupManagerV2::Instance().ShowPopup(PopupType::UserReportingPopup, PopupPriority::Critical);
  Run(10);
  PopupManagerV2::Instance().TopPopup()->Destroy();
  ASSERT_TRUE(AwaitTop(PopupType::MvpPopup, 0)) << "what covers the result does not hold it back";
  TapPad("a");
  ASSERT_TRUE(AwaitTop(PopupType::BattleResultsPopup, 3));
  EXPECT_FALSE(Devices::IsMouseLocked());
  for (int tabs = 0; tabs < 2 && Top() == PopupType::BattleResultsPopup; ++tabs) TapPad("a");
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
}

TEST_F(BattlePopups, SellHimBoostersForHisVeryNextLife) {
  EnterMenu();
  account->inventory.bo.front().cnt = 1;
  LocalUser::RequestRefreshAll({});
  Run(1);
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const auto healAndDie = [this] {
    for (int shots = 0; shots < 3; ++shots) {
      Enemy().Shoot(Me().ActorID());
      Run(0.3f);
    }
    const float hurt = Me().Health();
    Tap("b");
    Run(2);
    EXPECT_GT(Me().Health(), hurt);
    LetKill(Enemy(), Me());
    ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  };
  healAndDie();
  EXPECT_EQ(Says("Booster/Count"), "0");
  Click("Booster/Buy");
  Click("Buy");
  Tap("space");
  AwaitLife();
  healAndDie();
  EXPECT_EQ(Says("Booster/Count"), "9");

  Connection().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  Run(2);
  EXPECT_EQ(account->inventory.bo.front().cnt, 9);
}

TEST_F(BattlePopups, AreWorkedWithAGamepad) {
  Begin();
  Devices::SimulateGamepad(true);
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  TapPad("b");
  AwaitLife();
  TapPad("back");
  EXPECT_EQ(Top(), PopupType::TMTabScorePopup);
  TapPad("b");
  EXPECT_EQ(Top(), PopupType::None);
  TapPad("start");
  ASSERT_EQ(Top(), PopupType::GameMenuPopup);
  for (int steps = 0; steps < 3; ++steps) TapPad("dpdown");
  TapPad("a");
  EXPECT_EQ(Top(), PopupType::LeaveBattlePopup);
}

TEST_F(BattlePopups, LetHimChooseTheKitOfHisNextLife) {
  BeginWithTwoKits();
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  Tap("2");
  Tap("3");  // ignored, because the third kit is not bought
  EXPECT_EQ(Says("Chosen"), "Kit 2");
  Tap("space");
  AwaitLife();
  EXPECT_EQ(MyWeapon().WeaponID, kOtherRifle);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, OfferAKitThatIsBoughtWhileTheyAreOpen) {
  EnterMenu();
  account->info.vcur = account->info.rcur = 100'000;
  LocalUser::RequestRefreshLite();
  Begin();
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  LocalUser::KitsCtrl().BuyNewSlot(2, {});
  ASSERT_TRUE(AwaitTop(PopupType::PurchaseConfirmationPopup));
  Click("Buy");
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  for (const char* const kit : {"1", "2"}) {
    Tap(kit);
    EXPECT_EQ(Says("Chosen"), Format("Kit {0}", kit));
  }
}

TEST_F(BattlePopups, SellBoostersAndCountThoseThatHeHasUsed) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  for (int shots = 0; shots < 2; ++shots) {
    Enemy().Shoot(Me().ActorID());
    Run(0.3f);
  }
  Tap("b");
  Run(2);
  LetKill(Enemy(), Me());
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  EXPECT_EQ(Says("Booster/Count"), "9");

  const int credits = account->info.vcur;
  Click("Booster/Buy");
  Click("Cancel");
  EXPECT_EQ(account->info.vcur, credits);
  Click("Booster/Buy");
  const int price = std::stoi(Says("Buy/Amount"));
  Click("Buy");
  EXPECT_FALSE(PartOfTop("Explosive/Buy").GetComponent<Button>()->IsInteractable());
  Run(1);
  EXPECT_EQ(Says("Booster/Count"), "19");
  EXPECT_EQ(account->inventory.bo.front().cnt, 20);
  EXPECT_EQ(account->info.vcur, credits - price);
  EXPECT_EQ(LocalUser::VCur(), credits - price);
  EXPECT_THAT(Errors(), IsEmpty());

  // After a refusal, the balance and the counts are unchanged.
  account->info.vcur = 0;
  Click("Explosive/Buy");
  Click("Buy");
  ASSERT_TRUE(AwaitTop(PopupType::GameErrorPopup));
  Tap("escape");
  Run(1);
  EXPECT_EQ(Says("Explosive/Count"), "20");
  EXPECT_FALSE(PartOfTop("Explosive/Buy").GetComponent<Button>()->IsInteractable());

  account->info.vcur = credits;
  LocalUser::RequestRefreshLite();
  Run(1);
  EXPECT_TRUE(PartOfTop("Explosive/Buy").GetComponent<Button>()->IsInteractable());
}

TEST_F(BattlePopups, LetAGamepadChooseAKitBuyAndChat) {
  BeginWithTwoKits();
  Devices::SimulateGamepad(true);
  ASSERT_TRUE(AwaitTop(PopupType::RespawnPopup));
  TapPad("rightshoulder");
  EXPECT_EQ(Says("Chosen"), "Kit 2");
  TapPad("rightshoulder");  // there is no third kit
  EXPECT_EQ(Says("Chosen"), "Kit 2");

  const std::string before = Says("Booster/Count");
  TapPad("dpdown");
  TapPad("dpleft");
  TapPad("a");
  TapPad("a");
  Run(1);
  ASSERT_EQ(Top(), PopupType::RespawnPopup);
  EXPECT_EQ(std::stoi(Says("Booster/Count")), std::stoi(before) + 10);
  TapPad("b");
  AwaitLife();
  EXPECT_EQ(MyWeapon().WeaponID, kOtherRifle);

  const auto openChat = [] {
    Devices::SimulateGamepadButton("back", true);
    Run(1.1f);
    Devices::SimulateGamepadButton("back", false);
    return AwaitTop(PopupType::ChatPopup, 1);
  };
  ASSERT_TRUE(openChat());
  TapPad("rightshoulder");
  EXPECT_TRUE(PartOfTop("Target/All").GetComponent<Toggle>()->IsOn());
  Devices::SimulateText("hello");
  Run(0.1f);
  Tap("return");
  Run(0.5f);
  EXPECT_EQ(Top(), PopupType::None);
  ASSERT_TRUE(openChat());
  const auto lines = PartOfTop("Chat/Lines").GetComponentsInChildren<Text>();
  EXPECT_TRUE(
      std::ranges::any_of(lines, [](const Text* line) { return line->GetText().find("HELLO") != std::string::npos; }));
  TapPad("b");
  EXPECT_EQ(Top(), PopupType::None);
  EXPECT_TRUE(Devices::IsMouseLocked());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BattlePopups, LookOnBesideTheNextWhenTheTeammateFallsToo) {
  Begin(5, GameModeType::BOMB);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::EquipmentChoosing; }, 30));
  Run(0.5f);
  EXPECT_THAT(Says("Rounds"), testing::StartsWith("1/"));
  Other* const all[] = {&Ally(0), &Ally(1), &Enemy(0)};
  Place(Me().UserID(), kHome, kHomeHeading);
  Place(all[0]->UserID(), kHome + Vec3{0, 0, 2}, kHomeHeading);
  Place(all[1]->UserID(), kHome + Vec3{-9, 0, 0}, kHomeHeading);
  Place(all[2]->UserID(), kAhead, kHomeHeading + 180);
  ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 30));
  for (Other* const each : all) each->Spawn();
  ASSERT_TRUE(Await(
      [&] { return !Me().IsDead() && std::ranges::none_of(all, [](Other* each) { return BodyOf(*each).IsDead(); }); }));
  Run(5);
  LetKill(Enemy(), Me());
  ASSERT_TRUE(Me().IsDead());
  Run(6);  // until the kill cam has ended
  BattleCameraManager& cameras = *Battle().BattleCameraController();
  const auto distance = [&](const IBattlePlayer& player) {
    return (cameras.activeCamera()->Owner().Position() - player.WorldPosition()).Length();
  };
  const Ref<IBattlePlayer> watched = cameras.GetTeammate();
  ASSERT_TRUE(watched);
  EXPECT_LT(distance(*watched), 6.5f);
  LetKill(Enemy(), *watched);
  ASSERT_TRUE(watched->IsDead());
  Run(4);
  const Ref<IBattlePlayer> next = cameras.GetTeammate();
  ASSERT_TRUE(next);
  EXPECT_EQ(Battle().GameMode().CurrentState(), GameModeState::Round);
  EXPECT_LT(distance(*next), distance(*watched)) << distance(*next) << " and " << distance(*watched);
}
