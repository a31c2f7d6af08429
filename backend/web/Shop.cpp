// What the shop sells for credits and gold.

#include "backend/Rules.h"
#include "backend/web/Endpoint.h"
#include "game/core/types/ShopCost.h"

using gamelogic::OperationCode;

namespace backend::web {

namespace {

// Only the smallest pack has a price in the catalogue.
template <OperationCode operation>
std::string BuyPack(const Request& request) {
  if (request.Number("d") != static_cast<int>(DurationType::DAY)) return Refuse(ErrorInfo::CODE::SYSTEM_ERROR);
  return Approve(request, operation, {.subject = request.Number("id")});
}

const Endpoints kShopEndpoints{
    {UrlType::BUY_GRENADE_URL, &BuyPack<OperationCode::BuyGrenade>},
    {UrlType::BUY_BOOSTER_URL, &BuyPack<OperationCode::BuyBooster>},
};

}  // namespace

}  // namespace backend::web
