// Tests the player's items, card, logo and name with the local servers, and the console commands with which testers
// change them.

#include "engine/debug/Console.h"
#include "game/core/config/Configuration.h"
#include "game/debug/ProfileConsole.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/items/Wear.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PurchaseConfirmationPopupV2.h"
#include "tests/game/profile/EquippedPlayerTest.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Adds the testers' console commands to the equipped player. The object that carries them is kept
// across scenes, because starting or restarting the game changes the scene and the commands must
// still be there afterwards.
class Belongings : public EquippedPlayerTest {
 protected:
  enum : int { kBoar = 160, kOsprey = 180, kLynx = 190, kScope = 12 };

  Belongings() {
    SceneObject& tools = SceneObject::Create("Tools");
    SceneObject::KeepAcrossScenes(tools);
    tools.AddComponent<ProfileConsole>();
  }

  // Runs the lines one after another without waiting for replies, and settles once at the end. A
  // command that depends on the reply to an earlier one therefore needs a call of its own. Values
  // such as Item keep their setting between calls.
  void Type(std::initializer_list<const char*> lines) {
    for (const char* line : lines) EXPECT_TRUE(Console::Run(line)) << line;
    Settle();
  }

  // This is the count that the client shows; the server's own count is in player.
  static int Copies(int id) { return ShopManager::Instance().GetBlueprintByID(id)->CurrentCount(); }
};

using NewAccount = LocalBackendTest;

}  // namespace

TEST_F(NewAccount, FindsCompanyOpenAndMostOfTheCatalogueAhead) {
  StartGame();
  // The call fills this in, but the test does not look at the value.
  int needed = 0;
  for (const WindowType window : {WindowType::SquadWindow, WindowType::ClanMenu, WindowType::Friends}) {
    EXPECT_TRUE(AccessLimiter::IsWindowAccessible(window, LocalUser::Level(), needed)) << ToText(window);
  }
  EXPECT_TRUE(AccessLimiter::IsGameModeAccessible(GameModeType::CONTROL_POINTS, LocalUser::Level()));
  const auto& weapons = ShopManager::Instance().Weapons;
  EXPECT_GT(std::ranges::count_if(weapons, &Weapon::IsLocked), std::ssize(weapons) / 2);
}

TEST_F(Belongings, ACraftedWeaponComesWithItsPartsAndStays) {
  player.info.bcur = 2000;
  // The rent ended a second ago, so the player does not own the weapon at the start and can craft
  // it.
  player.inventory.we.push_back({{.id = kLynx, .eD = Now() - 1}});
  Start();
  Type({"Item = 190", "Count = 65", "Buy blueprints"});
  Type({"Craft blueprint"});
  Type({"Count = 4", "Sell blueprints"});
  for (int run = 0; run < 2; ++run) {
    SCOPED_TRACE(run);
    // Of the 65 copies bought, 4 are sold and 1 is left, so crafting used 60. Over all three
    // steps, vcur falls from 100'000 to 91'500 and bcur from 2000 to 740.
    EXPECT_EQ(std::tuple(Copies(kLynx), LocalUser::BCur(), LocalUser::VCur()), std::tuple(1, 740, 91'500));
    EXPECT_TRUE(WeaponOf(kLynx)->IsUsedByLocalUser());
    EXPECT_TRUE(PartOf(kScope)->IsBuyed);
    EXPECT_THAT(WeaponOf(kLynx)->FittedParts().Parts(), ElementsAre(PartOf(kScope)));
    // The restart loads the profile anew. The second pass therefore shows that the server has
    // stored the result and that the client did not merely display it.
    if (run == 0) Restart();
  }
}

TEST_F(Belongings, AWeaponThatCameWithoutItsPartsGetsThem) {
  player.Give(CCItemType::WEAPON, kOsprey);
  Start();
  Type({"Item = 180", "Check default parts"});
  EXPECT_TRUE(player.Owns(CCItemType::WEAPON_PART, kScope));
  // The part must not just be owned but also be mounted. The weapon given above is the last in the
  // list.
  EXPECT_EQ(player.inventory.we.back().s1, kScope);
}

TEST_F(Belongings, NoTradeMakesSomethingOfNothing) {
  // Ten copies of blueprint 140 cost 40, so 39 is one too few.
  player.info.bcur = 39;
  player.info.vcur = 599;
  for (const int blueprint : {kBadger, kWasp}) player.AddCopies(blueprint, 20);
  player.AddCopies(kBoar, 30);
  player.AddCopies(kBison, 59);
  // The whole account is compared as text at the end, so a refused request that still took or gave
  // something is noticed.
  const std::string before = ToJson(player);
  using enum ErrorInfo::CODE;
  using enum UrlType;
  // The numbers lie just past a limit: 21 copies are sold where 20 are owned, and the bison has 59
  // copies, too few to craft it. The count -2147483648 is the smallest 32-bit integer, whose
  // positive counterpart does not fit into 32 bits. One request names no blueprint at all.
  const std::tuple<UrlType, const char*, ErrorInfo::CODE> cases[] = {
      {BUY_BLUEPRINTS_URL, "&id=140&cnt=10", MISSING_MONEY},
      {BUY_BLUEPRINTS_URL, "&id=140&cnt=-10", SYSTEM_ERROR},
      {BUY_BLUEPRINTS_URL, "&id=140&cnt=1073741824", SYSTEM_ERROR},  // the price would overflow to 0 in 32 bits
      {BUY_BLUEPRINTS_URL, "&id=141&cnt=1", INVENTORY_ITEM_NOT_FOUND},
      {SELL_BLUEPRINTS_URL, "&id=140&cnt=21", INVENTORY_ITEM_NOT_FOUND},
      {SELL_BLUEPRINTS_URL, "&id=140&cnt=-2147483648", SYSTEM_ERROR},
      {SELL_BLUEPRINTS_URL, "&cnt=1", INVENTORY_ITEM_NOT_FOUND},
      {CRAFT_BLUEPRINT_URL, "&id=130", INVENTORY_ITEM_NOT_FOUND},
      {CRAFT_BLUEPRINT_URL, "&id=140", INVENTORY_ITEM_NOT_FOUND},  // this blueprint is only for upgrades
      {CRAFT_BLUEPRINT_URL, "&id=160", MISSING_MONEY},
      {CRAFT_BLUEPRINT_URL, "&id=110", SYSTEM_ERROR},  // the player already owns it
      {CHECK_DEFAULT_WEAPON_PART, "&id=180", INVENTORY_ITEM_NOT_FOUND},
      {USER_KIT_BUY_NEW_SLOT_URL, "&sid=6", ITEM_INCORRECT_SLOT},
  };
  for (const auto& [type, query, code] : cases) {
    // The game is not started in this test. The requests go straight to the server, so its own
    // checks have to refuse them, without help from the client's.
    EXPECT_EQ(Ask(WebUrls::GetUrl(type, query))["code"].Int(), static_cast<int>(code)) << WebUrls::Path(type) << query;
  }
  EXPECT_EQ(ToJson(player), before);
}

TEST_F(Belongings, CopiesAreEitherCraftedOrSold) {
  player.AddCopies(kBoar, 30);
  Start();
  // Crafting and selling are sent without a wait in between, and both want the same 30 copies.
  // Just one of them may succeed.
  Type({"Item = 160", "Count = 30", "Craft blueprint", "Sell blueprints"});
  Settle();
  EXPECT_FALSE(player.Owns(CCItemType::WEAPON, kBoar));
  EXPECT_FALSE(WeaponOf(kBoar)->IsBuyed);
  EXPECT_EQ(Kit().WeaponSlot[WeaponSlot::Main], WeaponOf(kBadger));
  // The sale has won: no copies are left and vcur, which crafting would have cost, is untouched.
  // Comparing bcur with the account shows that client and server agree on the proceeds.
  EXPECT_EQ(std::tuple(Copies(kBoar), LocalUser::BCur(), LocalUser::VCur()), std::tuple(0, player.info.bcur, 100'000));
}

TEST_F(Belongings, APurchaseWhoseReplyIsDamagedShowsAllTheSame) {
  player.info.bcur = 100;
  Start();
  // The server carries out the purchase, but its reply arrives cut off. The client must still end
  // up with the ten copies and with 60 of its 100 bcur.
  backend.faults.truncateReplies.Set(1);
  Type({"Item = 140", "Buy blueprints"});
  EXPECT_EQ(std::tuple(Copies(kWasp), LocalUser::BCur()), std::tuple(10, 60));
}

TEST_F(Belongings, TestersReachAllOfThem) {
  Start();
  // The first command changes the account on the server. The client learns of the new items
  // through the refresh, which it needs before it can equip them.
  Type({"BackendGiveEverything", "Refresh profile"});
  Type({"Slot = 2", "Buy kit"});
  // The command only opens the confirmation, and the kit is bought when its button is clicked.
  // Casting to a reference throws if another popup is on top, so the test cannot go on with the
  // wrong one.
  dynamic_cast<PurchaseConfirmationPopupV2&>(*PopupManagerV2::Instance().TopPopup()).OnBuyBtnClicked();
  Settle();
  // Item is a plain id that each command looks up among its own kind of item: 130 is a weapon here
  // and also a killstreak.
  Type({"Item = 130", "Equip weapon", "Equip killstreak", "Item = 211", "Equip wear", "Item = 301", "Take wear off"});
  Type({"Item = 5", "Equip grenade", "Item = 3", "Equip booster", "Equip card", "Item = 4", "Equip logo"});
  // The medal is equipped while Slot is still 2 and so lands in mid2. After Slot = 1, the part
  // goes into the weapon's first mount, s1, and kit 1 becomes the selected one.
  Type({"Item = 13", "Equip medal", "Slot = 1", "Item = 10", "Fit part", "Select kit", "Show profile"});
  const Loadout& kit = player.kits.at(2);
  // The lists count from 0, so the killstreak for slot 2 is at index 1. The 0 among the wears is
  // where the item taken off would be.
  EXPECT_THAT((std::vector{kit.weapons[0], kit.killStreaks[1], kit.wears[1], kit.wears[2], kit.grenades[0]}),
              ElementsAre(130, 130, 211, 0, 5));
  EXPECT_THAT(kit.boosters, testing::Contains(3));
  EXPECT_EQ(std::tuple(player.profile.cid, player.profile.lid, player.profile.mid2), std::tuple(3, 4, 13));
  EXPECT_EQ(std::ranges::find(player.inventory.we, 130, &JSON_InventoryWeapon::id)->s1, kDot);
  EXPECT_EQ(Kit().Slot, 1);
}

TEST_F(Belongings, TheLastChoiceOfCardAndLogoHolds) {
  player.Give(CCItemType::LOGO, 2);
  Start();
  Configuration::RequestSecDelay = 2;
  // The first request is refused after the second card has been chosen.
  LocalUser::SetCardId(3, false);
  LocalUser::SetCardId(2, false);
  // The request for the first logo is delayed, as for a reward. The player's own choice of the second one overrides it.
  LocalUser::SetLogoId(1, true);
  LocalUser::SetLogoId(2, false);
  Settle();
  // A late refusal must not bring back an older card over the newer choice. Client and server are
  // both checked, because they could differ after such a sequence.
  EXPECT_EQ(std::tuple(LocalUser::CardID(), LocalUser::LogoID()), std::tuple(2, 2));
  EXPECT_EQ(std::tuple(player.profile.cid, player.profile.lid), std::tuple(2, 2));
}

TEST_F(Belongings, AnUpgradedWearIsPutOnWhereTheOldOneWas) {
  player.kits[1].wears[1] = kBandana;
  // The second kit does not wear the old item, so nothing may be requested for it.
  player.kits[2] = {};
  Start();
  player.Give(CCItemType::WEAR, kBandana2);
  // The server was given the upgrade after the game had started, so the client has to be told of
  // it here.
  Inventory::Instance().AddItem(WearOf(kBandana2), false);
  LocalUser::KitsCtrl().ProcessWearUpgradePurchasing(WearOf(kBandana), WearOf(kBandana2));
  // One request is expected, for the kit that wore the old item.
  EXPECT_EQ(Settle().size(), 1u);
  EXPECT_EQ(player.kits[1].wears[1], kBandana2);
}

TEST_F(Belongings, AnUpgradedWearStaysOnAlsoWhenTheClientMayNotPutItOn) {
  player.kits[1].wears[1] = kBandana;
  player.Give(CCItemType::WEAR, kBandana);
  Start();
  player.Upgrade(CCItemType::WEAR, kBandana, kBandana2);  // the servers equip the upgrade automatically
  Inventory::Instance().AddItem(WearOf(kBandana2), false);
  backend.faults.denyEveryNth.Set(1);
  // The refusals end as soon as the client has heard the answer to its attempt, so that requests
  // after it can succeed.
  Kit().View.OnWearChangedResponse.Add(this, [this](bool) { backend.faults.denyEveryNth.Set(0); });
  LocalUser::KitsCtrl().ProcessWearUpgradePurchasing(WearOf(kBandana), WearOf(kBandana2));
  Settle();
  EXPECT_EQ(Kit().View.GetWearID(CCWearType::Masks), kBandana2);
}

TEST_F(Belongings, ANameHoldsNothingThatHurtsOrFoolsItsReaders) {
  backend.accounts.Create("Host");
  backend.accounts.Create("Player1");
  using enum ErrorInfo::CODE;
  // The names are already percent-encoded, as they would stand in a URL. "%5Cu0048ost" is a
  // backslash followed by u0048ost, which a JSON reader could turn into Host. Others hide a
  // trailing space, a zero-width space, a line break or a markup tag.
  const std::pair<const char*, ErrorInfo::CODE> cases[] = {
      {"Ann-Marie_2", NONE},
      {"%D0%90%D0%BD%D1%8F+%D0%9A.", NONE},            // Cyrillic
      {"%E5%B0%8F%E6%98%8E+Ann", NONE},                // Chinese
      {"%E0%A4%95%E0%A4%BF%E0%A4%B0%E0%A4%A3", NONE},  // Hindi, with a vowel sign
      {"Jos%C3%A9", NONE},
      {"Ann%FF%FE", USER_NAME_INVALID},  // invalid UTF-8, which would make replies unreadable
      {"%5Cu0048ost", USER_NAME_INVALID},
      {"Host+", USER_NAME_INVALID},
      {"Ho%E2%80%8Bst", USER_NAME_INVALID},
      {"Ann%0A", USER_NAME_INVALID},
      {"%3Cb%3EAnn", USER_NAME_INVALID},
      {"Host%E3%85%A4", USER_NAME_INVALID},  // an invisible letter
      {"%E3%85%A4%E3%85%A4%E3%85%A4", USER_NAME_INVALID},
      {"Ho%CD%8Fst", USER_NAME_INVALID},                    // an invisible mark
      {"H%D0%BEst", USER_NAME_INVALID},                     // a Cyrillic letter in a Latin name
      {"Anne%CC%81%CC%81%CC%81%CC%81", USER_NAME_INVALID},  // too many accents
      {"%F0%9D%90%87ost", USER_NAME_INVALID},               // a letter from mathematical notation
      {"hOST", USER_NAME_EXISTS},
      {"PIayerl", USER_NAME_EXISTS},
  };
  for (const auto& [name, code] : cases) {
    const Json reply = Ask(WebUrls::GetUrl(UrlType::CHANGE_NAME_URL, "&name={0}", name));
    EXPECT_EQ(reply["err"][0].Int(), static_cast<int>(code)) << name;
    EXPECT_EQ(reply["result"].Bool(), code == NONE) << name;
  }
}
