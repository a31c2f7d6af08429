#include "backend/battle/modes/Bomb.h"

#include "backend/battle/modes/DefuseKits.h"
#include "backend/battle/modes/ModeRequest.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(BombTuning) {
  is.Fields<&BombTuning::MinDefusingDistance, &BombTuning::PlantingDurationMSec, &BombTuning::DefusingDurationMSec,
            &BombTuning::fuse, &BombTuning::isPlaced, &BombTuning::damage, &BombTuning::blast>();
}

namespace {

// How much earlier or later than planned the client may request to finish planting or defusing.
constexpr int kTooSoonMSec = 250, kOverdueMSec = 2000;
// Maximum metres between a fighter and the bomb when he drops or picks it. This is more than his reach, because each
// client simulates the dropped bomb by itself, so its position differs between them.
constexpr float kMaxThrowDistance = 7;

float HeadingOf(const Fighter& fighter) {
  constexpr float kDegreesAStep = 360.f / 256;
  return fighter.life->move.RotY * kDegreesAStep;
}

}  // namespace

Bomb::Bomb(RoundsFlow& rounds) : _rounds(rounds), _tuning(ModeTuning::Read<BombTuning>(rounds.Type())) {
  if (const MapPlaces* const places = rounds.GetFight().Places()) _sites = places->BombSites;
}

// --- the course of a round

std::optional<EventData> Bomb::Announce(const StateStart& start) {
  const GameModeState arrival = _tuning.isPlaced ? GameModeState::Round : _rounds.SpawningState();
  if (start.state == GameModeState::EquipmentChoosing || start.state == GameModeState::TeamSwapping) {
    _state = State::None;
  }
  if (start.state != arrival) return std::nullopt;

  Units& units = _rounds.GetFight().GetUnits();
  BattleUnitDataContract record{.Type = BattleUnitType::BombInBombGameMode};
  if (_tuning.isPlaced) {
    _position = _sites.at(Random::Range(0, static_cast<int>(_sites.size()))).Position;
    record.Position = _position;
    _state = State::Planted;
    _actor = 0;
    _explodesAt = _rounds.EndsAt();
    auto round = start.As<CS_BombFastStartRoundStateEvent>();
    round.BombBattleUnitData = units.AddWithoutEvent(std::move(record));
    _unit = round.BombBattleUnitData->UnitID;
    return MessageOf(round);
  }

  const Fighter* const bearer = ChooseBearer();
  if (!bearer) return std::nullopt;
  _state = State::Picked;
  _actor = _lastBearer = bearer->actor;
  record.OwnerActorID = _actor;
  const auto announce = [&](auto event) {
    event.BombBearerActorID = _actor;
    event.BombBattleUnitData = units.AddWithoutEvent(std::move(record));
    _unit = event.BombBattleUnitData->UnitID;
    return MessageOf(event);
  };
  return arrival == GameModeState::Round ? announce(start.As<BombStartRoundStateEvent>())
                                         : announce(start.As<CS_BombStartEquipmentChoosingStateEvent>());
}

// Chooses who gets the bomb. The fighters of Terror take turns. Those who cannot move come last: players who are still
// loading or have lost their connection, and bots without a client. When the battle opens, no client runs the bots yet.
Fighter* Bomb::ChooseBearer() {
  const auto choose = [this](bool isRunning) {
    Fighter *next = nullptr, *first = nullptr;
    for (Fighter& fighter : _rounds.GetFight().Fighters()) {
      const bool canMove = fighter.clientActor != 0 && !fighter.isAway;
      if (fighter.team != BattleTeam::Terror || (isRunning && !canMove)) continue;
      if (!first || fighter.actor < first->actor) first = &fighter;
      if (fighter.actor > _lastBearer && (!next || fighter.actor < next->actor)) next = &fighter;
    }
    return next ? next : first;
  };
  Fighter* const running = choose(true);
  return running ? running : choose(false);
}

// Interrupts planting and defusing when the round ends.
void Bomb::OnState(GameModeState state) {
  if (state != GameModeState::EndRound) return;
  if (_state == State::Planting) InterruptPlanting();
  if (_state == State::Defusing) InterruptDefusing();
}

void Bomb::Tick() {
  Fight& fight = _rounds.GetFight();
  const bool isBrokenOff = fight.Now() > _finishesAt + kOverdueMSec || HasLeftWorkPlace();
  if (_state == State::Planting && isBrokenOff) InterruptPlanting();
  if (_state == State::Defusing && isBrokenOff) InterruptDefusing();
  if (IsArmed() && fight.Now() >= _explodesAt && !IsBeingFinished(_explodesAt)) Explode();
  // If the bearer has not spawned in time, the bomb is dropped at his base.
  if (_state != State::Picked || !_rounds.IsSpawningOver()) return;
  if (Fighter* const bearer = fight.Find(_actor); bearer && !bearer->life) LetGo(*bearer);
}

std::optional<RoundWon> Bomb::Decide() const {
  if (_state == State::Exploded) return RoundWon{BattleTeam::Terror, RewardType::WinRoundByBombExplosion};
  if (_state == State::Defused) return RoundWon{BattleTeam::Swat, RewardType::WinRoundByBombDefusing};
  return std::nullopt;
}

bool Bomb::IsBeingFinished(int deadline) const {
  constexpr int kMaxTransitMSec = 500;
  const bool isAtWork = _state == State::Planting || _state == State::Defusing;
  return isAtWork && _finishesAt <= deadline && _rounds.GetFight().Now() < _finishesAt + kMaxTransitMSec;
}

void Bomb::Explode() {
  _state = State::Exploded;
  _rounds.GetFight().GetUnits().Explode(_unit, _position, _tuning.damage, _tuning.blast);
}

// --- Carrying and dropping

void Bomb::OnDying(Fighter& fighter) {
  if (!_rounds.IsClosing()) LetGo(fighter);
}

// Makes the fighter drop the bomb if he carries or plants it, or stop defusing it. When clients receive the drop, they
// also end his planting.
void Bomb::LetGo(Fighter& fighter) {
  if (_actor != fighter.actor) return;
  if (_state == State::Defusing) return InterruptDefusing();
  if (_state != State::Picked && _state != State::Planting) return;
  const MapPlace base = fighter.life ? MapPlace() : _rounds.ChooseSpawn(fighter);
  const Vec3 place = fighter.life ? fighter.life->moveHistory.Place() : base.Position;
  const float heading = fighter.life ? HeadingOf(fighter) : base.Heading;
  Drop({place + Vec3::Up() * Referee::kChestHeight, {0, heading, 0}}, fighter.actor, false);
  _rounds.GetFight().SendToAll(_drop);
}

void Bomb::Drop(const Direction& toss, std::optional<uint8_t> bearer, bool isWished) {
  _state = State::Dropped;
  _actor = 0;
  _position = toss.Origin;
  _drop.DropDirection = toss;
  _drop.PreviousBearerActorID = bearer;
  _drop.DroppedByPlayerRequest = isWished;
  if (BattleUnitDataContract* const record = _rounds.GetFight().GetUnits().Find(_unit)) {
    record->OwnerActorID.reset();
    record->Position = toss.Origin;
  }
}

// Whether the fighter has left the place where he plants or defuses. Normally his own client interrupts the work as
// soon as he is too far away.
bool Bomb::HasLeftWorkPlace() const {
  constexpr float kToleranceMetres = 0.5f;
  const Fighter* const fighter = _rounds.GetFight().Find(_actor);
  return fighter && fighter->life &&
         Distance(fighter->life->moveHistory.Place(), _workPlace) > _workRadius + kToleranceMetres;
}

void Bomb::InterruptPlanting() {
  _state = State::Picked;
  InterruptBombPlantingEvent event;
  event.PlanterActorID = _actor;
  _rounds.GetFight().SendToAll(event);
}

void Bomb::InterruptDefusing() {
  _state = State::Planted;
  InterruptBombDefusingEvent event;
  event.DefuserActorID = std::exchange(_actor, 0);
  _rounds.GetFight().SendToAll(event);
}

// --- requests

bool Bomb::Serve(uint8_t client, const OperationRequest& operation) {
  const auto serve = [&]<class Request, class Response, class Event>(
                         Result (Bomb::*handle)(Fighter&, const Request&, Response&, Event&)) {
    ServeModeRequest(*this, _rounds, client, operation, handle, Result::CantFindPlayer, &_lastGrant);
    return true;
  };
  switch (KindOf(operation)) {
    case GameModeUniqueOperationType::Bomb_DropBomb:
      return serve(&Bomb::ServeDrop);
    case GameModeUniqueOperationType::Bomb_PickBomb:
      return serve(&Bomb::ServePick);
    case GameModeUniqueOperationType::Bomb_StartBombPlanting:
      return serve(&Bomb::ServeStartPlanting);
    case GameModeUniqueOperationType::Bomb_InterruptBombPlanting:
      return serve(&Bomb::ServeInterruptPlanting);
    case GameModeUniqueOperationType::Bomb_FinishBombPlanting:
      return serve(&Bomb::ServeFinishPlanting);
    case GameModeUniqueOperationType::Bomb_StartBombDefusing:
      return serve(&Bomb::ServeStartDefusing);
    case GameModeUniqueOperationType::Bomb_InterruptBombDefusing:
      return serve(&Bomb::ServeInterruptDefusing);
    case GameModeUniqueOperationType::Bomb_FinishBombDefusing:
      return serve(&Bomb::ServeFinishDefusing);
    default:
      return false;
  }
}

Bomb::Result Bomb::Check(const Fighter& fighter, BattleTeam team, std::initializer_list<State> states) const {
  if (_tuning.isPlaced && team == BattleTeam::Terror) return Result::UnsupportedAction;
  if (fighter.team != team) return Result::WrongTeam;
  if (!fighter.life) return Result::PlayerIsDead;
  if (_state == State::None) return Result::BombIsNull;
  return std::ranges::count(states, _state) == 0 ? Result::WrongBombState : Result::OK;
}

Bomb::Result Bomb::ServeDrop(Fighter& fighter, const DropBombRequest& request, DropBombResponse& response,
                             DropBombEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Terror, {State::Picked}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::PlayerIsntBombBearer;
  const bool isNearHim = Distance(request.DropDirection.Origin, fighter.life->moveHistory.Place()) < kMaxThrowDistance;
  const Vec3 hand = fighter.life->moveHistory.Place() + Vec3::Up() * Referee::kChestHeight;
  // All clients simulate the throw with this direction, so invalid numbers must not reach them.
  const Vec3 way = request.DropDirection.Rotation;
  Drop({isNearHim ? request.DropDirection.Origin : hand, Referee::IsValidPosition(way) ? way : Vec3::Forward()},
       fighter.actor, true);
  response.DropDirection = _drop.DropDirection;
  response.PreviousBearer = fighter.actor;
  event = _drop;
  return Result::OK;
}

Bomb::Result Bomb::ServePick(Fighter& fighter, const PickBombRequest&, PickBombResponse&, PickBombEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Terror, {State::Dropped}); wrong != Result::OK) return wrong;
  if (Referee::DistanceToTossed(_position, fighter.life->moveHistory.Place()) > kMaxThrowDistance)
    return Result::WrongPlayerState;
  _state = State::Picked;
  _actor = event.BearerActorID = fighter.actor;
  if (BattleUnitDataContract* const record = _rounds.GetFight().GetUnits().Find(_unit)) record->OwnerActorID = _actor;
  return Result::OK;
}

const MapPlace* Bomb::SiteOf(uint8_t index) const {
  return index < _sites.size() ? &_sites[index] : nullptr;
}

Bomb::Result Bomb::ServeStartPlanting(Fighter& fighter, const StartBombPlantingRequest& request,
                                      StartBombPlantingResponse& response, StartBombPlantingEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Terror, {State::Picked}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::PlayerIsntBombBearer;
  const MapPlace* const site = SiteOf(request.PlantingPointIndex);
  if (!site) return Result::WrongBombPlantingPoint;
  if (Distance(fighter.life->moveHistory.Place(), site->Position) > site->Radius) {
    return Result::WrongDistanceFromPlanterToPlantArea;
  }
  // The bearer can spawn before the round begins, but must not plant the bomb then.
  if (_rounds.State() != GameModeState::Round) return Result::WrongPlayerState;
  _state = State::Planting;
  _workPlace = site->Position;
  _workRadius = site->Radius;
  _finishesAt = _rounds.GetFight().Now() + _tuning.PlantingDurationMSec;
  event.PlanterActorID = fighter.actor;
  event.WhenPlantingWillFinishMSec = response.WhenPlantingWillFinishMSec =
      _rounds.GetFight().OnServersClock(_finishesAt);
  return Result::OK;
}

Bomb::Result Bomb::ServeInterruptPlanting(Fighter& fighter, const InterruptBombPlantingRequest&,
                                          InterruptBombPlantingResponse&, InterruptBombPlantingEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Terror, {State::Planting}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::PlayerIsntBombBearer;
  _state = State::Picked;
  event.PlanterActorID = fighter.actor;
  return Result::OK;
}

Bomb::Result Bomb::ServeFinishPlanting(Fighter& fighter, const FinishBombPlantingRequest& request,
                                       FinishBombPlantingResponse& response, BombHasBeenPlantedEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Terror, {State::Planting}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::PlayerIsntBombBearer;
  Fight& fight = _rounds.GetFight();
  if (fight.Now() < _finishesAt - kTooSoonMSec) return Result::OldRequest;
  const MapPlace* const site = SiteOf(request.PlantingPointIndex);
  if (!site) return Result::WrongBombPlantingPoint;
  if (Distance(fighter.life->moveHistory.Place(), site->Position) > site->Radius) {
    return Result::WrongDistanceFromPlanterToPlantArea;
  }
  // Metres. The bomb must lie on the ground near the planter, where a defuser can reach it. The ground there may be up
  // to kKneeHeight above the planter's feet, or up to kMaxStepDown below them.
  constexpr float kMaxDistance = 2, kKneeHeight = 0.5f, kMaxStepDown = 0.6f;
  const Vec3 feet = fighter.life->moveHistory.Place(), wanted = request.PlantingPosition;
  const auto ground =
      fight.Collision().GroundBelow({wanted.x, feet.y + kKneeHeight, wanted.z}, kKneeHeight + kMaxStepDown);
  if (!Referee::IsValidPosition(wanted) || Distance(wanted, feet) > kMaxDistance || !ground ||
      !fight.Collision().IsLineFree(feet + Vec3::Up() * kKneeHeight, *ground + Vec3::Up() * kKneeHeight)) {
    return Result::WrongDistanceFromPlantingPositionToPlantArea;
  }
  _state = State::Planted;
  _actor = 0;
  _explodesAt = fight.Now() + _tuning.fuse;
  _rounds.EndStateAt(_explodesAt);
  _position = *ground;
  _rotation = request.PlantingRotation;
  if (BattleUnitDataContract* const record = fight.GetUnits().Find(_unit)) {
    record->OwnerActorID.reset();
    record->Position = _position;
    record->Rotation = _rotation;
  }
  event.WhenBombWillExplode = response.WhenBombWillExplodeMSec = fight.OnServersClock(_explodesAt);
  event.BombPosition = response.BombPosition = _position;
  event.BombRotation = response.BombRotation = _rotation;
  event.PlanterActorID = fighter.actor;
  fight.Reward(fighter, RewardType::BombDeployed);
  return Result::OK;
}

Bomb::Result Bomb::ServeStartDefusing(Fighter& fighter, const StartBombDefusingRequest&,
                                      StartBombDefusingResponse& response, StartBombDefusingEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Swat, {State::Planted}); wrong != Result::OK) return wrong;
  if (_rounds.State() != GameModeState::Round) return Result::WrongPlayerState;  // the round has already been decided
  if (Distance(fighter.life->moveHistory.Place(), _position) > _tuning.MinDefusingDistance) {
    return Result::WrongDistanceFromDefuserToBomb;
  }
  const auto* const kits = _rounds.Find<DefuseKits>();
  const int duration = _tuning.DefusingDurationMSec / (kits && kits->Has(fighter) ? 2 : 1);
  _state = State::Defusing;
  _workPlace = _position;
  _workRadius = _tuning.MinDefusingDistance;
  _actor = fighter.actor;
  _finishesAt = _rounds.GetFight().Now() + duration;
  event.DefuserActorID = fighter.actor;
  event.WhenDefusingWillFinishMSec = response.WhenDefusingWillFinish = _rounds.GetFight().OnServersClock(_finishesAt);
  return Result::OK;
}

Bomb::Result Bomb::ServeInterruptDefusing(Fighter& fighter, const InterruptBombDefusingRequest&,
                                          InterruptBombDefusingResponse&, InterruptBombDefusingEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Swat, {State::Defusing}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::DefuserIsAnotherPlayer;
  _state = State::Planted;
  event.DefuserActorID = std::exchange(_actor, 0);
  return Result::OK;
}

Bomb::Result Bomb::ServeFinishDefusing(Fighter& fighter, const FinishBombDefusingRequest&, FinishBombDefusingResponse&,
                                       BombHasBeenDefusedEvent& event) {
  if (const Result wrong = Check(fighter, BattleTeam::Swat, {State::Defusing}); wrong != Result::OK) return wrong;
  if (_actor != fighter.actor) return Result::DefuserIsAnotherPlayer;
  Fight& fight = _rounds.GetFight();
  if (fight.Now() < _finishesAt - kTooSoonMSec) return Result::OldRequest;
  if (Distance(fighter.life->moveHistory.Place(), _position) > _tuning.MinDefusingDistance) {
    return Result::WrongDistanceFromDefuserToBomb;
  }
  _state = State::Defused;
  event.DefuserActorID = std::exchange(_actor, 0);
  fight.Reward(fighter, RewardType::BombDefused);
  return Result::OK;
}

// --- messages

std::optional<Dictionary> Bomb::CommonData() const {
  PlacesCommonDataDC common;
  for (const MapPlace& site : _sites) {
    common.Places.push_back({static_cast<uint8_t>(common.Places.size()), site.Position, site.Radius});
  }
  return WriteRecord(common);
}

std::optional<Dictionary> Bomb::StateData(const ModeStateDataDC& now) const {
  BombModeStateDataDC state{now, _rounds.Number()};
  if (_state != State::None) {
    state.BombBattleUnitID = _unit;
    state.CurrentBombState = _state;
    state.BombCurrentStateData = StateRecord();
  }
  state.LastRoundWinnerTeam = _rounds.LastWinner();
  if (state.LastRoundWinnerTeam) state.WasLastRoundInFirstHalf = _rounds.WasLastInHalf();
  return WriteRecord(state);
}

Dictionary Bomb::StateRecord() const {
  Fight& fight = _rounds.GetFight();
  const int end = fight.OnServersClock(_explodesAt), finish = fight.OnServersClock(_finishesAt);
  const PlantedBombStateData planted{end, _position, _rotation};
  switch (_state) {
    case State::Dropped:
      return WriteRecord(
          DroppedBombStateData{_drop.DropDirection, _drop.DroppedByPlayerRequest, _drop.PreviousBearerActorID});
    case State::Picked:
      return WriteRecord(PickedBombStateData{_actor});
    case State::Planting:
      return WriteRecord(PlantingBombStateData{_actor, finish});
    case State::Defused:
    case State::Exploded:
      return WriteRecord(EndedBombStateData{_position});
    default:
      break;
  }
  if (!_tuning.isPlaced) {
    return _state == State::Planted ? WriteRecord(planted)
                                    : WriteRecord(DefusingBombStateData{planted, _actor, finish});
  }
  const BattleUnitDataContract* const unit = fight.GetUnits().Find(_unit);
  const PlacedBombStateData placed{end, unit ? std::optional(*unit) : std::nullopt};
  return _state == State::Planted ? WriteRecord(placed)
                                  : WriteRecord(PlacedBombDefusingStateData{placed, _actor, finish});
}

}  // namespace backend
