#include "game/net/protocol/WebUrls.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Deployment.h"

using namespace engine;

namespace {

struct Endpoint {
  UrlType type;
  const char* path;
};
constexpr Endpoint kEndpoints[] = {
    {UrlType::GET_CRC_URL, "d/c/"},
    {UrlType::GET_DATA_URL, "d/"},
    {UrlType::GET_LOC_CRC_URL, "l/c/"},
    {UrlType::GET_LOC_DATA_URL, "l/"},
    {UrlType::REGISTER_URL, "auth/reg/&v="},
    {UrlType::AUTH_URL, "auth/au/&v="},
    {UrlType::AUTH_CONNECT_GOOGLE, "account/cg/"},
    {UrlType::AUTH_CONNECT_HUAWEI, "account/chw/"},
    {UrlType::AUTH_CONNECT_GAME_CENTER, "account/cgc/"},
    {UrlType::AUTH_CONNECT_APPLE_ID, "account/caid/"},
    {UrlType::AUTH_CONNECT_FACEBOOK, "account/cfb/"},
    {UrlType::SEARCH_PLAYER_URL, "account/searcname/"},
    {UrlType::BASE_DATA_URL, "pl/bd/"},
    {UrlType::USER_INFO_URL, "pl/i/&ai=1"},
    {UrlType::USER_INFO_EXTENDED_URL, "pl/i/"},
    {UrlType::USER_INFO_VIEW_URL, "pl/i/"},
    {UrlType::USER_SHORT_INFO_VIEW_URL, "pvw/i/"},
    {UrlType::USER_INVENTORY, "pl/inv/"},
    {UrlType::SELL_BLUEPRINTS_URL, "buy/sbp/"},
    {UrlType::S_EVENT_CONFIRM, "pl/cev/"},
    {UrlType::GET_ACHIEVEMENT_REWARD_URL, "pl/ra/"},
    {UrlType::CHANGE_NAME_URL, "pl/snamef/"},
    {UrlType::CHANGE_NAME_PAYED_URL, "pl/snamep/"},
    {UrlType::USER_CHANGE_CARD_URL, "pr/scid/"},
    {UrlType::USER_CHANGE_LOGO_URL, "pr/slid/"},
    {UrlType::USER_CHANGE_MEDALS_URL, "pr/smed/"},
    {UrlType::QUEST_COMPLETE_URL, "contract/cc/"},
    {UrlType::QUEST_CHANGE_URL, "contract/chc/"},
    {UrlType::BUY_BLUEPRINTS_URL, "buy/bbp/"},
    {UrlType::BUY_ASSEMBLAGE_URL, "buy/bassem/"},
    {UrlType::BUY_WEAR_URL, "buy/bwear/"},
    {UrlType::BUY_WEAPON_URL, "buy/bweap/"},
    {UrlType::CRAFT_BLUEPRINT_URL, "buy/cbp/"},
    {UrlType::BUY_WEAPON_UPGRADE_URL, "buy/bweapupg/"},
    {UrlType::BUY_WEAR_UPGRADE_URL, "buy/bwearupg/"},
    {UrlType::BUY_GRENADE_URL, "buy/bgr/"},
    {UrlType::BUY_BOOSTER_URL, "buy/bbo/"},
    {UrlType::BUY_WEAPON_PART, "buy/bweapp/"},
    {UrlType::CHECK_DEFAULT_WEAPON_PART, "buy/dweapp/"},
    {UrlType::CHEST_BUY, "buy/bch/"},
    {UrlType::CHEST_OPEN_URL, "ch/op/"},
    {UrlType::CHEST_VIDEO_OPEN_URL, "ch/aop/"},
    {UrlType::BUY_BANK_PACKAGE_URL, "buy/bpack/"},
    {UrlType::BUY_BANK_MONEY_URL, "buy/bmon/"},
    {UrlType::BUY_BANK_PREMIUM_URL, "buy/bprem/"},
    {UrlType::BUY_KILLSTREAK_URL, "buy/bks/"},
    {UrlType::BUY_KILLSTREAK_UPGRADE_URL, "buy/bkillupg/"},
    {UrlType::BUY_ABILITY_URL, "buy/babil/"},
    {UrlType::COMPLETE_UPGRADE_KILLSTRIKE, "upg/cks/"},
    {UrlType::REDUCE_UPGRADE_DELAY_KILLSTRIKE, "upg/ads/"},
    {UrlType::DAILY_BONUS_COMPLETE, "sea/dbc/"},
    {UrlType::MATCH_MAKER_BATTLE, "mm/"},
    {UrlType::GET_USER_MEDALS, "pvw/a/"},
    {UrlType::ACTIVATE_SEASON_PASS, "sea/a/"},
    {UrlType::COMPLETE_SEASON_PASS_STEP, "sea/c/"},
    {UrlType::ADS_FREE_PVPCUR, "ads/t10/"},
    {UrlType::ADS_FREE_GCUR, "ads/t11/"},
    {UrlType::ADS_FREE_PCUR, "ads/t12/"},
    {UrlType::ADS_FREE_BCUR, "ads/t13/"},
    {UrlType::ADS_ADD_DAILY_QUEST_PROGRESS, "ads/t15/"},
    {UrlType::COMPLETE_GLORY_STEP, "glo/c/"},
    {UrlType::USER_CLEAR_PIG, "pl/cpg/"},
    {UrlType::TOP_RATING_LEAGUE_URL, "stats/league/"},
    {UrlType::TOP_YESTERDAY_BEST_URL, "stats/ybest/"},
    {UrlType::STATISTIC_CLEAR_URL, "stats/reset/"},
    {UrlType::CLAN_JOIN_ROOM_URL, "clan/reqjoin/"},
    {UrlType::CLAN_JOIN_MEMBER_URL, "clan/joinm/"},
    {UrlType::CLAN_JOIN_FOUNDER_URL, "clan/joinf/"},
    {UrlType::CLAN_CREATE_URL, "clan/create/"},
    {UrlType::CLAN_ADD_INVITE_URL, "clan/addinvite/"},
    {UrlType::CLAN_REQUEST_APPROVE_URL, "clan/accept/"},
    {UrlType::CLAN_REQUEST_REJECT_URL, "clan/decline/"},
    {UrlType::CLAN_REMOVE_MEMBER_URL, "clan/remove/"},
    {UrlType::CLAN_CHANGE_MEMBER_ACCESS_LEVEL_URL, "clan/cmaccess/"},
    {UrlType::CLAN_CHANGE_ACCESS_URL, "clan/caccess/"},
    {UrlType::CLAN_LEAVE_URL, "clan/leave/"},
    {UrlType::CLAN_CHANGE_NAME_TAG_URL, "clan/cnamtag/"},
    {UrlType::CLAN_CHANGE_DESC_URL, "clan/cdesc/"},
    {UrlType::CLAN_CHANGE_LOGO_URL, "clan/clog/"},
    {UrlType::CLAN_GET_LIST_URL, "clan/g/"},
    {UrlType::CLAN_GET_CLAN_INFO_URL, "clan/i/"},
    {UrlType::CLAN_REQUEST_BP_URL, "clan/rbp/"},
    {UrlType::CLAN_DONATE_BP_URL, "clan/dbp/"},
    {UrlType::CLAN_SEARCH_URL, "clan/src/"},
    {UrlType::CLAN_SEND_CHANGES_TO_GM_URL, "clan/gmreqsc/"},
    {UrlType::CLAN_UPGRADE_URL, "clan/ucl/"},
    {UrlType::USER_KIT_CHANGE_WPN_URL, "ukit/swe/"},
    {UrlType::USER_KIT_CHANGE_WEAR_URL, "ukit/swr/"},
    {UrlType::USER_KIT_CHANGE_GRENADE_URL, "ukit/sgr/"},
    {UrlType::USER_KIT_CHANGE_BOOSTER_URL, "ukit/sbo/"},
    {UrlType::USER_KIT_CHANGE_WPN_PART_URL, "ukit/swep/"},
    {UrlType::USER_KIT_CHANGE_KILLSTREAK_URL, "ukit/sks/"},
    {UrlType::USER_KIT_BUY_NEW_SLOT_URL, "ukit/bkit/"},
    {UrlType::MAKE_SQUAD_URL, "squad/make/"},
    {UrlType::MAKE_CUSTOM_BATTLE_SQUAD_URL, "squad/cbattle/"},
    {UrlType::ADS_BATLLE_X2, "ads/bx2/"},
    {UrlType::IAP_PROMO_OPEN_URL, "ads/iapP/"},
    {UrlType::ACTIVATE_GAME_EVENT_GROUP, "eg/a/"},
    {UrlType::GET_USER_GAME_EVENT, "eg/u/"},
    {UrlType::COMPLETE_USER_GAME_EVENT_GROUP_STEP, "eg/c/"},
    {UrlType::ACTIVATE_GAME_EVENT_CIRCULAR_GROUP, "ceg/a/"},
    {UrlType::GET_USER_GAME_EVENT_CIRCULAR, "ceg/u/"},
    {UrlType::COMPLETE_USER_GAME_EVENT_CIRCULAR_GROUP_STEP, "ceg/c/"},
    {UrlType::DELETE_ACCOUNT, "pr/deleteAccount/"},
    {UrlType::CANCEL_DELETE_ACCOUNT, "pr/cancelDeleteAccount/"},
    {UrlType::TAKE_SUBSCRIPTION_REWARDS, "sub/c/"},
    {UrlType::BUY_BANK_IAP_URL, "iap/gp/"},
    {UrlType::GACHA_USER_GET_URL, "ug/g/"},
    {UrlType::GACHA_SPIN_GET_URL, "ug/spin/"},
    {UrlType::GACHA_SKIP_GET_URL, "ug/skip/"},
    {UrlType::COMPLETE_ARMORY_STEP, "arm/c/"},
    {UrlType::GET_REGION_URL, "region/"},
    {UrlType::USER_INFO_BASE_URL, "pl/ib/"},
    {UrlType::ABILITY_GACHA_SPIN_URL, "buy/babilg/"},
    {UrlType::CRAFT_ABILITY_URL, "buy/babilb/"},
};

const char* PathOf(UrlType type) {
  const auto endpoint = std::ranges::find(kEndpoints, type, &Endpoint::type);
  if (endpoint == std::end(kEndpoints)) throw std::out_of_range(Format("Url not exist: {0}", type));
  return endpoint->path;
}

bool NeedsNoSession(UrlType type) {
  return type == UrlType::GET_CRC_URL || type == UrlType::GET_DATA_URL || type == UrlType::GET_LOC_CRC_URL ||
         type == UrlType::GET_LOC_DATA_URL || type == UrlType::GET_REGION_URL;
}

bool CarriesVersion(UrlType type) {
  return type == UrlType::REGISTER_URL || type == UrlType::AUTH_URL;
}

}  // namespace

WebUrls& WebUrls::Instance() {
  static WebUrls instance;
  return instance;
}

WebUrls::WebUrls() {
  for (const Deployment::Region& region : Deployment::Current().regions) {
    // A development build uses only the development server.
    const bool isListed = Configuration::BuildType() != BuildType::Dev || region.code == "DEV";
    if (isListed) _regionUrl.emplace_back(region.code, region.url);
  }
  if (_regionUrl.empty()) throw std::runtime_error("no region has a web address");
  std::tie(_currentRegion, _url) = _regionUrl.front();
}

std::string WebUrls::GetUrl(UrlType type) {
  std::string url = Instance()._url + PathOf(type);
  if (CarriesVersion(type)) url += App::Version();
  if (!NeedsNoSession(type)) url += Instance()._sessionKey;
  return url;
}

std::string_view WebUrls::Path(UrlType type) {
  const std::string_view path = PathOf(type);
  return path.substr(0, path.find('&'));
}

bool WebUrls::TryChangeRegion(const std::string& region) {
  const auto found = std::ranges::find(_regionUrl, region, &std::pair<std::string, std::string>::first);
  if (found == _regionUrl.end()) return false;
  std::tie(_currentRegion, _url) = *found;
  return true;
}

void WebUrls::SetSessionKey(const std::string& key) {
  if (const size_t secret = key.find("cckey="); secret != std::string::npos) Log::MaskSecret(key.substr(secret + 6));
  _sessionKey = "&" + key;
}
