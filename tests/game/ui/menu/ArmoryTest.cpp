#include "engine/device/App.h"
#include "engine/device/LocalServices.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/ADSManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/armory/SellBlueprintsWindowV2.h"
#include "game/ui/menu/armory/WeaponPartWindowV2.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class ArmoryTest : public MenuTest {
 protected:
  static void OpenWeapon(int id) {
    Weapon& weapon = *WeaponOf(id);
    WeaponsWindowV2::Open(static_cast<WeaponSlot::SlotType>(weapon.Slot), &weapon);
    AwaitFade();
  }
  static void OpenParts(int weapon, WeaponPartType type) {
    WeaponPartWindowV2::Open(*WeaponOf(weapon), type);
    AwaitFade();
  }
  static SceneObject& InPopup(std::string_view path) { return *Ref(Templates::FindPart(Popup()->Owner(), path)); }
  static std::vector<int> Listed(std::string_view window) {
    std::vector<int> ids;
    for (const auto* card : Part(window).GetComponentsInChildren<ShopCCItemViewItemV2>()) {
      ids.push_back(card->ItemModel()->ItemID);
    }
    return ids;
  }
  static void ClickCard(std::string_view window, int id) {
    for (auto* card : Part(window).GetComponentsInChildren<ShopCCItemViewItemV2>()) {
      if (card->ItemModel()->ItemID == id) return Click(card->Owner());
    }
    ADD_FAILURE() << id << " is not listed";
  }
};

}  // namespace

TEST_F(ArmoryTest, AWeaponIsBoughtAndUpgradedIntoTheKit) {
  Start();
  OpenWeapon(kWasp);
  Click("Weapons/Info/Buy/Price");
  Click(InPopup("Buy"));
  Settle();
  EXPECT_EQ(Kit().WeaponSlot[1], WeaponOf(kWasp));
  EXPECT_EQ(LocalUser::VCur(), 97'500);
  Popup()->OnCloseBtnClicked();

  Click("Weapons/Info/Upgrade/Upgrade");
  const int price = static_cast<int>(WeaponOf(kWasp)->Upgrade->Cost->VCost);
  Click(InPopup("ToBuy/Price"));
  Settle();
  Popup()->OnCloseBtnClicked();
  EXPECT_EQ(Kit().WeaponSlot[1]->ItemID, kWasp + 1);
  EXPECT_EQ(Listed("Weapons").front(), kWasp + 1);
  EXPECT_TRUE(Part("Weapons/Info/Equipped").IsActive());
  EXPECT_EQ(LocalUser::VCur(), 97'500 - price);
  EXPECT_EQ(player.info.vcur, LocalUser::VCur());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ArmoryTest, WhatIsNewIsMarkedInItsPlaceUntilItIsSeen) {
  Start();
  const auto isMarked = [](const char* slot) {
    Windows().ShowInstantly(WindowType::Equipment);
    FrameLoop::Step();
    return Part(Format("Equipment/{0}/New", slot)).IsActive();
  };
  EXPECT_FALSE(isMarked("Main"));
  CCItem::OnNewItemAdded(*WeaponOf(kWasp));
  EXPECT_TRUE(isMarked("Main"));
  OpenWeapon(kWasp);
  EXPECT_FALSE(isMarked("Main"));

  constexpr int kWarden = 411;
  EXPECT_FALSE(isMarked("Skin"));
  CCItem::OnNewItemAdded(*WearOf(kWarden));
  EXPECT_TRUE(isMarked("Skin"));
}

TEST_F(ArmoryTest, UniformsAndGlovesHaveBadgesLikeAllOtherGear) {
  player.info.vcur = 0;
  Start();
  const auto badges = [] {
    Windows().ShowInstantly(WindowType::Equipment);
    FrameLoop::Step();
    std::vector<std::string> shown;
    for (const char* badge : {"NewGloves", "BetterGloves", "Skin/Better"}) {
      shown.push_back(TextOf(Format("Equipment/{0}/Label", badge)));
    }
    return shown;
  };
  EXPECT_THAT(badges(), ElementsAre("(hidden)", "(hidden)", "(hidden)"));
  constexpr int kGripGloves = 311;
  CCItem::OnNewItemAdded(*WearOf(kGripGloves));
  LocalUser::SetVCur(100'000);                               // enough for the upgrades of his gloves and both uniforms
  UpgradesNotificationsManager::CollectAvaliableUpgToBuy();  // as on his next visit to the lobby
  EXPECT_THAT(badges(), ElementsAre("1", "1", "2"));
  Windows().ShowInstantly(WindowType::Specialization);
  constexpr int kWorkGloves = 301;
  ClickCard("Specialization", kWorkGloves);  // already selected, because he wears them
  EXPECT_THAT(badges(), ElementsAre("1", "(hidden)", "2"));
}

TEST_F(ArmoryTest, ThePanelSaysHowAnItemIsHad) {
  using enum ItemStateType;
  Start();
  const struct {
    int weapon;
    ItemStateType state;
    const char* way;
  } cases[] = {{kWasp, Enable, "Buy"},
               {kBison, Enable, "Craft"},
               {kWasp, OnlyInChest, "Elsewhere"},
               {kWasp, OnlyInSeason, "Elsewhere"},
               {kWasp, OnlyInAchievement, "Buy"},
               {kBison, OnlyInEvent, "Elsewhere"}};
  for (const auto& [id, state, way] : cases) {
    WeaponOf(id)->State = state;
    OpenWeapon(id);
    for (const char* each : {"Buy", "Craft", "Money", "Elsewhere"}) {
      EXPECT_EQ(Part(Format("Weapons/Info/NotBuyed/{0}", each)).IsActive(), std::string_view(each) == way)
          << each << " for " << EnumText(state);
    }
  }
  OpenWeapon(kBadger);  // this weapon is already in the kit
  EXPECT_FALSE(Part("Weapons/Info/NotBuyed").IsActive());
  OpenWeapon(kHeron);
  Click("Weapons/Info/Unequipped/Equip");
  EXPECT_EQ(Kit().WeaponSlot[1], WeaponOf(kHeron));
}

TEST_F(ArmoryTest, APanelNamesTheWeaponInUseBesideEachOther) {
  player.info.lvl = 12;
  Start();
  // In use, owned, for sale, and locked.
  for (const auto& [id, shown] :
       {std::pair<int, const char*>(kBadger, "(hidden)"), {kHeron, "Badger"}, {kWasp, "Badger"}, {kBison, "Badger"}}) {
    OpenWeapon(id);
    EXPECT_EQ(TextOf("Weapons/Info/Compared/Name"), shown) << id;
  }
}

TEST_F(ArmoryTest, ATabSaysItsNameWhileItIsPointedAt) {
  Start();
  OpenWeapon(kBadger);
  SceneObject& tab = Part("Weapons/Types").Child(1);
  const auto hint = [&] {
    FrameLoop::Step();
    const SceneObject& label = *Ref(Templates::FindPart(tab, "Hint/Label"));
    return label.IsActive() ? label.GetComponent<Text>()->GetText() : "";
  };
  EXPECT_EQ(hint(), "");
  Click(tab);
  EXPECT_EQ(Listed("Weapons").front(), kWasp);
  EXPECT_EQ(hint(), "Submachine guns");
  Devices::SimulateMouse({1, 1});
  EXPECT_EQ(hint(), "");

  const Vec2 middle = UiRect::Of(tab).ScreenRect().Center();
  Devices::SimulateTouch(0, TouchPhase::Began, middle);
  EXPECT_EQ(hint(), "Submachine guns");
  Devices::SimulateTouch(0, TouchPhase::Ended, middle);
  FrameLoop::Step();
  EXPECT_EQ(hint(), "");
}

TEST_F(ArmoryTest, AGamepadLeafsThroughTheTypesOfWeapons) {
  Start();
  OpenWeapon(kBadger);
  Devices::SimulateGamepad(true);
  Press("rightshoulder", &Devices::SimulateGamepadButton);
  EXPECT_EQ(Listed("Weapons").front(), kWasp);
  Press("leftshoulder", &Devices::SimulateGamepadButton);
  EXPECT_EQ(Listed("Weapons").front(), kBadger);
}

TEST_F(ArmoryTest, ASightServesSeveralWeaponsAndEachIsSentOnce) {
  Start();
  OpenParts(kBadger, WeaponPartType::OPTIC);
  EXPECT_TRUE(Part("WeaponParts/Info/Nothing/InUse").IsActive());
  ClickCard("WeaponParts", kHolo);
  Click("WeaponParts/Info/Unequipped/Equip");
  ClickCard("WeaponParts", kDot);
  Click("WeaponParts/Info/Unequipped/Equip");
  EXPECT_THAT(Settle(), IsEmpty());
  Press("escape");
  AwaitFade();
  EXPECT_THAT(Settle(), ElementsAre(HasSubstr("wid=110&s1=10&s2=0")));

  OpenParts(kHeron, WeaponPartType::OPTIC);
  ClickCard("WeaponParts", kDot);
  Click("WeaponParts/Info/Unequipped/Equip");
  EXPECT_EQ(WeaponOf(kHeron)->PartSlot()[WeaponPartType::OPTIC], PartOf(kDot));
  EXPECT_EQ(WeaponOf(kBadger)->PartSlot()[WeaponPartType::OPTIC], PartOf(kDot));
  Click("WeaponParts/None");
  Click("WeaponParts/Info/TakeOff");
  Press("escape");
  AwaitFade();
  EXPECT_THAT(Settle(), IsEmpty());  // no request, because the weapon has the same parts as before
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ArmoryTest, StandardRoundsAreShownWithoutTheWeapon) {
  Start();
  const auto shown = [] {
    AwaitFade();
    const Viewer3DController& viewers = *Ref(Viewer3DController::Instance());
    return std::pair(viewers[ContainedItemType::WeaponPartBullets]->IsShown(),
                     viewers[ContainedItemType::Weapon]->IsShown());
  };
  OpenParts(kBadger, WeaponPartType::AMMO);
  EXPECT_EQ(shown(), std::pair(true, false));
  Click(Part("WeaponParts/Types").Child(0));
  EXPECT_EQ(shown(), std::pair(false, true));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ArmoryTest, WhatIsFittedAsTheGameIsClosedIsSaved) {
  Start();
  OpenParts(kBadger, WeaponPartType::OPTIC);
  ClickCard("WeaponParts", kDot);
  Click("WeaponParts/Info/Unequipped/Equip");
  const auto isDone = [] {
    bool isBusy = false;
    App::OnClosing(isBusy);
    return !isBusy;
  };
  EXPECT_FALSE(isDone());
  EXPECT_TRUE(FrameLoop::RunUntil(isDone, 2));
  EXPECT_THAT(Settle(), ElementsAre(HasSubstr("wid=110&s1=10&s2=0")));
}

TEST_F(ArmoryTest, WhoQuitsFromTheMenuOnASlowLineKeepsWhatHeHasJustFitted) {
  Start();
  OpenParts(kBadger, WeaponPartType::OPTIC);
  ClickCard("WeaponParts", kDot);
  Click("WeaponParts/Info/Unequipped/Equip");
  backend.faults.webDelaySeconds.Set(1);
  Windows().ShowInstantly(WindowType::Lobby);
  CustomSceneManager::CloseTheGame("He has had enough");
  EXPECT_TRUE(FrameLoop::RunUntil(&FrameLoop::IsQuitting, 2.5f));
  EXPECT_EQ(std::ranges::find(player.inventory.we, kBadger, &JSON_InventoryWeapon::id)->s1, kDot);
}

TEST_F(ArmoryTest, OnlyCopiesThatNoUpgradeNeedsAreSpare) {
  // The Wasp is sold for money, so the player only needs blueprint copies for its upgrades.
  player.inventory.we.push_back({{.id = kWasp + 1}});
  player.AddCopies(kBadger, 40);
  player.AddCopies(kWasp, 40);
  Start();
  backend.faults.webDelaySeconds.Set(0.3f);
  for (const int weapon : {+kBadger, kWasp + 1}) {
    OpenWeapon(weapon);
    Click("Weapons/Info/Spare");
    AwaitFade();
    Click("SellBlueprints/Sell/Spare");
    Click("SellBlueprints/Sell/All");  // ignored until the reply to the first sale
    Settle();
    EXPECT_EQ(player.CopiesOf(weapon / 10 * 10), 10 + 25);
    EXPECT_FALSE(Part("SellBlueprints/Sell/Spare").IsActive());
    EXPECT_FALSE(Popup());
  }
  Click("SellBlueprints/Sell/All");
  Settle();
  Part<SellBlueprintsActionMenuV2>("SellBlueprints/Sell").OnSellBpBtnClicked();  // the second half of a double click
  Settle();
  EXPECT_EQ(player.CopiesOf(kWasp), 0);
  EXPECT_FALSE(Popup());
}

TEST_F(ArmoryTest, AChosenKillstreakStaysSelectedForTheOtherSlot) {
  Start();
  Kit().KillStreakSlot.Set(KillStreakOf(kRadar), KillStreakSlot::First, false);
  KillStreaksWindowV2::Open(KillStreakSlot::First);
  AwaitFade();
  const auto selected = [] {
    return dynamic_cast<KillStreaksWindowV2&>(*Windows().ActiveWindow()).SelectedItem()->ItemModel();
  };
  const auto clickSlot = [](int slot) { Click(Part("KillStreaks/Places").Child(slot - 1)); };
  EXPECT_EQ(selected(), KillStreakOf(kRadar));
  ClickCard("KillStreaks", kRockets);
  clickSlot(2);
  EXPECT_EQ(selected(), KillStreakOf(kRockets));
  Click("KillStreaks/Info/Unequipped/Equip");
  EXPECT_EQ(Kit().KillStreakSlot.GetSlotItemModel(KillStreakSlot::Second), KillStreakOf(kRockets));
  clickSlot(1);  // selects the killstreak in slot 1, because the last chosen one is already equipped
  EXPECT_EQ(selected(), KillStreakOf(kRadar));
}

TEST_F(ArmoryTest, WhileAnUpgradeTakesItsTimeAnotherMustWait) {
  Start();
  const auto show = [](int id) {
    PopupManagerV2::Instance().Show<UpgradePopup_KillstreakV2>()->Fill(KillStreakOf(id)->Upgrade.Get());
  };
  show(kRadar);
  EXPECT_TRUE(InPopup("Delay").IsActive());
  Click(InPopup("ToBuy/Price"));
  Settle();
  show(kRadar);
  EXPECT_TRUE(InPopup("Own/Running").IsActive());
  EXPECT_FALSE(InPopup("ToBuy").IsActive());
  Popup()->OnCloseBtnClicked();

  show(kRockets);
  EXPECT_TRUE(InPopup("Other").IsActive());
  EXPECT_FALSE(InPopup("Level").IsActive());
  backend.faults.webDelaySeconds.Set(0.3f);
  for (int clicks = 0; clicks < 2; ++clicks) Click(InPopup("Busy/Price"));  // finishes the other upgrade for gold
  Settle();
  EXPECT_EQ(KillStreakOf(kRadar2)->IsBuyed, true);
  ASSERT_TRUE(Popup());
  EXPECT_TRUE(InPopup("ToBuy").IsActive());
}

TEST_F(ArmoryTest, AnAdvertThatLoadsLateStillShortensTheUpgradeThatIsShown) {
  LocalAdverts& network = RewardedAdverts::Install(std::make_unique<LocalAdverts>());
  Deployment::Current().advertsKey = "test";
  network.hasAdverts = false;
  Start();
  BaseUpgrade& radar = *KillStreakOf(kRadar)->Upgrade;
  ShopManager::Instance().UpgradesManager.BuyKillStreakUpgrade(radar, 0);
  Settle();
  PopupManagerV2::Instance().Show<UpgradePopup_KillstreakV2>()->Fill(&radar);
  EXPECT_FALSE(InPopup("Advert").IsActive());
  network.hasAdverts = true;
  // HaveAds loads the next advert half a minute after the last attempt.
  EXPECT_TRUE(FrameLoop::RunUntil(
      [] { return ADSManager::HaveAds(ADSType::UpgradeKillstrike) && InPopup("Advert").IsActive(); }, 60));
}

// The rifle and the radar have upgrade chains with the same id.
TEST_F(ArmoryTest, AnUpgradeOfAnotherTypeLeavesTheOpenPopupAlone) {
  Start();
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  BaseUpgrade& radar = *KillStreakOf(kRadar)->Upgrade;
  upgrades.BuyKillStreakUpgrade(radar, 0);
  Settle();
  PopupManagerV2::Instance().Show<UpgradePopup_WeaponV2>()->Fill(WeaponOf(kBadger)->Upgrade.Get());
  upgrades.ForceFinishKillstreakUpgrade(radar, 0);
  Settle();
  EXPECT_TRUE(KillStreakOf(kRadar2)->IsBuyed);
  ASSERT_TRUE(Popup());
  EXPECT_EQ(Popup()->CurrentType(), PopupType::UpgradePopup_Weapon);
}
