#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/core/types/GameModeType.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

// This folder connects the game to external services: adverts, analytics, ratings and the bridges to phone systems.

// All analytics events of the game. Call each function where its event happens.
class Analytic {
 public:
  // Access to the player's data for the events. Set by the profile.
  struct Player {
    using Kit = std::vector<std::pair<std::string, int>>;  // the filled slots, each with its item id
    int16_t (*level)();
    int (*balance)(ShopCost::Currency currency);
    std::optional<Kit> (*selectedKit)();
  };
  static inline Player LocalPlayer{};

  // Call this when another player has logged in.
  static void UpdateUserID();

  // --- Battles
  static void BattleClick();  // reports the selected kit
  static void BattleStart(const std::string& map, GameModeType mode, int64_t analyticRoomId);
  struct Battle {
    std::string map;
    std::string mode;  // the name of the GameModeType
    int64_t analyticRoomId = 0;
    bool win = false;
    int placeInTeam = 0, kills = 0, death = 0;
    int status = 0;  // 0: the data are complete; 100 to 105: the reason why some are missing
    int leave = 0;
  };
  static void BattleEnd(const Battle& battle);
  static void BattleMatch(const std::string& step);

  // --- Progress
  static void LevelUp(int level, int trophy);
  static void CompleteAchievement(int achievementId);
  static void TutorialBegin();
  static void TutorialStep(const std::string& step);
  static void TutorialComplete();
  static void RetentionDay(int day, int level);  // the player returned `day` days after the first session
  static void SessionDuration(int durationSec, int retentionDay);
  static void RateUs(const std::string& res);  // "yes" or "no"
  static void NeedUpdateGame(const std::string& version);
  static void OpenByInvite(const std::string& msg);

  // --- Adverts. `counter` is the number of adverts watched since the start of the game.
  static void OnViewAds(const std::string& type, int counter);
  static void Ad_Impression(const std::string& ad_platform, const std::string& ad_source,
                            const std::string& ad_unit_name, const std::string& ad_format, const std::string& currency,
                            double value);

  // --- Purchases with real money: the store's price, and the value in euros that the server has confirmed.
  static void BuyAIP(const std::string& sku, const std::string& isoCurrencyCode, double summ, double internalCost);

  // --- Purchases with the game's currencies
  static void CraftBlueprint(int bp_id, CCItemType it, int item_id);
  static void BuyPremium(int premiumId, DurationType durationType);
  static void BuyBankPackage(int pack_id);
  static void BuyBattlePass();
  static void BuyWeaponPart(int part_id, const ShopCost& cost);
  static void BuyGrenades(int grenade_id, int count, const ShopCost& cost);
  static void BuyBoosters(int booster_id, int count, const ShopCost& cost);
  static void BuyEquipmentSet(int set_id, const ShopCost& cost);
  static void BuyChest(int chest_id, const ShopCost& cost, int recieved_amount);
  static void BuyCurrency(int pack_id, const ShopCost& cost, int recieved_amount);
  static void BuyBlueprint(int blueprint_id, const ShopCost& cost, int recieved_amount);
  static void BuyGacha(int gacha_id, const ShopCost& cost, int step);
  static void BuyAbility(int ability_id, const ShopCost& cost, int level);
  static void BuyAbilityGacha(int ability_id, const ShopCost& cost, int level, int step);
  static void BuyAbilityBlueprint(int ability_id, const ShopCost& cost, int level, int blueprint_id,
                                  int bliueprint_count);
  static void BuyClanCreate(int clan_id, const ShopCost& cost);
  static void BuyClanLevelup(int clan_id, const ShopCost& cost, int level);
  static void BuyChangeClanTag(int clan_id, const ShopCost& cost);
  static void BuyChangeNickname(const ShopCost& cost);
};
