/*
 * Checks what the game reports to two measuring services by installing recorders in their place
 * and comparing the recorded JSON text. Events for the first service wait in a queue from which
 * one leaves per frame, so a test has to step the frame loop before it reads them. The attribution
 * service gets its events by another path, and for a new level they are there before any frame has
 * run.
 */
#include "game/platform/Analytic.h"

#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/AnalyticsSdk.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/Loadout.h"
#include "tests/game/profile/Profile.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The service's interface is the template parameter, so one recorder can stand in for both
// services. Events are kept as text, which makes the order of their fields part of each
// comparison.
template <class Sdk>
class Recorder : public Sdk {
 public:
  void SetUserId(const std::string& userId) override { user = userId; }
  void LogEvent(const AnalyticEvent& event) override { events.push_back(event.ToString()); }
  std::string user;
  std::vector<std::string> events;
};

class Analytics : public testing::Test {
 protected:
  // The default member initialisers below run before this body, so both recorders are already
  // installed when the profile arrives. This is how sdk.user can hold "7" before a test has
  // reported anything.
  Analytics() {
    Configuration::EnableFirebaseAnalytic = true;
    GiveProfile(R"({"info":{"u_id":7,"lvl":4,"vcur":5}})");
  }
  // Ten frames deliver up to ten queued events. The exchange leaves the recorder empty, so a
  // second call in the same test returns just what came later.
  std::vector<std::string> Take() {
    for (int frame = 0; frame < 10; ++frame) FrameLoop::Step();
    return std::exchange(sdk.events, {});
  }

  Recorder<AnalyticsSdk>& sdk = AnalyticsSdk::Install(std::make_unique<Recorder<AnalyticsSdk>>());
  Recorder<AttributionSdk>& attribution = AttributionSdk::Install(std::make_unique<Recorder<AttributionSdk>>());
};

}  // namespace

TEST_F(Analytics, EventsLeaveOneAFrameInTheirOrder) {
  EXPECT_EQ(sdk.user, "7");
  Analytic::LevelUp(12, 300);
  Analytic::LevelUp(11, 300);
  EXPECT_EQ(attribution.events.size(), 2u);
  FrameLoop::Step();
  EXPECT_EQ(sdk.events.size(), 1u);
  // Level 12 queues a second event of its own and level 11 does not, which makes three. The one
  // delivered by the single step above is still in the recorder and comes first.
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"level_up","level":12})", R"({"event":"levelUp_12"})",
                                  R"({"event":"level_up","level":11})"));
}

TEST_F(Analytics, APriceIsToldWithoutItsEmptyParts) {
  // The parts that are not zero are numbered without gaps, so RCost and GCost become currency_1
  // and currency_2. The 4 in "level" is the player's level from the profile, while item_lvl is the
  // argument 3.
  Analytic::BuyAbilityBlueprint(40, {.RCost = 30, .GCost = 2}, 3, 77, 10);
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"buy_item","item_type":"ability","item_id":40,"item_lvl":3,)"
                                  R"("received_amount":1,"level":4,"currency_1":"rcur","amount_1":30,)"
                                  R"("currency_2":"gcur","amount_2":2,"bp_id":77,"bp_amount":10})"));
}

TEST_F(Analytics, APurchaseIsToldToBothServices) {
  Analytic::BuyAIP("gold1", "USD", 1.99, 0);
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"iap_all_custom1","value":1.99,"currency":"USD"})",
                                  R"({"event":"iap_all_custom2","value":1.99,"currency":"USD"})",
                                  R"({"event":"iap1_3_USD","item_name":"gold1"})"));
  EXPECT_THAT(attribution.events, ElementsAre(R"({"event":"af_purchase","af_currency":"EUR","af_revenue":"0",)"
                                              R"("af_quantity":"1","af_content_type":"gold1"})"));
}

TEST_F(Analytics, ABattleIsToldWithAllBalances) {
  Analytic::BattleStart("Village", GameModeType::BOMB, 77);
  // Unlike the parts of a price, balances of zero are listed too. The profile sets vcur alone, so
  // the other nine are 0.
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"battle_start","level":4,"vcur":5,"rcur":0,"pcur":0,"scur":0,"bcur":0,)"
                                  R"("gcur":0,"tcur":0,"acur":0,"dcur":0,"fcur":0,"map":"Village",)"
                                  R"("battle_mode":"BOMB","battle_id":77})"));
}

TEST_F(Analytics, TheTenthAdvertIsAnEventOfItsOwn) {
  // Counter 10 adds adsW10 ahead of the common event and counter 11 adds nothing, so two calls
  // give three events.
  for (const int counter : {10, 11}) Analytic::OnViewAds("6", counter);
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"adsW10"})", R"({"event":"adsW","ad_unit_name":"6"})",
                                  R"({"event":"adsW","ad_unit_name":"6"})"));
}

TEST_F(Analytics, TheBattleButtonTellsTheSelectedKit) {
  LocalUser::KitsCtrl().Dispose();
  Analytic::BattleClick();
  EXPECT_THAT(Take(), ElementsAre());  // without a kit, the click is not reported
  Weapon weapon;
  Wear mask;
  weapon.ItemID = 5, mask.ItemID = 6;
  weapon.IsBuyed = mask.IsBuyed = true;
  mask.WearType = CCWearType::Masks;
  // SetSlot gets no slot number and takes it from the weapon, so Third ends up as weapon_3. Slots
  // that stay empty are left out of the event.
  weapon.Slot = WeaponSlot::Third;
  auto kit = std::make_unique<UserKit>(1, Loadout());
  kit->WeaponSlot.SetSlot(&weapon);
  kit->View.SetWear(mask.WearType, &mask);
  LocalUser::KitsCtrl().SetKit(1, std::move(kit));
  Analytic::BattleClick();
  EXPECT_THAT(Take(), ElementsAre(R"({"event":"battle_click","level":4,"weapon_3":5,"wear_mask":6})"));
}

TEST_F(Analytics, DevelopersAreNotMeasured) {
  ASSERT_TRUE(WebUrls::Instance().TryChangeRegion("DEV"));
  Analytic::TutorialBegin();
  EXPECT_THAT(Take(), ElementsAre());
  // The region silences the first service alone; the attribution service still hears of the
  // tutorial.
  EXPECT_EQ(attribution.events.size(), 1u);
}
