/*
 * Feeds short setting documents through the JSON reader into the static fields of Configuration
 * and checks what each numbered entry does to them. The local Update helper wraps bare entries
 * into a whole document, so a test lists only the entries it is about. Untouched settings are
 * compared with their defaults, for example 5 for MinLevelToCreateClan, so a test needs those
 * defaults in place when it begins, although another test sets the same field to 7.
 */
#include "game/core/config/Configuration.h"

#include <gtest/gtest.h>

#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/data/DataManager.h"
#include "game/records/SettingRecords.h"

using namespace engine;

namespace {

void Update(const std::string& entries) {
  Configuration::Update(FromJson<JSON_SETTING>(R"({"result":true,"crc":1,"d":[)" + entries + "]}").d.value());
}

}  // namespace

TEST(Configuration, TheServerSetsValuesByTheirNumbers) {
  Update(R"({"i":50,"v":" 400 "},{"i":112,"v":"7"},{"i":75,"v":"3"},{"i":72,"v":"2"},{"i":153,"v":"250"},
            {"i":80,"v":"10"},{"i":89,"v":"30"},{"i":71,"v":"-1"},{"i":51,"v":"many"},{"i":83,"v":"1"},{"i":999,"v":"1"},
            {"i":60,"v":"{\"rcur\":50}"},{"i":61,"v":"{}"},{"i":62})");
  // Blanks around the number are ignored: " 400 " is read as 400.
  EXPECT_EQ(Configuration::GAME_SRV_MAX_PING, 400);
  EXPECT_EQ(Configuration::MinLevelToCreateClan, 7);
  EXPECT_EQ(Configuration::OpenedSquadCapacityTM, 3);
  EXPECT_FALSE(Configuration::EnableFirebase);  // only the value 1 means on
  // The entry holds 250 and the field a thousandth of it, which a float stores exactly, so a plain
  // comparison works.
  EXPECT_EQ(Configuration::RequestSecDelay, 0.25f);
  EXPECT_EQ(Configuration::AdsTimeoutRefresh, 30);  // two settings set the same value: the later one is used
  EXPECT_FALSE(Configuration::EnabledRateUs());
  EXPECT_EQ(Configuration::MAX_EXP, 0);
  // A price is a JSON object inside the string. An object without amounts is a price of nothing,
  // while an entry without "v" leaves the optional empty.
  EXPECT_EQ(Configuration::SecondUserKitSlotPrice, (ShopCost{.RCost = 50}));
  EXPECT_EQ(Configuration::ThirdUserKitSlotPrice, ShopCost());  // free
  EXPECT_EQ(Configuration::FourthUserKitSlotPrice, std::nullopt);
  EXPECT_EQ(Configuration::MinLevelToEnterClan, 5);
}

TEST(Configuration, ADamagedPriceEndsTheDocumentThere) {
  // Entries are applied in order: 50 is stored before the broken price throws, and 112 behind it
  // is not reached, so the level keeps its default 5.
  EXPECT_THROW(Update(R"({"i":50,"v":"400"},{"i":60,"v":"{"},{"i":112,"v":"7"})"), JsonError);
  EXPECT_EQ(Configuration::GAME_SRV_MAX_PING, 400);
  EXPECT_EQ(Configuration::MinLevelToCreateClan, 5);
}

TEST(Configuration, TheShippedSettingsNameEveryPrice) {
  Preferences::Open(":memory:");
  Configuration::Update(FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING)).d.value());
  for (const auto& price : {Configuration::CHANGE_NAME_COST, Configuration::SecondUserKitSlotPrice,
                            Configuration::ThirdUserKitSlotPrice, Configuration::FourthUserKitSlotPrice,
                            Configuration::FifthUserKitSlotPrice, Configuration::SixthUserKitSlotPrice,
                            Configuration::ClanCreationCost, Configuration::ClanNameTagChangingCost}) {
    // This asks only whether the optional holds a price; a price of zero passes.
    EXPECT_TRUE(price);
  }
}

TEST(Configuration, TheVersionTellsTheServersAndTheKindOfBuild) {
  struct Case {
    const char* version;
    int number;
    BuildType type;
  };
  // The number is the digits without their dots and without padding, so 2.14.3 gives 2143. A
  // trailing letter picks the kind of build and makes the number 0.
  for (const Case& c : {Case{"1.0.5", 105, BuildType::Release}, Case{"2.14.3", 2143, BuildType::Release},
                        Case{"1.0.5d", 0, BuildType::Dev}, Case{"1.0.5B", 0, BuildType::Beta}}) {
    App::Start({.version = c.version});
    EXPECT_EQ(Configuration::ApplicationIntVersion(), c.number) << c.version;
    EXPECT_EQ(Configuration::BuildType(), c.type) << c.version;
  }
}
