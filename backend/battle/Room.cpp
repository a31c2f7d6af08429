#include "backend/battle/Room.h"

#include "backend/battle/AccountService.h"
#include "backend/battle/ServerConfig.h"
#include "backend/battle/kits/Bots.h"
#include "engine/base/Log.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/events/RoomEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

Room::Room(const RoomProperties& properties, int durationMSec, Access access, const BattleSettings& settings,
           AccountClient& accountClient, BattleTime now)
    : _properties(properties),
      _access(access),
      _settings(settings),
      _accountClient(accountClient),
      _fight(properties, durationMSec, settings, *this, now),
      _now(now),
      _stateSince(now) {}

Room::~Room() = default;

int Room::StartTime() const {
  return _state == State::Waiting ? 0 : std::max(_startTime.msec, 1);
}

// --- members

Member* Room::FindUser(int user) {
  const auto found = std::ranges::find(_members, user, &Member::user);
  return found != _members.end() ? &*found : nullptr;
}

Member* Room::FindActor(uint8_t actor) {
  const auto found = std::ranges::find(_members, actor, &Member::actor);
  return found != _members.end() ? &*found : nullptr;
}

Member* Room::FindMember(const ConnectedPlayer& player) {
  Member* const member = FindUser(player.UserID());
  return member && member->player == &player ? member : nullptr;
}

std::optional<BattleTeam> Room::FindPlace(int players, bool mayBeLate) const {
  if (CountPlayers() + players > _properties.MaxPlayers) return std::nullopt;
  if (_properties.AIMode == BattleAIMode::SinglePlayerAI && CountPlayers() > 0) return std::nullopt;
  const int joinSeconds = GameModeFacts::Of(_properties.GameMode).hasBomb
                              ? Configuration::JoinToPlayRoomTimeoutSecBombMode
                              : Configuration::JoinToPlayRoomTimeoutSec;
  const bool isInTime = _state == State::Waiting ||
                        (_state == State::Playing && (mayBeLate || _now.MSecSince(_startTime) < joinSeconds * 1000));
  return isInTime ? _fight.Rules().ChooseTeam(players) : std::nullopt;
}

void Room::Enter(ConnectedPlayer& player, BattleTeam team) {
  MakeWayForPlayer(team);
  Fighter& fighter = _fight.Add(NextActor(), player.dossier, team);
  // Removes the player's grenades and boosters. Their counts may be out of date, because the dossier was loaded when
  // the player connected. RefreshGear requests the current ones.
  fighter.dossier.ownedGear.grenades.clear();
  fighter.dossier.ownedGear.boosters.clear();
  _members.push_back({.actor = fighter.actor, .user = player.UserID(), .player = &player, .lastOnline = _now});
  _hasChanged = true;
  Seat(player);
  player.connection->Send(ResponseOf(JoinRoomResponse{_properties.RoomID, fighter.actor, _properties, ClientsState()}));
  SendArrival(fighter);
  RefreshGear(player);
}

template <class Response>
bool Room::Return(ConnectedPlayer& player) {
  Member* const member = FindUser(player.UserID());
  if (!member || _state > State::Playing) return false;
  // Close the player's previous connection. The client may have noticed its loss before the server.
  if (ConnectedPlayer* const before = member->player.Get(); before && before != &player) {
    Release(*before);
    before->connection->Disconnect(StatusCode::DisconnectByServerLogic);
  }
  member->player = &player;
  member->lastOnline = _now;
  member->isStalled = false;
  Seat(player);
  Fighter& fighter = *_fight.Find(member->actor);
  fighter.isDisconnected = false;
  _fight.Retire(fighter);
  RefreshGear(player);
  player.connection->Send(ResponseOf(Response{_properties.RoomID, member->actor, _properties, ClientsState()}));
  return true;
}
template bool Room::Return<JoinRoomResponse>(ConnectedPlayer&);
template bool Room::Return<ReconnectRoomResponse>(ConnectedPlayer&);

bool Room::Watch(ConnectedPlayer& player) {
  constexpr size_t kMaxSpectators = 32;
  if (_state > State::Playing) return false;
  std::erase(_spectators, nullptr);
  if (_spectators.size() >= kMaxSpectators) return false;
  _spectators.push_back(&player);
  Seat(player);
  player.connection->Send(
      ResponseOf(JoinRoomAsSpectatorResponse{{_properties.RoomID, 0, _properties, ClientsState()}}));
  return true;
}

void Room::Leave(ConnectedPlayer& player) {
  if (const Member* member = FindMember(player)) Remove(member->actor);
  std::erase(_spectators, &player);
  Release(player);
}

// Disconnects the user's clients as well, because they would continue without a room.
void Room::RemoveUser(int user) {
  for (Ref<ConnectedPlayer>& spectator : _spectators) {
    if (!spectator || spectator->UserID() != user) continue;
    Release(*spectator);
    std::exchange(spectator, nullptr)->connection->Disconnect(StatusCode::DisconnectByServerLogic);
  }
  const Member* const member = FindUser(user);
  if (!member) return;
  if (member->player) member->player->connection->Disconnect(StatusCode::DisconnectByServerLogic);
  Remove(member->actor);
}

// Returns the actor number for a new fighter. Numbers are not reused at once, because messages about the previous
// player may still be in transit.
uint8_t Room::NextActor() {
  do {
    ++_lastActor;
  } while (_lastActor == 0 || _fight.Find(_lastActor));
  return _lastActor;
}

void Room::Remove(uint8_t actor) {
  if (const Member* const member = FindActor(actor); member && member->player) Release(*member->player);
  std::erase_if(_members, [&](const Member& member) { return member.actor == actor; });
  Settle(*_fight.Find(actor));
  _fight.Remove(actor);
  _hasChanged = true;
  // Gives the player's bots to other clients before the clients remove him.
  HandBotsOver();
  SendToRoom(MessageOf(ActorLeaveEvent{actor}));
}

// Removes a player who has cheated. His client leaves the room when it receives the notification.
void Room::Expel(const Member& member, Verdict foul) {
  Log::Warning("[Room {0}] User {1} is expelled for his fouls", _properties.RoomID, member.user);
  const auto type = foul == Verdict::TooEarly ? NotificationType::TimeCheating : NotificationType::MoveCheating;
  if (member.player) member.player->connection->Send(MessageOf(NotificationEvent{Table{{kNotificationTypeKey, type}}}));
  Remove(member.actor);
}

void Room::RefreshGear(ConnectedPlayer& player, const Callback<>& then) {
  const auto take = [&player, then](const Dossier* dossier) {
    const Member* const member = player.room ? player.room->FindMember(player) : nullptr;
    if (dossier && member) player.room->_fight.Find(member->actor)->dossier.ownedGear = dossier->ownedGear;
    then();
  };
  _accountClient.FindPlayer(
      player.UserID(), player.connection->Authentication()->Get<std::string>(ParameterKey::AuthKey), {&player, take});
}

// Reports the fighter's final results to the accounts. Only now, the grenades and boosters that he has used are
// subtracted from his account. If this happened earlier, the client's respawn screen would subtract them a second time.
void Room::Settle(Fighter& fighter) {
  auto changes = _fight.CloseLedger(fighter);
  if (!changes) return;
  ++_unconfirmedReports;
  _accountClient.Report({fighter.ledger.id, fighter.UserID(), std::move(*changes), fighter.ledger.actions},
                        {this, [this] { --_unconfirmedReports; }});
}

// Sends the players' current earnings to the accounts every ten seconds. If this server crashes, the players are paid
// by the last of these reports.
void Room::SendInterimReports() {
  constexpr int kIntervalMSec = 10'000;
  if (_now.MSecSince(_interimReportsSent) < kIntervalMSec) return;
  _interimReportsSent = _now;
  for (const Fighter& fighter : _fight.Fighters()) {
    if (auto changes = _fight.LedgerSoFar(fighter))
      _accountClient.ReportInterim({fighter.ledger.id, fighter.UserID(), std::move(*changes), fighter.ledger.actions});
  }
}

void Room::Seat(ConnectedPlayer& player) {
  player.room = this;
  player.hasGameState = false;
  // Clients request the configuration once, but their players rise to other leagues, which have other rewards.
  const Member* const member = FindMember(player);
  const int league = member ? _fight.Find(member->actor)->dossier.profile.RewardLeague : 0;
  player.connection->Send(OperationResponse{.code = static_cast<uint8_t>(OperationCode::ServerConfig),
                                            .parameters = ServerConfigParameters(_properties.GameMode, league)});
}

void Room::Release(ConnectedPlayer& player) {
  player.room = nullptr;
  player.hasGameState = false;
}

// --- states

void Room::Tick(BattleTime now) {
  _now = now;
  _fight.SetClock(now);
  TickMembers();
  const int age = now.MSecSince(_stateSince);
  const bool isDeserted = CountPlayers() == 0;
  if (isDeserted && (_spectators.empty() || _state == State::Waiting)) return Close();
  switch (_state) {
    case State::Waiting:
      if (age >= _settings.roomWaitMSec || !FindPlace(1)) Start();
      break;
    case State::Playing:
      if (isDeserted || _fight.Rules().IsOver()) return Finish();
      if (const auto leavers = FindDesertedTeam()) {
        _fight.Forfeit(*leavers);
        return Finish();
      }
      Play();
      break;
    case State::Finished:
      SendResultsOncePaid();
      if (age >= _settings.resultMSec) Close();
      break;
    case State::Closed:
      break;
  }
}

void Room::TickMembers() {
  std::erase(_spectators, nullptr);
  for (size_t index = _members.size(); index-- > 0;) {
    Member& member = _members[index];
    Fighter& fighter = *_fight.Find(member.actor);
    if (fighter.conduct.IsCheating()) {
      Expel(member, fighter.conduct.LastFoul());
      continue;
    }
    fighter.isAway = !member.IsInBattle();
    // Takes a fighter out of the battle if his client has fallen silent, so that he is no easy target. If the client
    // was only delayed, it requests a new spawn as after a death.
    if (_fight.HasFallenSilent(fighter)) _fight.Retire(fighter);
    if (_settings.checksGround && _fight.IsHovering(fighter)) {
      Log::Warning("[Room {0}] User {1} stands in the air", _properties.RoomID, member.user);
      _fight.Retire(fighter);
    }
    if (member.player) {
      // If a player's computer crashes, the server notices it only after a minute of silence. His place is kept from
      // when a client notices a lost connection, because the player can return from then on.
      constexpr double kClientTimeoutSeconds = 10;
      if (member.player->connection->SilenceSeconds() < kClientTimeoutSeconds) member.lastOnline = _now;
      continue;
    }
    if (!fighter.isDisconnected) {
      fighter.isDisconnected = true;
      _fight.Retire(fighter);
    }
    // Players can return only while the battle is running, so otherwise the place is not kept.
    if (_state != State::Playing || _now.MSecSince(member.lastOnline) >= _settings.returnMSec) Remove(member.actor);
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
  _botSkill = _settings.botSkill.value_or(Bots::SkillFor(PlayersLevel()));
  _fight.Begin();
  FillWithBots();
  if (std::ranges::any_of(_members, &Member::IsInBattle)) Open();
  SendToRoom(MessageOf(RoomStateUpdatedEvent{RoomState::Play}));
}

// Starts the battle. Called when the first player is ready, so that loading takes no time from the battle. If others
// are still loading, it begins with a warm-up.
void Room::Open(const Member* first) {
  if (_state != State::Playing) return;
  const auto isAwaited = [&](const Member& other) { return &other != first && other.IsLoading(); };
  _fight.Rules().Open(std::ranges::any_of(_members, isAwaited) ? _settings.warmupMSec : 0);
}

void Room::Play() {
  if (std::ranges::none_of(_members, &Member::IsLoading)) _fight.Rules().CutWarmupShort();
  FillWithBots();
  NoticeStalledOwners();
  HandBotsOver();
  _fight.Tick();
  SendInterimReports();
}

std::optional<BattleTeam> Room::FindDesertedTeam() {
  if (_access == Access::Matched || HasBots()) return std::nullopt;
  const bool hasTeams = GameModeFacts::Of(_properties.GameMode).sides == GameModeFacts::Sides::Teams;
  const int swat = CountPlayers(BattleTeam::Swat), terror = CountPlayers(BattleTeam::Terror);
  const bool hasTwoSides = hasTeams ? swat > 0 && terror > 0 : CountPlayers() > 1;
  _hasHadTwoSides |= hasTwoSides;
  if (hasTwoSides || !_hasHadTwoSides) return std::nullopt;
  return !hasTeams ? BattleTeam::None : swat == 0 ? BattleTeam::Swat : BattleTeam::Terror;
}

void Room::Finish() {
  SetState(State::Finished);
  // A custom game that never had two sides counts as little as one that all opponents have left.
  if (_access != Access::Matched && !HasBots() && !_hasHadTwoSides) _fight.Forfeit(BattleTeam::None);
  _fight.End(_access == Access::Matched);
  _results = MessageOf(_fight.Results());
  for (Fighter& fighter : _fight.Fighters()) Settle(fighter);
}

// Sends the results when the accounts have stored them. Otherwise a server crash could take away rewards that the
// player has already seen. After a timeout, the results are sent anyway. The AccountClient then continues to repeat the
// reports, even when this room is closed.
void Room::SendResultsOncePaid() {
  constexpr int kTimeoutMSec = 5000;
  if (_hasSentResults || (_unconfirmedReports > 0 && _now.MSecSince(_stateSince) < kTimeoutMSec)) return;
  _hasSentResults = true;
  SendToAll(_results);
}

void Room::Close() {
  SetState(State::Closed);
  ForEachConnected([](ConnectedPlayer& player) { player.connection->Disconnect(); });
}

}  // namespace backend
