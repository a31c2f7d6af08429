/*
 * Lets static fields, shared by all bots, decide what bots do in a fight. The booster and
 * killstreak requests are used up by the first bot whose check passes, which resets the field. The
 * movement mask is only read here, so it stays in force.
 */
#include "game/battle/bots/behaviour/Conditions_DEBUG.h"

#include <utility>

using namespace engine;

bool CanUseBoosterCondition_DEBUG::Check() {
  // The exchange must stay last: it clears the request, so a bot whose booster is not ready leaves
  // it for another. Health and chance play no part.
  return NeedToTryToLaunchBooster && Bot().BotShotController().IsBoosterReady() &&
         std::exchange(NeedToTryToLaunchBooster, false);
}
ENGINE_DESCRIBE(CanUseBoosterCondition_DEBUG) {}

bool CanUseKillstreakCondition_DEBUG::Check() {
  // Must precede the cast, which would turn -1 into slot 255.
  if (SlotToLaunchKillstreakForDebug < 0) return false;
  const auto slot = static_cast<uint8_t>(SlotToLaunchKillstreakForDebug);
  if (!Bot().BotShotController().IsKillstreakReady(slot)) return false;
  Context().KillstreakSlotIndexToLaunch = slot;
  SlotToLaunchKillstreakForDebug = -1;
  return true;
}

std::string CanUseKillstreakCondition_DEBUG::Info() const {
  const BattlePlayerAIShotController& hands = Bot().BotShotController();
  return Format("{0}\nSlotToLaunchKillstreakForDebug={1}\nIsKillstreakAvailable(0)={2}\nIsKillstreakAvailable(1)={3}",
                TypeName(), SlotToLaunchKillstreakForDebug, hands.IsKillstreakReady(0), hands.IsKillstreakReady(1));
}
ENGINE_DESCRIBE(CanUseKillstreakCondition_DEBUG) {}

bool CanMoveWhileAttackCondition_DEBUG::Check() {
  const int asked = static_cast<int>(moveTypeToCheck);
  // Every requested bit must be set. With a mask of 5, a request for 4 passes and one for 2 fails;
  // None, being 0, always passes.
  return (MoveTypeToBlockMask & asked) == asked;
}

std::string CanMoveWhileAttackCondition_DEBUG::Info() const {
  return Format("{0} {1}", TypeName(), moveTypeToCheck);
}
ENGINE_DESCRIBE(CanMoveWhileAttackCondition_DEBUG) {
  is.Fields<&CanMoveWhileAttackCondition_DEBUG::moveTypeToCheck>();
}
