// Messages between a room and its players.

#include "backend/battle/MapData.h"
#include "backend/battle/Room.h"
#include "backend/battle/kits/Bots.h"
#include "engine/base/Log.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/operations/RoomOperations.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// The aim assist is strongest within LowAngle, and decreases to MinPower at MinAngle.
constexpr ShotAssistConfigDataContract kShotAssist{
    .MinPower = 1, .MaxPower = 4, .MinAngle = 6, .MaxAngle = 12, .MinDistance = 2, .LowAngle = 1, .ZoomPower = 2};

}  // namespace

bool Room::Serve(ConnectedPlayer& player, const OperationRequest& request, BattleTime now) {
  _fight.SetClock(now);
  switch (static_cast<OperationCode>(request.code)) {
    case OperationCode::ChatMessage:
      player.rateLimits->LimitRareOperations();
      Chat(player, Decode<ChatMessageRequest>(request.parameters));
      return true;
    case OperationCode::GameStateRequest:
    case OperationCode::GameStateRequestForSpectator:
      player.rateLimits->LimitRareOperations();
      // Limit repeated requests, because each makes all clients create the player's bots again.
      if (player.hasGameState) player.rateLimits->LimitArrivals();
      SendGameState(player);
      return true;
    case OperationCode::RefreshUserKits:
      player.rateLimits->LimitRareOperations();
      // Always responds, even without new items. The client locks its purchase buttons until it receives the response.
      RefreshGear(player,
                  {&player, [&player, code = request.code] { player.connection->Send(OperationResponse{code}); }});
      return true;
    case OperationCode::ClientCheat:
      player.rateLimits->LimitRareOperations();
      Log::Info("[Room {0}] The client of user {1} reports {2}", _properties.RoomID, player.UserID(),
                NotificationType{Decode<ClientCheatRequest>(request.parameters).CheatType});
      return true;
    default:
      break;
  }
  // Without the game state, the player counts as a spectator, who cannot act.
  Member* const member = player.hasGameState ? FindMember(player) : nullptr;
  if (member) member->isStalled = false;
  return _fight.Serve(member ? member->actor : 0, request);
}

// --- the game state for a client that joins

void Room::SendGameState(ConnectedPlayer& player) {
  ServerClient& client = *player.connection;
  player.hasGameState = false;
  if (const Member* member = FindMember(player)) {
    Fighter& fighter = *_fight.Find(member->actor);
    fighter.isAway = false;
    Open(member);
    // The client that joins assumes that its player is dead, controls no bots and has no rewards. Make the server's
    // state match that.
    _fight.Retire(fighter);
    HandBotsOver();
    fighter.ledger.MarkAllAsUnsent();

    GameStateRequestEvent state;
    FillGameState(state, &fighter);
    state.ActorData = fighter.Record();
    state.ActorID = fighter.actor;
    state.ShotAssistConfig = kShotAssist;
    state.KillstreakScores =
        static_cast<int16_t>(std::min<int>(fighter.ledger.KillstreakPoints(), std::numeric_limits<int16_t>::max()));
    for (const auto& [id, readyAt] : fighter.killstreaksReadyAt) {
      if (!state.KillstreakCooldowns) state.KillstreakCooldowns.emplace();
      (*state.KillstreakCooldowns)[id] = _fight.OnServersClock(readyAt);
    }
    const UsedItems& used = fighter.ledger.used;
    if (!used.grenades.empty()) state.UsedGrenades = used.grenades;
    if (!used.boosters.empty()) state.UsedBoosters = used.boosters;
    client.Send(MessageOf(state));
  } else {
    GameStateRequestForSpectatorEvent state;
    FillGameState(state, nullptr);
    client.Send(MessageOf(state));
  }
  client.Send(MessageOf(MapWaypointsEvent{_fight.Rules().Waypoints()}));
  client.Send(MessageOf(_fight.GetDroppedWeapons().State()));
  // The newcomer was still loading when the results were sent.
  if (_hasSentResults) client.Send(_results);
  player.hasGameState = true;
  if (const Member* member = FindMember(player)) _fight.Rules().OnGameStateSent(*_fight.Find(member->actor));
  _fight.ResendHealth();
  _fight.ResendKits();
  HandBotsOver();
}

void Room::FillGameState(GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const {
  _fight.FillState(state, receiver);
  if (!HasBots()) return;
  state.AIData = Bots::RangesOf(_botSkill);
  state.AIData->AIPoints = BotsPointsOf(_properties.MapSystemName);
  // Makes the first battles of a beginner easier. Of the bots that his client runs, those in his own team are stronger
  // than those in the other team.
  constexpr int kMaxNewcomerLevel = 3;
  constexpr uint8_t kNewcomerHandicapPercent = 35;
  const bool isNewcomer = receiver && receiver->dossier.profile.ActorInfo->Level <= kMaxNewcomerLevel;
  if (isNewcomer && _botSkill == BotSkill::Easy) state.AIData->OwnerTeamKoef = kNewcomerHandicapPercent;
}

// --- chat, and events for all clients

void Room::Chat(const ConnectedPlayer& player, const ChatMessageRequest& line) {
  constexpr size_t kMaxLineBytes = 1024;
  if (line.Message.size() > kMaxLineBytes) throw WireError("a chat line is too long");
  // Spectators cannot chat, because they see too much.
  const Member* const sender = FindMember(player);
  if (!sender) return;
  const auto teamOf = [this](const Member& member) { return _fight.Find(member.actor)->team; };
  // A message to a team always goes to the sender's own team, whatever his client has requested.
  const BattleTeam his = teamOf(*sender);
  const uint8_t team = line.Team == 0 || his == BattleTeam::None ? 0 : static_cast<uint8_t>(his);
  const EventData chatEvent = MessageOf(ChatEvent{sender->actor, line.Message, team, line.TargetActorNr});
  if (team == 0 && line.TargetActorNr == 0) return SendToRoom(chatEvent);
  const EncodedEvent message(chatEvent);
  for (const Member& member : _members) {
    const bool isMeant = line.TargetActorNr != 0 ? member.actor == line.TargetActorNr : teamOf(member) == his;
    if (member.player && (isMeant || &member == sender)) member.player->connection->Send(message);
  }
}

// Announces a new fighter and his score to all clients, so that scoreboards list him before his first spawn. For a bot,
// the event also names the client that runs it. If there is none, it names the bot itself.
void Room::SendArrival(const Fighter& fighter) {
  SendToAll(MessageOf(
      PlayerDataReadyEvent{fighter.Record(), fighter.clientActor != 0 ? fighter.clientActor : fighter.actor}));
  SendToAll(MessageOf(UpdateScoreEvent{{.PlayerScores = {{fighter.actor, fighter.ScoreRow()}}}}));
}

void Room::SendToRoom(const EventData& event) const {
  const EncodedEvent message(event);
  ForEachConnected([&](ConnectedPlayer& player) { player.connection->Send(message); });
}

void Room::SendToAll(const EventData& event, Delivery delivery) {
  const EncodedEvent message(event);
  ForEachConnected([&](ConnectedPlayer& player) {
    if (player.hasGameState) player.connection->Send(message, delivery.isReliable, delivery.channel);
  });
}

void Room::SendToOthers(uint8_t client, const EventData& event, Delivery delivery) {
  const EncodedEvent message(event);
  const Member* const excluded = FindActor(client);
  ForEachConnected([&](ConnectedPlayer& player) {
    if (!player.hasGameState || (excluded && excluded->player == &player)) return;
    player.connection->Send(message, delivery.isReliable, delivery.channel);
  });
}

void Room::SendToEach(const std::function<std::optional<EventData>(uint8_t client)>& eventFor, Delivery delivery) {
  const auto tell = [&](const ConnectedPlayer& player, uint8_t client) {
    const std::optional<EventData> event = player.hasGameState ? eventFor(client) : std::nullopt;
    if (event) player.connection->Send(*event, delivery.isReliable, delivery.channel);
  };
  for (const Member& member : _members) {
    if (member.player) tell(*member.player, member.actor);
  }
  for (const Ref<ConnectedPlayer>& spectator : _spectators) {
    if (spectator) tell(*spectator, 0);
  }
}

void Room::SendTo(uint8_t client, const EventData& event) {
  const Member* const member = FindActor(client);
  if (member && member->IsInBattle()) member->player->connection->Send(event);
}

void Room::Answer(uint8_t client, const OperationResponse& response) {
  const Member* const member = FindActor(client);
  if (member && member->player) member->player->connection->Send(response);
}

}  // namespace backend
