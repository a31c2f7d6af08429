#include "backend/battle/Room.h"

#include "game/battle/protocol/events/RoomEvents.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"

using namespace engine;
using namespace battle;

namespace backend {

Room::Room(const RoomProperties& properties, Access access, const BattleSettings& settings, BattleTime now)
    : _properties(properties),
      _access(access),
      _settings(settings),
      _rules(BattleRules::For(properties.GameMode)),
      _weaponSpreadSeed(Random::Range(1, std::numeric_limits<int>::max())),
      _now(now),
      _stateSince(now) {
  if (GameModeFacts::Of(properties.GameMode).sides == GameModeFacts::Sides::Teams) {
    teamScores = {{BattleTeam::Swat, 0}, {BattleTeam::Terror, 0}};
  }
}

Room::~Room() = default;

int Room::StartTime() const {
  return _state == State::Waiting ? 0 : std::max(_startTime.msec, 1);
}

// --- who is there

Member* Room::FindUser(int user) {
  const auto found = std::ranges::find_if(
      _members, [&](const Member& member) { return !member.IsBot() && member.data.AuthID == user; });
  return found != _members.end() ? &*found : nullptr;
}

Member* Room::FindActor(uint8_t actor) {
  const auto found = std::ranges::find(_members, actor, &Member::actor);
  return found != _members.end() ? &*found : nullptr;
}

Member* Room::FindGuest(const Guest& guest) {
  Member* const member = FindUser(guest.UserID());
  return member && member->guest == &guest ? member : nullptr;
}

int Room::CountPlayers() const {
  return static_cast<int>(std::ranges::count(_members, false, &Member::IsBot));
}

int Room::CountPlayers(BattleTeam team) const {
  return static_cast<int>(
      std::ranges::count_if(_members, [&](const Member& member) { return !member.IsBot() && member.team == team; }));
}

std::optional<BattleTeam> Room::FindPlace(int players) const {
  if (CountPlayers() + players > _properties.MaxPlayers) return std::nullopt;
  if (_properties.AIMode == BattleAIMode::SinglePlayerAI && CountPlayers() > 0) return std::nullopt;
  const int joinSeconds = GameModeFacts::Of(_properties.GameMode).hasBomb
                              ? Configuration::JoinToPlayRoomTimeoutSecBombMode
                              : Configuration::JoinToPlayRoomTimeoutSec;
  const bool isInTime =
      _state == State::Waiting || (_state == State::Playing && _now.MSecSince(_startTime) < joinSeconds * 1000);
  return isInTime ? _rules->ChooseTeam(*this, players) : std::nullopt;
}

void Room::Enter(Guest& guest, BattleTeam team) {
  MakeWayForPlayer(team);
  Member& member = Add(guest.profile, team);
  member.guest = &guest;
  Seat(guest);
  guest.connection->Send(ResponseOf(JoinRoomResponse{_properties.RoomID, member.actor, _properties, ClientsState()}));
  TellArrival(member);
}

bool Room::Return(Guest& guest) {
  Member* const member = FindUser(guest.UserID());
  if (!member || _state > State::Playing) return false;
  // He may notice that his connection is dead before we do.
  if (Guest* const before = member->guest.Get(); before && before != &guest) {
    Release(*before);
    before->connection->Disconnect(StatusCode::DisconnectByServerLogic);
  }
  member->guest = &guest;
  member->lostSince.reset();
  Seat(guest);
  guest.connection->Send(
      ResponseOf(ReconnectRoomResponse{_properties.RoomID, member->actor, _properties, ClientsState()}));
  return true;
}

bool Room::Watch(Guest& guest) {
  constexpr size_t kMostSpectators = 32;
  if (_state > State::Playing) return false;
  // One seat for each user, so that nobody takes them all.
  for (Ref<Guest>& before : _spectators) {
    if (!before || before->UserID() != guest.UserID()) continue;
    Release(*before);
    before->connection->Disconnect(StatusCode::DisconnectByServerLogic);
    before = nullptr;
  }
  std::erase(_spectators, nullptr);
  if (_spectators.size() >= kMostSpectators) return false;
  _spectators.push_back(&guest);
  Seat(guest);
  guest.connection->Send(ResponseOf(JoinRoomAsSpectatorResponse{{_properties.RoomID, 0, _properties, ClientsState()}}));
  return true;
}

void Room::Leave(Guest& guest) {
  if (const Member* member = FindGuest(guest)) Remove(member->actor);
  std::erase(_spectators, &guest);
  Release(guest);
}

void Room::RemoveUser(int user) {
  const Member* const member = FindUser(user);
  if (!member) return;
  // His other client would go on without a room.
  if (member->guest) member->guest->connection->Disconnect(StatusCode::DisconnectByServerLogic);
  Remove(member->actor);
}

Member& Room::Add(PlayerDataDataContract data, BattleTeam team) {
  // A number is not given again soon: messages about the one who left may still be on their way.
  do {
    ++_lastActor;
  } while (_lastActor == 0 || FindActor(_lastActor));
  data.ActorInfo.value().Team = team;
  _hasChanged = true;
  return _members.emplace_back(Member{.actor = _lastActor, .team = team, .data = std::move(data)});
}

void Room::Remove(uint8_t actor) {
  const auto member = std::ranges::find(_members, actor, &Member::actor);
  if (member->guest) Release(*member->guest);
  _members.erase(member);
  _hasChanged = true;
  // Before the clients forget their owner.
  HandBotsOver();
  TellAll(MessageOf(ActorLeaveEvent{actor}));
}

void Room::Seat(Guest& guest) {
  guest.room = this;
  guest.hasGameState = false;
}

void Room::Release(Guest& guest) {
  guest.room = nullptr;
  guest.hasGameState = false;
}

// --- its states

void Room::Tick(BattleTime now) {
  _now = now;
  TickMembers();
  const int age = now.MSecSince(_stateSince);
  const bool isDeserted = CountPlayers() == 0;
  if (isDeserted && (_spectators.empty() || _state == State::Waiting)) return Close();
  switch (_state) {
    case State::Waiting:
      if (age >= _settings.roomWaitTime || !FindPlace(1)) Start();
      break;
    case State::Playing:
      if (isDeserted || age >= _properties.TimeLimit * 60'000 || _rules->IsDecided(*this)) return Finish();
      ++_tick;
      FillWithBots();
      HandBotsOver();
      TellSnapshot();
      break;
    case State::Finished:
      if (age >= _settings.resultTime) Close();
      break;
    case State::Closed:
      break;
  }
}

void Room::TickMembers() {
  std::erase(_spectators, nullptr);
  for (size_t index = _members.size(); index-- > 0;) {
    Member& member = _members[index];
    if (member.IsBot() || member.guest) continue;
    if (!member.lostSince) member.lostSince = _now;
    // Only a battle that is under way is worth coming back to.
    if (_state != State::Playing || _now.MSecSince(*member.lostSince) >= _settings.returnTime) Remove(member.actor);
  }
}

void Room::SetState(State state) {
  _state = state;
  _stateSince = _now;
  _hasChanged = true;
}

void Room::Start() {
  SetState(State::Playing);
  _startTime = _now;
  FillWithBots();
  TellAll(MessageOf(RoomStateUpdatedEvent{RoomState::Play}));
}

void Room::Finish() {
  SetState(State::Finished);
  TellResult();
}

void Room::Close() {
  SetState(State::Closed);
  ForEachGuest([](Guest& guest) { guest.connection->Disconnect(); });
}

}  // namespace backend
