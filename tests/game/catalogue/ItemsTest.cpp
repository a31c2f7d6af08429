/*
 * Checks how catalogue records become items, and how blueprints, parts and upgrade chains link
 * these items together. Most tests start from the small catalogue of the fixture, look items up
 * with helpers such as Gun and Part, and then change them or read further listings on top. Two
 * aliases give the one fixture two suite names. Errors() hands over what was logged since it was
 * last called, so its place within a test matters.
 */
#include <gmock/gmock.h>

#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/core/types/WeaponUtils.h"
#include "game/profile/catalogue/ShopManagerUtils.h"
#include "game/profile/items/AdditionalValuesManager.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/records/EventRecords.h"
#include "game/records/ProgressionRecords.h"
#include "game/toolbox/servers/JSONHelper.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Items = SmallCatalogueTest;
using Upgrades = SmallCatalogueTest;

TEST(Records, APriceIsThePlainAmountOrThatOfTheLongestTime) {
  const auto price = [](const char* json) { return FromJson<JSON_ShopCost>(json).ToShopCost(); };
  // Of the three timed amounts in `r`, `tPr` wins over `t30r` and `t1r`, giving 9. `t7v` is the
  // only one in `v`, so its 100 is taken.
  EXPECT_EQ(price(R"({"t7v":100,"t1r":5,"tPr":9,"t30r":7})"), (ShopCost{.VCost = 100, .RCost = 9}));
  // The plain `v` wins over the timed amount, although that is higher. The capital `F` must not be
  // taken for the amount `f`, so no other currency is set.
  EXPECT_EQ(price(R"({"t7v":100,"v":50,"F":1})"), ShopCost{.VCost = 50});
  EXPECT_EQ(price(R"({"v":1,"r":2,"p":3,"s":4,"b":5,"g":6,"t":7,"a":8,"d":9,"f":10})"),
            (ShopCost{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
}

TEST(Records, ShowTheirFieldsButNoSignedText) {
  const auto reply = FromJson<JSON_GameEventRequest>(R"({"Result":true,"code":101,"gmreq":"signed","ge":"signed"})");
  EXPECT_FALSE(reply.result);
  // Both long fields hold the same word, so one search proves that neither is shown.
  EXPECT_THAT(ToText(reply), testing::AllOf(HasSubstr("code=101"), testing::Not(HasSubstr("signed"))));
}

TEST(Records, LooseNumbersAreReadAsTheServerMeansThem) {
  // `w_id` takes precedence over `id`, and digits in a text are accepted. Halves go to the even
  // neighbour: 2.5 becomes 2, but 3.5 becomes 4.
  const std::pair<const char*, int> ids[] = {
      {R"({"id":1,"w_id":7})", 7}, {R"({"id":"15"})", 15}, {R"({"id":2.5})", 2}, {R"({"id":3.5})", 4}};
  for (const auto& [json, id] : ids) EXPECT_EQ(JSONHelper::ParseWeaponID(Json::Parse(json)), id) << json;
  EXPECT_THROW(JSONHelper::ParseWearID(Json::Parse("{}")), JsonError);
  EXPECT_THROW(JSONHelper::ParseWearID(Json::Parse(R"({"id":"x"})")), JsonError);

  // Events are more lenient than the ids above: 10.9 is cut to 10, a text that is no number gives
  // 0, and missing fields do not throw. The field `d` is JSON within a text.
  const auto event = JSON_GameNewLvlEvent::Parse(R"({"i":"17","et":10.9,"uid":"x","d":"{\"lvl\":\"4\"}"})");
  EXPECT_EQ(std::tuple(event.i, event.et, event.uid, event.d.lvl), std::tuple(17, 10, 0, 4));
  EXPECT_EQ(JSON_GameNewLvlEvent::Parse("{}").d.lvl, 0);
}

TEST_F(Items, TakeTheirStateRarityAndRateFromTheRecord) {
  using enum ItemRarityType;
  const struct {
    const char* json;
    bool isEnabled;
    ItemRarityType rarity;
    float firerate;
  } cases[] = {{R"({"ena":0,"rar":0,"stRa":2.5})", false, COMMON, 2},
               {R"({"ena":1,"rar":2,"stRa":3.5})", true, EPIC, 4},
               {R"({"ena":2,"rar":20,"stRa":-2.5})", false, UNCOMMON, -2},
               {R"({"ena":3,"rar":-1,"stRa":7.49})", true, None, 7}};
  // The values 1 and 3 of `ena` enable a weapon, 0 and 2 do not. The rate is rounded to a whole
  // number with halves going to the even neighbour, also below zero: -2.5 becomes -2.
  for (const auto& [json, isEnabled, rarity, firerate] : cases) {
    const Weapon weapon(FromJson<JSON_Weapon>(json));
    EXPECT_EQ(std::tuple(weapon.IsEnabled, weapon.RarityType, weapon.Firerate),
              std::tuple(isEnabled, rarity, firerate));
    // None of these records has a price, which leaves the price empty instead of setting it to
    // zero.
    EXPECT_FALSE(weapon.ShopCost);
  }
  const Weapon torch(FromJson<JSON_Weapon>(R"({"sn":"A","sname":"B_Sup_Sup","val":"[{\"t\":50,\"it\":1,\"v\":3}]"})"));
  // The model is named by `sname`, without either "_Sup" at its end. Using that field is logged as
  // an error, which the test expects.
  EXPECT_EQ(torch.ModelName, "B");
  EXPECT_TRUE(torch.AdditionalValues.HasImpactType(ImpactType::Fire));
  EXPECT_THAT(Errors(), ElementsAre("!!!!!!!!!!! USING SNAME"));

  EXPECT_TRUE(Gun(30).IsLocked());
  // The lock follows the level of the local user, without the catalogue being read again.
  LocalUser::SetLevel(6);
  EXPECT_FALSE(Gun(30).IsLocked());
}

TEST_F(Items, NameTheirTextsPicturesAndModels) {
  // The bars keep the position of each field visible, so an empty one appears as two bars in a
  // row, as with the big icon of the weapon.
  const auto names = [](const CCItem& item) {
    return Format("{0}|{1}|{2}|{3}|{4}", item.Name, item.SubTypeDesc, item.IcoFileName, item.IcoBigFileName,
                  item.ResourceMenuModelPath());
  };
  EXPECT_EQ(names(Gun(30)), "Weapons/w_Sniper_Sup_name|Weapons/w_30_subType|Items/Weapon/Sniper||menu/Sniper_Sup");
  EXPECT_EQ(names(*shop.Wears[0]),
            "Wears/wear_Masks_Visor_name|Wears/wear_Masks_Visor_subType|Items/Masks/Visor|Items/Masks/Visor_big|");
  EXPECT_EQ(shop.Wears[1]->ResourceMenuModelPath(), "Wears/Charm");
  // Name and icons of a grenade go by its number, but the subtype and the model go by "Smoke".
  EXPECT_EQ(names(*shop.Grenades[0]),
            "Grenades/g_7_name|Grenades/g_Smoke_subType|Items/Grenades/7|Items/Grenades/7_big|menu/Smoke");
  EXPECT_THAT(names(*shop.KillStreaks[0]), HasSubstr("|Items/KillStreaks/Turret_big|menu/Radar"));
}

TEST_F(Items, AGrenadeWithoutATypeGoesByItsName) {
  EXPECT_EQ(Grenade(FromJson<JSON_Grenade>(R"({"sn":"M84"})")).GrenadeType, GrenadeType::Flashbang);
  EXPECT_EQ(Errors().size(), 1);
  // The names are case-sensitive: "m84" is unknown and falls back to Explosive. It logs two errors
  // of its own, as the call above has already taken the first one.
  EXPECT_EQ(Grenade(FromJson<JSON_Grenade>(R"({"sn":"m84"})")).GrenadeType, GrenadeType::Explosive);
  EXPECT_EQ(Errors().size(), 2);

  EXPECT_EQ(ShopManagerUtils::GetGrenadeSystemName(7), "Smoke");
  EXPECT_EQ(ShopManagerUtils::GetGrenadeSystemName(ShopManagerUtils::kTutorialGrenadeID), "Frag");
  EXPECT_EQ(ShopManagerUtils::GetGrenadeSystemName(9), "");
}

TEST_F(Items, WhatIsSpecialAboutOneIsData) {
  EXPECT_EQ(Utils::GetFragSpriteName("Frag"), "kill_Grenade");
  EXPECT_TRUE(Utils::IsWeaponImpliesSniperOverlay("MG_M1Carbine", WeaponType::MACHINE_GUN));
  // Both are machine guns, so the name decides about the overlay and not the type alone.
  EXPECT_FALSE(Utils::IsWeaponImpliesSniperOverlay("MG_Badger", WeaponType::MACHINE_GUN));
  EXPECT_THAT(Configuration::GetAllowedMenuAnimationsByWeaponName("SG_BeneliNova"), ElementsAre(0, 2));
  EXPECT_THAT(Configuration::GetAllowedMenuAnimationsByWeaponName("Frag"), ElementsAre(0, 1, 2));
}

TEST_F(Items, AWeaponKnowsWhatItsPartsCanGive) {
  Weapon& rifle = Gun(10);
  EXPECT_EQ(rifle.PossibleParts.size(), 3);
  EXPECT_EQ(rifle.MaxGivenDamagePercentByWeaponPart(), 15);
  // The best range is a loss of 4, which must not be raised to 0.
  EXPECT_EQ(rifle.MaxGivenRangePointsByWeaponPart(), -4);
  rifle.PartSlot().SetSlot(Part(1));
  rifle.PartSlot().SetSlot(Part(2));
  EXPECT_EQ(rifle.FittedParts().TotalDamagePercent(), 12);
  EXPECT_EQ(rifle.TotalPower(), 107);
  // Of the two parts, only the one that was set last counts as used.
  EXPECT_FALSE(Part(1).IsUsedByLocalUser());
  EXPECT_TRUE(Part(2).IsUsedByLocalUser());

  using enum WeaponPartType;
  EXPECT_EQ(Gun(30).IncludedPartsSlot[OPTIC], &Part(3));
  // The included part blocks its own type, OPTIC. OPTIC_EXTEND is a type apart and can still be
  // detached.
  for (const auto& [type, can] : {std::pair{NONE, false}, {OPTIC, false}, {AMMO, true}, {OPTIC_EXTEND, true}}) {
    EXPECT_EQ(Gun(30).CanDetachWpnPart(type), can) << EnumText(type);
  }
}

TEST_F(Items, ASkinSkipsTheWeaponsThatAreNotThere) {
  // "x" is no number and 77 is not in the catalogue; both are reported and skipped. The icon is
  // named after weapon 30, the first in the list that exists.
  WeaponPart skin(FromJson<JSON_WeaponPart>(R"({"i":9,"sn":"Moss","wpt":6,"wids":["x","30","77","10"]})"),
                  shop.Weapons);
  EXPECT_EQ(skin.IcoFileName, "Items/WeaponSkin/Sniper_Moss");
  EXPECT_THAT(Reports(), ElementsAre(HasSubstr("id str=x partId=9"), HasSubstr("wpnID=77 partId=9")));

  // The part is announced for the weapons that the player owns and may use.
  Gun(10).IsBuyed = Gun(30).IsBuyed = true;
  std::vector<int> news;
  CCItem::OnNewItemAdded.Add(this, [&](CCItem& item) { news.push_back(item.ItemID); });
  skin.ChangeNewAddedStatus(true);
  // The event carries the id of the weapon, not the 9 of the part.
  EXPECT_THAT(news, ElementsAre(10));
}

TEST_F(Items, ARentIsExtendedFromWhatIsLeft) {
  // The doubled braces are how Format writes a single one. The rent ended five seconds ago.
  Weapon rented(FromJson<JSON_Weapon>(Format(R"({{"eD":{0}}})", UnixTime::CurrentPHPTime() - 5)));
  EXPECT_FALSE(rented.IsRentActive());
  rented.ExtendRentDuration(3600);
  // An expired rent is extended from zero, not from minus five, and one second is added: 3600 + 1.
  // A running one keeps its rest: 100.5 + 60 + 1 = 161.5.
  EXPECT_EQ(rented.RentDurationLeft->TotalSecLeft(), 3601);
  rented.UpdateRentDuration(Duration(100.5f));
  rented.ExtendRentDuration(60);
  EXPECT_EQ(rented.RentDurationLeft->TotalSecLeft(), 161.5f);
}

TEST_F(Items, TheCatalogueRefusesWhatItCannotDoWithout) {
  // The empty braces stand for a listing that is absent, which weapons and chests do not accept,
  // whereas boosters do.
  EXPECT_THROW(shop.InitWeapons({}), std::runtime_error);
  EXPECT_THROW(shop.InitChests({}), std::runtime_error);
  EXPECT_NO_THROW(shop.InitBoosters({}));

  // The second plan makes a weapon that does not exist, the third has an unknown item type. Each
  // logs an error, but only the second is dropped; the third can still be looked up.
  shop.InitBlueprints(Listing<JSON_BLUEPRINTS>(R"([{"i":1,"it":3,"iid":1},{"i":8,"it":1,"iid":99},{"i":9,"it":40}])"));
  EXPECT_EQ(Errors().size(), 2);
  EXPECT_EQ(shop.Wears[0]->BlueprintRel, shop.GetBlueprintByID(1));
  EXPECT_FALSE(Gun(10).BlueprintRel);
  EXPECT_TRUE(shop.GetBlueprintByID(9));
  // The id 0 means "no blueprint" and gives nothing without an error, whereas the unknown id 8 is
  // logged.
  EXPECT_FALSE(shop.GetBlueprintByID(0));
  EXPECT_THAT(Errors(), IsEmpty());
  EXPECT_FALSE(shop.GetBlueprintByID(8));
  EXPECT_FALSE(shop.GetItemByID(CCItemType::WEAR, 10));
  EXPECT_THAT(Errors(),
              ElementsAre(HasSubstr("bpID=8"), "[ShopManager.GetItemByID<Wear>(...)] Cant find item with ID 10"));
}

TEST_F(Items, TheBarsGoByTheBestEnabledWeaponOfTheCatalogueThatWasReadLast) {
  EXPECT_EQ(shop.WpnSlotToTypeBindDict.at(WeaponType::MACHINE_GUN), 1);
  EXPECT_EQ(shop.MaxItemsCharacteristics.GetWeaponsValues(WeaponType::MACHINE_GUN).MaxDamagePoints, 55);
  EXPECT_EQ(shop.MaxItemsCharacteristics.GrenadeDamage, 90);
  EXPECT_THAT(ShopManager::SortAndRemoveDisabledItems(shop.Weapons), ElementsAre(&Gun(10), &Gun(30)));

  const Ref<Weapon> old = &Gun(10);
  shop.InitBegin();
  shop.InitWeapons(Listing<JSON_WEAPONS>(R"([{"i":10,"wt":4,"ena":1,"stDa":30}])"));
  shop.InitWeaponUpgrades({});
  // The reference does not keep the weapon alive: it turns empty when the new listing replaces the
  // old one.
  EXPECT_FALSE(old);
  // The maximum falls from 55 to 30, so it must be built afresh for each catalogue and not carried
  // over.
  EXPECT_EQ(shop.MaxItemsCharacteristics.GetWeaponsValues(WeaponType::MACHINE_GUN).MaxDamagePoints, 30);
}

TEST_F(Items, CardsLogosAndMedalsHaveTheirDefaults) {
  CardList& cards = CardList::Instance();
  cards.Init(Listing<JSON_CARDS>(R"([{"i":1,"ord":30,"ena":1},{"i":2,"ord":10,"ena":3,"rar":2}])"));
  // An empty listing leaves the cards in place, whereas an absent one throws. The default is the
  // card with the lowest `ord`. Its `ena` of 3 does not enable it, although it would enable a
  // weapon.
  cards.Init(Listing<JSON_CARDS>("[]"));
  EXPECT_THROW(cards.Init({}), std::invalid_argument);
  EXPECT_EQ(cards.DefaultCard()->ToString(),
            "[Card] ItemID=2 IsEnabled=False Order=10 RarityType=EPIC _icoFileName=Card/2");
  EXPECT_FALSE(cards.GetCard(3));
  LogoList::Instance().Init(Listing<JSON_LOGOS>(R"([{"i":4,"ord":2},{"i":5,"ord":1}])"));
  // An unknown logo gives the default, the one with the lowest `ord`, whereas an unknown card
  // gives nothing.
  EXPECT_EQ(LogoList::Instance().GetLogo(6)->ItemID, 5);

  MedalsList& medals = MedalsList::Instance();
  medals.Init(Listing<JSON_MEDALS>(R"([{"i":5},{"i":0},{"i":-1}])"));
  medals.LinkAchievements(
      Listing<JSON_ACHIEVEMENTS>(R"([{"id":1,"rT":1,"r":5},{"id":2,"rT":4,"r":5},{"id":3,"rT":4,"r":5}])"));
  // The ids 0 and -1 are the empty medals of the first and the second slot. Asking for either
  // gives the one that fits the slot, and nothing if there is no slot.
  EXPECT_EQ(medals.GetMedal(0, MedalSlotType::Second)->ItemID, -1);
  EXPECT_EQ(medals.GetMedal(-1, MedalSlotType::First)->ItemID, 0);
  EXPECT_FALSE(medals.GetMedal(0, MedalSlotType::None));
  // Achievements 2 and 3 both reward medal 5, and the first one wins. Achievement 1 has another
  // reward type, so its 5 is not a medal.
  EXPECT_EQ(medals.GetMedal(5, MedalSlotType::None)->ConnectedAchievement, 2);
}

TEST_F(Items, ExtraLinesComeInTheOrderOfTheirKind) {
  auto& values = AVDesc::AdditionalValuesManager::Instance();
  // Weapon 10 appears twice and its lines are merged. The broken text of weapon 11 logs one error
  // and leaves it without lines, but does not stop the reading.
  values.InitWeapon(Listing<JSON_AVDESC>(R"([{"i":10,"v":"[{\"k\":5},{\"k\":9,\"v\":\"a,,b\"},{\"k\":4}]"},
      {"i":11,"v":"[{"}, {"i":10,"v":"[{\"k\":2},{\"k\":9},{\"k\":1}]"}])"));
  values.InitWear(Listing<JSON_AVDESC>(R"([{"i":1,"v":"[{\"k\":1073},{\"k\":65},{\"k\":69}]"}])"));
  values.InitWeapon({});
  const auto lines = [&](const CCItem* item) {
    std::string text;
    for (const auto& line : values.GetAdditionalValues(item)) text += Format("{0}/{1} ", line.Type, line.Values.size());
    return text;
  };
  // Each entry shows the kind and the number of values. The order of kinds is fixed and not
  // numeric, as 5 precedes 4. Lines of the same kind keep the order of reading, and "a,,b" counts
  // as three values because the empty one is kept.
  EXPECT_EQ(lines(&Gun(10)), "1/0 2/0 5/0 4/0 9/3 9/0 ");
  EXPECT_EQ(lines(shop.Wears[0].get()), "69/0 65/0 1073/0 ");
  EXPECT_EQ(lines(&Gun(11)) + lines(&Part(1)) + lines(nullptr), "");
  EXPECT_EQ(Errors().size(), 1);
  EXPECT_TRUE(values.HasImpact(&Gun(10), ImpactType::Frost));
  EXPECT_FALSE(values.HasImpact(&Gun(10), ImpactType::Poison));
}

TEST_F(Upgrades, AChainRunsFromTheItemAsItIsBoughtToItsTop) {
  const BaseUpgrade& first = *Gun(10).Upgrade;
  EXPECT_EQ(first.PrevLevel()->RewardShopItem, &Gun(10));
  EXPECT_EQ(first.NextLevel(), Gun(11).Upgrade.Get());
  EXPECT_FALSE(Gun(20).Upgrade);  // only the first record of each rank is used
  EXPECT_EQ(first.GetLastRankIndex(false), 3);
  EXPECT_EQ(first.GetLastRankIndex(true), 3);
  EXPECT_EQ(Gun(10).MaxPower(), 160);
  EXPECT_EQ(first.NextLevel()->HashForDurationManager(), 2552);
  // GetUpgradeRank counts from 1, while Rank counts from 0, so weapon 12 has rank 3 here but a
  // Rank of 2. An item without a chain gives -1.
  for (const auto& [id, rank] : {std::pair{10, 1}, {12, 3}, {13, 4}, {30, -1}}) {
    EXPECT_EQ(shop.UpgradesManager.GetUpgradeRank(Gun(id)), rank) << id;
    EXPECT_EQ(Gun(id).CanBeUpgradedToNextLevel(), id == 10) << id;
  }
  EXPECT_FALSE(Gun(11).CanBeUpgradedToNextLevel());  // the player's level is too low

  shop.InitWearUpgrades(Listing<JSON_WEAR_UPGRADES>(R"([{"u_id":1,"lvl":1,"w_id":9,"rw_id":1}])"));
  EXPECT_THAT(Reports(), ElementsAre(HasSubstr("Cant find wear in shop! WearID=9")));
  EXPECT_THAT(shop.UpgradesManager.WearUpgrades, IsEmpty());
}

TEST_F(Upgrades, OnlyTheHighestItemStaysOwned) {
  Blueprint& plan = shop.Blueprint.at(1);
  EXPECT_EQ(plan.BlueprintsNeededCountToNextNotBuyedUpgrade(), 10);
  EXPECT_FALSE(plan.IsCrafted());

  Gun(10).IsBuyed = Gun(12).IsBuyed = true;
  // Weapon 12 is further up the chain, so weapon 10 stops being owned. The plan still counts as
  // crafted afterwards.
  ShopUpgradesManager::DisablePassedUpgradeItems(shop.UpgradesManager.WeaponUpgrades.at(10));
  EXPECT_FALSE(Gun(10).IsBuyed);
  EXPECT_EQ(Gun(10).Upgrade->GetLastBuyedLevel()->Rank, 2);
  EXPECT_TRUE(Gun(11).Upgrade->IsAnyUpLevelAlreadyBought());
  EXPECT_FALSE(Gun(12).Upgrade->IsAnyUpLevelAlreadyBought());
  EXPECT_TRUE(plan.IsCrafted());

  plan.SetCurrentCount(7);
  EXPECT_FALSE(shop.Blueprint.at(3).CraftUpgrade(*Gun(11).Upgrade));
  EXPECT_TRUE(plan.CraftUpgrade(*Gun(11).Upgrade));
  EXPECT_FALSE(plan.CraftUpgrade(*Gun(11).Upgrade));
  // The one successful upgrade took three of the seven copies. The refused attempts took none.
  EXPECT_EQ(plan.CurrentCount(), 3);
}

TEST_F(Upgrades, FinishingAtOnceCostsByTheTimeThatIsLeft) {
  BaseUpgrade& slow = *shop.KillStreaks[0]->Upgrade;
  // The price does not grow evenly: the first hour costs 12 and the second only 6 more, a day 150
  // and a second day 75 more. Any time left costs at least 1, and none costs nothing.
  const std::pair<float, uint32_t> cases[] = {{45, 1},    {61, 1},      {1830, 7},     {3600, 12},
                                              {7200, 18}, {86400, 150}, {172800, 225}, {0, 0}};
  for (const auto& [seconds, gold] : cases) {
    slow.UpdateUpgradeDelayDuration(Duration(seconds));
    EXPECT_EQ(slow.ForceFinishUpgradeCost(), ShopCost{.RCost = gold}) << seconds;
  }
  EXPECT_EQ(Gun(10).Upgrade->ForceFinishUpgradeCost(), ShopCost{});
}
