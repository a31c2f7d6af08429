// What fighters learn: three ways to the same ranks.

#include "backend/Backend.h"
#include "backend/progression/Progression.h"
#include "backend/web/Endpoint.h"
#include "game/records/AbilityPropertyType.h"
#include "game/records/ProgressionRecords.h"

using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

Approval Learning(int ability, int rank, AbilityAvailability way) {
  return {.subject = ability, .items = {rank, static_cast<int>(way)}};
}

template <AbilityAvailability way>
std::string TakeAbility(const Request& request) {
  return Approve(request, OperationCode::AddAbility, Learning(request.Number("id"), request.Number("lvl"), way));
}

// "id" is the number of the draw.
std::string SpinAbilities(const Request& request) {
  Account& player = request.Player();
  if (player.luck.empty()) {
    player.luck = RandomText();
    request.backend.accounts.Store(player);
  }
  const auto drawn = DrawAbility(player, request.Number("id"));
  if (!drawn) return Refuse(Code::SYSTEM_ERROR);
  JSON_AbilityGachaSpinResponse reply;
  reply.a = {.i = drawn->i, .l = drawn->l};
  Approve(request, OperationCode::AddAbility, Learning(drawn->i, drawn->l, AbilityAvailability::InGacha), reply);
  return engine::ToJson(reply);
}

const Endpoints kAbilityEndpoints{{UrlType::BUY_ABILITY_URL, &TakeAbility<AbilityAvailability::Available>},
                                  {UrlType::CRAFT_ABILITY_URL, &TakeAbility<AbilityAvailability::Blueprint>},
                                  {UrlType::ABILITY_GACHA_SPIN_URL, &SpinAbilities}};

}  // namespace

}  // namespace backend::web
