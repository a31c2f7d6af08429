/*
 * Ties the rush event to its message keys. Messages with the DeadlineRush rule arrive through
 * BaseGameModeUniqueEvent::Deserialize and can become just one record, UpdatePlayerRushStateEvent.
 */
#include "game/net/battle/modes/DeadlineRushEvents.h"

#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(DeadlineRushBaseUniqueEvent) {
  is.Base<BaseGameModeUniqueEvent>();
  is.Key<&DeadlineRushBaseUniqueEvent::UniqueEventType>(kUniqueEventTypeKey);
}

std::unique_ptr<DeadlineRushBaseUniqueEvent> DeadlineRushBaseUniqueEvent::DeserializeModeUniqueEvent(
    const Dictionary& parameters) {
  return ReadUniqueEvent<DeadlineRushBaseUniqueEvent, UpdatePlayerRushStateEvent>(
      parameters, "DeadlineRushBaseUniqueEvent.DeserializeModeUniqueEvent", "UniqueEventType");
}

ENGINE_DESCRIBE(UpdatePlayerRushStateEvent) {
  is.Base<DeadlineRushBaseUniqueEvent>();
  is.Key<&UpdatePlayerRushStateEvent::ActorID>(2);
  // Has to stay optional, because a message without this key reports the end of the rush.
  is.OptionalKey<&UpdatePlayerRushStateEvent::WhenRushingWillFinish>(3);
}

}  // namespace battle
