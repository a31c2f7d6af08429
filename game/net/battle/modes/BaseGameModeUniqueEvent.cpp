/*
 * Chooses the decoder for an event of a single game mode. Deserialize reads the parse rule, hands
 * the unchanged dictionary to that family's base class, and returns the resulting record as a
 * pointer to the common base. The family then uses the second key to find the concrete type.
 */
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

#include "engine/base/Format.h"
#include "game/net/battle/modes/BombEvents.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ControlPointEvents.h"
#include "game/net/battle/modes/DeadlineRushEvents.h"
#include "game/net/battle/modes/MoneyBagEvents.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(BaseGameModeUniqueEvent) {
  is.Key<&BaseGameModeUniqueEvent::ParseRule>(kParseRuleKey);
}

std::unique_ptr<BaseGameModeUniqueEvent> BaseGameModeUniqueEvent::Deserialize(const Dictionary& parameters) {
  const auto rule = parameters.GetOptional<UniqueEventParseRuleType>(kParseRuleKey);
  // Without a rule no family can be chosen. The '0' in the text is written by hand and has to
  // match kParseRuleKey.
  if (!rule) throw WireError("[BaseGameModeUniqueEvent.Deserialize] Has no key '0' to parse EventParseRule!");
  switch (*rule) {
    case UniqueEventParseRuleType::BombGameMode:
      return BombBaseUniqueEvent::DeserializeUniqueEvent(parameters);
    case UniqueEventParseRuleType::ControlPoints:
      return ControlPointBaseUniqueEvent::DeserializeUniqueEvent(parameters);
    case UniqueEventParseRuleType::CS_Base:
      return CS_BaseUniqueEvent::DeserializeUniqueEvent(parameters);
    case UniqueEventParseRuleType::DeadlineRush:
      return DeadlineRushBaseUniqueEvent::DeserializeModeUniqueEvent(parameters);
    case UniqueEventParseRuleType::MoneyBag:
      return MoneyBagBaseUniqueEvent::DeserializeModeUniqueEvent(parameters);
    // Also reached by rules that have a name but no case, such as PickWeaponGameMode, CS_Bomb and
    // CS_BombFast.
    default:
      throw WireError(Format("[BaseGameModeUniqueEvent.Deserialize] Unknown parse rule type={0}!", *rule));
  }
}

}  // namespace battle
