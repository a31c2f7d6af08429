/*
 * Declares the records for a bomb that is planted, dropped, picked up or defused. Each concrete
 * record passes its own BombUniqueEventType to BombBaseUniqueEvent, which in turn passes the
 * BombGameMode rule to the common base. A record made in code therefore carries the right pair of
 * family and type from the start. A receiver looks at UniqueEventType and then casts to the
 * matching class.
 */
#pragma once

#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/PackedValues.h"
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

// Events about the bomb, for all three bomb modes. Times are battle-server time in milliseconds.
namespace battle {

// The values count up from None = 0, so BombPlanted is 1 and InterruptBombDefusing is 8. A new
// value in the middle would shift those after it.
ENGINE_ENUM(BombUniqueEventType, uint8_t, None, BombPlanted, BombDropped, BombPicked, BombDefused, StartBombPlanting,
            InterruptBombPlanting, StartBombDefusing, InterruptBombDefusing);

struct BombBaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit BombBaseUniqueEvent(BombUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::BombGameMode), UniqueEventType(type) {}
  // Has a name of its own, so the inherited Deserialize, which handles all families, isn't hidden.
  static std::unique_ptr<BombBaseUniqueEvent> DeserializeUniqueEvent(const engine::Dictionary& parameters);

  BombUniqueEventType UniqueEventType;  // identifies the derived class
  static void Describe(engine::ClassBuilder<BombBaseUniqueEvent>& is);
};

struct BombHasBeenPlantedEvent : BombBaseUniqueEvent {
  BombHasBeenPlantedEvent() : BombBaseUniqueEvent(BombUniqueEventType::BombPlanted) {}
  // Empty if the message gives no explosion time, so check it before starting a countdown.
  std::optional<int> WhenBombWillExplode;
  engine::Vec3 BombPosition;
  PackedAngles BombRotation;
  std::optional<uint8_t> PlanterActorID;
  static void Describe(engine::ClassBuilder<BombHasBeenPlantedEvent>& is);
};

struct DropBombEvent : BombBaseUniqueEvent {
  DropBombEvent() : BombBaseUniqueEvent(BombUniqueEventType::BombDropped) {}
  std::optional<Direction> DropDirection;
  std::optional<uint8_t> PreviousBearerActorID;
  bool DroppedByPlayerRequest = false;
  static void Describe(engine::ClassBuilder<DropBombEvent>& is);
};

struct PickBombEvent : BombBaseUniqueEvent {
  PickBombEvent() : BombBaseUniqueEvent(BombUniqueEventType::BombPicked) {}
  uint8_t BearerActorID = 0;
  static void Describe(engine::ClassBuilder<PickBombEvent>& is);
};

struct BombHasBeenDefusedEvent : BombBaseUniqueEvent {
  BombHasBeenDefusedEvent() : BombBaseUniqueEvent(BombUniqueEventType::BombDefused) {}
  uint8_t DefuserActorID = 0;
  static void Describe(engine::ClassBuilder<BombHasBeenDefusedEvent>& is);
};

// Planting is reported in steps: this event gives the expected end, and then either
// BombHasBeenPlantedEvent or InterruptBombPlantingEvent can follow.
struct StartBombPlantingEvent : BombBaseUniqueEvent {
  StartBombPlantingEvent() : BombBaseUniqueEvent(BombUniqueEventType::StartBombPlanting) {}
  uint8_t PlanterActorID = 0;
  int WhenPlantingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<StartBombPlantingEvent>& is);
};

// Carries only the planter, so a receiver has to drop the finish time it kept from
// StartBombPlantingEvent.
struct InterruptBombPlantingEvent : BombBaseUniqueEvent {
  InterruptBombPlantingEvent() : BombBaseUniqueEvent(BombUniqueEventType::InterruptBombPlanting) {}
  uint8_t PlanterActorID = 0;
  static void Describe(engine::ClassBuilder<InterruptBombPlantingEvent>& is);
};

struct StartBombDefusingEvent : BombBaseUniqueEvent {
  StartBombDefusingEvent() : BombBaseUniqueEvent(BombUniqueEventType::StartBombDefusing) {}
  uint8_t DefuserActorID = 0;
  // A point in battle-server time, not the length of the defusing.
  int WhenDefusingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<StartBombDefusingEvent>& is);
};

struct InterruptBombDefusingEvent : BombBaseUniqueEvent {
  InterruptBombDefusingEvent() : BombBaseUniqueEvent(BombUniqueEventType::InterruptBombDefusing) {}
  uint8_t DefuserActorID = 0;
  static void Describe(engine::ClassBuilder<InterruptBombDefusingEvent>& is);
};

}  // namespace battle
