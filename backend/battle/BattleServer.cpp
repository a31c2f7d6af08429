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

constexpr int kRoomIdsOfAServer = 1'000'000;
constexpr int16_t kMaxRoomPlayers = 30, kMaxBattleMinutes = 60;

Guest& GuestOf(ServerClient& client) {
  return *std::any_cast<std::shared_ptr<Guest>&>(client.state);
}

// What the maker of a room may say of it, within reason.
void TakeWishes(RoomOrder& order, int16_t maxPlayers, std::optional<int16_t> minutes, std::optional<uint8_t> bots) {
  order.maxPlayers = std::clamp<int16_t>(maxPlayers, 2, kMaxRoomPlayers);
  if (minutes) order.minutes = std::clamp<int16_t>(*minutes, 1, kMaxBattleMinutes);
  const BattleAIMode mode{bots.value_or(0)};
  if (mode == BattleAIMode::SinglePlayerAI || mode == BattleAIMode::MultiPlayerAI) order.bots = mode;
}

}  // namespace

BattleServer::BattleServer(int id, Server& server, const Tickets& tickets, RegistryClient& registry, Visitors& visitors)
    : _id(id),
      _server(server),
      _tickets(tickets),
      _registry(registry),
      _visitors(visitors),
      _rooms(id * kRoomIdsOfAServer + 1, settings, registry),
      _lastTick(Now()) {
  visitors.OnSettingOut.Add(this, [this](const Guest& guest, const Room* goal) {
    _matchmaker.RemoveUser(guest.UserID());
    _rooms.RemoveUser(guest.UserID(), goal);
  });
  const auto askWhoItIs = [this](ServerClient& client) { return AskWhoItIs(client); };
  server.applications["BATTTLE"] = {
      .onConnect = askWhoItIs,
      .onOperation = [this](ServerClient& client, const Request& request) { Serve(GuestOf(client), request); }};
  server.applications["ROOMS"] = {.onConnect = askWhoItIs,
                                  .onOperation = [this](ServerClient& client, const Request& request) {
                                    if (OperationCode{request.code} != OperationCode::JoinLobby) {
                                      throw WireError(Format("the list knows no operation {0}", request.code));
                                    }
                                    if (!MayChooseRooms(GuestOf(client))) throw WireError("the list is for testers");
                                    GuestOf(client).allowances->LimitRareOperations();
                                    client.Send(Availability(request.code));
                                    _list.AddReader(client);
                                  }};
  server.applications["PING"].onOperation = [this](ServerClient& client, const Request& request) {
    client.Send(Availability(request.code));
  };
}

void BattleServer::WakeUp() {
  if (!IsIdle()) return;
  // The clients compare its bare numbers, so that no battle may see it wrap.
  constexpr int kMaxStartMSec = 0x40000000;  // after twelve days
  if (Now().msec > kMaxStartMSec) _server.SetTimeInMilliseconds(0);
  _lastTick = Now();
}

void BattleServer::Advance() {
  // After a longer pause, missed steps are not repeated: time limits use the clock, not the number of steps.
  constexpr int kMaxSteps = 4;
  const BattleTime now = Now();
  const int steps = now.MSecSince(_lastTick) / BattleTime::kTickMSec;
  if (steps > kMaxSteps) return Step(now);
  for (int step = 0; step < steps; ++step) Step(_lastTick.After(BattleTime::kTickMSec));
}

void BattleServer::Step(BattleTime time) {
  _lastTick = time;
  Log::Guard("Matchmaker", [&] { _matchmaker.Tick(time); });
  _list.SendChanges(_rooms.Tick(time));
}

int BattleServer::MSecToNextStep() const {
  constexpr int kIdleMSec = 1000;
  return IsIdle() ? kIdleMSec : std::max(0, BattleTime::kTickMSec - Now().MSecSince(_lastTick));
}

StatusCode BattleServer::AskWhoItIs(ServerClient& client) {
  const auto onAnswer = [this, &client](const Dossier* player) {
    if (!player) {
      Log::Warning("[{0}] A client without a session is refused", client.ApplicationName());
      return client.Disconnect(StatusCode::DisconnectByServerLogic);
    }
    const bool isWithoutGame = client.Authentication()->Has(Key::GuestMode);
    client.state =
        std::make_shared<Guest>(client, *player, !isWithoutGame, _visitors.AllowancesOf(player->profile.AuthID));
    client.LetIn();
    // A player who comes back to his battle waits for this answer.
    if (client.ApplicationName() == "BATTTLE")
      client.Send(Availability(static_cast<uint8_t>(OperationCode::JoinLobby)));
  };
  const Dictionary login = client.Authentication().value_or(Dictionary());
  _registry.Ask(login.Get<int>(Key::AuthID), login.Get<std::string>(Key::AuthKey), {&client, onAnswer});
  client.Hold();
  return StatusCode::Connect;
}

OperationResponse BattleServer::Availability(uint8_t code) const {
  return {.code = code, .parameters = Encode(JoinLobbyResponse{.Available = settings.isOpen})};
}

void BattleServer::Serve(Guest& guest, const Request& request) {
  guest.allowances->LimitOperations();
  if (guest.room && guest.room->Serve(guest, request, Now())) return;
  const OperationCode code{request.code};
  // Moves that were on their way when he left his room.
  if (code == OperationCode::MoveNew) return;

  static constexpr std::pair<OperationCode, Result (BattleServer::*)(Guest&, const Request&)> kOperations[] = {
      {OperationCode::ServerConfig, &BattleServer::SendConfig},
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
    guest.allowances->LimitRareOperations();
    result = (this->*known->second)(guest, request);
  }
  if (result) guest.connection->Send(OperationResponse{request.code, static_cast<int16_t>(*result)});
  if (EnumName(code).empty()) throw WireError(Format("there is no operation {0}", request.code));
}

BattleServer::Result BattleServer::SendConfig(Guest& guest, const Request& request) {
  guest.connection->Send(OperationResponse{.code = request.code, .parameters = ServerConfigParameters()});
  return {};
}

// --- through the matchmaker

RoomOrder BattleServer::OrderOf(const Guest& guest, GameModeType mode, const MapWish& map) const {
  const int own = guest.dossier.profile.ActorInfo->Level;
  const int level = settings.checksLevels ? own : std::numeric_limits<int>::max();
  if (mode != GameModeType::NONE) return {.mode = mode, .maps = AllowedMaps(mode, level, map)};
  // Where somebody waits or plays already, or any that is open to him. Alone he is led into none above his level.
  std::vector<RoomOrder> orders;
  RoomOrder best;
  int mostCompany = 0;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (!facts.IsPlayed() || !facts.isOffered || facts.isChosenOnPurpose) continue;
    RoomOrder order{.mode = facts.mode, .maps = AllowedMaps(facts.mode, level, map)};
    const Room* const room = _rooms.FindPlace(order, 1);
    const int company = room ? room->CountPlayers() : _matchmaker.CountSeekers(order);
    if (company > mostCompany) {
      mostCompany = company;
      best = order;
    }
    order.maps = AllowedMaps(facts.mode, own, map);
    if (!order.maps.empty()) orders.push_back(std::move(order));
  }
  if (mostCompany > 0) return best;
  return orders.empty() ? RoomOrder() : orders[Random::Range(0, static_cast<int>(orders.size()))];
}

ReturnCode BattleServer::CheckOrder(const RoomOrder& order, int players) const {
  const int expected = _rooms.CountPlayers() + _matchmaker.CountSeats();
  if (!settings.isOpen || expected + players > settings.mostPlayers) return ReturnCode::ServerNotAvailable;
  if (!GameModeFacts::Of(order.mode).IsPlayed()) return ReturnCode::CannotCreateRoom;
  if (order.maps.empty()) return ReturnCode::MapNotAllowed;
  return players <= order.maxPlayers ? ReturnCode::Ok : ReturnCode::MaxPlayers;
}

void BattleServer::Withdraw(Guest& guest) {
  _matchmaker.Cancel(guest);
  if (guest.room) guest.room->Leave(guest);
}

void BattleServer::SetOut(Guest& guest, const Room* goal) {
  // Asked twice, a return must not cost him the place that he has just taken.
  if (!goal || !goal->HasPlayer(guest)) Withdraw(guest);
  _visitors.OnSettingOut(guest, goal);
}

BattleServer::Result BattleServer::Match(Guest& guest, const Request& request) {
  const auto asked = Decode<MatchMakerRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, guest.UserID(), asked.Code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  SetOut(guest);
  RoomOrder order = OrderOf(guest, ticket->mode, {.id = ticket->map});
  order.bots = settings.bots;
  const ReturnCode result = CheckOrder(order, 1);
  if (result != ReturnCode::Ok) return result;
  _matchmaker.Search({.seats = {{guest.UserID()}}, .order = order}, guest, _lastTick);
  _registry.Tell({guest.UserID(), order.mode, _id});
  return result;
}

BattleServer::Result BattleServer::MakeDevRoom(Guest& guest, const Request& request) {
  const auto asked = Decode<MatchMakerDevRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, guest.UserID(), asked.Code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  SetOut(guest);
  RoomOrder order = OrderOf(guest, ticket->mode, {.id = ticket->map});
  TakeWishes(order, asked.MaxPlayers, asked.RoundTime, asked.WorldType);
  order.isHidden = asked.HiddenRoom.value_or(false);
  const ReturnCode result = CheckOrder(order, 1);
  if (result != ReturnCode::Ok) return result;
  _matchmaker.Search({.seats = {{guest.UserID()}}, .order = order, .wantsOwnRoom = true}, guest, _lastTick);
  return result;
}

BattleServer::Result BattleServer::CancelMatch(Guest& guest, const Request&) {
  if (guest.room) return ReturnCode::UserAlreadyJoined;
  _matchmaker.Cancel(guest);
  return ReturnCode::Ok;
}

BattleServer::Result BattleServer::MakeSquad(Guest& guest, const Request& request) {
  const OperationCode code{request.code};
  const auto asked = Decode<MakeSquadRequest>(request.parameters);
  const std::optional<Ticket> ticket = _tickets.Read(asked.Signature, guest.UserID(), code);
  if (!ticket) return ReturnCode::SignatureInvalid;
  SetOut(guest);

  const Dictionary& wishes = asked.RoomSettings;
  const auto mode = wishes.At(Key::GameMode).Number<GameModeType>();
  Party party{.order = OrderOf(guest, mode, {.name = wishes.Get<std::string>(Key::Map)}),
              .wantsOwnRoom = code == OperationCode::MakeCustomBattleSquad};
  const bool choosesTeams =
      party.wantsOwnRoom && GameModeFacts::Of(party.order.mode).sides == GameModeFacts::Sides::Teams;
  for (const auto& [users, team] :
       {std::pair{&ticket->team1, BattleTeam::Swat}, {&ticket->team2, BattleTeam::Terror}}) {
    for (const int user : *users) party.seats.push_back({user, choosesTeams ? std::optional(team) : std::nullopt});
  }
  const auto size = static_cast<int16_t>(party.seats.size());
  if (party.wantsOwnRoom) {
    TakeWishes(party.order, std::max(wishes.Get<int16_t>(Key::MaxUsers), size),
               wishes.GetOptional<int16_t>(Key::DBG_TimeLimit), wishes.GetOptional<uint8_t>(Key::AIMode));
    party.order.fragLimit = wishes.Get<int16_t>(Key::FragLimit);
    party.order.hasFriendlyFire = wishes.Get<bool>(Key::FriendlyFire);
    party.order.isHidden = true;
  } else {
    party.order.bots = settings.bots;
  }
  if (const ReturnCode refusal = CheckOrder(party.order, size); refusal != ReturnCode::Ok) return refusal;
  const SquadOperationResponse made{.BattleSquadID = _matchmaker.Search(std::move(party), guest, _lastTick)};
  guest.connection->Send(OperationResponse{.code = request.code, .parameters = Encode(made)});
  return {};
}

BattleServer::Result BattleServer::JoinSquad(Guest& guest, const Request& request) {
  const int squad = Decode<JoinSquadRequest>(request.parameters).SquadId;
  RoomOrder* const order = _matchmaker.OrderOf(squad, guest.UserID());
  if (!order) return ReturnCode::SquadNotExist;
  // The squad plays where all of them may.
  std::vector<std::string> maps = OrderOf(guest, order->mode, {}).maps;
  std::erase_if(maps, [&](const std::string& map) { return std::ranges::count(order->maps, map) == 0; });
  if (maps.empty()) return ReturnCode::MapNotAllowed;
  order->maps = std::move(maps);
  SetOut(guest);
  _matchmaker.Join(squad, guest);
  guest.connection->Send(ResponseOf(JoinSquadResponse{.SquadId = squad}));
  return {};
}

// --- into a room that is known

BattleServer::Result BattleServer::JoinRoom(Guest& guest, const Request& request) {
  if (!MayChooseRooms(guest)) return ReturnCode::InvalidOperation;
  Room* const room = _rooms.Find(Decode<JoinRoomRequest>(request.parameters).GameId);
  if (!room || room->GetAccess() == Room::Access::Hidden) return ReturnCode::RoomNotFound;
  guest.allowances->LimitArrivals();
  // The player has a place there, and his score stays his.
  if (room->FindUser(guest.UserID())) {
    SetOut(guest, room);
    return room->Return<JoinRoomResponse>(guest) ? Result() : ReturnCode::RoomNotFound;
  }
  const RoomProperties& is = room->Properties();
  const RoomOrder order = OrderOf(guest, is.GameMode, {.name = is.MapSystemName});
  if (const ReturnCode refusal = CheckOrder(order, 1); refusal != ReturnCode::Ok) return refusal;
  SetOut(guest);
  const std::optional<BattleTeam> team = room->FindPlace(1, true);
  if (!team) return ReturnCode::MaxPlayers;
  room->Enter(guest, *team);
  return {};
}

BattleServer::Result BattleServer::Reconnect(Guest& guest, const Request& request) {
  Room* const room = _rooms.Find(Decode<ReconnectRequest>(request.parameters).GameId);
  if (!room || !room->FindUser(guest.UserID())) return ReturnCode::CannotReconnect;
  guest.allowances->LimitArrivals();
  SetOut(guest, room);
  return room->Return<ReconnectRoomResponse>(guest) ? Result() : ReturnCode::CannotReconnect;
}

BattleServer::Result BattleServer::Watch(Guest& guest, const Request& request) {
  if (!MayChooseRooms(guest)) return ReturnCode::InvalidOperation;
  Room* const room = _rooms.Find(Decode<JoinRoomAsSpectatorRequest>(request.parameters).GameId);
  if (!room || room->GetState() > Room::State::Playing) return ReturnCode::RoomNotFound;
  SetOut(guest);
  return room->Watch(guest) ? Result() : ReturnCode::MaxPlayers;
}

BattleServer::Result BattleServer::FindUsersRoom(Guest& guest, const Request& request) {
  if (!MayChooseRooms(guest)) return ReturnCode::InvalidOperation;
  const int user = Decode<GetUsersRoomIDRequest>(request.parameters).UserID;
  const Room* const room = _rooms.FindUser(user);
  guest.connection->Send(ResponseOf(GetUsersRoomIDResponse{user, room ? room->Properties().RoomID : 0},
                                    room ? ReturnCode::Ok : ReturnCode::UserNotFoundOnServer));
  return {};
}

BattleServer::Result BattleServer::Leave(Guest& guest, const Request&) {
  Withdraw(guest);
  return ReturnCode::Ok;
}

}  // namespace backend
