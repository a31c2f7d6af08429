/*
 * Maps the fields of killstreak events to their message keys; the layouts are flat and need no
 * code of their own. Launching, activating and finishing share key 14 for the fighter.
 */
#include "game/net/battle/events/KillstreakEvents.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(IncreaseKillstreakScoresEvent) {
  is.Key<&IncreaseKillstreakScoresEvent::ScoresToAdd>(1);
  is.OptionalKey<&IncreaseKillstreakScoresEvent::ActorID>(2);
}

ENGINE_DESCRIBE(SetTempKillstreakEvent) {
  is.Key<&SetTempKillstreakEvent::ActorID>(0);
  is.Key<&SetTempKillstreakEvent::TempKillstreakData>(1);
}

ENGINE_DESCRIBE(LaunchKillstreakEvent) {
  is.Key<&LaunchKillstreakEvent::ActorID>(14);
  is.Key<&LaunchKillstreakEvent::KillstreakSlotIndex>(7);
}

ENGINE_DESCRIBE(ActivateKillstreakEvent) {
  is.Key<&ActivateKillstreakEvent::ActorID>(14);
  is.Key<&ActivateKillstreakEvent::KillstreakSlotIndex>(7);
  is.OptionalKey<&ActivateKillstreakEvent::TimeOfFinishingMSec>(20);
}

// Unlike the two events before it, this one names the killstreak by its id, not by its slot.
ENGINE_DESCRIBE(FinishKillstreakEvent) {
  is.Key<&FinishKillstreakEvent::ActorID>(14);
  is.Key<&FinishKillstreakEvent::KillstreakID>(1);
}

}  // namespace battle
