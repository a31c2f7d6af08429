#pragma once

#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

// Events about the rush: after a kill, a player is faster, but dies at a deadline unless another kill extends it. Times
// are battle-server time in milliseconds.
namespace battle {

ENGINE_ENUM(DeadlineRushUniqueEventType, uint8_t, None, UpdatePlayerRushState);

struct DeadlineRushBaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit DeadlineRushBaseUniqueEvent(DeadlineRushUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::DeadlineRush), UniqueEventType(type) {}
  static std::unique_ptr<DeadlineRushBaseUniqueEvent> DeserializeModeUniqueEvent(const engine::Dictionary& parameters);

  DeadlineRushUniqueEventType UniqueEventType;  // identifies the derived class
  static void Describe(engine::ClassBuilder<DeadlineRushBaseUniqueEvent>& is);
};

struct UpdatePlayerRushStateEvent : DeadlineRushBaseUniqueEvent {
  UpdatePlayerRushStateEvent() : DeadlineRushBaseUniqueEvent(DeadlineRushUniqueEventType::UpdatePlayerRushState) {}
  uint8_t ActorID = 0;
  std::optional<int> WhenRushingWillFinish;  // absent: the rush is over
  static void Describe(engine::ClassBuilder<UpdatePlayerRushStateEvent>& is);
};

}  // namespace battle
