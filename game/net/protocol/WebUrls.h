#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/Format.h"

// The endpoints of the game web server.
ENGINE_ENUM(UrlType, int32_t, GET_CRC_URL = 1, GET_DATA_URL = 2, GET_LOC_CRC_URL = 3, GET_LOC_DATA_URL = 4,
            REGISTER_URL = 5, AUTH_URL = 6, AUTH_CONNECT_GOOGLE = 7, AUTH_CONNECT_HUAWEI = 8,
            AUTH_CONNECT_GAME_CENTER = 9, AUTH_CONNECT_APPLE_ID = 10, AUTH_CONNECT_FACEBOOK = 11,
            SEARCH_PLAYER_URL = 12, BASE_DATA_URL = 13, USER_INFO_URL = 14, USER_INFO_EXTENDED_URL = 15,
            USER_INFO_VIEW_URL = 16, USER_SHORT_INFO_VIEW_URL = 17, USER_INVENTORY = 18, SELL_BLUEPRINTS_URL = 19,
            S_EVENT_CONFIRM = 20, GET_ACHIEVEMENT_REWARD_URL = 21, CHANGE_NAME_URL = 22, CHANGE_NAME_PAYED_URL = 23,
            USER_CHANGE_CARD_URL = 24, USER_CHANGE_LOGO_URL = 25, USER_CHANGE_MEDALS_URL = 26, QUEST_COMPLETE_URL = 27,
            QUEST_CHANGE_URL = 28, BUY_BLUEPRINTS_URL = 29, BUY_ASSEMBLAGE_URL = 30, BUY_WEAR_URL = 31,
            BUY_WEAPON_URL = 32, CRAFT_BLUEPRINT_URL = 33, BUY_WEAPON_UPGRADE_URL = 34, BUY_WEAR_UPGRADE_URL = 35,
            BUY_GRENADE_URL = 36, BUY_BOOSTER_URL = 37, BUY_WEAPON_PART = 38, CHECK_DEFAULT_WEAPON_PART = 39,
            CHEST_BUY = 40, CHEST_OPEN_URL = 43, CHEST_VIDEO_OPEN_URL = 44, BUY_BANK_PACKAGE_URL = 45,
            BUY_BANK_MONEY_URL = 46, BUY_BANK_PREMIUM_URL = 47, BUY_KILLSTREAK_URL = 48,
            BUY_KILLSTREAK_UPGRADE_URL = 49, BUY_ABILITY_URL = 50, COMPLETE_UPGRADE_KILLSTRIKE = 51,
            REDUCE_UPGRADE_DELAY_KILLSTRIKE = 52, DAILY_BONUS_COMPLETE = 53, MATCH_MAKER_BATTLE = 54,
            GET_USER_MEDALS = 55, ACTIVATE_SEASON_PASS = 56, COMPLETE_SEASON_PASS_STEP = 57, ADS_FREE_PVPCUR = 58,
            ADS_FREE_GCUR = 59, ADS_FREE_PCUR = 60, ADS_FREE_BCUR = 61, ADS_ADD_DAILY_QUEST_PROGRESS = 62,
            COMPLETE_GLORY_STEP = 63, USER_CLEAR_PIG = 64, TOP_RATING_LEAGUE_URL = 65, TOP_YESTERDAY_BEST_URL = 66,
            STATISTIC_CLEAR_URL = 67, CLAN_JOIN_ROOM_URL = 68, CLAN_JOIN_MEMBER_URL = 69, CLAN_JOIN_FOUNDER_URL = 70,
            CLAN_CREATE_URL = 71, CLAN_ADD_INVITE_URL = 72, CLAN_REQUEST_APPROVE_URL = 73, CLAN_REQUEST_REJECT_URL = 74,
            CLAN_REMOVE_MEMBER_URL = 75, CLAN_CHANGE_MEMBER_ACCESS_LEVEL_URL = 76, CLAN_CHANGE_ACCESS_URL = 77,
            CLAN_LEAVE_URL = 78, CLAN_CHANGE_NAME_TAG_URL = 79, CLAN_CHANGE_DESC_URL = 80, CLAN_CHANGE_LOGO_URL = 81,
            CLAN_GET_LIST_URL = 82, CLAN_GET_CLAN_INFO_URL = 83, CLAN_REQUEST_BP_URL = 84, CLAN_DONATE_BP_URL = 85,
            CLAN_SEARCH_URL = 86, CLAN_SEND_CHANGES_TO_GM_URL = 87, CLAN_UPGRADE_URL = 88, USER_KIT_CHANGE_WPN_URL = 89,
            USER_KIT_CHANGE_WEAR_URL = 90, USER_KIT_CHANGE_GRENADE_URL = 91, USER_KIT_CHANGE_BOOSTER_URL = 92,
            USER_KIT_CHANGE_WPN_PART_URL = 93, USER_KIT_CHANGE_KILLSTREAK_URL = 94, USER_KIT_BUY_NEW_SLOT_URL = 95,
            MAKE_SQUAD_URL = 96, MAKE_CUSTOM_BATTLE_SQUAD_URL = 97, ADS_BATLLE_X2 = 98, IAP_PROMO_OPEN_URL = 99,
            ACTIVATE_GAME_EVENT_GROUP = 100, GET_USER_GAME_EVENT = 101, COMPLETE_USER_GAME_EVENT_GROUP_STEP = 102,
            ACTIVATE_GAME_EVENT_CIRCULAR_GROUP = 103, GET_USER_GAME_EVENT_CIRCULAR = 104,
            COMPLETE_USER_GAME_EVENT_CIRCULAR_GROUP_STEP = 105, DELETE_ACCOUNT = 106, CANCEL_DELETE_ACCOUNT = 107,
            TAKE_SUBSCRIPTION_REWARDS = 108, BUY_BANK_IAP_URL = 109, GACHA_USER_GET_URL = 110, GACHA_SPIN_GET_URL = 111,
            GACHA_SKIP_GET_URL = 112, COMPLETE_ARMORY_STEP = 113, GET_REGION_URL = 200, USER_INFO_BASE_URL = 201,
            ABILITY_GACHA_SPIN_URL = 202, CRAFT_ABILITY_URL = 203);

// The addresses of the game web server: a base address for each region, and the full address of every endpoint.
//
// Paths and parameters are not separated by a question mark: each parameter, including those of the session, is
// appended as "&name=value".
class WebUrls {
 public:
  static WebUrls& Instance();

  static std::string GetUrl(UrlType type);
  static std::string GetUrl(UrlType type, const std::string& getparams) { return GetUrl(type) + getparams; }
  // `format` has the parameters, such as "&cid={0}".
  template <class... Args>
  requires(sizeof...(Args) > 0) static std::string GetUrl(UrlType type, std::string_view format, const Args&... args) {
    return GetUrl(type) + engine::Format(format, args...);
  }

  // The part that identifies the endpoint on the server: the path up to the first parameter.
  static std::string_view Path(UrlType type);

  static const std::string& CurrentRegion() { return Instance()._currentRegion; }
  const std::string& URL() const { return _url; }  // the current region's base address
  const std::vector<std::pair<std::string, std::string>>& RegionUrl() const { return _regionUrl; }
  const std::string& SESSION_KEY() const { return _sessionKey; }

  // Returns false and changes nothing if the region is unknown.
  bool TryChangeRegion(const std::string& region);
  // Sets the session's parameters, which are part of all addresses: "ccid={0}&cckey={1}" after a login, and empty
  // before the next one.
  void SetSessionKey(const std::string& key);

 private:
  WebUrls();

  std::vector<std::pair<std::string, std::string>> _regionUrl;  // code and base address
  std::string _currentRegion, _url, _sessionKey;
};
