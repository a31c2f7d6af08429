#pragma once

#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

// Who is rushing. Times are the battle server's, in milliseconds.
namespace battle {

ENGINE_ENUM(DeadlineRushUniqueEventType, uint8_t, None, UpdatePlayerRushState);

struct DeadlineRushBaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit DeadlineRushBaseUniqueEvent(DeadlineRushUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::DeadlineRush), UniqueEventType(type) {}
  static std::unique_ptr<DeadlineRushBaseUniqueEvent> DeserializeModeUniqueEvent(const engine::Dictionary& parameters);

  DeadlineRushUniqueEventType UniqueEventType;  // says which class this is
  static void Describe(engine::ClassBuilder<DeadlineRushBaseUniqueEvent>& is);
};

struct UpdatePlayerRushStateEvent : DeadlineRushBaseUniqueEvent {
  UpdatePlayerRushStateEvent() : DeadlineRushBaseUniqueEvent(DeadlineRushUniqueEventType::UpdatePlayerRushState) {}
  uint8_t ActorID = 0;
  std::optional<int> WhenRushingWillFinish;  // absent: his rush is over
  static void Describe(engine::ClassBuilder<UpdatePlayerRushStateEvent>& is);
};

}  // namespace battle
