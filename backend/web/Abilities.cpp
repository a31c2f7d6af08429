// How players learn abilities, and draw prizes for tickets.

#include "backend/Backend.h"
#include "backend/progression/Progression.h"
#include "backend/web/Endpoint.h"
#include "game/records/AbilityPropertyType.h"
#include "game/records/ProgressionRecords.h"

using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

Approval LearningApproval(int ability, int rank, AbilityAvailability way) {
  return {.subject = ability, .items = {rank, static_cast<int>(way)}};
}

template <AbilityAvailability way>
std::string TakeAbility(const Request& request) {
  return Approve(request, OperationCode::AddAbility,
                 LearningApproval(request.Number("id"), request.Number("lvl"), way));
}

// Returns the player, after giving him a random seed if he has none. The seed decides what he draws, so repeated
// requests get the same prize.
const Account& PlayerWithSeed(const Request& request) {
  Account& player = request.Player();
  if (player.luck.empty()) {
    player.luck = RandomText();
    request.backend.accounts.Store(player);
  }
  return player;
}

// Replies with the ability that the player draws. "id" is the number of the draw.
std::string SpinAbilities(const Request& request) {
  const Account& player = PlayerWithSeed(request);
  const auto drawn = DrawAbility(player, request.Number("id"));
  if (!drawn) return Refuse(Code::SYSTEM_ERROR);
  JSON_AbilityGachaSpinResponse reply;
  reply.a = {.i = drawn->i, .l = drawn->l};
  Approve(request, OperationCode::AddAbility, LearningApproval(drawn->i, drawn->l, AbilityAvailability::InGacha),
          reply);
  return engine::ToJson(reply);
}

// --- tickets

std::string OwnGachas(const Request& request) {
  return engine::ToJson(JSON_LocalUserTotalInfo::JSON_UserGachas{.result = true, .d = GachasOf(request.Player())});
}

std::string Spin(const Request& request) {
  const int gacha = request.Number("gid");
  const std::vector<int> drawn = DrawPrize(PlayerWithSeed(request), gacha);
  if (drawn.empty()) return Refuse(Code::SYSTEM_ERROR);
  JSON_GachaSpinResponse reply;
  reply.ind = drawn.front();
  Approve(request, OperationCode::GachaSpin, {.subject = gacha, .items = drawn}, reply);
  return engine::ToJson(reply);
}

std::string Skip(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    const Code refusal = SkipPrize(draft, request.Number("gid"), request.Number("ind"));
    return JSON_Response{.result = refusal == Code::NONE, .code = static_cast<int>(refusal)};
  });
}

const Endpoints kAbilityEndpoints{{UrlType::BUY_ABILITY_URL, &TakeAbility<AbilityAvailability::Available>},
                                  {UrlType::CRAFT_ABILITY_URL, &TakeAbility<AbilityAvailability::Blueprint>},
                                  {UrlType::ABILITY_GACHA_SPIN_URL, &SpinAbilities},
                                  {UrlType::GACHA_USER_GET_URL, &OwnGachas},
                                  {UrlType::GACHA_SPIN_GET_URL, &Spin},
                                  {UrlType::GACHA_SKIP_GET_URL, &Skip}};

}  // namespace

}  // namespace backend::web
