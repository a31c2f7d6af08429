/*
 * Turns moments in the game into named events with parameters and passes them to FirebaseAnalytic,
 * to AppsFlyerWrapper or to both. Data about the player are not passed in by the callers but read
 * through the function pointers in LocalPlayer while the event is built, so these must be set
 * before such an event is reported. Purchases that carry a ShopCost meet in one helper, which
 * gives them all the same event name and parameter layout. Nothing is kept between calls:
 * conditions such as milestones depend only on the arguments.
 */
#include "game/platform/Analytic.h"

#include <algorithm>
#include <optional>

#include "engine/base/Log.h"
#include "game/core/LocalAccount.h"
#include "game/core/types/Currencies.h"
#include "game/platform/AppsFlyerWrapper.h"
#include "game/platform/FirebaseAnalytic.h"

using namespace engine;

namespace {

using Parameters = AnalyticEvent::Parameters;

// These levels get an event of their own besides the general level_up event.
constexpr int kMilestoneLevels[] = {2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 15, 20};

// The store's products, grouped by price.
constexpr std::string_view kProductsUpTo3Usd[] = {"bpack19", "bpack13", "bpack39", "bpack38", "bpack34",
                                                  "bpack11", "bpack17", "bpack37", "gold1"};
constexpr std::string_view kProductsFrom4Usd[] = {"bpack22", "bpack12", "bpack35", "bpack41", "bpack02", "bpack31",
                                                  "bpack08", "bpack43", "bpack45", "bpack44", "bpack06", "bpack03",
                                                  "bpack32", "bpack20", "bpack21", "bpack46", "bpack61", "prem02",
                                                  "prem03",  "gold2",   "gold3",   "gold4",   "gold5"};

// Compares by value, so a std::string product id can be looked up in a list of string views.
template <class List, class T>
bool Contains(const List& list, const T& value) {
  return std::ranges::find(list, value) != std::ranges::end(list);
}

// Reads the level at the moment of the event. LocalPlayer.level is called without a check, so the
// profile must have set it.
std::pair<std::string, AnalyticEvent::Value> Level() {
  return {"level", Analytic::LocalPlayer.level()};
}

// Describes one purchase for BuyItem. An optional field that stays empty is left out of the event,
// and `amount` is 1 for things bought singly. The callers use designated initialisers, which C++
// accepts only in the order of declaration, so a new field must be placed with that in mind.
struct BoughtItem {
  const char* type;
  int id;
  std::optional<int> level, step;
  int amount = 1;
  std::optional<int> blueprintId, blueprintAmount;
};

// Sends one buy_item event. Currencies with a zero amount are skipped and the others are numbered
// without gaps: if the costs in the order of CurrencyInfo::All() are 0, 50 and 20, the second
// currency becomes currency_1 with amount_1 = 50, and the third becomes currency_2 with amount_2 =
// 20. A free item has no currency parameters at all.
void BuyItem(const BoughtItem& item, const ShopCost& cost) {
  Parameters parameters{{"item_type", item.type}, {"item_id", item.id}};
  const auto addIfGiven = [&](const char* key, std::optional<int> value) {
    // Tests whether a value was given, not whether it is zero: step 0 is still sent.
    if (value) parameters.emplace_back(key, *value);
  };
  addIfGiven("item_lvl", item.level);
  addIfGiven("step", item.step);
  parameters.emplace_back("received_amount", item.amount);
  parameters.push_back(Level());
  int number = 0;
  for (const CurrencyInfo& currency : CurrencyInfo::All()) {
    // `currency.amount` is a pointer to a member of ShopCost, so this reads the cost's field for
    // the current currency.
    const uint32_t amount = cost.*currency.amount;
    if (amount == 0) continue;
    ++number;
    parameters.emplace_back(Format("currency_{0}", number), currency.key);
    parameters.emplace_back(Format("amount_{0}", number), amount);
  }
  addIfGiven("bp_id", item.blueprintId);
  addIfGiven("bp_amount", item.blueprintAmount);
  FirebaseAnalytic::AddEvent("buy_item", std::move(parameters));
}

}  // namespace

// Reads the id from LocalAccount, which must therefore hold the new player already.
// AppsFlyerWrapper repeats the check and drops an id below 1.
void Analytic::UpdateUserID() {
  const int userID = LocalAccount::UserID;
  if (userID < 1) Log::Error("Analytic.UpdateUserID is incorrect: {0}", userID);
  FirebaseAnalytic::SetUserId(userID);
  AppsFlyerWrapper::SetCustomerUserId(userID);
}

// Sends nothing when there is no selected kit. Slot names become parameter names, so an empty slot
// is simply absent from the event.
void Analytic::BattleClick() {
  const std::optional<Player::Kit> kit = LocalPlayer.selectedKit();
  if (!kit) return;
  Parameters parameters{Level()};
  for (const auto& [slot, id] : *kit) parameters.emplace_back(slot, id);
  FirebaseAnalytic::AddEvent("battle_click", std::move(parameters));
}

// Adds the player's balance in each currency, including zero balances, under the currency's own
// key. `battle_id` carries the same parameter name in battle_end, which lets the two events be
// matched.
void Analytic::BattleStart(const std::string& map, GameModeType mode, int64_t analyticRoomId) {
  Parameters parameters{Level()};
  for (const CurrencyInfo& currency : CurrencyInfo::All()) {
    parameters.emplace_back(currency.key, LocalPlayer.balance(currency.currency));
  }
  parameters.emplace_back("map", map);
  parameters.emplace_back("battle_mode", EnumText(mode));
  parameters.emplace_back("battle_id", analyticRoomId);
  FirebaseAnalytic::AddEvent("battle_start", std::move(parameters));
}

// Takes the mode as text already, whereas BattleStart converts the enum itself; both must give the
// same names for the events to be comparable. The win is sent as 1 or 0, since
// AnalyticEvent::Value has no boolean type.
void Analytic::BattleEnd(const Battle& battle) {
  FirebaseAnalytic::AddEvent("battle_end", {Level(),
                                            {"map", battle.map},
                                            {"battle_mode", battle.mode},
                                            {"win", static_cast<int>(battle.win)},
                                            {"place", battle.placeInTeam},
                                            {"kills", battle.kills},
                                            {"death", battle.death},
                                            {"battle_id", battle.analyticRoomId},
                                            {"bmstatus", battle.status},
                                            {"leave", battle.leave}});
}

// The step is part of the event name, so each step counts as an event of its own. AppsFlyerWrapper
// builds the same name.
void Analytic::BattleMatch(const std::string& step) {
  FirebaseAnalytic::AddEvent("match_" + step);
  AppsFlyerWrapper::BattleMatchEvent(step);
}

// Level 12 sends level_up and levelUp_12, while level 11 sends only level_up. The trophies go to
// AppsFlyerWrapper alone.
void Analytic::LevelUp(int level, int trophy) {
  FirebaseAnalytic::AddEvent("level_up", {{"level", level}});
  if (Contains(kMilestoneLevels, level)) FirebaseAnalytic::AddEvent(Format("levelUp_{0}", level));
  AppsFlyerWrapper::LogLevelUpEvent(level, trophy);
}

void Analytic::CompleteAchievement(int achievementId) {
  FirebaseAnalytic::AddEvent("completeAchievement", {Level(), {"id", achievementId}});
}

void Analytic::TutorialBegin() {
  FirebaseAnalytic::AddEvent("tutorial_begin");
  AppsFlyerWrapper::LogTutorialBeginEvent();
}

// A step called "begin" or "complete" would produce the same Firebase event name as TutorialBegin
// or TutorialComplete.
void Analytic::TutorialStep(const std::string& step) {
  FirebaseAnalytic::AddEvent("tutorial_" + step);
  AppsFlyerWrapper::LogTutorialStepEvent(step);
}

void Analytic::TutorialComplete() {
  FirebaseAnalytic::AddEvent("tutorial_complete");
  AppsFlyerWrapper::LogTutorialCompleteEvent();
}

// The day is part of the name, day 3 giving RetentionDay_3, and the level is passed in instead of
// being read from LocalPlayer.
void Analytic::RetentionDay(int day, int level) {
  FirebaseAnalytic::AddEvent(Format("RetentionDay_{0}", day), {{"level", level}});
}

// Sends two events, one for the duration alone and one for the duration on that day: 600 and 1
// give SessionDuration_600 and SessionDuration_600_Day_1. Each different duration creates new
// event names, so pass fixed steps and not the exact time.
void Analytic::SessionDuration(int durationSec, int retentionDay) {
  FirebaseAnalytic::AddEvent(Format("SessionDuration_{0}", durationSec), {{"value", durationSec}});
  FirebaseAnalytic::AddEvent(Format("SessionDuration_{0}_Day_{1}", durationSec, retentionDay),
                             {{"value", durationSec}, {"rd", retentionDay}});
}

void Analytic::RateUs(const std::string& res) {
  FirebaseAnalytic::AddEvent("rateus_" + res);
  AppsFlyerWrapper::RateUsEvent(res);
}

void Analytic::NeedUpdateGame(const std::string& version) {
  FirebaseAnalytic::AddEvent("NeedUpdateGame", {{"value", version}});
}

void Analytic::OpenByInvite(const std::string& msg) {
  AppsFlyerWrapper::LogOpenByInviteEvent(msg);
}

// The extra event depends on the counter being exactly 10. The caller must count the current
// advert and report every one, because a jump from 9 to 11 would miss it.
void Analytic::OnViewAds(const std::string& type, int counter) {
  if (counter == 10) FirebaseAnalytic::AddEvent("adsW10");
  FirebaseAnalytic::AddEvent("adsW", {{"ad_unit_name", type}});
  AppsFlyerWrapper::LogAdsWatchedEvent(type);
}

void Analytic::Ad_Impression(const std::string& ad_platform, const std::string& ad_source,
                             const std::string& ad_unit_name, const std::string& ad_format, const std::string& currency,
                             double value) {
  FirebaseAnalytic::AddEvent("ad_impression", {{"ad_platform", ad_platform},
                                               {"ad_source", ad_source},
                                               {"ad_unit_name", ad_unit_name},
                                               {"ad_format", ad_format},
                                               {"currency", currency},
                                               {"value", value}});
}

// Reports the same purchase in several forms: the store's price in the store's currency under two
// names, the confirmed value in euros, and a price group found by product id. For example, "gold1"
// gives iap1_3_USD and "gold2" gives iap4More_USD; a product in neither list gets no group event,
// so new products must be added to a list.
void Analytic::BuyAIP(const std::string& sku, const std::string& isoCurrencyCode, double summ, double internalCost) {
  for (const char* name : {"iap_all_custom1", "iap_all_custom2"}) {
    FirebaseAnalytic::AddEvent(name, {{"value", summ}, {"currency", isoCurrencyCode}});
  }
  // Zero means that there is no euro value to report, and Firebase gets no such event.
  // AppsFlyerWrapper is told of the purchase in either case, then with revenue 0.
  if (internalCost != 0) FirebaseAnalytic::AddEvent("iapic0", {{"value", internalCost}, {"currency", "EUR"}});
  AppsFlyerWrapper::LogBuyIAPEvent(sku, "EUR", internalCost);
  if (Contains(kProductsUpTo3Usd, sku)) {
    FirebaseAnalytic::AddEvent("iap1_3_USD", {{"item_name", sku}});
  } else if (Contains(kProductsFrom4Usd, sku)) {
    FirebaseAnalytic::AddEvent("iap4More_USD", {{"item_name", sku}});
  }
}

// Has no ShopCost, so it sends its own event instead of buy_item. The item type is sent as its
// name, not its number.
void Analytic::CraftBlueprint(int bp_id, CCItemType it, int item_id) {
  FirebaseAnalytic::AddEvent("craftBlueprint", {Level(), {"id", bp_id}, {"it", EnumText(it)}, {"iid", item_id}});
}

void Analytic::BuyPremium(int premiumId, DurationType durationType) {
  FirebaseAnalytic::AddEvent("buyPremium", {Level(), {"id", premiumId}, {"dur", EnumText(durationType)}});
}

void Analytic::BuyBankPackage(int pack_id) {
  FirebaseAnalytic::AddEvent("buyBankPackage", {Level(), {"id", pack_id}});
}

void Analytic::BuyBattlePass() {
  FirebaseAnalytic::AddEvent("BuyBattlePass");
}

// This and the following functions only choose the item_type and fill the fields that apply;
// BuyItem does the rest. The type texts end up in the reports, so changing one splits the data of
// that item.
void Analytic::BuyWeaponPart(int part_id, const ShopCost& cost) {
  BuyItem({.type = "weapon_part", .id = part_id}, cost);
}

void Analytic::BuyGrenades(int grenade_id, int count, const ShopCost& cost) {
  BuyItem({.type = "grenades", .id = grenade_id, .amount = count}, cost);
}

void Analytic::BuyBoosters(int booster_id, int count, const ShopCost& cost) {
  BuyItem({.type = "boosters", .id = booster_id, .amount = count}, cost);
}

void Analytic::BuyEquipmentSet(int set_id, const ShopCost& cost) {
  BuyItem({.type = "equipment_set", .id = set_id}, cost);
}

// `recieved_amount` is how much the player got, which is separate from the price in `cost`.
void Analytic::BuyChest(int chest_id, const ShopCost& cost, int recieved_amount) {
  BuyItem({.type = "chest", .id = chest_id, .amount = recieved_amount}, cost);
}

void Analytic::BuyCurrency(int pack_id, const ShopCost& cost, int recieved_amount) {
  BuyItem({.type = "currency", .id = pack_id, .amount = recieved_amount}, cost);
}

void Analytic::BuyBlueprint(int blueprint_id, const ShopCost& cost, int recieved_amount) {
  BuyItem({.type = "blueprint", .id = blueprint_id, .amount = recieved_amount}, cost);
}

// Gives a step but no level, so the event has no item_lvl.
void Analytic::BuyGacha(int gacha_id, const ShopCost& cost, int step) {
  BuyItem({.type = "gacha", .id = gacha_id, .step = step}, cost);
}

void Analytic::BuyAbility(int ability_id, const ShopCost& cost, int level) {
  BuyItem({.type = "ability", .id = ability_id, .level = level}, cost);
}

// Shares the type "ability" with BuyAbility and BuyAbilityBlueprint. Only the additional
// parameters tell them apart: here `step`, there bp_id and bp_amount.
void Analytic::BuyAbilityGacha(int ability_id, const ShopCost& cost, int level, int step) {
  BuyItem({.type = "ability", .id = ability_id, .level = level, .step = step}, cost);
}

void Analytic::BuyAbilityBlueprint(int ability_id, const ShopCost& cost, int level, int blueprint_id,
                                   int bliueprint_count) {
  BuyItem({.type = "ability",
           .id = ability_id,
           .level = level,
           .blueprintId = blueprint_id,
           .blueprintAmount = bliueprint_count},
          cost);
}

void Analytic::BuyClanCreate(int clan_id, const ShopCost& cost) {
  BuyItem({.type = "clan_create", .id = clan_id}, cost);
}

void Analytic::BuyClanLevelup(int clan_id, const ShopCost& cost, int level) {
  BuyItem({.type = "clan_lvlup", .id = clan_id, .level = level}, cost);
}

void Analytic::BuyChangeClanTag(int clan_id, const ShopCost& cost) {
  BuyItem({.type = "change_clan_tag", .id = clan_id}, cost);
}

// A nickname has no id of its own, so the player's id fills item_id.
void Analytic::BuyChangeNickname(const ShopCost& cost) {
  BuyItem({.type = "change_nickname", .id = LocalAccount::UserID}, cost);
}
