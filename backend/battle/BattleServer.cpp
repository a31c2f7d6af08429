/*
 * Takes clients from connection to room. A connecting client is held until the account service has
 * identified its player; after that, Serve offers each operation first to the player's room and
 * then to a table of handlers. The handlers that start a search or enter a room first take the
 * player out of his other rooms and searches, and most of them check the level and the capacity of
 * the server. Searches go to the matchmaker, which Step runs before the rooms. All of this shares
 * one clock, which may only restart while nobody is playing or searching.
 */
#include "backend/battle/BattleServer.h"

#include "backend/battle/MapData.h"
#include "backend/battle/ServerConfig.h"
#include "engine/base/Log.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/operations/RoomOperations.h"

using namespace engine;
using namespace battle;
using Key = ParameterKey;

namespace backend {

namespace {

// Distance between the start values that two servers hand to their rooms: server 2 starts at
// 2,000,001 and server 3 at 3,000,001. The id of a room thus stays distinct across servers as long
// as no server uses more than a million.
constexpr int kRoomIdsOfAServer = 1'000'000;
constexpr int16_t kMaxRoomPlayers = 30, kMaxBattleMinutes = 60;

// Requires that Authenticate has stored the player in the client's state; with any other content,
// the cast throws. Do not use it for "PING", whose clients are not authenticated.
ConnectedPlayer& PlayerOf(ServerClient& client) {
  return *std::any_cast<std::shared_ptr<ConnectedPlayer>&>(client.state);
}

// Applies the options that the creator of a room has chosen, limited to reasonable values.
void ApplyRoomOptions(RoomCriteria& criteria, int16_t maxPlayers, std::optional<int16_t> minutes,
                      std::optional<uint8_t> bots) {
  // A wish for 1 player becomes 2, and a wish for 50 becomes 30. Options that are missing, or an
  // AI mode other than the two below, leave the criteria as they were.
  criteria.maxPlayers = std::clamp<int16_t>(maxPlayers, 2, kMaxRoomPlayers);
  if (minutes) criteria.minutes = std::clamp<int16_t>(*minutes, 1, kMaxBattleMinutes);
  const BattleAIMode mode{bots.value_or(0)};
  if (mode == BattleAIMode::SinglePlayerAI || mode == BattleAIMode::MultiPlayerAI) criteria.bots = mode;
}

}  // namespace

BattleServer::BattleServer(int id, Server& server, const Tickets& tickets, AccountClient& accountClient,
                           AccountLimits& accountLimits)
    : _id(id),
      _server(server),
      _tickets(tickets),
      _accountClient(accountClient),
      _accountLimits(accountLimits),
      _rooms(id * kRoomIdsOfAServer + 1, settings, accountClient),
      _lastTick(Now()) {
  // Each server listens to the shared limits, so a player who joins a room on one server also
  // loses his searches and places on the others. Only the room `goal` is spared.
  accountLimits.OnJoiningRoom.Add(this, [this](const ConnectedPlayer& player, const Room* goal) {
    _matchmaker.RemoveUser(player.UserID());
    _rooms.RemoveUser(player.UserID(), goal);
  });
  const auto authenticate = [this](ServerClient& client) { return Authenticate(client); };
  // Authenticate compares the application's name with this key, so both must change together.
  server.applications["BATTTLE"] = {
      .onConnect = authenticate,
      .onOperation = [this](ServerClient& client, const Request& request) { Serve(PlayerOf(client), request); }};
  server.applications["ROOMS"] = {.onConnect = authenticate,
                                  .onOperation = [this](ServerClient& client, const Request& request) {
                                    if (OperationCode{request.code} != OperationCode::JoinLobby) {
                                      throw WireError(Format("the list knows no operation {0}", request.code));
                                    }
                                    // The right is checked before anything is sent, and the client
                                    // learns the availability before it becomes a reader of the
                                    // list.
                                    if (!MayChooseRooms(PlayerOf(client))) throw WireError("the list is for testers");
                                    PlayerOf(client).rateLimits->LimitRareOperations();
                                    client.Send(Availability(request.code));
                                    _list.AddReader(client);
                                  }};
  // There is no onConnect here, so these clients have no player in their state, and the handler
  // must do without one.
  server.applications["PING"].onOperation = [this](ServerClient& client, const Request& request) {
    client.Send(Availability(request.code));
  };
}

// Whether the server accepts players. Clients cannot handle a clock that wraps during a battle. So the clock restarts
// from 0 when no battle is running. After weeks without a pause, the server accepts no players until its last battles
// are over.
bool BattleServer::TakesPlayers() const {
  // The reserve is 7,200,000 ms, twice the longest battle that ApplyRoomOptions permits. While the
  // server is busy, it refuses players from 2,140,283,647 ms on. An idle server may still accept
  // them, because WakeUp can restart the clock.
  constexpr int kMaxBattleMSec = 2 * 3600 * 1000;
  return settings.isOpen && (IsIdle() || Now().msec < std::numeric_limits<int>::max() - kMaxBattleMSec);
}

void BattleServer::WakeUp() {
  // Rooms and searches work with times of this clock, so it must not jump back while there are
  // any.
  if (!IsIdle()) return;
  constexpr int kMaxStartMSec = 0x40000000;  // twelve days
  if (Now().msec > kMaxStartMSec) _server.SetTimeInMilliseconds(0);
  // Must follow the restart. Otherwise, the last step would lie ahead of the clock, and Advance
  // and MSecToNextStep compute with the difference between the two.
  _lastTick = Now();
}

void BattleServer::Advance() {
  // After a longer delay, the server does not make up for each missed step, but runs a single one. This is enough,
  // because time limits use the clock, not the number of steps.
  constexpr int kMaxSteps = 4;
  const BattleTime now = Now();
  // The division drops the unfinished part of a step, but it is not lost: the loop moves _lastTick
  // by whole ticks only. After 2.5 ticks, two steps run, and the remaining half counts towards the
  // next call.
  const int steps = now.MSecSince(_lastTick) / BattleTime::kTickMSec;
  // Five or more due steps are replaced by one at the current time, which also discards the
  // unfinished part.
  if (steps > kMaxSteps) return Step(now);
  for (int step = 0; step < steps; ++step) Step(_lastTick.After(BattleTime::kTickMSec));
}

void BattleServer::Step(BattleTime time) {
  // Set before the work, so that an exception in the rooms does not make the next call repeat this
  // step.
  _lastTick = time;
  Log::Guard("Matchmaker", [&] { _matchmaker.Tick(time); });
  _list.SendChanges(_rooms.Tick(time));
}

int BattleServer::MSecToNextStep() const {
  constexpr int kIdleMSec = 1000;
  // An overdue step would give a negative wait, so the result is at least 0. An idle server can
  // sleep longer, because WakeUp skips the missed steps.
  return IsIdle() ? kIdleMSec : std::max(0, BattleTime::kTickMSec - Now().MSecSince(_lastTick));
}

// Returns before the player is known. Connect only means that the connection is not refused yet:
// the client is held, and the callback later either lets it in or disconnects it.
StatusCode BattleServer::Authenticate(ServerClient& client) {
  const auto onAnswer = [this, &client](const Dossier* player) {
    if (!player) {
      Log::Warning("[{0}] A client without a session is refused", client.ApplicationName());
      return client.Disconnect(StatusCode::DisconnectByServerLogic);
    }
    _accountLimits.connections.Add(player->profile.AuthID, client);
    // Only the presence of the key counts, not its value.
    const bool isWithoutGame = client.Authentication()->Has(Key::GuestMode);
    // The state must be complete before LetIn, because the operations that follow fetch the player
    // from it.
    client.state = std::make_shared<ConnectedPlayer>(client, *player, !isWithoutGame,
                                                     _accountLimits.RateLimitsOf(player->profile.AuthID));
    client.LetIn();
    // Tell the client whether this server accepts players. A client that returns to its battle waits for this message
    // without requesting it.
    if (client.ApplicationName() == "BATTTLE")
      client.Send(Availability(static_cast<uint8_t>(OperationCode::JoinLobby)));
  };
  const Dictionary login = client.Authentication().value_or(Dictionary());
  _accountClient.FindPlayer(login.Get<int>(Key::AuthID), login.Get<std::string>(Key::AuthKey), {&client, onAnswer});
  client.Hold();
  return StatusCode::Connect;
}

OperationResponse BattleServer::Availability(uint8_t code) const {
  return {.code = code, .parameters = Encode(JoinLobbyResponse{.Available = TakesPlayers()})};
}

// Counts every operation against the general limit, even those that the room handles. The room has
// the first chance; what it does not take falls through to the server's own table. Operations from
// the table also count as rare ones.
void BattleServer::Serve(ConnectedPlayer& player, const Request& request) {
  player.rateLimits->LimitOperations();
  if (player.room && player.room->Serve(player, request, Now())) return;
  const OperationCode code{request.code};
  // Ignore moves that were in transit when the player left his room.
  if (code == OperationCode::MoveNew) return;

  // Two codes share MakeSquad, which reads the code again to tell a squad from a custom battle.
  static constexpr std::pair<OperationCode, Result (BattleServer::*)(ConnectedPlayer&, const Request&)> kOperations[] =
      {{OperationCode::ServerConfig, &BattleServer::SendConfig},
       {OperationCode::MatchMaker, &BattleServer::Match},
       {OperationCode::MatchMakerDev, &BattleServer::MakeDevRoom},
       {OperationCode::MatchMakerCancel, &BattleServer::CancelMatch},
       {OperationCode::MakeSquad, &BattleServer::MakeSquad},
       {OperationCode::MakeCustomBattleSquad, &BattleServer::MakeSquad},
       {OperationCode::JoinSquad, &BattleServer::JoinSquad},
       {OperationCode::JoinRoom, &BattleServer::JoinRoom},
       {OperationCode::Reconnect, &BattleServer::Reconnect},
       {OperationCode::JoinRoomAsSpectator, &BattleServer::Watch},
       {OperationCode::GetUsersRoomID, &BattleServer::FindUsersRoom},
       {OperationCode::Leave, &BattleServer::Leave}};
  const auto known = std::ranges::find(kOperations, code, [](const auto& operation) { return operation.first; });
  Result result = ReturnCode::InvalidOperation;
  if (known != std::end(kOperations)) {
    player.rateLimits->LimitRareOperations();
    result = (this->*known->second)(player, request);
  }
  // An empty result means that the handler has already answered, so a second response must not
  // follow.
  if (result) player.connection->Send(OperationResponse{request.code, static_cast<int16_t>(*result)});
  // A code that has a name but no handler only gets InvalidOperation. A code without a name gets
  // the same answer and then raises the error.
  if (EnumName(code).empty()) throw WireError(Format("there is no operation {0}", request.code));
}

BattleServer::Result BattleServer::SendConfig(ConnectedPlayer& player, const Request& request) {
  player.connection->Send(OperationResponse{.code = request.code, .parameters = ServerConfigParameters()});
  return {};
}

// --- matchmaking

RoomCriteria BattleServer::CriteriaOf(const ConnectedPlayer& player, GameModeType mode, const MapFilter& map) const {
  const int ownLevel = player.dossier.profile.ActorInfo->Level;
  // Without level checks, the highest possible level stands in for the player's own and so passes
  // any minimum.
  const int level = settings.checksLevels ? ownLevel : std::numeric_limits<int>::max();
  if (mode != GameModeType::NONE) return {.mode = mode, .maps = AllowedMaps(mode, level, map)};
  // No mode was requested. Choose the one that most players are playing or searching for. If there are no such players,
  // choose a random mode that has maps for this player's level.
  std::vector<RoomCriteria> choices;
  RoomCriteria best;
  int maxPlayerCount = 0;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (!facts.IsPlayed() || !facts.isInLobby || facts.isExcludedFromAnyModeSearch) continue;
    RoomCriteria criteria{.mode = facts.mode, .maps = AllowedMaps(facts.mode, level, map)};
    // A mode is rated by the players in a room that has a place for one more, or, if there is no
    // such room, by the players who are searching.
    const Room* const room = _rooms.FindPlace(criteria, 1);
    const int playerCount = room ? room->CountPlayers() : _matchmaker.CountSeekers(criteria);
    // Strictly greater, so the earlier mode wins a tie, and a mode without players is never the
    // best. With 3, 5 and 5 players, the second mode is chosen.
    if (playerCount > maxPlayerCount) {
      maxPlayerCount = playerCount;
      // Copied before the maps are replaced below. The random choice uses the player's real level
      // even if levels are not checked, while `best` keeps the wider selection.
      best = criteria;
    }
    criteria.maps = AllowedMaps(facts.mode, ownLevel, map);
    if (!criteria.maps.empty()) choices.push_back(std::move(criteria));
  }
  if (maxPlayerCount > 0) return best;
  // If no mode has a map for the player, the criteria stay at their defaults, and CheckCriteria
  // has to judge them.
  return choices.empty() ? RoomCriteria() : choices[Random::Range(0, static_cast<int>(choices.size()))];
}

ReturnCode BattleServer::CheckCriteria(const RoomCriteria& criteria, int players) const {
  // Seats in the matchmaker count as well, because their owners will need room soon. With a limit
  // of 100, 60 players in rooms and 38 seats searching, a party of 2 is accepted and a party of 3
  // is refused.
  const int expected = _rooms.CountPlayers() + _matchmaker.CountSeats();
  if (!TakesPlayers() || expected + players > settings.maxPlayers) return ReturnCode::ServerNotAvailable;
  if (!GameModeFacts::Of(criteria.mode).IsPlayed()) return ReturnCode::CannotCreateRoom;
  if (criteria.maps.empty()) return ReturnCode::MapNotAllowed;
  return players <= criteria.maxPlayers ? ReturnCode::Ok : ReturnCode::MaxPlayers;
}

void BattleServer::Withdraw(ConnectedPlayer& player) {
  _matchmaker.Cancel(player);
  if (player.room) player.room->Leave(player);
}

void BattleServer::LeaveOtherRooms(ConnectedPlayer& player, const Room* goal) {
  // A client may repeat its request to return. If the player is already in the room `goal` then, he stays there.
  if (!goal || !goal->HasPlayer(player)) Withdraw(player);
  // Withdraw only covers this connection. The event reaches the handler that each server
  // registered in its constructor, which searches by user id and so finds the player's other
  // connections.
  _accountLimits.OnJoiningRoom(player, goal);
}

// Mode and map come from the ticket, which must fit this user and this operation. The player
// leaves his old room before the criteria are checked, so a refusal does not bring him back there.
BattleServer::Result BattleServer::Match(ConnectedPlayer& player, const Request& request) {
  const auto asked = Decode<MatchMakerRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, player.UserID(), asked.Code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  LeaveOtherRooms(player);
  RoomCriteria criteria = CriteriaOf(player, ticket->mode, {.id = ticket->map});
  criteria.bots = settings.bots;
  const ReturnCode result = CheckCriteria(criteria, 1);
  if (result != ReturnCode::Ok) return result;
  // Uses the time of the last step, since the matchmaker is also driven by step times.
  _matchmaker.Search({.seats = {{player.UserID()}}, .criteria = criteria}, player, _lastTick);
  // Only this kind of search is reported; dev rooms and squads are not.
  _accountClient.ReportSearch({player.UserID(), criteria.mode, _id});
  return result;
}

BattleServer::Result BattleServer::MakeDevRoom(ConnectedPlayer& player, const Request& request) {
  const auto asked = Decode<MatchMakerDevRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, player.UserID(), asked.Code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  LeaveOtherRooms(player);
  RoomCriteria criteria = CriteriaOf(player, ticket->mode, {.id = ticket->map});
  // WorldType is passed as the wish for bots. It only has an effect if it equals one of the two AI
  // modes.
  ApplyRoomOptions(criteria, asked.MaxPlayers, asked.RoundTime, asked.WorldType);
  criteria.isHidden = asked.HiddenRoom.value_or(false);
  const ReturnCode result = CheckCriteria(criteria, 1);
  if (result != ReturnCode::Ok) return result;
  // Goes through the matchmaker like a normal search, but with wantsOwnRoom set.
  _matchmaker.Search({.seats = {{player.UserID()}}, .criteria = criteria, .wantsOwnRoom = true}, player, _lastTick);
  return result;
}

BattleServer::Result BattleServer::CancelMatch(ConnectedPlayer& player, const Request&) {
  // The matchmaker may have placed the player while his request was in transit. He then stays in
  // the room and has to use Leave.
  if (player.room) return ReturnCode::UserAlreadyJoined;
  _matchmaker.Cancel(player);
  return ReturnCode::Ok;
}

// Builds a party from the users on the ticket and hands it to the matchmaker. The ticket decides
// who takes part, while the request only supplies the mode, the map and, for a custom battle, the
// options of the room.
BattleServer::Result BattleServer::MakeSquad(ConnectedPlayer& player, const Request& request) {
  const OperationCode code{request.code};
  const auto asked = Decode<MakeSquadRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, player.UserID(), code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  LeaveOtherRooms(player);

  const Dictionary& wishes = asked.RoomSettings;
  const auto mode = wishes.At(Key::GameMode).Number<GameModeType>();
  Party party{.criteria = CriteriaOf(player, mode, {.name = wishes.Get<std::string>(Key::Map)}),
              .wantsOwnRoom = code == OperationCode::MakeCustomBattleSquad};
  const bool choosesTeams =
      party.wantsOwnRoom && GameModeFacts::Of(party.criteria.mode).sides == GameModeFacts::Sides::Teams;
  for (const auto& [users, team] :
       {std::pair{&ticket->team1, BattleTeam::Swat}, {&ticket->team2, BattleTeam::Terror}}) {
    // With users 7 and 8 in team1 and 9 in team2, a custom battle with teams puts 7 and 8 in Swat
    // and 9 in Terror. In other cases, the three seats have no team yet.
    for (const int user : *users) party.seats.push_back({user, choosesTeams ? std::optional(team) : std::nullopt});
  }
  const auto size = static_cast<int16_t>(party.seats.size());
  if (party.wantsOwnRoom) {
    // The room must at least hold the party: a wish for 2 players with 5 seats gives 5. The upper
    // limit still applies, so a party of 31 gets a room for 30, and CheckCriteria refuses it.
    ApplyRoomOptions(party.criteria, std::max(wishes.Get<int16_t>(Key::MaxUsers), size),
                     wishes.GetOptional<int16_t>(Key::DBG_TimeLimit), wishes.GetOptional<uint8_t>(Key::AIMode));
    party.criteria.fragLimit = wishes.Get<int16_t>(Key::FragLimit);
    party.criteria.hasFriendlyFire = wishes.Get<bool>(Key::FriendlyFire);
    party.criteria.isHidden = true;
  } else {
    party.criteria.bots = settings.bots;
  }
  // Must come before the search, which takes the party over by move.
  if (const ReturnCode refusal = CheckCriteria(party.criteria, size); refusal != ReturnCode::Ok) return refusal;
  const SquadOperationResponse made{.BattleSquadID = _matchmaker.Search(std::move(party), player, _lastTick)};
  player.connection->Send(OperationResponse{.code = request.code, .parameters = Encode(made)});
  return {};
}

BattleServer::Result BattleServer::JoinSquad(ConnectedPlayer& player, const Request& request) {
  const int squad = Decode<JoinSquadRequest>(request.parameters).SquadId;
  // Points to the criteria of the waiting squad, so a change here applies to all of its members.
  // It is last used before LeaveOtherRooms, which changes the searches in the matchmaker.
  RoomCriteria* const criteria = _matchmaker.CriteriaOf(squad, player.UserID());
  if (!criteria) return ReturnCode::SquadNotExist;
  // The squad only plays on maps that all of its members may play.
  std::vector<std::string> maps = CriteriaOf(player, criteria->mode, {}).maps;
  // If the squad has maps A, B and C and this player may play B, C and D, then B and C remain. If
  // nothing remains, he is refused, and the squad keeps its maps.
  std::erase_if(maps, [&](const std::string& map) { return std::ranges::count(criteria->maps, map) == 0; });
  if (maps.empty()) return ReturnCode::MapNotAllowed;
  criteria->maps = std::move(maps);
  LeaveOtherRooms(player);
  _matchmaker.Join(squad, player);
  player.connection->Send(ResponseOf(JoinSquadResponse{.SquadId = squad}));
  return {};
}

// --- joining a given room

BattleServer::Result BattleServer::JoinRoom(ConnectedPlayer& player, const Request& request) {
  if (!MayChooseRooms(player)) return ReturnCode::InvalidOperation;
  Room* const room = _rooms.Find(Decode<JoinRoomRequest>(request.parameters).GameId);
  // A hidden room gets the same answer as one that does not exist, so the reply does not reveal
  // it.
  if (!room || room->GetAccess() == Room::Access::Hidden) return ReturnCode::RoomNotFound;
  player.rateLimits->LimitArrivals();
  // The player still has a place in this room, and keeps his score.
  if (room->FindUser(player.UserID())) {
    // Naming the room as the goal keeps his place; without it, he would leave the very room that
    // he returns to.
    LeaveOtherRooms(player, room);
    return room->Return<JoinRoomResponse>(player) ? Result() : ReturnCode::RoomNotFound;
  }
  const RoomProperties& is = room->Properties();
  // Asks for exactly the mode and map of this room. If the map is not open at the player's level,
  // the list of maps is empty, and CheckCriteria answers MapNotAllowed.
  const RoomCriteria criteria = CriteriaOf(player, is.GameMode, {.name = is.MapSystemName});
  if (const ReturnCode refusal = CheckCriteria(criteria, 1); refusal != ReturnCode::Ok) return refusal;
  LeaveOtherRooms(player);
  // The place is sought only after the old one was given up. If there is none, the player ends up
  // without a room.
  const std::optional<BattleTeam> team = room->FindPlace(1, true);
  if (!team) return ReturnCode::MaxPlayers;
  room->Enter(player, *team);
  return {};
}

// Needs no right to choose rooms, because it only leads back to a room that still knows the user.
// Level and capacity are not checked again either.
BattleServer::Result BattleServer::Reconnect(ConnectedPlayer& player, const Request& request) {
  Room* const room = _rooms.Find(Decode<ReconnectRequest>(request.parameters).GameId);
  if (!room || !room->FindUser(player.UserID())) return ReturnCode::CannotReconnect;
  player.rateLimits->LimitArrivals();
  LeaveOtherRooms(player, room);
  return room->Return<ReconnectRoomResponse>(player) ? Result() : ReturnCode::CannotReconnect;
}

BattleServer::Result BattleServer::Watch(ConnectedPlayer& player, const Request& request) {
  if (!MayChooseRooms(player)) return ReturnCode::InvalidOperation;
  Room* const room = _rooms.Find(Decode<JoinRoomAsSpectatorRequest>(request.parameters).GameId);
  // Relies on the order of the states: those after Playing are refused. CheckCriteria is not
  // called, so neither the level nor the server's player limit applies to spectators.
  if (!room || room->GetState() > Room::State::Playing) return ReturnCode::RoomNotFound;
  LeaveOtherRooms(player);
  return room->Watch(player) ? Result() : ReturnCode::MaxPlayers;
}

BattleServer::Result BattleServer::FindUsersRoom(ConnectedPlayer& player, const Request& request) {
  if (!MayChooseRooms(player)) return ReturnCode::InvalidOperation;
  const int user = Decode<GetUsersRoomIDRequest>(request.parameters).UserID;
  const Room* const room = _rooms.FindUser(user);
  // An unknown user is answered with room 0 and an error code. The response is sent here because
  // it carries data besides the code.
  player.connection->Send(ResponseOf(GetUsersRoomIDResponse{user, room ? room->Properties().RoomID : 0},
                                     room ? ReturnCode::Ok : ReturnCode::UserNotFoundOnServer));
  return {};
}

// Only reached if the player has no room or his room did not handle the operation. It succeeds
// even if there is nothing to leave.
BattleServer::Result BattleServer::Leave(ConnectedPlayer& player, const Request&) {
  Withdraw(player);
  return ReturnCode::Ok;
}

}  // namespace backend
