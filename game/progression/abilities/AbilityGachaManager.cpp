/*
 * Runs the draw of abilities that are marked for the gacha. The current step is not stored but
 * counted from the abilities that the player owns, and it selects the price in the list that Init
 * fills. A spin goes out as a purchase, and the ability named in the reply is granted through
 * AbilityManagerV2, which moves the step on by itself.
 */
#include "game/progression/abilities/AbilityGachaManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;
using AbilityItem = AbilityData::AbilityItem;

namespace {

// The condition is a plain function pointer, so the lambdas passed here cannot capture anything.
int CountDrawn(bool (*counts)(const AbilityItem&)) {
  return static_cast<int>(std::ranges::count_if(
      AbilityManagerV2::Instance().Data().Items,
      [counts](const AbilityItem& each) { return each.Availability == AbilityAvailability::InGacha && counts(each); }));
}

}  // namespace

void AbilityGachaManager::Init(const JSON_ABILITY_GACHA& json) {
  _stepData.clear();
  // A step without a cost still gets a default entry, because the index in this list must equal
  // the step.
  for (const JSON_AbilityGachaStepData& step : json.d) _stepData.push_back(step.c ? step.c->ToShopCost() : ShopCost());
}

int AbilityGachaManager::CurrentStep() const {
  return CountDrawn([](const AbilityItem& each) { return each.IsBuyed(); });
}

bool AbilityGachaManager::CanSpin() const {
  const int drawableCount = CountDrawn([](const AbilityItem& each) { return each.NeedLevel <= LocalUser::Level(); });
  // Both abilities and prices can run out: with 5 drawable abilities and 4 prices, the draw ends
  // after 4 wins.
  return CurrentStep() < std::min(drawableCount, static_cast<int>(_stepData.size()));
}

bool AbilityGachaManager::IsAvailableSpin() const {
  // CanSpin must come first, since it ensures that the step is a valid index into the prices.
  return CanSpin() && ShopCostHelper::IsEnoughMoney(_stepData[CurrentStep()]);
}

void AbilityGachaManager::Spin() {
  const int step = CurrentStep();
  if (!CanSpin()) {
    Log::Info("[AbilityGachaManager] There is nothing to draw");
    return OnSpinGachaAbilityRequestDone(nullptr, false);
  }
  // The server counts steps from 1: after two wins, the price is at index 2 and the id sent is 3.
  const Purchase spin{.url = WebUrls::GetUrl(UrlType::ABILITY_GACHA_SPIN_URL, "&id={0}", step + 1),
                      .operation = &GMNetworkManager::AddAbility,
                      .price = _stepData[step]};
  spin.Start({this, [this, step, price = spin.price](const Purchase::Reply& reply) {
                // Step and price are captured before the request, because granting the ability
                // raises CurrentStep.
                const auto won = reply.IsAccepted() ? reply.As<JSON_AbilityGachaSpinResponse>().a
                                                    : JSON_AbilityGachaSpinResponse::JSON_AbilityGacha();
                const AbilityItem* const ability = AbilityManagerV2::Instance().Find(won.i, won.l);
                if (ability) {
                  AbilityManagerV2::Instance().ApplyBuyedAbility(*ability);
                  Analytic::BuyAbilityGacha(won.i, price, won.l, step);
                }
                // The pointer also serves as the success flag: null becomes false. Listeners of
                // OnBuyAbilityRequestDone have been called before this.
                OnSpinGachaAbilityRequestDone(ability, ability);
              }});
}
