// The player's profile, and what other players see of it.

#include "backend/Backend.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "backend/rules/Documents.h"
#include "backend/rules/SetPacks.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonRatings.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

std::optional<JSON_LocalUserTotalInfo::JSON_ClanInfo> ClanOf(const Request& request, const Account& account) {
  const Clan* const clan = request.backend.accounts.FindClan(account.clan);
  return clan ? std::optional(clan->Info()) : std::nullopt;
}

// --- other players

// Returns the statistics of the player's weapons. Each upgrade level has its own, but the client chooses the favourite
// weapon among the entries, so all levels of a weapon are added up to one entry. It has the id of the highest level.
std::vector<Account::Counters> WeaponStatisticsOf(const Account& player) {
  std::map<int, Account::Counters> sums;  // by the id of the weapon's first level
  for (const auto& [id, counters] : player.weaponStatistics) {
    Account::Counters& sum = sums[ChainOf(CCItemType::WEAPON, id).front()];
    for (const auto& [key, value] : counters) sum[key] += value;
    sum["wid"] = id;
  }
  std::vector<Account::Counters> entries;
  for (const auto& [firstLevel, sum] : sums) entries.push_back(sum);
  return entries;
}

std::string Statistics(const Request& request) {
  const Account* const player = request.backend.accounts.Find(request.Number("ui"));
  if (!player) return Refuse(Code::USER_NOT_FOUND);
  JSON_UserRatingAdvanced reply;
  reply.result = true;
  reply.info = player->info;  // copies only the fields that other players may see, and not the balances
  reply.info->v = player->HasPremium();
  reply.pr = player->profile;
  reply.sA =
      JSON_UserRatingAdvanced::Stats{.wd = ToJson(WeaponStatisticsOf(*player)), .ud = ToJson(player->statistics)};
  reply.cl = ClanOf(request, *player);
  return ToJson(reply);
}

std::string ShortProfile(const Request& request) {
  const Account* const player = request.backend.accounts.Find(request.Number("i"));
  if (!player) return Refuse(Code::USER_NOT_FOUND);
  JSON_UserRatingShort reply;
  reply.result = true;
  reply.i = player->Id();
  reply.n = player->info.un;
  reply.l = player->info.lvl;
  reply.tr = player->info.trop;
  reply.e = player->info.exp;
  reply.v = player->HasPremium();
  reply.cl = ClanOf(request, *player);
  reply.pr = player->profile;
  return ToJson(reply);
}

// --- the player's own profile

// Replies to three kinds of requests with the same path. With the parameter "ui", the client wants the statistics of
// another player. With "ai", it wants the part of the player's own profile that changes often. Otherwise it wants the
// whole profile.
std::string Profile(const Request& request) {
  if (request.Has("ui")) return Statistics(request);
  Account& player = request.Player();
  // Start new quests and seasons when the client loads the profile, and not when the player claims a reward. Otherwise
  // a claim just after midnight would not match the quests that he sees.
  const bool hasNewQuests = DrawQuests(player), hasNewSeasons = UpdateSeasons(player);
  if (hasNewQuests || hasNewSeasons) request.backend.accounts.Store(player);
  JSON_LocalUserTotalInfo reply;
  reply.result = true;
  reply.info = player.info;
  reply.evs = player.events;
  reply.dcon = player.quests.Shown();
  reply.conf = {.mdr = player.rights};
  if (player.adverts.t != 0) reply.ads = player.adverts;
  reply.sea = player.seasons;
  reply.gl = {{.mid = 1, .s = player.glorySteps}};
  reply.ar = {{{.mid = 1, .s = player.armorySteps}}};
  if (request.Has("ai")) return ToJson(reply);
  reply.ukit = Loadout::Write(player.kits);
  reply.sub = player.subscriptions;
  reply.t2d = player.deletionTime;
  reply.pr = player.profile;
  reply.cl = ClanOf(request, player);
  // A clan without an id is the one that has excluded the player while his client was not connected.
  if (const Clan* const former = request.backend.accounts.FindClan(player.excludedFrom); former && !reply.cl) {
    reply.cl = JSON_LocalUserTotalInfo::JSON_ClanInfo{.n = former->name, .t = former->tag};
  }
  return ToJson(reply);
}

std::string BaseInfo(const Request& request) {
  return ToJson(request.Player().info);
}

std::string BaseData(const Request& request) {
  const Account& player = request.Player();
  JSON_BaseData reply;
  reply.result = true;
  for (const int pack : BoughtSetPacks(player)) reply.bpa += (reply.bpa.empty() ? "" : ",") + ToText(pack);
  reply.pig = player.moneyBox;
  reply.uach = player.achievements;
  reply.abi = player.abilities;
  reply.ts = request.backend.hasTestStore;
  return ToJson(reply);
}

std::string OwnedItems(const Request& request) {
  JSON_Inventory reply;
  reply.result = true;
  reply.data = request.Player().inventory;
  for (const ChestType type : FreeChests()) {
    const auto number = static_cast<uint32_t>(type);
    const bool isListed = std::ranges::find(reply.data.ch, number, &JSON_InventoryChest::cT) != reply.data.ch.end();
    if (!isListed) reply.data.ch.push_back({.cT = number});
  }
  reply.st = static_cast<uint32_t>(Time::UtcMilliseconds() / 1000);
  return ToJson(reply);
}

// --- changes

std::string SetCard(const Request& request) {
  return Approve(request, OperationCode::SetCard, {.subject = request.Number("cid")});
}

std::string SetLogo(const Request& request) {
  return Approve(request, OperationCode::SetLogo, {.subject = request.Number("lid")});
}

std::string SetMedals(const Request& request) {
  return Approve(request, OperationCode::SetMedals, {.items = {request.Number("mid1"), request.Number("mid2")}});
}

// Replies with the approval of the new name, or with the reason why it is refused. Does not use web::Approve, because
// this reply has a format of its own.
std::string Rename(const Request& request, const Approval& approval) {
  GameLogic& gameLogic = request.backend.gameLogic;
  const Code refusal = gameLogic.Check(request.Player(), OperationCode::SetUserName, approval);
  Json reply = Json::Object({{"result", refusal == Code::NONE}, {"names", Json::Array()}, {"err", Json::Array()}});
  if (refusal == Code::NONE) {
    reply.Set("gmreq", gameLogic.Approve(request.Player(), OperationCode::SetUserName, approval));
  } else {
    reply.Set("err", Json::Array({static_cast<int>(refusal)}));
  }
  if (refusal == Code::USER_NAME_EXISTS) {
    reply.Set("names", Json::Array({Format("{0}{1}", approval.name, request.Player().Id())}));
  }
  return reply.Write();
}

std::string RenameForFree(const Request& request) {
  return Rename(request, {.name = request["name"], .usesFreeChange = true});
}

std::string RenameForMoney(const Request& request) {
  return Rename(request, {.name = request["name"]});
}

std::string DoubleReward(const Request& request) {
  return Approve(request, OperationCode::BattleRewardX2,
                 {.gain = request.Player().reward, .advert = AdvertPlace::BattleReward});
}

// Clears the player's statistics for a price. The web server stores this itself, so the client needs no approval for
// the game-logic server.
std::string ClearStatistics(const Request& request) {
  constexpr int kWeaponStatistics = 1, kPlayerStatistics = 2, kDefaultPrice = 100;
  Account& player = request.Player();
  const int kind = request.Number("t");
  const int price = ParseNumber<int>(Setting(Configuration::SETTING_CLEAR_STATS_COST)).value_or(kDefaultPrice);
  if (kind != kWeaponStatistics && kind != kPlayerStatistics) return Refuse(Code::SYSTEM_ERROR);
  // The player pays only if there is something to clear, so a repeated request is free.
  if (kind == kWeaponStatistics ? !player.weaponStatistics.empty() : !player.statistics.empty()) {
    if (player.info.rcur < price) return Refuse(Code::MISSING_MONEY);
    player.info.rcur -= price;
    kind == kWeaponStatistics ? player.weaponStatistics.clear() : player.statistics.clear();
    request.backend.accounts.Store(player);
  }
  return ToJson(JSON_Response{.result = true});
}

// Schedules the deletion of the player's account. A repeated request does not postpone it.
std::string DeleteAccount(const Request& request) {
  Account& player = request.Player();
  if (player.deletionTime == 0) {
    player.deletionTime = Time::UtcMilliseconds() / 1000 + std::max(request.backend.deletionDelay.Get(), 1);
    request.backend.accounts.Store(player);
  }
  JSON_DeleteUser reply;
  reply.result = true;
  reply.t2d = player.deletionTime;
  return ToJson(reply);
}

std::string CancelDeletion(const Request& request) {
  request.Player().deletionTime = 0;
  request.backend.accounts.Store(request.Player());
  return ToJson(JSON_Response{.result = true});
}

const Endpoints kProfileEndpoints{
    {UrlType::USER_INFO_EXTENDED_URL, &Profile}, {UrlType::USER_SHORT_INFO_VIEW_URL, &ShortProfile},
    {UrlType::USER_INFO_BASE_URL, &BaseInfo},    {UrlType::BASE_DATA_URL, &BaseData},
    {UrlType::USER_INVENTORY, &OwnedItems},      {UrlType::USER_CHANGE_CARD_URL, &SetCard},
    {UrlType::USER_CHANGE_LOGO_URL, &SetLogo},   {UrlType::USER_CHANGE_MEDALS_URL, &SetMedals},
    {UrlType::CHANGE_NAME_URL, &RenameForFree},  {UrlType::CHANGE_NAME_PAYED_URL, &RenameForMoney},
    {UrlType::ADS_BATLLE_X2, &DoubleReward},     {UrlType::STATISTIC_CLEAR_URL, &ClearStatistics},
    {UrlType::DELETE_ACCOUNT, &DeleteAccount},   {UrlType::CANCEL_DELETE_ACCOUNT, &CancelDeletion},
};

}  // namespace

}  // namespace backend::web
