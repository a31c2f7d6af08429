#include "backend/battle/fight/Fight.h"

#include <tuple>

#include "backend/battle/modes/ModeTuning.h"
#include "engine/base/Log.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

bool HasTeams(GameModeType mode) {
  return GameModeFacts::Of(mode).sides == GameModeFacts::Sides::Teams;
}

// How long the shield after a spawn lasts. Clients get the same duration in the room's properties, and end the shield
// by themselves.
int ShieldMSecOf(const RoomProperties& room) {
  const GameParameterDataContract& told = room.GameParam.value();
  return 1000 * (HasTeams(room.GameMode) ? told.RESPAWN_SHIELD : told.RESPAWN_SHIELD_DEATHMATCH).value();
}

// Whether the operation is forwarded to all clients and needs a rate limit. Shots need none, because the weapon limits
// them.
bool IsBroadcast(OperationCode code) {
  using enum OperationCode;
  constexpr OperationCode kBroadcastCodes[] = {SwitchWeapon,
                                               LaunchGrenadeBattleUnit,
                                               LaunchRemoteExplosiveGrenadeBlow,
                                               LaunchKillstreak,
                                               ActivateKillstreak,
                                               FinishKillstreak,
                                               BattleUnitUtilize,
                                               DropWeapon,
                                               PickDroppedWeapon};
  return std::ranges::count(kBroadcastCodes, code) > 0;
}

// Whether a shot is dropped because too many actions are already waiting. Bots and turrets continue to fire while their
// client's connection is interrupted, and all these shots arrive at once afterwards. They must not count as invalid
// messages, because the server disconnects clients that send many of those.
bool IsExcessShot(const Fighter& fighter, OperationCode code) {
  constexpr size_t kMaxWaiting = 64;  // enough for the shots of more than two seconds
  const bool isShot = code == OperationCode::Shot || code == OperationCode::BattleUnitShot;
  return isShot && fighter.delayedActions.size() >= kMaxWaiting;
}

// Updates the fighter's tie-break when his new points are sent. On the clients' scoreboards, fighters with equal points
// keep their order. So whoever rises to the points of others comes after them, and whoever falls to them comes before.
void NoteSentPoints(Fighter& fighter, int now) {
  const int points = fighter.Points(), before = std::exchange(fighter.sentPoints, points);
  if (points != before) fighter.tieBreak = points > before ? now : -now;
}

}  // namespace

Fight::Fight(const RoomProperties& properties, int durationMSec, const BattleSettings& settings, BattleClients& clients,
             BattleTime now)
    : _properties(properties),
      _settings(settings),
      _clients(clients),
      _rewards(ModeTuning::RewardsOf(properties.GameMode)),
      _places(MapPlaces::Of(properties.MapSystemName)),
      _collision(MapCollision::Of(properties.MapSystemName)),
      _opened(now),
      _shieldMSec(ShieldMSecOf(properties)),
      _spreadSeed(Random::Range(1, std::numeric_limits<int>::max())),
      _durationMSec(durationMSec),
      _rules(BattleRules::For(*this, durationMSec)) {
  if (HasTeams(properties.GameMode)) teamScores = {{BattleTeam::Swat, 0}, {BattleTeam::Terror, 0}};
  for (const MapDeathArea& area : _places ? _places->DeathAreas : std::vector<MapDeathArea>()) {
    _units.AddWithoutEvent(
        {.Type = BattleUnitType::DeathArea, .Bounds = area.Box(), .Team = area.Team, .DelaySec = area.DelaySec});
  }
}

Fight::~Fight() = default;

// --- start, end and requests

void Fight::Begin() {
  _phase = Phase::Fighting;
  // Notifies clients that requested the game state before the start.
  SendToAll(WorldStateEvent{{.StartTime = OnServersClock(_now), .WorldState = WorldStateType::Play}});
}

void Fight::KillAll() {
  for (Fighter& fighter : _fighters) {
    if (fighter.life) Kill(fighter, {.type = KillerType::GameMode});
    fighter.spawnWish.reset();  // the client requests a new spawn in the next state, perhaps with another kit
    _killstreaks.OnLeaving(fighter);
  }
  _units.RemoveAll();
  _droppedWeapons.Clear();
}

void Fight::ResetScores() {
  for (Fighter& fighter : _fighters) {
    fighter.ledger.ResetEarnings();
    fighter.unansweredKills.clear();
    fighter.money = 0;
    fighter.hasScoreChanged = true;
  }
  for (auto& [team, points] : teamScores) points = 0;
  _hasHadFirstBlood = false;
  SendToAll(ResetPlayersScoresEvent{});
  SendToAll(ResetTeamsScoresEvent{});
}

template <class Request, void (Fight::*Handle)(Fighter&, const Request&)>
void Fight::Dispatch(Fight& fight, uint8_t client, const OperationRequest& operation) {
  const auto request = Decode<Request>(operation.parameters);
  Fighter* const fighter = fight.FindActing(client, request.BotActorID);
  if (!fighter || fight._phase == Phase::Ended) return;
  fighter->lastReceivedAt = fight._now;
  if (IsBroadcast(Request::Code)) fighter->LimitBroadcasts(fight._now);
  const bool waitsForDelayedActions = Request::Code != OperationCode::MoveNew && Request::Code != OperationCode::Spawn;
  if (waitsForDelayedActions && !fighter->delayedActions.empty()) {
    if (IsExcessShot(*fighter, Request::Code)) return;
    return fight.DelayAction(*fighter, [=, &fight] { (fight.*Handle)(*fighter, request); });
  }
  (fight.*Handle)(*fighter, request);
}

template <class Request, auto Part, auto Handle>
void Fight::DispatchTo(Fight& fight, uint8_t client, const OperationRequest& operation) {
  const auto request = Decode<Request>(operation.parameters);
  Fighter* const fighter = fight.FindActing(client, request.BotActorID);
  if (!fighter || fight._phase != Phase::Fighting) return;
  fighter->lastReceivedAt = fight._now;
  if (IsBroadcast(Request::Code)) fighter->LimitBroadcasts(fight._now);
  // Clients send the moves of units in every frame. They are handled immediately, because they would fill the queue.
  const bool waitsForDelayedActions = Request::Code != OperationCode::BattleUnitMove;
  if (waitsForDelayedActions && !fighter->delayedActions.empty()) {
    if (IsExcessShot(*fighter, Request::Code)) return;
    return fight.DelayAction(*fighter, [=, &fight] { ((fight.*Part).*Handle)(*fighter, request); });
  }
  ((fight.*Part).*Handle)(*fighter, request);
}

bool Fight::Serve(uint8_t client, const OperationRequest& request) {
  static constexpr std::pair<OperationCode, Handler> kHandlers[] = {
      {OperationCode::MoveNew, &Dispatch<MoveNewRequest, &Fight::Move>},
      {OperationCode::Shot, &Dispatch<ShotRequest, &Fight::Shoot>},
      {OperationCode::Spawn, &Dispatch<SpawnRequest, &Fight::AskToSpawn>},
      {OperationCode::ReloadWeapon, &Dispatch<ReloadWeaponRequest, &Fight::Reload>},
      {OperationCode::SwitchWeapon, &Dispatch<SwitchWeaponRequest, &Fight::SwitchWeapon>},
      {OperationCode::LaunchColdWeapon, &Dispatch<LaunchColdWeaponRequest, &Fight::LaunchBlade>},
      {OperationCode::ActivateBooster, &Dispatch<ActivateBoosterRequest, &Fight::UseBooster>},

      {OperationCode::LaunchGrenadeBattleUnit,
       &DispatchTo<LaunchGrenadeBattleUnitRequest, &Fight::_projectiles, &Projectiles::DrawGrenade>},
      {OperationCode::ThrowGrenadeBattleUnitThrowTrajectory,
       &DispatchTo<ThrowGrenadeBattleUnitThrowTrajectoryRequest, &Fight::_projectiles, &Projectiles::ThrowGrenade>},
      {OperationCode::LaunchRemoteExplosiveGrenadeBlow,
       &DispatchTo<LaunchRemoteExplosiveGrenadeBlowRequest, &Fight::_projectiles, &Projectiles::SetOffCharges>},
      {OperationCode::SpecialShot, &DispatchTo<SpecialShotRequest, &Fight::_projectiles, &Projectiles::FireLauncher>},

      {OperationCode::BattleUnitMove, &DispatchTo<BattleUnitMoveRequest, &Fight::_units, &Units::Move>},
      {OperationCode::BattleUnitShot, &DispatchTo<BattleUnitShotRequest, &Fight::_units, &Units::Shoot>},
      {OperationCode::BattleUnitSpecialShot,
       &DispatchTo<BattleUnitSpecialShotRequest, &Fight::_units, &Units::LaunchSpecialShot>},
      {OperationCode::BattleUnitActivate, &DispatchTo<BattleUnitActivateRequest, &Fight::_units, &Units::Activate>},
      {OperationCode::BattleUnitBlow, &DispatchTo<BattleUnitBlowRequest, &Fight::_units, &Units::Blow>},
      {OperationCode::BattleUnitUtilize, &DispatchTo<BattleUnitUtilizeRequest, &Fight::_units, &Units::Utilize>},
      {OperationCode::EnterDeathArea, &DispatchTo<EnterDeathAreaRequest, &Fight::_units, &Units::EnterDeathArea>},

      {OperationCode::LaunchKillstreak,
       &DispatchTo<LaunchKillstreakRequest, &Fight::_killstreaks, &Killstreaks::Launch>},
      {OperationCode::ActivateKillstreak,
       &DispatchTo<ActivateKillstreakRequest, &Fight::_killstreaks, &Killstreaks::Activate>},
      {OperationCode::FinishKillstreak,
       &DispatchTo<FinishKillstreakRequest, &Fight::_killstreaks, &Killstreaks::Finish>},

      {OperationCode::DropWeapon, &DispatchTo<DropWeaponRequest, &Fight::_droppedWeapons, &DroppedWeapons::DropWeapon>},
      {OperationCode::PickDroppedWeapon,
       &DispatchTo<PickDroppedWeaponRequest, &Fight::_droppedWeapons, &DroppedWeapons::PickWeapon>},
      {OperationCode::PickProvisionBattleUnit,
       &DispatchTo<PickProvisionBattleUnitRequest, &Fight::_supplies, &Supplies::PickProvision>},
      {OperationCode::TakeSupplyCaseBattleUnitDrop,
       &DispatchTo<TakeSupplyCaseBattleUnitDropRequest, &Fight::_supplies, &Supplies::TakeFromCase>}};
  const OperationCode code{request.code};
  for (const auto& [known, handle] : kHandlers) {
    if (known != code) continue;
    handle(*this, client, request);
    return true;
  }
  if (code != OperationCode::GameModeUniqueOperation) return Refuse(client, request);
  // Operations that arrive after the end are ignored.
  return _phase == Phase::Ended || (_phase == Phase::Fighting && client != 0 && _rules->Serve(client, request));
}

void Fight::Tick() {
  for (Fighter& fighter : _fighters) {
    RunDelayedActions(fighter);
    SpawnIfAllowed(fighter);
    if (fighter.life) Heal(fighter);
    if (fighter.life) UpdateImpacts(fighter);
  }
  _units.Tick();
  _killstreaks.Tick();
  _droppedWeapons.Tick();
  _rules->Tick();
  SendChanges();
  SendSnapshot();
}

void Fight::Forfeit(BattleTeam leavers) {
  _isForfeited = true;
  const auto lost = teamScores.find(leavers);
  if (lost == teamScores.end()) return;
  for (auto& [team, points] : teamScores) {
    if (team != leavers) points = std::max(points, lost->second + 1);
  }
}

// Returns the fraction of the battle that the fighter has played. If the battle has ended by its time limit or because
// a team has left, this is a fraction of the mode's usual duration.
float Fight::ShareOfPlay(const Fighter& fighter) const {
  constexpr int kTickingMSec = 1000;
  const int usualMSec = 1000 * (_settings.battleSeconds > 0 ? _settings.battleSeconds
                                                            : 60 * GameModeFacts::Of(_properties.GameMode).minutes);
  const int took = _now - _rules->BeganAt();
  const bool isDecided = !_isForfeited && took < _durationMSec - kTickingMSec;
  return static_cast<float>(_now - std::max(fighter.joinedAt, _rules->BeganAt())) /
         std::max(isDecided ? took : usualMSec, 1);
}

void Fight::End(bool isRated) {
  SendChanges();
  _phase = Phase::Ended;
  _endedAt = _now;
  // Determine all outcomes first, because they depend on the fighters' scores, which the rewards change.
  std::vector<BattleRules::Outcome> outcomes;
  for (const Fighter& fighter : _fighters) outcomes.push_back(_rules->OutcomeFor(fighter));
  auto outcome = outcomes.begin();
  for (Fighter& fighter : _fighters) {
    fighter.ledger.stats.wins = outcome->hasWon;
    fighter.ledger.stats.losses = outcome->hasLost;
    // The opponents have left a custom game, so it has ended early. It only counts for the quests and achievements of
    // fighters who have played at least this fraction of the mode's usual duration.
    constexpr float kNeededShareOfForfeited = 0.5f;
    if (!_isForfeited || ShareOfPlay(fighter) >= kNeededShareOfForfeited) {
      CountAction(fighter, {.Type = QuestType::GameMode,
                            .GameType = outcome->hasWon ? QuestGameType::Win : QuestGameType::Lose,
                            .PlaceInTeam = PlaceOf(fighter) + 1});
    }
    // The list contains several rewards. A fighter who has played the whole battle gets all of them. The later he has
    // joined, the fewer he gets.
    const std::vector<RewardType>& rewards = outcome++->rewards;
    for (size_t i = 0; i < rewards.size(); ++i) {
      const auto worth = _rewards.find(rewards[i]);
      const bool counts = isRated || worth == _rewards.end() || worth->second.Trophie <= 0;
      const float neededShare = (i + 1.f) / (rewards.size() + 1);
      if (counts && ShareOfPlay(fighter) >= neededShare) fighter.ledger.EarnAtTheEnd(rewards[i]);
    }
    fighter.life.reset();
  }
}

// --- fighters

Fighter& Fight::Add(uint8_t actor, Dossier dossier, BattleTeam team) {
  const RewardTable& rewards = ModeTuning::RewardsOf(_properties.GameMode, dossier.profile.RewardLeague);
  Fighter& fighter = _fighters.emplace_back(actor, std::move(dossier), team, rewards, _now);
  fighter.gear = _rules->GearFor(fighter, fighter.kitNumber);
  return fighter;
}

void Fight::Retire(Fighter& fighter) {
  fighter.spawnWish.reset();
  fighter.sentKit = {};
  _killstreaks.OnLeaving(fighter);
  _units.OnLeaving(fighter);
  if (!fighter.life) return;
  // The fighter can only spawn again kAwayMSec after his last move. Otherwise a nearly dead player could reconnect and
  // be back at once with full health and a shield. An enemy who hurt him within kLatelyMSec before his last move gets
  // the kill.
  constexpr int kAwayMSec = 5000, kLatelyMSec = 5000;
  fighter.spawnsFrom = fighter.life->moveHistory.LastStepAt() + kAwayMSec;
  Cause cause{.type = KillerType::GameMode};
  for (const Life::Wound& wound : fighter.life->wounds) {
    const bool isHisOwn = wound.cause.attacker == fighter.actor;
    if (!isHisOwn && wound.time >= fighter.life->moveHistory.LastStepAt() - kLatelyMSec) cause = wound.cause;
  }
  Kill(fighter, cause);
}

void Fight::Remove(uint8_t actor) {
  Fighter& leaver = *Find(actor);
  _rules->OnLeaving(leaver);
  Retire(leaver);
  _fighters.remove_if([&](const Fighter& fighter) { return fighter.actor == actor; });
  // Forget the leaver's kills, and end effects that he has caused, such as burning. His actor number will be reused.
  for (Fighter& other : _fighters) {
    other.unansweredKills.erase(actor);
    if (!other.life) continue;
    std::erase_if(other.life->impacts, [&](const Life::Impact& impact) { return impact.cause.attacker == actor; });
  }
}

void Fight::HandOver(Fighter& bot, uint8_t clientActor) {
  _units.OnHandOver(bot);
  bot.clientActor = clientActor;
  bot.lastReceivedAt = _now;
  bot.sentKit = {};  // send the kit again, because the new client reads the bot's speeds from it
  if (bot.life) bot.life->lastSequence.reset();
}

bool Fight::IsOverdue(const Fighter& fighter) const {
  constexpr int kMoveTimeoutMSec = 3000, kSpawnTimeoutMSec = 15'000;
  const int silence = _now - fighter.lastReceivedAt;
  if (fighter.life) return silence > kMoveTimeoutMSec;
  return silence > kSpawnTimeoutMSec && !fighter.spawnWish && _rules->MaySpawn(fighter);
}

bool Fight::HasFallenSilent(const Fighter& fighter) const {
  constexpr int kMaxSilenceMSec = 5000;
  return fighter.life && _now - fighter.life->moveHistory.LastStepAt() > kMaxSilenceMSec;
}

Fighter* Fight::Find(uint8_t actor) {
  const auto found = std::ranges::find(_fighters, actor, &Fighter::actor);
  return found != _fighters.end() ? &*found : nullptr;
}

Fighter* Fight::FindActing(uint8_t client, std::optional<uint8_t> bot) {
  Fighter* const fighter = client != 0 ? Find(bot.value_or(client)) : nullptr;
  return fighter && fighter->clientActor == client && fighter->BotNumber() == bot ? fighter : nullptr;
}

int Fight::CountPlayers(BattleTeam team) const {
  return static_cast<int>(std::ranges::count_if(
      _fighters, [&](const Fighter& fighter) { return !fighter.IsBot() && fighter.team == team; }));
}

int Fight::PlaceOf(const Fighter& fighter) const {
  const auto rankOf = [](const Fighter& one) { return std::tuple(-one.Points(), one.tieBreak, one.actor); };
  return static_cast<int>(std::ranges::count_if(_fighters, [&](const Fighter& other) {
    return other.team == fighter.team && !other.isDisconnected && rankOf(other) < rankOf(fighter);
  }));
}

void Fight::CountAction(Fighter& fighter, PlayerAction action, int times) const {
  action.GameMode = _properties.GameMode;
  fighter.ledger.actions[action.Code()] += times;
}

std::optional<gamelogic::UserSaveData> Fight::CloseLedger(Fighter& fighter) const {
  if (!HasBegun() || fighter.IsBot()) return std::nullopt;
  if (_rules->IsWarmingUp()) fighter.ledger.ResetEarnings();
  return fighter.ledger.Close(std::min(_now, _endedAt) - std::max(fighter.joinedAt, _rules->BeganAt()));
}

std::optional<gamelogic::UserSaveData> Fight::LedgerSoFar(const Fighter& fighter) const {
  if (!HasBegun() || fighter.IsBot() || _rules->IsWarmingUp()) return std::nullopt;
  return fighter.ledger.Changes(_now - std::max(fighter.joinedAt, _rules->BeganAt()));
}

bool Fight::Accept(Fighter& fighter, Verdict verdict) {
  if (fighter.life && fighter.life->hasImpossiblePosition && verdict != Verdict::ThroughWall && IsFoul(verdict))
    return false;
  if (IsFoul(verdict) && fighter.conduct.CountFoul(verdict, _now)) {
    Log::Warning("[Room {0}] A foul of {1} {2}: {3}", _properties.RoomID, fighter.IsBot() ? "bot" : "user",
                 fighter.IsBot() ? fighter.actor : fighter.UserID(), verdict);
  }
  return verdict == Verdict::Fair;
}

// Like Accept, but does not count a foul in two cases, because an honest client may cause them: the shot was delayed,
// or was fired from a weapon that the server had just replaced.
bool Fight::AcceptShot(Fighter& shooter, Verdict verdict, int time) {
  const bool isOfReplacedWeapon =
      IsFoul(verdict) && shooter.life && shooter.life->arsenal.MayFireReplaced(ReceivedAt());
  return Accept(shooter, isOfReplacedWeapon ? Verdict::Void : Referee::Excused(verdict, time, ReceivedAt()));
}

int Fight::TimeOfAction(Fighter& fighter, int stamp) {
  return fighter.TimeOfAction(BattleTime::Of(stamp).SignedMSecSince(_opened), ReceivedAt());
}

void Fight::DelayAction(Fighter& fighter, std::function<void()> act) {
  constexpr size_t kMaxDelayedActions = 128;  // leaves places for other actions, see IsExcessShot
  if (fighter.delayedActions.size() >= kMaxDelayedActions) throw WireError("too much at once");
  fighter.delayedActions.push_back({ReceivedAt(), std::move(act)});
}

void Fight::RunDelayedActions(Fighter& fighter) {
  if (fighter.delayedActions.empty()) return;
  for (Fighter::DelayedAction& next : std::exchange(fighter.delayedActions, {})) {
    if (!fighter.delayedActions.empty()) {
      // An earlier action is still too early and was delayed again. Delay this one, too, to keep the order.
      fighter.delayedActions.push_back(std::move(next));
      continue;
    }
    _receivedAt = next.receivedAt;
    Log::Guard("Fight", next.act);
    _receivedAt.reset();
  }
}

// --- updates for the clients

void Fight::SendSpeedFactor(const Fighter& fighter) {
  const float speedFactor = fighter.life->suitSpeedFactor * fighter.life->rushSpeedFactor;
  _clients.SendTo(fighter.clientActor, MessageOf(UpdatePlayerSpeedMovementMultiplierEvent{fighter.actor, speedFactor}));
}

void Fight::SendChanges() {
  UpdateScoreEvent scores;
  for (Fighter& fighter : _fighters) {
    if (std::exchange(fighter.hasScoreChanged, false)) {
      scores.PlayerScores[fighter.actor] = fighter.ScoreRow();
      NoteSentPoints(fighter, _now);
    }
    if (!fighter.life || !std::exchange(fighter.life->hasHealthChanged, false)) continue;
    const Vitals has = fighter.life->vitals, full = fighter.FullVitals();
    UpdatePlayerHealthEvent update{.ActorNr = fighter.actor, .Health = has.health, .Energy = has.armour};
    if (std::exchange(fighter.life->sentFullVitals, full) != full) {
      update.MaxHealth = full.health;
      update.MaxEnergy = full.armour;
    }
    _clients.SendToAll(MessageOf(update));
  }
  if (scores.PlayerScores.empty() && teamScores == _sentTeamScores) return;
  if (!teamScores.empty()) scores.TeamScores = {_sentTeamScores = teamScores};
  _clients.SendToAll(MessageOf(scores));
}

// Sends the positions of the living fighters. A lost snapshot does no harm, because each one is complete. A client only
// gets the positions of fighters that it does not simulate itself. If there are none, it gets an empty snapshot now and
// then, which synchronises its clock.
void Fight::SendSnapshot() {
  constexpr int kTicksOfItsClock = 8;
  SnapshotEvent snapshot{.TickID = ++_tick};
  const auto snapshotFor = [&](uint8_t client) -> std::optional<EventData> {
    snapshot.ActorIDs.clear();
    snapshot.MoveDatas.clear();
    for (const Fighter& fighter : _fighters) {
      if (!fighter.life || (client != 0 && fighter.clientActor == client)) continue;
      snapshot.ActorIDs.push_back(fighter.actor);
      snapshot.MoveDatas.push_back(fighter.life->move);
    }
    if (snapshot.ActorIDs.empty() && _tick % kTicksOfItsClock != 0) return std::nullopt;
    return MessageOf(snapshot);
  };
  _clients.SendToEach(snapshotFor, MoveNewRequest::SentAs);
}

// Fills in the current state for a client that joins. It does not say which clients run the bots. The client gets a
// PassBotEvent for each bot that it must run itself.
void Fight::FillState(GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const {
  state.Scores.TeamScores = {teamScores};
  for (const Fighter& fighter : _fighters) {
    PlayerScoreDC& row = state.Scores.PlayerScores[fighter.actor] = fighter.ScoreRow();
    if (&fighter == receiver) continue;
    state.JoinRoomActors[fighter.actor] = fighter.Record();
    if (fighter.life) row.Spawn = SpawnOf(fighter);
  }
  state.GameModeData = {.WorldState = _phase == Phase::Waiting    ? WorldStateType::Load
                                      : _phase == Phase::Fighting ? WorldStateType::Play
                                                                  : WorldStateType::Finish,
                        .StartTime = HasBegun() ? std::max(OnServersClock(_rules->BeganAt()), 1) : 0,
                        .WeaponSpreadRandomSeed = _spreadSeed};
  for (const Unit& unit : _units.All()) state.BattleUnits.push_back(unit.record);
  state.PlayersActivatedKillstreaksData = _killstreaks.ToDictionary();
  _rules->FillState(state.GameModeData, receiver);
}

void Fight::ResendKits() {
  for (Fighter& fighter : _fighters) {
    if (!fighter.life) fighter.sentKit = {};
  }
}

void Fight::ResendHealth() {
  for (Fighter& fighter : _fighters) {
    if (!fighter.life || fighter.life->vitals == fighter.FullVitals()) continue;
    fighter.life->hasHealthChanged = true;
    fighter.life->sentFullVitals.reset();
  }
}

WorldStateEvent Fight::Results() const {
  PlayersScoresDataContract players;
  for (const Fighter& fighter : _fighters) {
    players.Scores[fighter.UserID()] = {fighter.ScoreRow(), fighter.UserID(), fighter.ledger.UnsentRewards()};
  }
  return {{.StartTime = OnServersClock(_endedAt),
           .WorldState = WorldStateType::Finish,
           .PlayerScores = players,
           .TeamScores = TeamScoresDataContract{teamScores}}};
}

}  // namespace backend
