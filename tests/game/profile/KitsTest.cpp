#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PurchaseConfirmationPopupV2.h"
#include "tests/game/profile/EquippedPlayerTest.h"
#include "tests/game/profile/Profile.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class Kits : public EquippedPlayerTest {
 protected:
  int MainWeapon() const { return player.kits.at(1).weapons[0]; }

  void Buy(int kit) {
    LocalUser::KitsCtrl().BuyNewSlot(kit, {this, [this](UserKit* made) { bought.push_back(made ? made->Slot : 0); }});
    auto* const question = dynamic_cast<PurchaseConfirmationPopupV2*>(PopupManagerV2::Instance().TopPopup());
    ASSERT_TRUE(question);
    question->OnBuyBtnClicked();
    Settle();
  }

  // Drops all attempts of the next request, and two requests more, because the lobby loads its events meanwhile.
  void RefuseNext() { backend.faults.dropRequests.Set(Ajax::ERROR_ATTEMPT + 3); }

  std::vector<int> bought;  // the result of each purchase
};

}  // namespace

TEST_F(Kits, AWeaponChangeReachesBothServersAndSurvivesARestart) {
  Start();
  EXPECT_TRUE(Kit().WeaponSlot.AreAllWeaponEquipped());
  std::string heard;
  Kit().WeaponSlot.OnSet.Add(this, [&](Weapon* now, Weapon* before, bool isChanged) {
    heard += Format("{0}<{1} {2};", now->ItemID, before->ItemID, isChanged);
  });
  Kit().WeaponSlot.OnWeaponsChangedResponse.Add(this, [&](bool result) { heard += Format("{0};", result); });

  WeaponOf(kHeron)->EquipToLocalUser(false);
  WeaponOf(kHeron)->EquipToLocalUser(false);
  EXPECT_TRUE(WeaponOf(kHeron)->IsUsedByLocalUser());
  EXPECT_THAT(Settle(), ElementsAre("ukit/swe/&sid=1&s1=120&s2=310&s3=410&s4=0&s5=0&s6=0&s7=0"));
  EXPECT_EQ(heard, "120<110 True;120<120 False;True;");
  EXPECT_EQ(MainWeapon(), kHeron);  // stored by the game-logic server; the web server only approves the change

  Restart();
  EXPECT_EQ(Kit().WeaponSlot[WeaponSlot::Main], WeaponOf(kHeron));
}

TEST_F(Kits, WhatTheWebServerRefusesIsUndone) {
  Start();
  WeaponOf(kHeron)->EquipToLocalUser(false);
  Settle();
  int shown = 0;
  Kit().WeaponSlot.OnWeaponsChangedResponse.Add(this, [&](bool result) {
    EXPECT_FALSE(result);
    shown = Kit().WeaponSlot.GetSlotID(WeaponSlot::Main);
  });
  // The servers refuse these items, because only the client assumes that the player owns them.
  for (CCItem* item : std::initializer_list<CCItem*>{WeaponOf(kBison), WearOf(kBandana2)}) {
    Inventory::Instance().AddItem(item, false);
    item->EquipToLocalUser(false);
    EXPECT_TRUE(item->IsUsedByLocalUser());
    Settle();
    EXPECT_FALSE(item->IsUsedByLocalUser());
    EXPECT_FALSE(item->IsBuyed);
    ASSERT_TRUE(PopupManagerV2::Instance().TopPopup());  // an error message
    PopupManagerV2::Instance().TopPopup()->OnCloseBtnClicked();
  }
  EXPECT_EQ(shown, kHeron);
  EXPECT_EQ(MainWeapon(), kHeron);
  EXPECT_EQ(Kit().View.GetWearID(CCWearType::Gloves), kGloves);
}

TEST_F(Kits, WhatTheGameLogicServerRefusesIsUndone) {
  Start();
  const Ref kit(&Kit());
  // The weapon is removed after the web server has approved the change, but before the game-logic server applies it.
  kit->WeaponSlot.OnWeaponsChangedResponse.Add(this, [&](bool) { player.inventory.we.pop_back(); });
  WeaponOf(kHeron)->EquipToLocalUser(false);
  Settle();
  EXPECT_EQ(MainWeapon(), kBadger);
  EXPECT_EQ(kit->WeaponSlot[WeaponSlot::Main], WeaponOf(kBadger));
  EXPECT_FALSE(WeaponOf(kHeron)->IsBuyed);
}

TEST_F(Kits, TheLastChoiceHoldsInWhateverOrderTheRequestsArrive) {
  Start();
  Configuration::RequestSecDelay = 2;
  // The third request is the same as the first, and is dropped.
  for (const int id : {kHeron, kBadger, kHeron}) WeaponOf(id)->EquipToLocalUser(true);
  FrameLoop::Run(1);
  EXPECT_EQ(MainWeapon(), kBadger);
  Settle();
  EXPECT_EQ(MainWeapon(), kHeron);

  // The request for the first weapon is delayed. The player's own choice of the second one overrides it.
  WeaponOf(kBadger)->EquipToLocalUser(true);
  WeaponOf(kHeron)->EquipToLocalUser(false);
  Settle();
  EXPECT_EQ(MainWeapon(), kHeron);
}

TEST_F(Kits, EachKindOfSlotSendsItsWholeRow) {
  Start();
  WearOf(kBandana)->EquipToLocalUser(false);
  GrenadeOf(kFire)->EquipToLocalUser(false);
  Kit().BoosterSlot.Unset(Kit().BoosterSlot[1]);
  Kit().KillStreakSlot.Set(KillStreakOf(kRadar), KillStreakSlot::Second, false);  // ignored: it is in the first slot
  Kit().KillStreakSlot.Set(KillStreakOf(kRockets), KillStreakSlot::Second, false);
  LocalUser::MedalSlot().SetMedals(MedalsList::Instance().GetMedal(12, {}), MedalsList::Instance().DefaultMedal_2(),
                                   false);
  EXPECT_THAT(Settle(), ElementsAre("ukit/swr/&sid=1&ha=0&ma=201&gl=301&sh=401&pa=501&bo=0&ba=0&ot=0&he=0",
                                    "ukit/sgr/&sid=1&s1=5&s2=3&s3=0", "ukit/sbo/&sid=1&s1=0&s2=0",
                                    "ukit/sks/&sid=1&s1=110&s2=120", "pr/smed/&mid1=12&mid2=0"));
  Restart();
  EXPECT_TRUE(WearOf(kBandana)->IsUsedByLocalUser());
  EXPECT_THAT(Kit().GrenadeSlot.GetSlotIDs(), ElementsAre(kFire, kFlash, 0));
  EXPECT_THAT(Kit().BoosterSlot.GetSlotIDs(), ElementsAre(0, 0));
  EXPECT_EQ(Kit().KillStreakSlot.IsSet(KillStreakOf(kRockets)), KillStreakSlot::Second);
  EXPECT_EQ(LocalUser::MedalSlot()[MedalSlotType::First]->ItemID, 12);
  EXPECT_TRUE(MedalsList::Instance().DefaultMedal_2()->IsUsedByLocalUser());
}

TEST_F(Kits, TheServerChecksWhatItIsAsked) {
  player.inventory.we.push_back({{.id = kWasp, .eD = Now() - 1}});
  player.info.rcur = 10;
  using enum ErrorInfo::CODE;
  const std::tuple<UrlType, const char*, ErrorInfo::CODE> cases[] = {
      {UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=1&s1=120", NONE},
      {UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=2&s1=120", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=1&s2=120", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=1&s1=130", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_KIT_CHANGE_WPN_URL, "&sid=1&s1=140", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_KIT_CHANGE_WEAR_URL, "&sid=1&ha=201", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_GRENADE_URL, "&sid=1&s2=2", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_BOOSTER_URL, "&sid=1&s2=2", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_KIT_CHANGE_KILLSTREAK_URL, "&sid=1&s1=110&s2=110", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_WPN_PART_URL, "&wid=110&s2=10", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_WPN_PART_URL, "&wid=410&s1=10", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_CHANGE_WPN_PART_URL, "&wid=110&s2=21", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_KIT_CHANGE_WPN_PART_URL, "&wid=130", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=1", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=7", ITEM_INCORRECT_SLOT},
      {UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=3", MISSING_MONEY},
      {UrlType::USER_CHANGE_LOGO_URL, "&lid=2", INVENTORY_ITEM_NOT_FOUND},
      {UrlType::USER_CHANGE_MEDALS_URL, "&mid1=11&mid2=13", INVENTORY_ITEM_NOT_FOUND},
  };
  for (const auto& [type, query, code] : cases) {
    const Json reply = Ask(WebUrls::GetUrl(type, query));
    EXPECT_EQ(reply["code"].Int(), static_cast<int>(code)) << WebUrls::Path(type) << query;
    EXPECT_EQ(reply["gmreq"].Text().empty(), code != NONE);
  }
}

TEST_F(Kits, ARentedWeaponGivesWayToTheOneThatItDisplaced) {
  player.inventory.we.push_back({{.id = kBison, .eD = Now() + 100}});
  player.inventory.we.push_back({{.id = kWasp, .eD = Now() + 60}});
  Start();
  for (const int id : {kHeron, kBison, kWasp}) WeaponOf(id)->EquipToLocalUser(false);
  Settle();
  EXPECT_EQ(LocalWeaponSlot::GetPrevWpnID(WeaponSlot::Main), kHeron);
  std::vector<int> ended;
  Inventory::Instance().OnItemTimerEnd.Add(this, [&](CCItem& item) { ended.push_back(item.ItemID); });
  FrameLoop::Run(65, 0.1f);
  EXPECT_THAT(ended, ElementsAre(kWasp));
  EXPECT_FALSE(Inventory::Instance().HaveItemWithID(WeaponOf(kWasp)));
  EXPECT_EQ(MainWeapon(), kHeron);
  EXPECT_EQ(LocalWeaponSlot::GetPrevWpnID(WeaponSlot::Main), -1);

  // A rented weapon is also removed if its time ends while the game is closed.
  WeaponOf(kBison)->EquipToLocalUser(false);
  Settle();
  std::ranges::find(player.inventory.we, +kBison, &JSON_InventoryWeapon::id)->eD = Now() - 1;
  Restart();
  EXPECT_FALSE(WeaponOf(kBison)->IsBuyed);
  EXPECT_EQ(MainWeapon(), kHeron);
}

TEST_F(Kits, GrenadesFindTheirSlotsAndUsedUpOnesGiveWay) {
  player.kits[1].grenades = {kFlash, kFrag, 0};
  Start();
  EXPECT_THAT(player.kits[1].grenades, ElementsAre(kFrag, kFlash, 0));

  FrameLoop::Run(15);  // if a battle's report arrives soon after the start, the client loads the profile again
  OptionsManager::EnableAutoSwitchBooster.Set(true);
  using Used = gamelogic::UserSaveData::UsedItems;
  backend.gameLogic.Save(player,
                         {.UsedGrenades = Used{{kFrag, 20}, {kFlash, 10}}, .UsedBoosters = Used{{kMedkit, 10}}});
  Settle();
  EXPECT_THAT(Kit().GrenadeSlot.GetSlotIDs(), ElementsAre(kFire, 0, 0));  // no grenade is left for the second slot
  EXPECT_THAT(player.kits[1].grenades, ElementsAre(kFire, 0, 0));
  ShopManager::Instance().BuyGrenade(*GrenadeOf(kFlash), DurationType::DAY);
  Settle();
  EXPECT_THAT(player.kits[1].grenades, ElementsAre(kFire, kFlash, 0));
  Restart();
  EXPECT_EQ(GrenadeOf(kFrag)->Count, 0);
  EXPECT_EQ(Kit().GrenadeSlot.GetEquippedGrenade(GrenadeSlotType::Explosive)->Count, 4);
  EXPECT_EQ(Kit().BoosterSlot.GetSlotID(1), kStim);
}

TEST_F(Kits, PartsAreTriedOnAndSentTogether) {
  Start();
  Inventory& inventory = Inventory::Instance();
  Weapon* const badger = WeaponOf(kBadger);
  LocalWeaponPartSlot& parts = badger->PartSlot();
  std::string heard;
  inventory.OnWeaponPartHasBeenSetEvent.Add(this, [&](Weapon&, WeaponPart* before, WeaponPart* now) {
    heard += Format("{0}>{1} ", before ? before->ItemID : 0, now->ItemID);
  });
  parts.OnResponse.Add(this, [&] { heard += "answered "; });

  inventory.SetWeaponPart(badger, PartOf(kBrake));
  inventory.UnsetWeaponPart(badger, PartOf(kBrake));
  EXPECT_FALSE(parts.SendChangesToAjax(false));
  for (const int id : {kDot, kDot, kHolo}) inventory.SetWeaponPart(badger, PartOf(id));
  EXPECT_TRUE(parts.SendChangesToAjax(false));
  EXPECT_THAT(Settle(), ElementsAre("ukit/swep/&wid=110&s1=11&s2=0&s3=0&s4=0&s5=0&s6=0&s7=0&s8=0"));
  EXPECT_EQ(heard, "0>20 0>10 10>11 answered ");

  inventory.SetWeaponPart(badger, PartOf(21));  // the player does not own this part
  EXPECT_TRUE(parts.SendChangesToAjax(false));
  Settle();
  EXPECT_THAT(parts.Parts(), ElementsAre(PartOf(kHolo)));

  Restart();
  WeaponOf(kBadger2)->PartSlot().CopyValuesFromPrevUpgradeLevel(&WeaponOf(kBadger)->PartSlot());
  EXPECT_THAT(WeaponOf(kBadger2)->FittedParts().Parts(), ElementsAre(PartOf(kHolo)));
}

TEST_F(Kits, AnUpgradeGoesIntoEveryKitThatHeldTheItem) {
  player.kits[2].weapons[0] = kHeron;
  player.kits[2].killStreaks = {0, kRockets, 0};
  player.kits[3] = player.kits[1];
  player.kits[3].killStreaks = {0, kRadar, 0};
  Start();
  player.inventory.we.push_back({{.id = kBadger2}});
  player.inventory.ks.push_back({.id = kRadar2});
  Inventory::Instance().AddItem(WeaponOf(kBadger2), false);
  Inventory::Instance().AddItem(KillStreakOf(kRadar2), false);

  UserKitsController& kits = LocalUser::KitsCtrl();
  kits.ProcessWeaponUpgradePurchasing(WeaponOf(kBadger), WeaponOf(kBadger2));
  kits.ProcessKillStreakUpgradePurchasing(KillStreakOf(kRadar), KillStreakOf(kRadar2));
  EXPECT_EQ(Settle().size(), 4u);
  EXPECT_EQ(player.kits[3].weapons[0], kBadger2);
  EXPECT_EQ(player.kits[2].weapons[0], kHeron);
  EXPECT_THAT(player.kits[3].killStreaks, ElementsAre(0, kRadar2, 0));
  EXPECT_EQ(kits.GetKillStreakUpgradeEquippedSlot(KillStreakOf(kRockets)->UpgradeID), 2);
}

TEST_F(Kits, AnUpgradedWeaponStaysInHandWhenAReplyIsDamaged) {
  Start();
  player.Upgrade(CCItemType::WEAPON, kBadger, kBadger2);
  Inventory::Instance().AddItem(WeaponOf(kBadger2), false);
  backend.faults.truncateReplies.Set(1);
  LocalUser::KitsCtrl().ProcessWeaponUpgradePurchasing(WeaponOf(kBadger), WeaponOf(kBadger2));
  const auto isOther = [] { return Kit().WeaponSlot[WeaponSlot::Main] != WeaponOf(kBadger2); };
  EXPECT_FALSE(FrameLoop::RunUntil(isOther, 3));
  EXPECT_EQ(backend.faults.truncateReplies.Get(), 0);
}

TEST_F(Kits, ABoughtKitIsNotEmptyWhereTheClientNeverFillsIt) {
  Start();
  const std::string approval = Ask(WebUrls::GetUrl(UrlType::USER_KIT_BUY_NEW_SLOT_URL, "&sid=2"))["gmreq"].Text();
  EXPECT_TRUE(ConnectionManager::GMNetworkManager().BuyUserKit(approval));
  Settle();
  EXPECT_EQ(player.kits.at(2).weapons, player.kits.at(1).weapons);
}

TEST_F(Kits, ABoughtKitIsACopyOfTheOneBeforeIt) {
  player.kits[1].weapons[2] = 0;
  player.kits[1].grenades[1] = 0;
  Start();
  // The copy of the kit reaches the web server before the purchase reaches the game-logic server.
  for (backend::RealtimeServer* server : backend.Servers(ServerNetworkType::GameLogic)) {
    server->Server().Faults().delay = 0.2f;
  }
  const int gold = LocalUser::RCur() - static_cast<int>(UserKitsController::GetUserKitShopCost(3)->RCost);
  Buy(3);
  EXPECT_THAT(bought, ElementsAre(3));
  EXPECT_EQ(Kit().Slot, 3);
  EXPECT_TRUE(LocalUser::KitsCtrl()[2]->IsEmpty);
  EXPECT_EQ(player.kits.at(3), player.kits.at(1));
  EXPECT_EQ(LocalUser::RCur(), gold);
  EXPECT_EQ(player.info.rcur, gold);
}

TEST_F(Kits, ABoughtKitHoldsOnTheServerWhatTheClientShows) {
  player.kits[1].boosters = {0, 2};  // the second booster is not copied to the new kit
  Start();
  Buy(3);
  EXPECT_EQ(player.kits.at(3).boosters, Kit().BoosterSlot.GetSlotIDs());
}

TEST_F(Kits, AKitWhosePurchaseIsInProgressIsNotOfferedAgain) {
  Start();
  backend.faults.webDelaySeconds.Set(3);
  LocalUser::KitsCtrl().BuyNewSlot(2, {});
  dynamic_cast<PurchaseConfirmationPopupV2&>(*PopupManagerV2::Instance().TopPopup()).OnBuyBtnClicked();
  LocalUser::KitsCtrl().BuyNewSlot(2, {});
  EXPECT_FALSE(PopupManagerV2::Instance().TopPopup());
  FrameLoop::Run(1);
  EXPECT_TRUE(PopupManagerV2::Instance().TopPopup());  // the player sees that the game waits for the reply
  Settle();
  EXPECT_FALSE(PopupManagerV2::Instance().TopPopup());
  EXPECT_EQ(Kit().Slot, 2);
}

TEST_F(Kits, APurchaseThatFailsIsToldOnceAndCostsNothing) {
  Start();
  const int gold = LocalUser::RCur();
  RefuseNext();
  Buy(3);
  EXPECT_THAT(bought, ElementsAre(0));
  EXPECT_EQ(LocalUser::RCur(), gold);
  ASSERT_TRUE(PopupManagerV2::Instance().TopPopup());  // an error message
  PopupManagerV2::Instance().TopPopup()->Destroy();
  FrameLoop::Run(1);
  EXPECT_FALSE(PopupManagerV2::Instance().HaveAnyOpenedPopup());

  // The web server approves the purchase at the second attempt, but the gold is spent before the game-logic server
  // charges it.
  backend.faults.dropRequests.Set(1);
  LocalUser::OnRCurAmountChangedEvent.Add(this, [&] { player.info.rcur = 1; });
  Buy(3);
  EXPECT_THAT(bought, ElementsAre(0, 3));
  EXPECT_FALSE(player.kits.contains(3));
  EXPECT_TRUE(LocalUser::KitsCtrl()[3]->IsEmpty);
  EXPECT_EQ(Kit().Slot, 1);
  EXPECT_EQ(LocalUser::RCur(), 1);
}

TEST(KitNumbers, FiveUnlessThePlayerMayHaveMore) {
  const auto kitsWith = [](const char* rights) {
    GiveProfile(Format(R"({{"conf":{{"mdr":{0}}},"ukit":{{"we":[{{"sid":1}},{{"sid":2}},{{"sid":4}},{{"sid":9}}],
        "wr":[{{"sid":5}}],"gr":[],"bo":[{{"sid":1}}],"ks":[{{"sid":6}},{{"sid":8}}]}}}})",
                       rights));
    std::string kits;
    for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) kits += kit->IsEmpty ? "-" : ToText(kit->Slot);
    return kits;
  };
  EXPECT_EQ(kitsWith("{}"), "12-45");
  EXPECT_EQ(kitsWith(R"({"k":1})"), "12-456-");
}

TEST(PlayerView, TellsOfRealChangesOnly) {
  Wear mask, otherMask, gloves;
  mask.ItemID = 1, otherMask.ItemID = 2, gloves.ItemID = 3;
  mask.WearType = otherMask.WearType = CCWearType::Masks;
  gloves.WearType = CCWearType::Gloves;
  PlayerView view({0, 0, mask.ItemID});
  std::string heard;
  view.OnWearDressed.Add(&view, [&](Wear* now, Wear*) { heard += Format("+{0}", now->ItemID); });
  view.OnWearUndressed.Add(&view, [&](Wear* wear) { heard += Format("-{0}", wear->ItemID); });
  view.OnWearsDressed.Add(&view, [&](const auto&, const auto& old) { heard += Format("[{0}]", old.size()); });
  view.OnAssemblageUndressed.Add(&view, [&](Assemblage&) { heard += "!"; });

  for (int twice = 0; twice < 2; ++twice) view.Dress(&mask, false);
  for (int twice = 0; twice < 2; ++twice) view.Dress({&mask, &gloves}, false);
  PlayerView copy(view);
  copy.Undress(CCWearType::Gloves);
  view.Undress(&otherMask, false);
  Assemblage set;
  set.Wears = {&otherMask};
  for (int twice = 0; twice < 2; ++twice) view.UndressAssemblage(set);
  EXPECT_EQ(heard, "+1[1]!");
  EXPECT_EQ(view.ToString(), "[PlayerView]\nGloves, ID=3");
  EXPECT_EQ(copy.ToString(), "[PlayerView]\nMasks, ID=1");
}

TEST_F(Kits, AChangeThatNeverArrivesDoesNotStay) {
  Start();
  RefuseNext();
  WeaponOf(kHeron)->EquipToLocalUser(false);
  EXPECT_EQ(Kit().WeaponSlot.GetSlotID(WeaponSlot::Main), kHeron);
  Settle();
  EXPECT_EQ(Kit().WeaponSlot.GetSlotID(WeaponSlot::Main), kBadger);
  EXPECT_EQ(player.kits.at(1).weapons[0], kBadger);
  EXPECT_TRUE(PopupManagerV2::Instance().TopPopup());  // an error message
}

TEST_F(Kits, AWeaponPartThatNeverReachesTheServerIsRemovedAndExplained) {
  Start();
  RefuseNext();
  Inventory::Instance().SetWeaponParts(WeaponOf(kBadger), {PartOf(kDot)});
  Settle();
  EXPECT_FALSE(WeaponOf(kBadger)->FittedParts().IsSet(*PartOf(kDot)));
  EXPECT_TRUE(PopupManagerV2::Instance().TopPopup());
}

TEST_F(Kits, PartsAgreeWithTheServerAfterALateOrDamagedReply) {
  Start();
  const auto fit = [](int part) { Inventory::Instance().SetWeaponParts(WeaponOf(kBadger), {PartOf(part)}); };
  const auto optic = [] { return WeaponOf(kBadger)->FittedParts().IDs()[0]; };
  backend.faults.dropRequests.Set(1);
  fit(kDot);
  FrameLoop::Run(0.5f);
  fit(kHolo);
  Settle();
  EXPECT_EQ(optic(), player.inventory.we[0].s1);

  backend.faults.truncateReplies.Set(1);
  fit(optic() == kDot ? kHolo : kDot);
  Settle();
  EXPECT_EQ(optic(), player.inventory.we[0].s1);
}

TEST_F(Kits, AChangeThatWaitsThroughARestartIsSeenAfterIt) {
  Start();
  backend.DropClients();
  FrameLoop::Run(0.2f);
  WeaponOf(kHeron)->EquipToLocalUser(false);
  FrameLoop::Run(0.2f);
  ASSERT_EQ(player.kits.at(1).weapons[0], kBadger);
  Restart();
  EXPECT_EQ(player.kits.at(1).weapons[0], kHeron);
  EXPECT_EQ(Kit().WeaponSlot.GetSlotID(WeaponSlot::Main), kHeron);
}

TEST_F(Kits, APartThatIsFittedBeforeTheReplyStaysAndIsSentToo) {
  Start();
  LocalWeaponPartSlot& parts = WeaponOf(kBadger)->PartSlot();
  Inventory::Instance().SetWeaponPart(WeaponOf(kBadger), PartOf(kBrake));
  parts.SendChangesToAjax(true);  // as after the purchase of a part
  Inventory::Instance().SetWeaponPart(WeaponOf(kBadger), PartOf(kDot));
  Settle();
  GMNetworkManager::Instance().ReloadProfile();
  Settle();
  EXPECT_THAT(parts.Parts(), ElementsAre(PartOf(kDot), PartOf(kBrake)));
  EXPECT_TRUE(parts.SendChangesToAjax(false));  // as when the window closes
  Settle();
  EXPECT_EQ(player.inventory.we[0].s1, kDot);
}

TEST_F(Kits, APartThatIsPutBackBeforeTheReplyIsSentToo) {
  player.inventory.we[0].s1 = kDot;
  Start();
  for (const std::vector<int>& tries : {std::vector<int>{kHolo, kDot}, {kHolo, kDot, kHolo}}) {
    for (const int part : tries) Inventory::Instance().SetWeaponParts(WeaponOf(kBadger), {PartOf(part)});
    Settle();
    EXPECT_EQ(WeaponOf(kBadger)->FittedParts().IDs()[0], tries.back());
    EXPECT_EQ(player.inventory.we[0].s1, tries.back());
  }
}
