// What a room's guests say, and what it tells them.

#include "backend/battle/Fighters.h"
#include "backend/battle/MapData.h"
#include "backend/battle/Room.h"
#include "engine/base/Log.h"
#include "game/battle/protocol/events/MoveEvents.h"
#include "game/battle/protocol/events/PlayerEvents.h"
#include "game/battle/protocol/events/RoomEvents.h"
#include "game/battle/protocol/operations/FightOperations.h"
#include "game/battle/protocol/operations/RoomOperations.h"
#include "game/battle/protocol/state/GameState.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// A bot arrives under the number of the client that runs it.
EventData ArrivalOf(const Member& member) {
  return MessageOf(PlayerDataReadyEvent{member.data, member.IsBot() ? member.owner : member.actor});
}

}  // namespace

bool Room::Serve(Guest& guest, const OperationRequest& request) {
  switch (static_cast<OperationCode>(request.code)) {
    case OperationCode::MoveNew:
      Move(guest, Decode<MoveNewRequest>(request.parameters));
      return true;
    case OperationCode::ChatMessage:
      guest.CountRareOperation(_now);
      Chat(guest, Decode<ChatMessageRequest>(request.parameters));
      return true;
    case OperationCode::GameStateRequest:
    case OperationCode::GameStateRequestForSpectator:
      guest.CountRareOperation(_now);
      SendGameState(guest);
      return true;
    case OperationCode::ClientCheat:
      guest.CountRareOperation(_now);
      Log::Info("[Room {0}] The client of user {1} reports {2}", _properties.RoomID, guest.UserID(),
                NotificationType{Decode<ClientCheatRequest>(request.parameters).CheatType});
      return true;
    default:
      return false;
  }
}

// --- the whole state, for one who comes

void Room::SendGameState(Guest& guest) {
  ServerClient& client = *guest.connection;
  if (const Member* member = FindGuest(guest)) {
    GameStateRequestEvent state;
    FillGameState(state, member);
    state.ActorData = member->data;
    state.ActorID = member->actor;
    state.ShotAssistConfig = ShotAssist();
    client.Send(MessageOf(state));
  } else {
    GameStateRequestForSpectatorEvent state;
    FillGameState(state, nullptr);
    client.Send(MessageOf(state));
  }
  client.Send(MessageOf(MapWaypointsEvent{WaypointsOf(_properties.MapSystemName)}));
  // The state has one place for each client, so the bots follow it.
  for (const Member& member : _members) {
    if (member.IsBot()) client.Send(ArrivalOf(member));
  }
  guest.hasGameState = true;
}

void Room::FillGameState(GameStateForSpectatorRequestDataContract& state, const Member* receiver) const {
  for (const Member& member : _members) {
    if (&member != receiver && !member.IsBot()) state.JoinRoomActors[member.actor] = member.data;
  }
  FillScores(state.Scores);
  state.GameModeData = {.WorldState = _state == State::Waiting   ? WorldStateType::Load
                                      : _state == State::Playing ? WorldStateType::Play
                                                                 : WorldStateType::Finish,
                        .StartTime = StartTime(),
                        .WeaponSpreadRandomSeed = _weaponSpreadSeed};
  if (!HasBots()) return;
  state.AIData = BotsSkill();
  state.AIData->AIPoints = BotsPointsOf(_properties.MapSystemName);
}

void Room::FillScores(ScoreDataDataContract& scores) const {
  scores.TeamScores = {teamScores};
  for (const Member& member : _members) {
    scores.PlayerScores[member.actor] = {.Team = static_cast<int16_t>(member.team),
                                         .Kill = member.score.kills,
                                         .Death = member.score.deaths,
                                         .KillAssist = member.score.assists,
                                         .Point = member.score.points};
  }
}

// --- what goes on from it

void Room::Chat(const Guest& guest, const ChatMessageRequest& line) {
  constexpr size_t kLongestLine = 1024;  // bytes
  if (line.Message.size() > kLongestLine) throw WireError("a chat line is too long");
  // Spectators see too much to have a say.
  const Member* const sender = FindGuest(guest);
  if (!sender) return;
  // Nobody speaks as one of the other team.
  const uint8_t team = line.Team == 0 || sender->team == BattleTeam::None ? 0 : static_cast<uint8_t>(sender->team);
  const EventData said = MessageOf(ChatEvent{sender->actor, line.Message, team, line.TargetActorNr});
  if (team == 0 && line.TargetActorNr == 0) return TellAll(said);
  const EncodedEvent message(said);
  for (const Member& member : _members) {
    const bool isMeant = line.TargetActorNr != 0 ? member.actor == line.TargetActorNr : member.team == sender->team;
    if (member.guest && (isMeant || &member == sender)) member.guest->connection->Send(message);
  }
}

void Room::Move(const Guest& guest, const MoveNewRequest& request) {
  Member* const member = FindActing(guest, request.BotActorID);
  if (member && _state == State::Playing) member->move = request.Move;
}

void Room::TellArrival(const Member& member) const {
  TellBattle(ArrivalOf(member));
}

// Each one is whole, so that a lost one costs nothing.
void Room::TellSnapshot() const {
  SnapshotEvent snapshot{.TickID = _tick};
  snapshot.ActorIDs.reserve(_members.size());
  snapshot.MoveDatas.reserve(_members.size());
  for (const Member& member : _members) {
    if (!member.move) continue;
    snapshot.ActorIDs.push_back(member.actor);
    snapshot.MoveDatas.push_back(*member.move);
  }
  TellBattle(MessageOf(snapshot), MoveNewRequest::SentAs);
}

void Room::TellResult() const {
  PlayersScoresDataContract players;
  for (const Member& member : _members) {
    players.Scores[member.data.AuthID] = {.UserID = member.data.AuthID,
                                          .Kill = member.score.kills,
                                          .Death = member.score.deaths,
                                          .Point = static_cast<float>(member.score.points),
                                          .KillAssist = member.score.assists};
  }
  const WorldStateEvent result{{.StartTime = _now.msec,
                                .WorldState = WorldStateType::Finish,
                                .PlayerScores = players,
                                .TeamScores = TeamScoresDataContract{teamScores}}};
  TellBattle(MessageOf(result));
}

void Room::TellAll(const EventData& event) const {
  const EncodedEvent message(event);
  ForEachGuest([&](Guest& guest) { guest.connection->Send(message); });
}

void Room::TellBattle(const EventData& event, Delivery delivery) const {
  const EncodedEvent message(event);
  ForEachGuest([&](Guest& guest) {
    if (guest.hasGameState) guest.connection->Send(message, delivery.isReliable, delivery.channel);
  });
}

}  // namespace backend
