#pragma once

#include "game/net/battle/Messages.h"
#include "game/net/battle/modes/ModeProtocol.h"

namespace battle {

// Base class of the events of single game modes. All are sent with the same event code; two keys name the family of
// records and the type within it.
struct BaseGameModeUniqueEvent {
  static constexpr EventCode Code = EventCode::GameModeUniqueEvent;
  static constexpr uint8_t kParseRuleKey = 0, kUniqueEventTypeKey = 1;

  explicit BaseGameModeUniqueEvent(UniqueEventParseRuleType parseRule) : ParseRule(parseRule) {}
  virtual ~BaseGameModeUniqueEvent() = default;
  // Throws WireError if there is no record for the message.
  static std::unique_ptr<BaseGameModeUniqueEvent> Deserialize(const engine::Dictionary& parameters);

  UniqueEventParseRuleType ParseRule;  // the family of records to which the event belongs
  static void Describe(engine::ClassBuilder<BaseGameModeUniqueEvent>& is);
};

}  // namespace battle
