// Blueprints, and the parts that come with a weapon.

#include "backend/Backend.h"
#include "backend/rules/Catalogue.h"
#include "backend/web/Endpoint.h"
#include "engine/json/Json.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// Buys copies of a blueprint. The web server stores them itself, so the client needs no approval for the game-logic
// server.
std::string BuyCopies(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    constexpr int kMaxCopies = 1'000'000;
    const auto blueprint = FindBlueprint(request.Number("id"));
    const int count = request.Number("cnt");
    // A blueprint without a price is not for sale.
    if (!blueprint || blueprint->sc.ToShopCost() == ShopCost())
      return Refusal<JSON_Response>(Code::INVENTORY_ITEM_NOT_FOUND);
    if (count <= 0 || count > kMaxCopies - draft.CopiesOf(blueprint->i))
      return Refusal<JSON_Response>(Code::SYSTEM_ERROR);
    if (!draft.Pay(blueprint->sc.ToShopCost(), count)) return Refusal<JSON_Response>(Code::MISSING_MONEY);
    draft.AddCopies(blueprint->i, count);
    return JSON_Response{.result = true};
  });
}

std::string SellCopies(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    const auto blueprint = FindBlueprint(request.Number("id"));
    const int count = request.Number("cnt");
    if (count <= 0) return Refusal<JSON_Response>(Code::SYSTEM_ERROR);
    if (!blueprint || count > draft.CopiesOf(blueprint->i))
      return Refusal<JSON_Response>(Code::INVENTORY_ITEM_NOT_FOUND);
    draft.Earn(blueprint->ssc.ToShopCost(), count);
    draft.AddCopies(blueprint->i, -count);
    return JSON_Response{.result = true};
  });
}

std::string Craft(const Request& request) {
  return Approve(request, OperationCode::CraftBlueprint, {.subject = request.Number("id")});
}

std::string GrantIncludedParts(const Request& request) {
  return Approve(request, OperationCode::BuyWeaponPart, {.subject = request.Number("id")});
}

const Endpoints kBlueprintsEndpoints{
    {UrlType::BUY_BLUEPRINTS_URL, &BuyCopies},
    {UrlType::SELL_BLUEPRINTS_URL, &SellCopies},
    {UrlType::CRAFT_BLUEPRINT_URL, &Craft},
    {UrlType::CHECK_DEFAULT_WEAPON_PART, &GrantIncludedParts},
};

}  // namespace

}  // namespace backend::web
