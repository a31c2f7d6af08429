// Blueprints, and the parts that come with a weapon.

#include "backend/Backend.h"
#include "backend/Catalogue.h"
#include "backend/web/Endpoint.h"
#include "engine/json/Json.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

// The game-logic server has no part in the trade with copies.
std::string AddCopies(const Request& request, int blueprint, int count) {
  request.Player().AddCopies(blueprint, count);
  request.backend.accounts.Store(request.Player());
  return ToJson(JSON_Response{.result = true});
}

std::string BuyCopies(const Request& request) {
  constexpr int kMostCopies = 1'000'000;
  const auto blueprint = FindBlueprint(request.Number("id"));
  const int count = request.Number("cnt");
  // One without a price is not for sale.
  if (!blueprint || blueprint->sc.ToShopCost() == ShopCost()) return Refuse(Code::INVENTORY_ITEM_NOT_FOUND);
  if (count <= 0 || count > kMostCopies - request.Player().CopiesOf(blueprint->i)) return Refuse(Code::SYSTEM_ERROR);
  if (!request.Player().Pay(blueprint->sc.ToShopCost(), count)) return Refuse(Code::MISSING_MONEY);
  return AddCopies(request, blueprint->i, count);
}

std::string SellCopies(const Request& request) {
  const auto blueprint = FindBlueprint(request.Number("id"));
  const int count = request.Number("cnt");
  if (count <= 0) return Refuse(Code::SYSTEM_ERROR);
  if (!blueprint || count > request.Player().CopiesOf(blueprint->i)) return Refuse(Code::INVENTORY_ITEM_NOT_FOUND);
  request.Player().Earn(blueprint->ssc.ToShopCost(), count);
  return AddCopies(request, blueprint->i, -count);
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
