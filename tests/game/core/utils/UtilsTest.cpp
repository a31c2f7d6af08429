/*
 * Checks the game's helpers for texts, teams, weapons, graphics levels, lists and JSON, mostly
 * with tables of inputs and expected results. Where a helper reports a problem in the log, a
 * LoggedLines object is created before the call and its lines are then compared as a whole, so an
 * extra message fails the test too. Some tests write to shared state, such as the shop's slots,
 * the device's memory or the random seed, and set what they need before they call the helper.
 */
#include "game/profile/UtilsItems.h"

#include <gtest/gtest.h>

#include "engine/wire/Value.h"
#include "game/core/config/DeviceUtils.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/core/types/TeamUtils.h"
#include "game/core/types/WeaponUtils.h"
#include "game/core/utils/CustomJsonUtils.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/core/utils/UtilsLists.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "tests/game/Support.h"

using namespace engine;

// Some rows fix limits that are easy to miss. Money is grouped up to the millions only, so a
// billion starts with "1000". Truncate counts characters, not bytes: "Яна" has 3 characters but 6
// bytes in UTF-8, and a limit of 5 leaves it whole. An unclosed "[x" is no tag and stays. Mode 5
// is written as two names, while 65537 falls back to its number.
TEST(Utils, WritesTextsAsPlayersReadThem) {
  const struct {
    std::string shown, expected;
  } cases[] = {
      {Utils::GetMoneyFormattedStr(999), "999"},
      {Utils::GetMoneyFormattedStr(1000), "1 000"},
      {Utils::GetMoneyFormattedStr(1'000'001), "1 000 001"},
      {Utils::GetMoneyFormattedStr(1'000'000'000), "1000 000 000"},
      {Utils::GetMoneyFormattedStr(-5), "-5"},
      {Utils::Truncate("abcdef", 3), "abc"},
      {Utils::Truncate("Яна", 5), "Яна"},
      {Utils::StripBBCode("[b]Ann[/b] [x"), "Ann [x"},
      {Utils::ArrayToString(std::vector<std::string>{"a", "b", "c"}), "[a, b, c]"},
      {Utils::ArrayToString(std::vector<int>{}), ""},
      {Utils::Vector2ToStringPrecisely({0.125f, 3}), "(0.125, 3)"},
      {Utils::Vector3ToStringPrecisely(StringToVector3::GetVector3("[1.5, 2,-3]")), "(1.5, 2, -3)"},
      {Utils::WrapJsonArray("[1]"), R"({"items":[1]})"},
      {Utils::GetFragSpriteName("MG_AK47B07"), "kill_MG_AK47"},
      {Utils::GetFragSpriteName("M67"), "kill_Grenade"},
      {Utils::GetFragSpriteName("SR_M1Garand"), "kill_SR_M1Garand"},
      {GameModeTypeUtils::GameModeLocaliaztionTerm(GameModeType::TEAM_DEATHMATCH), "Modes/title_TEAM_DEATHMATCH"},
      {GameModeTypeUtils::GameModeLocaliaztionTerm(GameModeType{5}), "Modes/title_DEATHMATCH, CAPTURE_THE_FLAG"},
      {GameModeTypeUtils::GameModeLocaliaztionTerm(GameModeType{65537}), "Modes/title_65537"},
      {ErrorInfoHelper::GetLocalizationTerm(1100), "NO_NETWORK_CONNECTION"},
      {ErrorInfoHelper::GetLocalizationTerm(123), ""},
  };
  for (const auto& c : cases) EXPECT_EQ(c.shown, c.expected);

  // The code is hexadecimal: two digits of r, then r plus the id, then the other two digits of r.
  // With r = 0x1234 and id 5 it is "12" "1239" "34". The test reads r back from the code, so it
  // holds for whatever r was chosen.
  const std::string code = Utils::GetUserCode(5);
  const int r = std::stoi(code.substr(0, 2) + code.substr(code.size() - 2), nullptr, 16);
  EXPECT_EQ(std::stoi(code.substr(2, code.size() - 4), nullptr, 16), r + 5);
}

TEST(Utils, JudgesTexts) {
  EXPECT_TRUE(Utils::LatinStringValidation("Item_01"));
  for (const char* bad : {"a b", "a-b", "a.b", "Яна"}) EXPECT_FALSE(Utils::LatinStringValidation(bad)) << bad;
  EXPECT_FALSE(Utils::DoesStringContainAnyCharacterExceptOfSpaces("   "));
  // Only the space itself counts as empty; a tab is already a character.
  EXPECT_TRUE(Utils::DoesStringContainAnyCharacterExceptOfSpaces(" \t"));
  // Parts are compared as numbers, since as text "10" would come before "9". A part that only one
  // version has is ignored, so 1.2 equals 1.2.5.
  EXPECT_EQ(Utils::CompareVersion("2.10.1", "2.9.9"), 1);
  EXPECT_EQ(Utils::CompareVersion("v1.2", "1.3"), -1);
  EXPECT_EQ(Utils::CompareVersion("1.2", "1.2.5"), 0);
}

TEST(Utils, LogsLongTextsInPiecesWithoutLosingAny) {
  LoggedLines log;
  // Lengths are in characters, though each of these letters takes two bytes. 6 / 3 = 2 is the last
  // index, so a text that divides evenly ends with an empty chunk.
  Utils::CutAndLog("абвгде", "[Reply]", 3);
  EXPECT_EQ(log.Take(LogLevel::Log),
            (std::vector<std::string>{"[Reply] [CutAndLog] START! Lenght=6", "[Reply] chunk 0/2:\nабв",
                                      "[Reply] chunk 1/2:\nгде", "[Reply] chunk 2/2:\n",
                                      "[Reply] [CutAndLog] END! Lenght=6"}));
}

TEST(Utils, MapsTeamsToTheWearsThatCarryTheirSkins) {
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    EXPECT_EQ(Utils::GetTeamByWear(Utils::GetWearByTeam(team)), team);
    EXPECT_EQ(Utils::GetTeamBySkinWear(Utils::GetSkinWearByTeam(team)), team);
  }
  EXPECT_EQ(Utils::GetWearByTeam(BattleTeam::Swat), CCWearType::Shirts);
  EXPECT_EQ(Utils::GetWearByTeam(BattleTeam::None), CCWearType::None);
  EXPECT_EQ(Utils::GetTeamByWear(CCWearType::Gloves), BattleTeam::None);
  EXPECT_FALSE(Utils::IsSkinWearIsSkin(SkinWearType::Legs));
  EXPECT_EQ(Utils::GetOpositeTeam(BattleTeam::None), BattleTeam::Swat);
  EXPECT_EQ(Utils::ToArrayIndex(BattleTeam::Terror), 1);
  // None has no valid index, so a caller must rule it out before using the result on an array.
  EXPECT_EQ(Utils::ToArrayIndex(BattleTeam::None), -2);
  LoggedLines log;
  EXPECT_EQ(Utils::ToSkinWearType(CCWearType::Heads), SkinWearType::Heads);
  EXPECT_EQ(Utils::ToSkinWearType(CCWearType::None), SkinWearType::None);
  EXPECT_EQ(log.Take(LogLevel::Error), std::vector<std::string>{"Unhandled convertation! type None"});
}

TEST(Utils, AddsUpTheBestPartsOfAWeapon) {
  using Type = WeaponPart::Type;
  // The weapon is given the addresses of these parts, so the array is declared first and outlives
  // it.
  WeaponPart parts[4];
  const struct {
    Type type;
    float power;
  } kinds[] = {{Type::OPTIC, 3}, {Type::OPTIC, 5.25f}, {Type::BUTT, -1.75f}, {Type::SKIN, 100}};
  Weapon weapon;
  for (int i = 0; i < 4; ++i) {
    parts[i].PartType = kinds[i].type;
    parts[i].Power = kinds[i].power;
    weapon.PossibleParts.push_back(&parts[i]);
  }
  // The best optic gives 5.25, the butt takes away 1.75, and the skin's 100 does not count, which
  // leaves 3.5.
  EXPECT_EQ(Utils::GetAdditionalPowerByPart(weapon), 4);  // 3.5 is rounded to the nearest even number
}

TEST(Utils, FindsTheSlotOfAWeaponType) {
  LoggedLines log;
  ShopManager::Instance().WpnSlotToTypeBindDict[WeaponType::HAND_GUN] = 2;
  EXPECT_EQ(Utils::GetSlotByWeaponType(WeaponType::HAND_GUN), 2);
  // The fallback 0 comes with an error in the log, which is the sign that no slot was bound.
  EXPECT_EQ(Utils::GetSlotByWeaponType(WeaponType::FLAMER), 0);
  EXPECT_EQ(log.Take(LogLevel::Error), std::vector<std::string>{"Have not slot for weapon type FLAMER"});
}

TEST(Utils, ChoosesGraphicsByMemory) {
  // The cases stand in pairs around each limit: 1180, 2048 and 3072 still belong to the lower
  // level, and one megabyte more reaches the next.
  const std::pair<int, Utils::DevicePerfomance> cases[] = {{1180, {0, 30, false}}, {1181, {1, 30, false}},
                                                           {2048, {1, 30, false}}, {2049, {2, 60, false}},
                                                           {3072, {2, 60, false}}, {3073, {3, 60, true}}};
  for (const auto& [memoryMB, expected] : cases) {
    Device().memoryMB = memoryMB;
    EXPECT_EQ(Utils::TryCheckPerfomance(), expected) << memoryMB;
  }
}

TEST(Utils, PicksAndReordersElements) {
  Random::Seed(1);
  EXPECT_EQ(Utils::PickRandomly(std::vector<int>{}), 0);
  std::vector<int> list = {1, 2, 3, 4};
  std::map<int, int> picked;
  for (int i = 0; i < 4000; ++i) ++picked[Utils::PickRandomly(list)];
  // 4000 picks from 4 values give about 1000 each with a standard deviation of about 27, so 150
  // leaves ample room.
  for (const int value : list) EXPECT_NEAR(picked[value], 1000, 150);
  Utils::Shuffle(list);
  EXPECT_TRUE(std::ranges::is_permutation(list, std::vector<int>{1, 2, 3, 4}));

  std::vector<std::string> names = {"first", "a", "b"};
  Utils::ReorderList<std::string>(names, [](const std::string& name) { return name == "first" ? 2 : 0; });
  EXPECT_EQ(names, (std::vector<std::string>{"a", "b", "first"}));
}

TEST(Utils, ReadsAVectorOfTheRealtimeServers) {
  EXPECT_EQ(Utils::FromHashtable({{1, 1.5f}, {2, -2.0f}, {3, 3.0f}}), (Vec3{1.5f, -2, 3}));
  // The second value is an integer instead of a float, and it is refused rather than converted.
  EXPECT_THROW(Utils::FromHashtable({{1, 1.5f}, {2, 2}, {3, 3.0f}}), WireError);
}

TEST(CustomJsonUtils, NeverLowersAValue) {
  std::map<int32_t, int32_t> versions = {{3, 9}};
  // Reading merges into the map: 3 keeps its 9 because 5 is lower, and the missing 7 is added,
  // even though its value is written as a string.
  CustomJsonUtils::FromJson(versions, R"({"3":5,"7":"1"})");
  EXPECT_EQ(CustomJsonUtils::ToJson(versions), R"({"3":9,"7":1})");
  // Refused are a key that is no number, a fraction, 2^32, which does not fit into 32 bits, and an
  // array in place of an object. The 64-bit map below accepts the same 2^32.
  for (const char* bad : {R"({"x":1})", R"({"1":1.5})", R"({"1":4294967296})", "[1]"}) {
    EXPECT_THROW(CustomJsonUtils::FromJson(versions, bad), JsonError) << bad;
  }
  std::map<int32_t, int64_t> times;
  CustomJsonUtils::FromJson(times, R"({"1":4294967296})");
  EXPECT_EQ(times[1], 4294967296);
}

TEST(GameModeTypeUtils, KnowsWhoFightsWhom) {
  EXPECT_TRUE(GameModeTypeUtils::IsAllAgainstAllMode(GameModeType::CS_DEATHMATCH));
  EXPECT_TRUE(GameModeTypeUtils::IsTeamMode(GameModeType::MONEY_BAG));
  for (const GameModeType neither :
       {GameModeType::NONE, GameModeType::ZOMBIE, GameModeType::TUTORIAL, GameModeType{3}}) {
    EXPECT_FALSE(GameModeTypeUtils::IsAllAgainstAllMode(neither) || GameModeTypeUtils::IsTeamMode(neither));
  }
}
