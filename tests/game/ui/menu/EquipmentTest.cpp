#include "backend/battle/kits/GearBuilder.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/GrenadesAndBoostersWindowV2.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/armory/WeaponsFilterPanelV2.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/armory/WearsWindowV2.h"
#include "game/ui/menu/items/GearCharacteristics.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

// The armory's windows, through the clicks of a player.
class EquipmentTest : public MenuTest {
 protected:
  static EquipmentSelectWindowV2& Shown() { return dynamic_cast<EquipmentSelectWindowV2&>(*Windows().ActiveWindow()); }
  static void Pick(const CCItem& item) {
    for (const Ref<ItemsListWindowBaseV2::Card>& card : Shown().ViewItems()) {
      if (card->ItemModel() == &item) return card->OnItemClicked();
    }
    FAIL() << item.SystemName << " is not listed";
  }
  static void ClickIn(std::string_view part) { Click(*Ref(Templates::FindPart(Shown().Owner(), part))); }
};

}  // namespace

TEST_F(EquipmentTest, EachPlaceOfTheKitLeadsToWhatItMayHold) {
  Start();
  const std::pair<const char*, WindowType> kPlaces[] = {{"Main", WindowType::Weapons},
                                                        {"Tactical", WindowType::GrenadesAndBoostersWindow},
                                                        {"Booster", WindowType::GrenadesAndBoostersWindow},
                                                        {"Streak2", WindowType::KillStreaks},
                                                        {"Mask", WindowType::WearsWindow}};
  for (const auto& [place, window] : kPlaces) {
    Windows().ShowInstantly(WindowType::Equipment);
    FrameLoop::Step();
    Click(*Ref(Templates::FindPart(Windows().ActiveWindow()->Owner(), place)));
    AwaitFade();
    EXPECT_EQ(Active(), window) << place;
  }
}

TEST_F(EquipmentTest, ASprayersReachIsItsRangeAndNoRadius) {
  constexpr int kBarrage = 180, kSnowCannon = 310;
  Start();
  for (const auto& [id, term] : {std::pair(kBarrage, "Items/txtRadius"), std::pair(kSnowCannon, "Items/txtRange")}) {
    EXPECT_EQ(GearCharacteristics::Rows(*FindItem(ShopManager::Instance().KillStreaks, id), nullptr).front().term,
              term);
  }
}

TEST_F(EquipmentTest, AKillstreakWithoutATimeLimitIsNotComparedByItsSeconds) {
  Start();
  const KillStreak& radar = *FindItem(ShopManager::Instance().KillStreaks, kRadar);
  const KillStreak& launcher = *FindItem(ShopManager::Instance().KillStreaks, kRockets);
  EXPECT_TRUE(GearCharacteristics::Rows(launcher, &radar).back().IsEmpty());
  EXPECT_EQ(GearCharacteristics::Rows(radar, &launcher).back().other, std::nullopt);
  EXPECT_EQ(GearCharacteristics::Rows(radar, &radar).back().other, radar.DurationSec);
}

TEST_F(EquipmentTest, AKillstreakStandsInOnePlaceOfTheKit) {
  player.kits[1].killStreaks[0] = kRadar;
  Start();
  KillStreak& radar = *FindItem(ShopManager::Instance().KillStreaks, kRadar);
  KillStreak& launcher = *FindItem(ShopManager::Instance().KillStreaks, kRockets);
  KillStreaksWindowV2::Open(KillStreakSlot::Second);
  AwaitFade();
  Pick(radar);
  EXPECT_TRUE(Part("KillStreaks/Elsewhere").IsActive());
  EXPECT_FALSE(Part("KillStreaks/Unequipped").IsActive());
  Pick(launcher);
  ClickIn("States/Unequipped/Label");
  EXPECT_EQ(Kit().KillStreakSlot.IsSet(&launcher), KillStreakSlot::Second);
  EXPECT_TRUE(Part("KillStreaks/Info/Equipped").IsActive());
  FrameLoop::Run(3);
  EXPECT_EQ(player.kits[1].killStreaks[0], kRadar);
  EXPECT_EQ(player.kits[1].killStreaks[1], kRockets);
}

TEST_F(EquipmentTest, AnExtendedMagazineHoldsInABattleWhatTheMenuSays) {
  constexpr int kExtendedMagazine = 40;
  player.Give(CCItemType::WEAPON_PART, kExtendedMagazine);
  player.inventory.we[0].s4 = kExtendedMagazine;
  Start();
  const DisplayedWeaponStats shown(*WeaponOf(kBadger));
  const backend::Gear gear =
      backend::GearBuilder::Equip(backend::Dossier::Of(player, nullptr).ownedGear, 1, BattleTeam::Swat);
  const battle::WeaponDC& gun = gear.weapons.front().sent;
  EXPECT_EQ(std::pair(static_cast<int>(shown.magazine), static_cast<int>(shown.magazine + shown.reserve)),
            std::pair(gun.MaxLoadedAmmo, gun.MaxReservedAmmo));
  EXPECT_GT(gun.MaxLoadedAmmo, WeaponOf(kBadger)->LoadedAmmo);
}

TEST_F(EquipmentTest, WhatIsTriedOnIsNotWornBeforeItIsChosen) {
  constexpr int kCap = 101;
  player.Give(CCItemType::WEAR, kCap);
  Start();
  Wear& cap = *WearOf(kCap);
  WearsWindowV2::Open(CCWearType::Hats);
  AwaitFade();
  Pick(cap);
  EXPECT_FALSE(Kit().View.IsTypeDressed(CCWearType::Hats));
  ClickIn("States/Unequipped/Label");
  EXPECT_TRUE(Kit().View.IsDressed(&cap));
  Click("Wears/Nothing/Name");
  ClickIn("States/Nothing/TakeOff");
  EXPECT_FALSE(Kit().View.IsTypeDressed(CCWearType::Hats));
  FrameLoop::Run(3);
  EXPECT_EQ(player.kits[1].wears[0], 0);
}

TEST_F(EquipmentTest, WhatTheFighterDoesNotShowIsShownAsAPictureInsteadOfHim) {
  constexpr int kCap = 101, kBoots = 611, kBackpack = 701, kVest = 721;
  Start();
  const CharacterView3DContainer& fighter = *Ref(Viewer3DController::Instance()->Character());
  for (const auto& [wear, isPicture] :
       {std::pair(kCap, false), std::pair(kBoots, true), std::pair(kBackpack, false), std::pair(kVest, true)}) {
    WearsWindowV2::Open(WearOf(wear)->WearType);
    AwaitFade();
    Pick(*WearOf(wear));
    EXPECT_EQ(Part("Wears/Picture").IsActive(), isPicture) << wear;
    EXPECT_EQ(fighter.IsShown(), !isPicture) << wear;
  }
  Click("Wears/Nothing/Name");
  EXPECT_TRUE(fighter.IsShown());
}

TEST_F(EquipmentTest, TheUniformsOpenAtThatOfTheTeamWhichIsShown) {
  constexpr int kWarden = 411;
  player.Give(CCItemType::WEAR, kWarden);
  Start();
  Kit().View.Dress(WearOf(kWarden), false);
  Kit().View.Undress(CCWearType::Pants);
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    CharacterView3DContainer& fighter = *Ref(Viewer3DController::Instance()->Character());
    Windows().ShowInstantly(WindowType::Equipment);
    FrameLoop::Step();
    fighter.SetTeamSkin(team);
    for (int visit = 0; visit < 2; ++visit) {
      WearsWindowV2::Open(CCWearType::Shirts);
      AwaitFade();
      EXPECT_EQ(fighter.CurrentTeam(), team);
      EXPECT_EQ(Shown().SelectedItem() != nullptr, team == BattleTeam::Swat);
      if (Shown().SelectedItem()) EXPECT_EQ(Shown().SelectedItem()->ItemModel(), WearOf(kWarden));
      Windows().ShowInstantly(WindowType::Lobby);
    }
  }
}

TEST_F(EquipmentTest, TheWeaponsAreThoseThatCanBeHadAndTheirTabsCountTheNewOnes) {
  constexpr int kSoldByTheStore = 230;
  Start();
  NewlyAddedItemsManager::OnNewItemAdded(*WeaponOf(kHeron));
  WeaponsWindowV2::Open(WeaponSlot::SlotType::Main, WeaponOf(kWasp));
  AwaitFade();
  const auto tabs = Shown().Owner().GetComponentsInChildren<WeaponsFilterButtonV2>();
  ASSERT_EQ(tabs[0]->WpnType(), WeaponOf(kHeron)->WeaponType);
  EXPECT_TRUE(Ref(Templates::FindPart(tabs[0]->Owner(), "Badge"))->IsActive());
  const auto isListed = [](int weapon) {
    return std::ranges::any_of(Shown().ViewItems(),
                               [=](const auto& card) { return card->ItemModel()->ItemID == weapon; });
  };
  EXPECT_TRUE(isListed(kWasp));
  EXPECT_FALSE(isListed(kSoldByTheStore));
}

TEST_F(EquipmentTest, GrenadesAreBoughtByThePack) {
  Start();
  Grenade& frag = *GrenadeOf(kFrag);
  const int before = frag.Count;
  GrenadesAndBoostersWindowV2::Open(GrenadesAndBoostersWindowV2::TabOf(frag), &frag);
  AwaitFade();
  ClickIn("States/NotBuyed/Price");
  ASSERT_TRUE(Popup());
  Click(*Ref(Templates::FindPart(Popup()->Owner(), "Buy")));
  FrameLoop::Run(3);
  EXPECT_EQ(frag.Count, before + 10);
}

TEST_F(EquipmentTest, AUsedUpGrenadeShowsItsPriceAgain) {
  std::ranges::find(player.inventory.gr, int{kFire}, &JSON_InventoryGrenade::id)->cnt = 0;
  Start();
  Grenade& fire = *GrenadeOf(kFire);
  GrenadesAndBoostersWindowV2::Open(GrenadesAndBoostersWindowV2::TabOf(fire));
  AwaitFade();
  const auto& cards = Shown().ViewItems();
  const auto card = std::ranges::find_if(cards, [&](const auto& each) { return each->ItemModel() == &fire; });
  ASSERT_NE(card, cards.end());
  EXPECT_TRUE(Ref(Templates::FindPart((*card)->Owner(), "Price"))->IsActive());
}
