// What the shop sells for the game's money: items, their upgrades, and chests.

#include "backend/Backend.h"
#include "backend/rules/Chests.h"
#include "backend/rules/Documents.h"
#include "backend/rules/Trade.h"
#include "backend/web/Endpoint.h"
#include "game/records/BankRecords.h"
#include "game/records/CatalogueRecords.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// --- items

template <OperationCode operation>
std::string BuyItem(const Request& request) {
  return Approve(request, operation, {.subject = request.Number("id"), .isBought = true});
}

// Buys a pack of grenades or boosters. Refuses all pack sizes but the smallest, because only that one has a price in
// the catalogue.
template <OperationCode operation>
std::string BuyPack(const Request& request) {
  if (request.Number("d") != static_cast<int>(DurationType::DAY)) return Refuse(Code::SYSTEM_ERROR);
  return Approve(request, operation, {.subject = request.Number("id")});
}

// Buys all pieces of a set that the player does not own yet. Refused if one of them is not sold separately.
std::string BuySet(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    JSON_SendToGMRequest reply;
    const auto sets = FromJson<JSON_ASSEMBLAGES>(DocumentText("CRCD23")).d;
    const auto set = std::ranges::find(sets, request.Number("id"), &JSON_Assemblage::id);
    if (set == sets.end()) return Refusal<JSON_SendToGMRequest>(Code::SYSTEM_ERROR);
    const Json pieces = Json::Parse(set->items);
    for (const Json& piece : pieces.Items()) {
      const auto type = static_cast<CCItemType>(piece["it"].Int());
      const int id = piece.Has("w_id") ? piece["w_id"].Int() : piece["id"].Int();
      if (draft.OwnedOfChain(type, id) != 0) continue;
      const Approval approval{.subject = id, .isBought = true};
      const Change change{draft, approval, request.backend.accounts};
      const Code refusal = type == CCItemType::WEAPON ? backend::BuyItem<CCItemType::WEAPON>(change)
                                                      : backend::BuyItem<CCItemType::WEAR>(change);
      if (refusal != Code::NONE) return Refusal<JSON_SendToGMRequest>(refusal);
      reply.result = true;
    }
    if (!reply.result) reply.code = static_cast<int>(Code::SYSTEM_ERROR);
    return reply;
  });
}

// --- upgrades

template <OperationCode operation>
std::string BuyUpgrade(const Request& request) {
  return Approve(request, operation, {.subject = request.Number("id"), .items = {request.Number("lvl")}});
}

std::string BuyKillStreakUpgrade(const Request& request) {
  const int chain = request.Number("id"), rank = request.Number("lvl");
  if (!TakesTime(chain, rank)) return BuyUpgrade<OperationCode::BuyKillstrikeUpgrade>(request);
  return ChangeOnce(request, [&](Account& draft) {
    const Code refusal = StartUpgrade(draft, chain, rank);
    if (refusal != Code::NONE) return Refusal<JSON_SendToGMRequest>(refusal);
    JSON_SendToGMRequest reply;
    reply.result = true;
    return reply;
  });
}

std::string CompleteUpgrade(const Request& request) {
  const int killStreak = request.Number("id");
  JSON_ForceFinishUpgrade reply;
  if (request.Has("frc")) reply.cst = SpeedUpPrice(request.Player(), killStreak);
  Approve(request, OperationCode::UpgradeItemComplete, {.subject = killStreak, .gold = reply.cst}, reply);
  return ToJson(reply);
}

std::string SpeedUpUpgrade(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    JSON_ReduceUpgradeTime reply;
    reply.u_eD = backend::SpeedUpUpgrade(draft, request.Number("id"));
    reply.result = reply.u_eD != 0 && PayWithAdvert(request, draft, AdvertPlace::Upgrade);
    if (!reply.result) reply.code = static_cast<int>(Code::SYSTEM_ERROR);
    return reply;
  });
}

// --- chests

enum class ChestOrigin { Bought, Owned, Free };

std::string OpenChest(const Request& request, ChestType type, ChestOrigin origin, AdvertPlace advert = {}) {
  Account& player = request.Player();
  if (player.luck.empty()) {
    player.luck = RandomText();
    request.backend.accounts.Store(player);
  }
  const auto opened = player.openedChests.find(static_cast<int>(type));
  const Approval approval{.subject = static_cast<int>(type),
                          .isBought = origin == ChestOrigin::Bought,
                          .drops = DrawChest(player, type),
                          .number = opened == player.openedChests.end() ? 0 : opened->second,
                          .nextTime = origin == ChestOrigin::Free ? NextFreeTime(type) : 0,
                          .advert = advert};
  if (origin == ChestOrigin::Free && approval.nextTime == 0) return Refuse(Code::CHEST_NOT_FOUND);
  JSON_ChestVideoOpeningResult reply;
  if (Approve(request, OperationCode::OpenChest, approval, reply)) {
    for (const Drop& drop : approval.drops) reply.items.push_back({drop.type, drop.id, drop.count});
    reply.opTime = approval.nextTime;
  }
  return ToJson(reply);
}

template <ChestOrigin origin>
std::string OpenNamedChest(const Request& request) {
  const ChestType type{request.Number("cT")};
  return OpenChest(request, type, origin, origin == ChestOrigin::Free ? AdvertFor(type) : AdvertPlace::None);
}

template <ChestType type>
std::string OpenFreeChest(const Request& request) {
  return OpenChest(request, type, ChestOrigin::Free, AdvertFor(type));
}

std::string OpenPromotion(const Request& request) {
  return OpenChest(request, ChestType::FREE_GOLD, ChestOrigin::Free, AdvertPlace::Promotion);
}

const Endpoints kShopEndpoints{
    {UrlType::BUY_WEAPON_URL, &BuyItem<OperationCode::BuyWeapon>},
    {UrlType::BUY_WEAR_URL, &BuyItem<OperationCode::BuyWear>},
    {UrlType::BUY_ASSEMBLAGE_URL, &BuySet},
    {UrlType::BUY_WEAPON_PART, &BuyItem<OperationCode::BuyWeaponPart>},
    {UrlType::BUY_KILLSTREAK_URL, &BuyItem<OperationCode::BuyKillstrike>},
    {UrlType::BUY_GRENADE_URL, &BuyPack<OperationCode::BuyGrenade>},
    {UrlType::BUY_BOOSTER_URL, &BuyPack<OperationCode::BuyBooster>},
    {UrlType::BUY_WEAPON_UPGRADE_URL, &BuyUpgrade<OperationCode::BuyWeaponUpgrade>},
    {UrlType::BUY_WEAR_UPGRADE_URL, &BuyUpgrade<OperationCode::BuyWearUpgrade>},
    {UrlType::BUY_KILLSTREAK_UPGRADE_URL, &BuyKillStreakUpgrade},
    {UrlType::COMPLETE_UPGRADE_KILLSTRIKE, &CompleteUpgrade},
    {UrlType::REDUCE_UPGRADE_DELAY_KILLSTRIKE, &SpeedUpUpgrade},
    {UrlType::CHEST_BUY, &OpenNamedChest<ChestOrigin::Bought>},
    {UrlType::CHEST_OPEN_URL, &OpenNamedChest<ChestOrigin::Owned>},
    {UrlType::CHEST_VIDEO_OPEN_URL, &OpenNamedChest<ChestOrigin::Free>},
    {UrlType::IAP_PROMO_OPEN_URL, &OpenPromotion},
    {UrlType::ADS_FREE_PVPCUR, &OpenFreeChest<ChestType::CHEST_TYPE_ADS_T10>},
    {UrlType::ADS_FREE_GCUR, &OpenFreeChest<ChestType::CHEST_TYPE_ADS_T11>},
    {UrlType::ADS_FREE_PCUR, &OpenFreeChest<ChestType::CHEST_TYPE_ADS_T12>},
    {UrlType::ADS_FREE_BCUR, &OpenFreeChest<ChestType::CHEST_TYPE_ADS_T13>},
};

}  // namespace

}  // namespace backend::web
