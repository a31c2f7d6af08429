/*
 * Declares the messages that tell clients about the state of a room, its chat, departures,
 * notices, squads and score resets. Each event pairs an EventCode with its fields and a Describe
 * function that ties them to message keys. The squad and reset events inherit their actor number
 * from a common base, while the others stand alone.
 */
#pragma once

#include "game/net/battle/Messages.h"

// Events about a room, sent to all clients inside.
namespace battle {

struct RoomStateUpdatedEvent {
  static constexpr EventCode Code = EventCode::RoomStateUpdated;
  ::RoomState RoomState = ::RoomState::None;
  static void Describe(engine::ClassBuilder<RoomStateUpdatedEvent>& is);
};

struct ChatEvent {
  static constexpr EventCode Code = EventCode::Chat;
  uint8_t ActorNr = 0;  // the sender
  std::string Message;
  uint8_t Team = 0;           // 0: all teams
  uint8_t TargetActorNr = 0;  // 0: no particular player
  static void Describe(engine::ClassBuilder<ChatEvent>& is);
};

struct ActorLeaveEvent {
  static constexpr EventCode Code = EventCode::Leave;
  uint8_t ActorNr = 0;
  static void Describe(engine::ClassBuilder<ActorLeaveEvent>& is);
};

// The server warns the player, or is about to remove the player.
struct NotificationEvent {
  static constexpr EventCode Code = EventCode::NotificationEvent;
  engine::Table Data;  // has a NotificationType under kNotificationTypeKey
  static void Describe(engine::ClassBuilder<NotificationEvent>& is);
};

// Has no Code, so it serves only as a base and is not an event itself. ActorNr is already an int
// here, so its description needs no conversion, unlike those of ChatEvent and ActorLeaveEvent.
struct EventBase {
  int ActorNr = 0;
  static void Describe(engine::ClassBuilder<EventBase>& is);
};

struct JoinSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::JoinSquad;
  int SquadId = 0;
  static void Describe(engine::ClassBuilder<JoinSquadEvent>& is);
};

// Has the same layout as JoinSquadEvent, so only the event code tells the two apart.
struct LeaveSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::LeaveSquad;
  int SquadId = 0;
  static void Describe(engine::ClassBuilder<LeaveSquadEvent>& is);
};

// Says nothing about the new scores; the code alone tells the receiver what to reset.
struct ResetPlayersScoresEvent : EventBase {
  static constexpr EventCode Code = EventCode::ResetPlayersScores;
  static void Describe(engine::ClassBuilder<ResetPlayersScoresEvent>& is);
};

struct ResetTeamsScoresEvent : EventBase {
  static constexpr EventCode Code = EventCode::ResetTeamsScores;
  static void Describe(engine::ClassBuilder<ResetTeamsScoresEvent>& is);
};

}  // namespace battle
