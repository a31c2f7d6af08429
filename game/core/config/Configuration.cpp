/*
 * Applies a list of settings, each an ID with a text value, to the static variables of
 * Configuration. Update looks up each ID in kValues, and Set converts the text according to the
 * type of the variable found there. Settings that need a conversion of their own or a further
 * action are then handled in a switch. Settings that are not in the list keep their values. The
 * remaining functions read the app's version or change single flags and log the change.
 */
#include "game/core/config/Configuration.h"

#include <map>
#include <stdexcept>
#include <variant>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/ItemRules.h"

using namespace engine;

namespace {

// A price in the format of the settings document.
struct JSON_ConfCost {
  int vcur = 0, rcur = 0;
  static void Describe(ClassBuilder<JSON_ConfCost>& is);
};
ENGINE_DESCRIBE(JSON_ConfCost) {
  is.Fields<&JSON_ConfCost::vcur, &JSON_ConfCost::rcur>();
}

using Price = std::optional<ShopCost>;
using Value = std::variant<int*, bool*, Price*>;

using C = Configuration;
// The members are static, so these are plain pointers, and the pointer's type alone decides how
// the text is read. To add a number, flag or price, an entry here is enough. An ID that is in
// neither this table nor the switch in Update is ignored. Each ID may occur only once, because a
// map keeps just one entry per key.
const std::map<int, Value> kValues = {
    {C::SETTING_CLEAR_STATS_COST, &C::CLEAR_STATS_COST},
    {C::SETTING_CHANGE_NAME_COST, &C::CHANGE_NAME_COST},
    {C::SETTING_DISABLE_VALIDATE_IOS_IAP_CLIENT, &C::DisableIosIapClientValidate},
    {C::SETTING_TIMEOUT_SINGLE_ROOM, &C::TimeoutSingleRoom},
    {C::SETTING_JOIN_TO_PLAY_ROOM_TIMEOUT, &C::JoinToPlayRoomTimeoutSec},
    {C::SETTING_FIND_ROOM_ITERATION_COUNT, &C::FindRoomIterationCount},
    {C::SETTING_FIND_ROOM_ITERATION_TIMEOUT, &C::FindRoomIterationTimeout},
    {C::SETTING_GAME_SRV_MAX_PING, &C::GAME_SRV_MAX_PING},
    {C::SETTING_MAX_EXP, &C::MAX_EXP},
    {C::SETTING_BUY_USER_KIT_2_ID, &C::SecondUserKitSlotPrice},
    {C::SETTING_BUY_USER_KIT_3_ID, &C::ThirdUserKitSlotPrice},
    {C::SETTING_BUY_USER_KIT_4_ID, &C::FourthUserKitSlotPrice},
    {C::SETTING_BUY_USER_KIT_5_ID, &C::FifthUserKitSlotPrice},
    {C::SETTING_BUY_USER_KIT_6_ID, &C::SixthUserKitSlotPrice},
    {C::SETTING_GOLD_DURATION_SEC, &C::SaleDurationSec},
    {C::SETTING_RATE_US_LEVEL, &C::UserLvlToShowRateUs},
    {C::SETTING_FIREBASE_ENABLE, &C::EnableFirebase},
    {C::SETTING_SQUAD_CLIENT_LIMIT, &C::OpenedSquadCapacityTM},
    {C::SETTING_ADS_TIMEOUT_REFRESH, &C::AdsTimeoutRefresh},
    {C::SETTING_ADS_LUMEN_MAX_COUNT, &C::AdsLumenMaxCount},
    {C::SETTING_ADS_GOOGLE_MAX_COUNT, &C::AdsGoogleMaxCount},
    {C::SETTING_ADS_REWARD_X2_ENABLE, &C::AdsRewardX2Enable},
    {C::SETTING_ADS_HUAWEI_MAX_COUNT, &C::AdsHuaweiMaxCount},
    {C::SETTING_ADS_IRON_SOURCE_MAX_COUNT, &C::AdsIronSourceCount},
    {C::SETTING_ADS_LEAVE_BATLLE_TIMEOUT, &C::AdsTimeoutRefresh},
    {C::SETTING_ADS_UPGRADE_TIME_DECREASE, &C::ADSUpgradeTimeDecreaseMinutes},
    {C::SETTING_ADS_CNT_VIDEO_CHEST, &C::AdsPlaceVideoChest},
    {C::SETTING_ADS_CNT_VIDEO_SUPPLY_CHEST, &C::AdsPlaceVideoSupplyChest},
    {C::SETTING_ADS_CNT_CHANGE_CONTRACT, &C::AdsPlaceChangeContract},
    {C::SETTING_ADS_CNT_LEAVE_BATTLE, &C::AdsPlaceLeaveBattle},
    {C::SETTING_ADS_CNT_FREE_GOLD, &C::AdsPlaceFreeGold},
    {C::SETTING_ADS_CNT_BATTLE_REWARD_X2, &C::AdsPlaceBattleRewardX2},
    {C::SETTING_ADS_CNT_UPGRADE_KILLSTRIKE, &C::AdsPlaceUpgradeKillstrike},
    {C::SETTING_ADS_CNT_IAP_PROMO, &C::AdsPlaceIapPromo},
    {C::SETTING_ADS_CNT_LEVEL_UP, &C::AdsPlaceLevelUp},
    {C::SETTING_ADS_CNT_T10, &C::AdsPlaceT10},
    {C::SETTING_ADS_CNT_T11, &C::AdsPlaceT11},
    {C::SETTING_ADS_CNT_T12, &C::AdsPlaceT12},
    {C::SETTING_ADS_CNT_T13, &C::AdsPlaceT13},
    {C::SETTING_ADS_CNT_T14, &C::AdsPlaceT14},
    {C::SETTING_ADS_CNT_T15, &C::AdsPlaceT15},
    {C::CLAN_CREATION_PRICE_ID, &C::ClanCreationCost},
    {C::CLAN_NAME_TAG_CHANGING_COST_ID, &C::ClanNameTagChangingCost},
    {C::SETTING_CLAN_CREATE_LVL, &C::MinLevelToCreateClan},
    {C::SETTING_CLAN_JOIN_LVL, &C::MinLevelToEnterClan},
    {C::SETTING_CLAN_BLUEPRINT_REQUEST_TIMEOUT, &C::MinSecBetweenBlueprintsRequestsInClan},
    {C::SETTING_CLAN_BLUEPRINT_REQUEST_COUNT, &C::BlueprintsCountByOneRequest},
    {C::SETTING_CLAN_BLUEPRINT_DONATE_COUNT, &C::MaxBlueprintDonationCount},
    {C::SETTING_DEFAULT_AUTOSWITCH_WEAPON, &C::DefaultAutoswitchWpn},
    {C::SETTING_DEATH_USE_ANIMATION, &C::UseAnimationOnDeath},
    {C::SETTING_AI_SINGLE_ROOM, &C::AIBattleOnIdle},
    {C::SETTING_AI_ENABLE_ULVL, &C::AIEnableUserLevel},
};

// Returns 0 if the text is not a number.
int ToInt(std::string_view text) {
  text = Trim(text);
  // Accepts an explicit plus sign, so " +25 " gives 25. The second test is needed because "+-5"
  // would otherwise turn into "-5" and be read as a negative number.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  return ParseNumber<int>(text).value_or(0);
}

// Writes the text to the variable behind the pointer. A flag is true only for the number 1, so "2"
// and "true" both switch it off. Empty text sets a number to 0 and a flag to false, but leaves a
// price as it was, because there is no document to read.
void Set(const Value& value, const std::string& text) {
  if (auto* const* number = std::get_if<int*>(&value)) {
    **number = ToInt(text);
  } else if (auto* const* flag = std::get_if<bool*>(&value)) {
    **flag = ToInt(text) == 1;
  } else if (!text.empty()) {
    // The value of a price setting is itself a JSON document inside the text, so it needs a second
    // parse.
    const auto cost = FromJson<JSON_ConfCost>(text);
    *std::get<Price*>(value) =
        ShopCost{.VCost = static_cast<uint32_t>(cost.vcur), .RCost = static_cast<uint32_t>(cost.rcur)};
  }
}

// Logs before it assigns, because the message shows the old value as well as the new one.
template <class T>
void LogAndSet(const char* pattern, T& value, T newValue) {
  Log::Info(pattern, value, newValue);
  value = newValue;
}

// Settings that the servers do not control.
struct Features : Asset {
  // Starts from the value in force when the object is created, not from a constant of its own, so
  // a field that is left unset changes nothing.
  bool NeedShowMvp = Configuration::NeedShowMvp;
  static void Describe(ClassBuilder<Features>& is);
};

ENGINE_DESCRIBE(Features) {
  is.Fields<&Features::NeedShowMvp>();
}

}  // namespace

ENGINE_DESCRIBE(JSON_FrontConfig) {
  is.Fields<&JSON_FrontConfig::i, &JSON_FrontConfig::v>();
}

// Can be called again with a newer list. If an ID occurs twice in the list, the later entry wins.
void Configuration::Update(const std::vector<JSON_FrontConfig>& settings) {
  // Without the asset, NeedShowMvp keeps its value.
  if (const Features* const features = Resources::Load<Features>("Config/Features"))
    NeedShowMvp = features->NeedShowMvp;
  for (const JSON_FrontConfig& setting : settings) {
    // The table comes before the switch, because some cases below use the variable that has just
    // been set.
    if (const auto found = kValues.find(setting.i); found != kValues.end()) Set(found->second, setting.v);
    switch (setting.i) {
      case REQUEST_MSEC_DELAY:
        // This setting is not in the table because its unit changes: "1500" milliseconds become
        // 1.5 seconds. The divisor is a float so that the fraction is kept.
        RequestSecDelay = ToInt(setting.v) / 1000.0f;
        break;
      case SETTING_DEFAULT_AUTOSWITCH_WEAPON:
        // The options have their own default, so the new value must be passed on to them.
        OptionsManager::SetDefaultWpnSwitch(DefaultAutoswitchWpn);
        break;
      case SETTING_DISABLE_VALIDATE_IOS_IAP_CLIENT:
        Log::Info("[Configuration.Update] DisableIosIapClientValidate={0}", DisableIosIapClientValidate);
        break;
    }
  }
  // Logged after the loop, so the message shows the values now in force, including those that this
  // list did not change.
  Log::Info(
      "[Configuration.Update]\n\tGAME_SRV_MAX_PING={0}, MinLevelToCreateClan={1}, MinLevelToEnterToClan={2},\n\t"
      "MinSecBetweenBlueprintsRequestsInClan={3}, BlueprintsCountByOneRequest={4}, MaxBlueprintDonationCount={5}, "
      "RCurSaleDuration={6}\n\tUserLvlToShowRateUs={7}, SquadCapacity={8},\n\tAIEnableUserLevel={9}, "
      "AIBattleOnIdle={10}, EnableFirebase={11}, AllowSwitchGameLogicServerOnStucking={12}",
      GAME_SRV_MAX_PING, MinLevelToCreateClan, MinLevelToEnterClan, MinSecBetweenBlueprintsRequestsInClan,
      BlueprintsCountByOneRequest, MaxBlueprintDonationCount, SaleDurationSec, UserLvlToShowRateUs,
      OpenedSquadCapacityDM, AIEnableUserLevel, AIBattleOnIdle, EnableFirebase, AllowSwitchGameLogicServerOnStucking);
}

// Removes the dots and reads the rest as one number: "1.0.0" gives 100, and "1.10.0" gives 1100.
// The size of the result thus depends on how many digits each part has.
int Configuration::ApplicationIntVersion() {
  std::string digits = App::Version();
  std::erase(digits, '.');
  return ToInt(digits);
}

// The last character of the version tells the type of build: "1.0.0b" is a beta, and a version
// that ends in a digit is a release.
BuildType Configuration::BuildType() {
  // An empty version is tested first, because back() must not be called on an empty string. It
  // counts as a release.
  switch (App::Version().empty() ? '\0' : App::Version().back()) {
    case 'a':
    case 'A':
      // The leading colons are needed, because inside this class the plain name means the
      // function, not the enum.
      return ::BuildType::Alpha;
    case 'b':
    case 'B':
      return ::BuildType::Beta;
    case 'd':
    case 'D':
      return ::BuildType::Dev;
    default:
      return ::BuildType::Release;
  }
}

void Configuration::SetEnableTeammateCollision(bool enabled) {
  LogAndSet("[EnableTeammateCollision.set] {0} => {1}", _enableTeammateCollision, enabled);
}

void Configuration::SetEnableEnemyCollision(bool enabled) {
  LogAndSet("[EnableEnemyCollision.set] {0} => {1}", _enableEnemyCollision, enabled);
}

void Configuration::SetAgeCheckValue(int value) {
  LogAndSet("[AgeCheckValue.set] {0} => {1}", _ageCheckValue, value);
}

void Configuration::SetEnableGDPR(bool enabled) {
  Log::Info("[EnableGDPR.set] value={0}", enabled);
  _enableGDPR = enabled;
}

// The caller gets its own copy of the list, so changes to it do not reach the item rules.
std::vector<int> Configuration::GetAllowedMenuAnimationsByWeaponName(std::string_view weaponSystemName) {
  return ItemRules::Of(weaponSystemName).menuAnimations;
}
