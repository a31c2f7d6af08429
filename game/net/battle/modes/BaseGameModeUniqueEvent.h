#pragma once

#include "game/net/battle/Messages.h"
#include "game/net/battle/modes/ModeProtocol.h"

namespace battle {

// Something that happens under the rules of one game mode. All travel as one event, which names a family of records and
// a type within it.
struct BaseGameModeUniqueEvent {
  static constexpr EventCode Code = EventCode::GameModeUniqueEvent;
  static constexpr uint8_t kParseRuleKey = 0, kUniqueEventTypeKey = 1;

  explicit BaseGameModeUniqueEvent(UniqueEventParseRuleType parseRule) : ParseRule(parseRule) {}
  virtual ~BaseGameModeUniqueEvent() = default;
  // WireError when the message names no record.
  static std::unique_ptr<BaseGameModeUniqueEvent> Deserialize(const engine::Dictionary& parameters);

  UniqueEventParseRuleType ParseRule;  // the family
  static void Describe(engine::ClassBuilder<BaseGameModeUniqueEvent>& is);
};

}  // namespace battle
