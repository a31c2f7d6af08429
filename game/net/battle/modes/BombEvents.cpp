/*
 * Ties the bomb events to their message keys and lists the records that a bomb message can become.
 * BaseGameModeUniqueEvent::Deserialize calls in here once it has found the BombGameMode rule. Keys
 * 0 and 1 are taken by the parse rule and the event type, so the fields of each event start at 2.
 */
#include "game/net/battle/modes/BombEvents.h"

#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(BombBaseUniqueEvent) {
  is.Base<BaseGameModeUniqueEvent>();
  is.Key<&BombBaseUniqueEvent::UniqueEventType>(kUniqueEventTypeKey);
}

std::unique_ptr<BombBaseUniqueEvent> BombBaseUniqueEvent::DeserializeUniqueEvent(const Dictionary& parameters) {
  // The first type is the common base, the rest are the candidates. A new bomb event needs its
  // class in this list as well as a value in BombUniqueEventType.
  return ReadUniqueEvent<BombBaseUniqueEvent, BombHasBeenPlantedEvent, DropBombEvent, PickBombEvent,
                         BombHasBeenDefusedEvent, StartBombPlantingEvent, InterruptBombPlantingEvent,
                         StartBombDefusingEvent, InterruptBombDefusingEvent>(
      parameters, "BombBaseUniqueEvent.DeserializeUniqueEvent", "UniqueEventType");
}

ENGINE_DESCRIBE(BombHasBeenPlantedEvent) {
  using Self = BombHasBeenPlantedEvent;
  is.Base<BombBaseUniqueEvent>();
  is.OptionalKey<&Self::WhenBombWillExplode>(2);
  is.Key<&Self::BombPosition>(3);
  is.Key<&Self::BombRotation>(4);
  // Optional, so a planted bomb can be reported without a planter.
  is.OptionalKey<&Self::PlanterActorID>(5);
}

ENGINE_DESCRIBE(DropBombEvent) {
  is.Base<BombBaseUniqueEvent>();
  // Described with Key although the member is a std::optional, unlike the previous bearer below.
  // Key 2 holds an actor in most other bomb events, but the direction here.
  is.Key<&DropBombEvent::DropDirection>(2);
  is.OptionalKey<&DropBombEvent::PreviousBearerActorID>(3);
  is.Key<&DropBombEvent::DroppedByPlayerRequest>(4);
}

ENGINE_DESCRIBE(PickBombEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&PickBombEvent::BearerActorID>(2);
}

ENGINE_DESCRIBE(BombHasBeenDefusedEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&BombHasBeenDefusedEvent::DefuserActorID>(2);
}

ENGINE_DESCRIBE(StartBombPlantingEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&StartBombPlantingEvent::PlanterActorID>(2);
  is.Key<&StartBombPlantingEvent::WhenPlantingWillFinishMSec>(3);
}

ENGINE_DESCRIBE(InterruptBombPlantingEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&InterruptBombPlantingEvent::PlanterActorID>(2);
}

ENGINE_DESCRIBE(StartBombDefusingEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&StartBombDefusingEvent::DefuserActorID>(2);
  is.Key<&StartBombDefusingEvent::WhenDefusingWillFinishMSec>(3);
}

ENGINE_DESCRIBE(InterruptBombDefusingEvent) {
  is.Base<BombBaseUniqueEvent>();
  is.Key<&InterruptBombDefusingEvent::DefuserActorID>(2);
}

}  // namespace battle
