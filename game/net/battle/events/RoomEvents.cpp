/*
 * Maps the fields of room events to the shared ParameterKey numbers. The squad and reset events
 * take their actor number from the description of EventBase, so a change there alters the messages
 * of all four.
 */
#include "game/net/battle/events/RoomEvents.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(RoomStateUpdatedEvent) {
  is.Key<&RoomStateUpdatedEvent::RoomState>(ParameterKey::RoomState);
}

ENGINE_DESCRIBE(ChatEvent) {
  // Held as a uint8_t but sent as an int. It stays 0 if the message names no sender.
  is.OptionalKey<&ChatEvent::ActorNr>(ParameterKey::ActorNr).TravelsAs<int>();
  is.Key<&ChatEvent::Message>(ParameterKey::Data).Secret();
  is.Key<&ChatEvent::Team>(ParameterKey::Team);
  is.Key<&ChatEvent::TargetActorNr>(ParameterKey::TargetActorNr);
}

ENGINE_DESCRIBE(ActorLeaveEvent) {
  is.OptionalKey<&ActorLeaveEvent::ActorNr>(ParameterKey::ActorNr).TravelsAs<int>();
}

ENGINE_DESCRIBE(NotificationEvent) {
  is.Key<&NotificationEvent::Data>(ParameterKey::Data);
}

ENGINE_DESCRIBE(EventBase) {
  is.Key<&EventBase::ActorNr>(ParameterKey::ActorNr);
}

ENGINE_DESCRIBE(JoinSquadEvent) {
  is.Base<EventBase>();
  is.Key<&JoinSquadEvent::SquadId>(ParameterKey::SquadId);
}

ENGINE_DESCRIBE(LeaveSquadEvent) {
  is.Base<EventBase>();
  is.Key<&LeaveSquadEvent::SquadId>(ParameterKey::SquadId);
}

// Has no fields of its own, but still needs a description to include the base.
ENGINE_DESCRIBE(ResetPlayersScoresEvent) {
  is.Base<EventBase>();
}

ENGINE_DESCRIBE(ResetTeamsScoresEvent) {
  is.Base<EventBase>();
}

}  // namespace battle
