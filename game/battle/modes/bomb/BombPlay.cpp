#include "game/battle/modes/bomb/BombPlay.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBombCarrier.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/PlaceMarkers.h"
#include "game/battle/modes/bomb/IBombGameModeUI.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/BombEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/Variants.h"

using namespace engine;
using namespace battle;

namespace {

constexpr float kDistanceMarginMetres = 0.25f;  // metres by which requests stay below the server's maximum distances
constexpr float kDefaultExplosionDelaySeconds = 60;  // seconds until the explosion, if the server sends no time

// Returns the direction in which the bomb is dropped. If a fighter has requested the drop (`wasAsked`), `drop.Rotation`
// already contains the direction. Otherwise it contains the rotation of the bearer's body.
Vec3 DirectionOf(const Direction& drop, bool wasAsked) {
  return wasAsked ? drop.Rotation : Quat::Euler(drop.Rotation) * Vec3::Forward();
}

IBombCarrier* CarrierOf(IBattlePlayer* player) {
  return dynamic_cast<IBombCarrier*>(player);
}

}  // namespace

BombPlay::BombPlay(IBattle& battle, const Parameters& parameters) : _battle(&battle), _parameters(parameters) {
  battle.OnBattleUnitBlownEvent.Add(this, &BombPlay::OnBattleUnitBlown);
  // The server's reply to a request of this fighter no longer finds him, so end his action now.
  battle.OnPlayerRemoved.Add(this, [this](IBattlePlayer& fighter) { EndAction(fighter); });
}

BombPlay::~BombPlay() = default;

// --- Bomb sites

void BombPlay::Init(const Dictionary& commonData) {
  _points = ReadRecord<PlacesCommonDataDC>(commonData).Places;
  _markers = SpawnPlaceMarkers(*_battle, _points, "BombGameModePlantingPoint");
}

void BombPlay::SetUI(IBombGameModeUI* ui) {
  _ui = ui;
  if (_ui) _ui->InitPlantingPoints(_markers);
}

const PlaceDC* BombPlay::ClosestPoint(const Vec3& position) const {
  const auto closest =
      std::ranges::min_element(_points, {}, [&](const PlaceDC& point) { return Distance(point.Position, position); });
  return closest == _points.end() ? nullptr : &*closest;
}

const PlaceDC* BombPlay::PointAround(const Vec3& position) const {
  const PlaceDC* const closest = ClosestPoint(position);
  return closest && Distance(closest->Position, position) < closest->Radius - kDistanceMarginMetres ? closest : nullptr;
}

bool BombPlay::IsCloseEnoughToDefuse(const Vec3& position) const {
  return _bomb &&
         Distance(_bomb->CurrentPosition(), position) < _parameters.minDefusingDistance - kDistanceMarginMetres;
}

// --- Current state

BombState BombPlay::BombCurrentState() const {
  return _bomb ? _bomb->CurrentState() : BombState::None;
}

IBattlePlayer* BombPlay::BombBearer() const {
  return _bomb ? _bomb->Bearer() : nullptr;
}

IBattlePlayer* BombPlay::BombDefuser() const {
  return _bomb ? _bomb->Defuser() : nullptr;
}

std::optional<Vec3> BombPlay::BombPosition() const {
  return _bomb ? std::optional(_bomb->CurrentPosition()) : std::nullopt;
}

float BombPlay::Progress() const {
  const auto shareOf = [](std::optional<int> end, int duration) {
    return end && duration > 0 ? std::clamp(1 - static_cast<float>(*end - BattleTimeMSec()) / duration, 0.f, 1.f) : 0;
  };
  if (!_bomb) return 0;
  return std::max(shareOf(_bomb->WhenPlantingWillFinish, _parameters.plantingDurationMSec),
                  shareOf(_bomb->WhenDefusingWillFinish, _defusingDurationMSec));
}

IBattlePlayer* BombPlay::PlayerOf(std::optional<uint8_t> actor) const {
  return actor ? _battle->GetPlayer(*actor) : nullptr;
}

// --- Requests of the fighters that this client controls

bool BombPlay::Refuse(const char* operation, const char* reason, const IBattlePlayer& fighter) const {
  Log::Info("[BombGameMode.{0}] {1} Player=({2}), BombState={3}", operation, reason, fighter.ToIDsAndNameString(),
            BombCurrentState());
  return false;
}

template <class Request>
bool BombPlay::Ask(IBattlePlayer& fighter, Request request) const {
  IBattleRequests* const requests = _battle->RequestsOf(fighter.ActorID());
  if constexpr (requires { request.ClientTimestamp; }) request.ClientTimestamp = BattleTimeMSec();
  return requests && requests->SendOnce(std::move(request));
}

bool BombPlay::SendDropBombRequest(IBattlePlayer& fighter) {
  constexpr const char* kName = "SendDropBombRequest";
  if (BombBearer() != &fighter) return Refuse(kName, "Isn't bomb bearer!", fighter);
  if (_bomb->CurrentState() != BombState::Picked || IsAnyFighterBusy())
    return Refuse(kName, "Wrong bomb state!", fighter);
  if (_isRoundOver) return Refuse(kName, "The round is over!", fighter);
  constexpr float kDropHeightBelowEyes = 0.425f;
  const auto* const local = dynamic_cast<IFirstLookBattlePlayer*>(&fighter);
  const Vec3 eyes =
      local && local->Camera() ? local->Camera()->Owner().Position() : fighter.WorldPosition() + Vec3(0, 1.7f, 0);
  return Ask(fighter,
             DropBombRequest{.DropDirection = {eyes - Vec3(0, kDropHeightBelowEyes, 0), fighter.ViewDirection()}});
}

bool BombPlay::SendPickBombRequest(IBattlePlayer& fighter) {
  if (fighter.IsDead() || fighter.Team() != BattleTeam::Terror || BombCurrentState() != BombState::Dropped) {
    return Refuse("SendPickBombRequest", "Can't pick it!", fighter);
  }
  return Ask(fighter, PickBombRequest{});
}

bool BombPlay::CanBeginAction(const char* operation, BombState wanted, const IBattlePlayer& fighter) const {
  if (BombCurrentState() != wanted || IsAnyFighterBusy() || _battle->Requests().IsAwaited<DropBombRequest>()) {
    return Refuse(operation, "Wrong bomb state!", fighter);
  }
  if (_isRoundOver) return Refuse(operation, "The round is over!", fighter);
  const auto* const local = dynamic_cast<const IFirstLookBattlePlayer*>(&fighter);
  return !local || !local->MotionState().InAir || Refuse(operation, "Can't do it in air!", fighter);
}

bool BombPlay::SendPlantBombStartedRequest(IBattlePlayer& fighter) {
  constexpr const char* kName = "SendPlantBombStartedRequest";
  if (BombBearer() != &fighter) return Refuse(kName, "Isn't bomb bearer!", fighter);
  if (!CanBeginAction(kName, BombState::Picked, fighter)) return false;
  const PlaceDC* const point = PointAround(fighter.WorldPosition());
  if (!point) return Refuse(kName, "Too far from planting point!", fighter);
  if (!Ask(fighter, StartBombPlantingRequest{.PlantingPointIndex = point->Index})) return false;
  BeginAction(fighter, Work::Planting);
  return true;
}

bool BombPlay::SendDefuseBombStartedRequest(IBattlePlayer& fighter) {
  constexpr const char* kName = "SendDefuseBombStartedRequest";
  if (fighter.Team() != BattleTeam::Swat) return Refuse(kName, "Wrong team!", fighter);
  if (!CanBeginAction(kName, BombState::Planted, fighter)) return false;
  if (!IsCloseEnoughToDefuse(fighter.WorldPosition())) return Refuse(kName, "Too far from planted bomb!", fighter);
  if (!Ask(fighter, StartBombDefusingRequest{})) return false;
  BeginAction(fighter, Work::Defusing);
  return true;
}

bool BombPlay::SendInterruptedRequest(IBattlePlayer& fighter) {
  // After the finish was requested, the bomb may be planted already, so it is too late to interrupt.
  if (!IsBusy(fighter) || _action->phase > BombAction::Phase::Running) return false;
  const bool isAsked = _action->work == Work::Defusing ? Ask(fighter, InterruptBombDefusingRequest{})
                                                       : Ask(fighter, InterruptBombPlantingRequest{});
  if (isAsked) _action->phase = BombAction::Phase::AskedToStop;
  return isAsked;
}

bool BombPlay::IsBusy(const IBattlePlayer& fighter) const {
  return _action && _action->fighter == &fighter;
}

bool BombPlay::CanBotPickBombByTime() const {
  constexpr int kBotDelayFactor = 2;  // bots wait twice as long as players, so that a player can pick the bomb first
  return _lastBombDropTimeMSec &&
         BattleTimeMSec() > *_lastBombDropTimeMSec + kBotDelayFactor * _parameters.delayBeforePickBombAfterDropMSec;
}

void BombPlay::BeginAction(IBattlePlayer& fighter, Work work) {
  _action = BombAction{.fighter = &fighter, .work = work};
  IBombCarrier* const body = CarrierOf(&fighter);
  if (body) work == Work::Defusing ? body->TryLaunchDefuse() : body->TryLaunchPlant();
}

void BombPlay::EndAction(const IBattlePlayer& fighter) {
  if (IsBusy(fighter)) _action.reset();
}

// Requests the finish of planting or defusing when the time has passed. The player only holds the button.
void BombPlay::FinishActionInTime() {
  if (!_action || _action->phase != BombAction::Phase::Running || !_bomb || !_action->fighter) return;
  const bool isDefusing = _action->work == Work::Defusing;
  const std::optional<int> end = isDefusing ? _bomb->WhenDefusingWillFinish : _bomb->WhenPlantingWillFinish;
  if (!end || BattleTimeMSec() <= *end) return;
  IBattlePlayer& fighter = *_action->fighter;
  const Vec3 place = fighter.WorldPosition();
  bool isAsked = false;
  if (isDefusing) {
    isAsked = IsCloseEnoughToDefuse(place) && Ask(fighter, FinishBombDefusingRequest{});
  } else if (const PlaceDC* const point = PointAround(place)) {
    const BombInBombGameModeBattleUnitView* const view = _bomb->View();
    const Vec3 turn = fighter.Body().EulerAngles() + (view ? view->PlantingRotOffset() : Vec3());
    isAsked = Ask(fighter, FinishBombPlantingRequest{.PlantingPointIndex = point->Index,
                                                     .PlantingPosition = SamplePlantPosition(place) +
                                                                         (view ? view->PlantingPosOffset() : Vec3()),
                                                     .PlantingRotation = turn});
  }
  isAsked ? void(_action->phase = BombAction::Phase::AskedToFinish) : void(SendInterruptedRequest(fighter));
}

// The position for the planted bomb: the average ground height at three points near the planter.
Vec3 BombPlay::SamplePlantPosition(const Vec3& position) const {
  constexpr int kGroundLayerMask = 1;
  constexpr Vec3 kProbes[] = {{-0.1f, 0.5f, 0}, {0.1f, 0.5f, 0}, {0.1f, 0.5f, 0.1f}};
  const std::optional<Vec3> surface = Navigation::Sample(position, _parameters.plantSampleDistance);
  if (!surface) return position;
  Vec3 sum;
  for (const Vec3& probe : kProbes) {
    const RaycastHit hit = Physics::Raycast({*surface + probe, Vec3(0, -1, 0)}, 1, kGroundLayerMask);
    if (!hit) return *surface;
    sum += hit.point;
  }
  return sum / static_cast<float>(std::size(kProbes));
}

bool BombPlay::ProcessResponse(const GameModeUniqueOperationResponse& response) {
  // Returns the fighter if the server has allowed the action; null if it has refused, or if he has left the battle. A
  // refusal ends the action on this client. If it is still running on the server, it times out there.
  const auto allowed = [this](const auto& answer, Work work) -> IBattlePlayer* {
    IBattlePlayer* const fighter = _battle->FindRequester(answer.BotActorID);
    if (!fighter || answer.IsSuccessful()) return fighter;
    AbortBodyAction(*fighter, work);
    if (_bomb && (_bomb->Planter() == fighter || _bomb->Defuser() == fighter)) InterruptBombAction(work);
    EndAction(*fighter);
    if (fighter->IsLocalPlayer()) OnRefusedEvent(answer.Result);
    return nullptr;
  };
  return Dispatch(
      response,
      [&](const DropBombResponse& drop) {
        if (!drop.IsSuccessful() || !drop.DropDirection) return;
        Drop(*drop.DropDirection, true, drop.PreviousBearer);
      },
      [&](const PickBombResponse& pick) {
        if (pick.IsSuccessful()) Pick(_battle->FindRequester(pick.BotActorID));
      },
      [&](const StartBombPlantingResponse& start) {
        Start(allowed(start, Work::Planting), Work::Planting, start.WhenPlantingWillFinishMSec);
      },
      [&](const StartBombDefusingResponse& start) {
        Start(allowed(start, Work::Defusing), Work::Defusing, start.WhenDefusingWillFinish);
      },
      [&](const InterruptBombPlantingResponse& stop) { Interrupt(allowed(stop, Work::Planting), Work::Planting); },
      [&](const InterruptBombDefusingResponse& stop) { Interrupt(allowed(stop, Work::Defusing), Work::Defusing); },
      [&](const FinishBombPlantingResponse& end) {
        IBattlePlayer* const planter = allowed(end, Work::Planting);
        if (planter) Plant(end.BombPosition, end.BombRotation.Degrees(), end.WhenBombWillExplodeMSec, planter);
      },
      [&](const FinishBombDefusingResponse& end) {
        if (IBattlePlayer* const defuser = allowed(end, Work::Defusing)) Defuse(defuser);
      });
}

// --- Events from the server

void BombPlay::ProcessUniqueEvent(const BombBaseUniqueEvent& ev) {
  if (!_bomb) return Log::Error("[BombGameMode.ProcessGameModeUniqueEvent] Bomb is null! ev={0}", ev);
  const auto found = [&](uint8_t actor) {
    IBattlePlayer* const player = PlayerOf(actor);
    if (!player) Log::Error("[BombGameMode] Can't find player with actor id = {0}! ev={1}", actor, ev);
    return player;
  };
  Dispatch(
      ev, [&](const PickBombEvent& pick) { Pick(found(pick.BearerActorID)); },
      [&](const DropBombEvent& drop) {
        const Direction direction = drop.DropDirection.value_or(Direction{_bomb->CurrentPosition(), {}});
        Drop(direction, drop.DroppedByPlayerRequest, drop.PreviousBearerActorID);
      },
      [&](const StartBombPlantingEvent& start) {
        Start(found(start.PlanterActorID), Work::Planting, start.WhenPlantingWillFinishMSec);
      },
      [&](const StartBombDefusingEvent& start) {
        Start(found(start.DefuserActorID), Work::Defusing, start.WhenDefusingWillFinishMSec);
      },
      [&](const InterruptBombPlantingEvent& stop) { Interrupt(found(stop.PlanterActorID), Work::Planting); },
      [&](const InterruptBombDefusingEvent& stop) { Interrupt(found(stop.DefuserActorID), Work::Defusing); },
      [&](const BombHasBeenPlantedEvent& planted) {
        Plant(planted.BombPosition, planted.BombRotation.Degrees(), planted.WhenBombWillExplode,
              PlayerOf(planted.PlanterActorID));
      },
      [&](const BombHasBeenDefusedEvent& defused) { Defuse(PlayerOf(defused.DefuserActorID)); });
}

void BombPlay::Pick(IBattlePlayer* bearer) {
  if (!_bomb || !bearer) return;
  if (IBombCarrier* const body = CarrierOf(bearer)) body->PickBomb(*_bomb);
  _bomb->Pick(*bearer);
  if (_ui) _ui->ResetPointsViews();
  OnBombHasBeenPickedEvent(*bearer);
}

void BombPlay::Drop(const Direction& drop, bool wasAsked, std::optional<uint8_t> previousBearer) {
  if (!_bomb) return;
  if (IBattlePlayer* const bearer = PlayerOf(previousBearer)) {
    if (_bomb->CurrentState() == BombState::Planting) Interrupt(bearer, Work::Planting);
    EndAction(*bearer);
    if (IBombCarrier* const body = CarrierOf(bearer)) body->DropBomb();
    if (bearer->IsLocalPlayer()) _localPlayerLastBombDropTimeMSec = BattleTimeMSec();
  }
  if (_ui) _ui->ResetPointsViews();
  _lastBombDropTimeMSec = BattleTimeMSec();
  // A fighter throws the bomb some metres far. That of a dead bearer falls beside him.
  constexpr float kThrowStrength = 7, kMaxThrowMetres = 4.5f, kMaxFallMetres = 1;
  const Vec3 direction = DirectionOf(drop, wasAsked);
  const bool isSafe = StaysInReach(drop.Origin, direction, wasAsked ? kMaxThrowMetres : kMaxFallMetres);
  // Straight up means that it comes down at the same place.
  const Vec3 up = Vec3{direction.x, 0, direction.z}.Normalized() + Vec3::Up();
  _bomb->Drop(drop.Origin, isSafe ? direction : up, wasAsked ? kThrowStrength : 1);
  _dropOrigin = drop.Origin;
  OnBombHasBeenDroppedEvent();
}

// Whether fighters can pick the bomb wherever it comes to rest after this throw, and not for example in the water.
// `maxMetres` is its maximum distance on level ground. All clients get the same result, because it only depends on the
// map.
bool BombPlay::StaysInReach(const Vec3& origin, const Vec3& direction, float maxMetres) const {
  constexpr float kStepMetres = 0.5f, kMaxDepthMetres = 50;
  constexpr float kRiseMetres = 1.3f;              // maximum height of its path above `origin`
  constexpr float kGrowthPerMetreOfFall = 0.125f;  // fraction of `maxMetres` that each metre of fall adds to it
  constexpr float kBombRadius = 0.2f;
  constexpr int kStaticWorld = 1;
  const float reach = _parameters.distToPickDroppedBomb - 2 * kDistanceMarginMetres;
  // The distance to the ground below `place`, or no value if fighters cannot get near that ground.
  const auto depthAt = [&](const Vec3& place) {
    const RaycastHit ground = Physics::Raycast({place, Vec3(0, -1, 0)}, kMaxDepthMetres, kStaticWorld);
    return ground && Navigation::Sample(ground.point, reach) ? std::optional(ground.distance) : std::nullopt;
  };
  // The wall that stops the bomb. The bomb flies over a low one.
  const auto wallOn = [&](const Vec3& from, const Vec3& way) {
    const RaycastHit low = Physics::Raycast({from, way}, kMaxDepthMetres, kStaticWorld);
    const RaycastHit high = Physics::Raycast({from + Vec3::Up() * kRiseMetres, way}, kMaxDepthMetres, kStaticWorld);
    return !low || (high && high.distance < low.distance) ? low : high;
  };

  const Vec3 velocity = Quat::Look(direction) * Vec3{0, 1, 1};  // the view throws it forwards and upwards
  const Vec3 way = Vec3{velocity.x, 0, velocity.z}.Normalized();
  const RaycastHit wall = wallOn(origin, way);
  float end = maxMetres;
  for (float metres = 0; metres <= end && (!wall || metres <= wall.distance); metres += kStepMetres) {
    const std::optional<float> depth = depthAt(origin + way * metres);
    if (!depth) return false;
    end = std::max(end, maxMetres * (1 + *depth * kGrowthPerMetreOfFall));
  }
  if (!wall || wall.distance > end) return true;

  // The bomb slides along the wall. In a corner of the map, it could slide past the end of the ground.
  const Vec3 normal = Vec3{wall.normal.x, 0, wall.normal.z}.Normalized();
  const Vec3 slide = (way - normal * Dot(way, normal)) * (end - wall.distance), along = slide.Normalized();
  const Vec3 start = origin + way * wall.distance + normal * kBombRadius;
  const RaycastHit next = wallOn(start, along);
  const float slideEnd = std::min(slide.Length() + kStepMetres, next ? next.distance : kMaxDepthMetres);
  for (float metres = 0; metres <= slideEnd; metres += kStepMetres) {
    if (!depthAt(start + along * metres)) return false;
  }
  return true;
}

void BombPlay::Start(IBattlePlayer* fighter, Work work, int end) {
  if (!_bomb || !fighter) return;
  if (IsBusy(*fighter) && _action->phase == BombAction::Phase::AskedToStart)
    _action->phase = BombAction::Phase::Running;
  IBombCarrier* const body = CarrierOf(fighter);
  if (work == Work::Defusing) {
    _defusingDurationMSec = std::min(end - BattleTimeMSec(), _parameters.defusingDurationMSec);
    if (body) body->LaunchDefuse(end);
    _bomb->StartDefusing(*fighter, end);
    fighter->PlayVoiceEvent(VoiceEventType::DefusingStarted);
    OnDefuseHasBeenStartedEvent(*fighter, end, _defusingDurationMSec);
  } else {
    if (body) body->LaunchPlant(end);
    _bomb->StartPlanting(*fighter, end);
    fighter->PlayVoiceEvent(VoiceEventType::PlantingStarted);
    OnPlantHasBeenStartedEvent(*fighter, end, _parameters.plantingDurationMSec);
  }
}

void BombPlay::AbortBodyAction(IBattlePlayer& fighter, Work work) const {
  IBombCarrier* const body = CarrierOf(&fighter);
  if (body) work == Work::Defusing ? body->AbortDefuse() : body->AbortPlant();
}

void BombPlay::InterruptBombAction(Work work) {
  work == Work::Defusing ? _bomb->InterruptDefusing() : _bomb->InterruptPlanting();
}

void BombPlay::Interrupt(IBattlePlayer* fighter, Work work) {
  if (!_bomb || !fighter) return;
  AbortBodyAction(*fighter, work);
  EndAction(*fighter);
  InterruptBombAction(work);
  if (_ui) _ui->ResetPointsViews();
  (work == Work::Defusing ? OnBombDefusingHasBeenInterruptedEvent : OnBombPlantingHasBeenInterruptedEvent)(*fighter);
}

void BombPlay::Plant(const Vec3& position, const Vec3& rotation, std::optional<int> explodesAt,
                     IBattlePlayer* planter) {
  if (!_bomb) return;
  if (planter) {
    if (IBombCarrier* const body = CarrierOf(planter)) body->FinishPlant();
    EndAction(*planter);
    planter->PlayVoiceEvent(VoiceEventType::BombHasBeenPlanted);
  }
  const float seconds =
      explodesAt ? static_cast<float>(*explodesAt - BattleTimeMSec()) / 1000 : kDefaultExplosionDelaySeconds;
  _bomb->PlantBomb(position, rotation, seconds);
  OnBombHasBeenPlantedEvent(
      planter, explodesAt.value_or(BattleTimeMSec() + static_cast<int>(kDefaultExplosionDelaySeconds * 1000)));
}

void BombPlay::Defuse(IBattlePlayer* defuser) {
  if (!_bomb) return;
  if (defuser) {
    if (IBombCarrier* const body = CarrierOf(defuser)) body->FinishDefuse();
    EndAction(*defuser);
    defuser->PlayVoiceEvent(VoiceEventType::BombHasBeenDefused);
  }
  _bomb->DefuseBomb();
  OnBombHasBeenDefusedEvent(defuser);
}

void BombPlay::OnBattleUnitBlown(BattleUnitBase& unit) {
  if (_bomb && &unit == _bomb.Get()) OnBombHasBeenExplodedEvent();
}

// --- Rounds

void BombPlay::BeginRound(const BattleUnitDataContract* bomb, std::optional<uint8_t> bearer,
                          std::optional<int> explodesAt) {
  EndRound();
  _isRoundOver = false;
  _bomb = bomb ? dynamic_cast<BombInBombGameModeBattleUnitUncontrollable*>(_battle->AddBattleUnit(*bomb)) : nullptr;
  if (!_bomb) return Log::Error("[BombGameMode.ProcessStartRoundEvent] Has no bomb!");
  if (explodesAt) {
    const Vec3 place = bomb->Position.value_or(_bomb->CurrentPosition());
    return Plant(place, bomb->Rotation ? bomb->Rotation->Degrees() : Vec3(), explodesAt, nullptr);
  }
  if (IBattlePlayer* const player = PlayerOf(bearer)) return Pick(player);
  if (bearer) Log::Error("[BombGameMode.ProcessStartRoundEvent] Can't find bomb bearer with actorID = {0}!", *bearer);
}

void BombPlay::EndRound() {
  _isRoundOver = true;
  if (_action && _action->fighter) AbortBodyAction(*_action->fighter, _action->work);
  _action.reset();
  _hasSentPickRequest = false;
  if (_ui) _ui->ResetPointsViews();
}

void BombPlay::Join(const BombModeStateDataDC& state) {
  if (state.BombBattleUnitID) {
    _bomb = dynamic_cast<BombInBombGameModeBattleUnitUncontrollable*>(_battle->GetBattleUnit(*state.BombBattleUnitID));
  }
  if (!_bomb || !state.CurrentBombState) return;
  const Dictionary& data = state.BombCurrentStateData;
  const auto plant = [&](const PlantedBombStateData& planted) {
    Plant(planted.PlantedBombPosition, planted.PlantedBombRotation.Degrees(), planted.WhenBombWillExplodeMSec, nullptr);
  };
  switch (*state.CurrentBombState) {
    case BombState::None:
      return;
    case BombState::Dropped: {
      const auto dropped = ReadRecord<DroppedBombStateData>(data);
      if (!dropped.BombDropDirection) return;
      return Drop(*dropped.BombDropDirection, dropped.DroppedByPlayerRequest.value_or(false), std::nullopt);
    }
    case BombState::Picked:
      return Pick(PlayerOf(ReadRecord<PickedBombStateData>(data).BearerActorID));
    case BombState::Planting: {
      const auto planting = ReadRecord<PlantingBombStateData>(data);
      IBattlePlayer* const planter = PlayerOf(planting.BearerActorID);
      Pick(planter);
      return Start(planter, Work::Planting, planting.WhenPlantingWillFinishMSec);
    }
    case BombState::Planted:
      return plant(ReadRecord<PlantedBombStateData>(data));
    case BombState::Defusing: {
      const auto defusing = ReadRecord<DefusingBombStateData>(data);
      plant(defusing);
      return Start(PlayerOf(defusing.DefuserActorID), Work::Defusing, defusing.WhenDefusingWillFinishMSec);
    }
    case BombState::Defused:
      _bomb->PlantBomb(ReadRecord<EndedBombStateData>(data).BombPos, {}, 0);
      return _bomb->DefuseBomb();
    case BombState::Exploded:
      return _bomb->RemoveUnit();  // it exploded before the player joined
  }
}

// --- In every frame

void BombPlay::CustomUpdate() {
  ReturnFallenBomb();
  FinishActionInTime();
  PickAutomatically();
  BeginForHeldButton();
  UpdateDisplay();
}

// Starts planting or defusing if the player already holds the button. The press itself may have come too early: before
// he reached the site or the bomb, or during a jump.
void BombPlay::BeginForHeldButton() {
  constexpr int kRetryMSec = 250;
  const IBattleInputController* const controls = _battle->InputCtrl();
  IBattlePlayer& local = *_battle->LocalPlayer();
  const bool isHeld = controls && controls->IsPlantingDiffusingBtnPressed() && !local.IsDead();
  if (!isHeld || IsAnyFighterBusy() || _isRoundOver || BattleTimeMSec() < _whenToRetryHeldButton) return;
  const Vec3 place = local.WorldPosition();
  const bool canPlant = BombBearer() == &local && BombCurrentState() == BombState::Picked && PointAround(place);
  const bool canDefuse =
      BombCurrentState() == BombState::Planted && local.Team() == BattleTeam::Swat && IsCloseEnoughToDefuse(place);
  if (!canPlant && !canDefuse) return;
  _whenToRetryHeldButton = BattleTimeMSec() + kRetryMSec;
  canPlant ? SendPlantBombStartedRequest(local) : SendDefuseBombStartedRequest(local);
}

// If a bounce has thrown the bomb out of the map, it falls from where it was dropped again, so that it can be fetched.
// The direction means straight up, because the view throws it forwards and upwards.
void BombPlay::ReturnFallenBomb() {
  constexpr float kMaxFallMetres = 20;  // more than the height of any map
  if (BombCurrentState() != BombState::Dropped) return;
  if (_bomb->CurrentPosition().y < _dropOrigin.y - kMaxFallMetres) _bomb->Drop(_dropOrigin, Vec3(0, 1, 1), 1);
}

// Requests the dropped bomb when the local player of Terror walks over it.
void BombPlay::PickAutomatically() {
  IBattlePlayer& local = *_battle->LocalPlayer();
  const bool isNear =
      BombCurrentState() == BombState::Dropped && !_isRoundOver && !local.IsDead() &&
      local.Team() == BattleTeam::Terror &&
      BattleTimeMSec() > _localPlayerLastBombDropTimeMSec + _parameters.delayBeforePickBombAfterDropMSec &&
      Distance(_bomb->CurrentPosition(), local.WorldPosition()) <
          _parameters.distToPickDroppedBomb - kDistanceMarginMetres;
  // One request per approach. After a refusal the player must step away first.
  _hasSentPickRequest = isNear && (_hasSentPickRequest || SendPickBombRequest(local));
}

void BombPlay::UpdateDisplay() {
  if (!_ui) return;
  using Button = IBombGameModeUI::BombButton;
  const IBattlePlayer& local = *_battle->LocalPlayer();
  const BombState state = BombCurrentState();
  const bool isBearer = BombBearer() == &local;
  const bool isTerror = local.Team() == BattleTeam::Terror;
  const bool isBusy = IsBusy(local);
  const bool canPlant = isBearer && state == BombState::Picked && !_isRoundOver;
  const bool canDefuse = state == BombState::Planted && local.Team() == BattleTeam::Swat && !_isRoundOver;

  _ui->SetDropBombBtnVisibility(canPlant && !isBusy);
  _ui->SetBombButton(isBusy ? (_action->work == Work::Defusing ? Button::Defuse : Button::Plant)
                     : canPlant && PointAround(local.WorldPosition())                               ? Button::Plant
                     : !local.IsDead() && canDefuse && IsCloseEnoughToDefuse(local.WorldPosition()) ? Button::Defuse
                                                                                                    : Button::None);
  _ui->SetPlantingDifusingProgress(isBusy ? std::optional(Progress()) : std::nullopt);
  const bool seesDropped = state == BombState::Dropped && (isTerror || _parameters.allSeeTheDroppedBomb);
  _ui->PointToDroppedBomb(seesDropped && _bomb->View() ? &_bomb->View()->Owner() : nullptr);

  const PlaceDC* const point = state >= BombState::Planting ? ClosestPoint(_bomb->CurrentPosition()) : nullptr;
  if (!point) return;
  // Swat does not see the progress of planting, but the site is marked once the bomb is planted.
  const bool isDone = state == BombState::Planted || state == BombState::Defused;
  const bool isUnderWay = state == (isTerror ? BombState::Planting : BombState::Defusing);
  if (isDone || isUnderWay) _ui->UpdatePointerView(point->Index, isDone ? 1 : Progress());
}
