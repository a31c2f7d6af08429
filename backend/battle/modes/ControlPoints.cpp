#include "backend/battle/modes/ControlPoints.h"

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(ControlPointsTuning) {
  is.Fields<&ControlPointsTuning::capture, &ControlPointsTuning::pay>();
}

ControlPoints::ControlPoints(ModeFlow& flow)
    : _flow(flow), _tuning(ModeTuning::Read<ControlPointsTuning>(flow.Type())) {
  const MapPlaces* const places = flow.GetFight().Places();
  for (const MapPlace& place : places ? places->ControlPoints : std::vector<MapPlace>()) {
    _points.push_back({.index = static_cast<uint8_t>(_points.size()), .place = place});
  }
}

void ControlPoints::OnState(GameModeState state) {
  if (state != GameModeState::Round) return;
  _lastTick = _flow.GetFight().Now();
  _nextPay = _lastTick + 1000;
}

void ControlPoints::Tick() {
  if (_flow.State() != GameModeState::Round) return;
  for (Point& point : _points) Advance(point);
  Fight& fight = _flow.GetFight();
  _lastTick = fight.Now();
  for (; _nextPay <= _lastTick; _nextPay += 1000) {
    for (const Point& point : _points) {
      if (point.state == ControlPointState::Captured) fight.teamScores.at(point.team) += _tuning.pay;
    }
  }
}

float ControlPoints::SpeedOf(int fighters) const {
  return 100'000.f / _tuning.capture.at(std::min<size_t>(fighters, _tuning.capture.size()) - 1);
}

// Updates the capture progress of the point. It does not change while fighters of both teams are inside. If nobody is
// inside, it slowly returns to 100 for a captured point, and to 0 for an unfinished capture.
void ControlPoints::Advance(Point& point) {
  Fight& fight = _flow.GetFight();
  std::map<BattleTeam, int> inside;
  for (const Fighter& fighter : fight.Fighters()) {
    const bool isInside =
        fighter.life && Distance(fighter.life->moveHistory.Place(), point.place.Position) < point.place.Radius;
    if (isInside) ++inside[fighter.team];
  }
  const float seconds = 0.001f * static_cast<float>(fight.Now() - _lastTick);
  if (inside.size() == 1) {
    const auto [team, fighters] = *inside.begin();
    const float change = SpeedOf(fighters) * seconds;
    return point.team == kNobody || point.team == team ? Take(point, team, change) : Lose(point, team, change);
  }
  if (!inside.empty() || point.team == kNobody) return;
  const float drift = SpeedOf(1) * seconds;
  point.state == ControlPointState::Captured ? Take(point, point.team, drift) : Lose(point, kNobody, drift);
}

void ControlPoints::Take(Point& point, BattleTeam team, float change) {
  if (point.state == ControlPointState::Captured && point.progress >= 100) return;
  const bool isNew = point.state == ControlPointState::None;
  const bool isRegained = point.state == ControlPointState::Captured;
  point.team = team;
  point.isFalling = false;
  if (isNew) point.state = ControlPointState::Capture;
  point.progress = std::min(point.progress + change, 100.f);
  if (point.progress < 100)
    return isNew ? SendState<PointCapturingEvent>(point) : SendState<PointProgressChangedEvent>(point);
  point.state = ControlPointState::Captured;
  SendState<PointCapturedEvent>(point);
  if (!isRegained) RewardThoseInside(point, team, RewardType::ControlPointCapture);
}

// Reduces the capture progress of the point. `attackers` is the enemy team inside the point. It is kNobody if the point
// is empty, because the team that was capturing it has left.
void ControlPoints::Lose(Point& point, BattleTeam attackers, float change) {
  const bool isHeld = point.state == ControlPointState::Captured;
  const bool isNew = isHeld && !std::exchange(point.isFalling, true);
  point.progress = std::max(point.progress - change, 0.f);
  if (point.progress > 0)
    return isNew ? SendState<PointReleasingEvent>(point) : SendState<PointProgressChangedEvent>(point);
  point.team = kNobody;
  point.state = ControlPointState::None;
  point.isFalling = false;
  if (!isHeld) return SendState<PointRessetedEvent>(point);
  SendState<PointReleasedEvent>(point);
  RewardThoseInside(point, attackers, RewardType::ControlPointRelease);
}

template <class Event>
void ControlPoints::SendState(Point& point) {
  constexpr int kMinUpdateIntervalMSec = 250;
  const int now = _flow.GetFight().Now(), progress = static_cast<int>(point.progress);
  if constexpr (std::same_as<Event, PointProgressChangedEvent>) {
    if (now < point.nextUpdateAt || progress == point.sentProgress) return;
  }
  point.nextUpdateAt = now + kMinUpdateIntervalMSec;
  point.sentProgress = progress;
  Event event;
  event.PointIndex = point.index;
  if constexpr (requires { event.PointState; }) {
    event.PointState = point.state;
    event.PointOwnerTeam = point.team;
  }
  if constexpr (requires { event.Progress; }) event.Progress = static_cast<uint8_t>(progress);
  _flow.GetFight().SendToAll(event);
}

void ControlPoints::RewardThoseInside(const Point& point, BattleTeam team, RewardType reward) {
  for (Fighter& fighter : _flow.GetFight().Fighters()) {
    if (fighter.team != team || !fighter.life) continue;
    if (Distance(fighter.life->moveHistory.Place(), point.place.Position) < point.place.Radius) {
      _flow.GetFight().Reward(fighter, reward);
    }
  }
}

std::optional<Dictionary> ControlPoints::CommonData() const {
  PlacesCommonDataDC common;
  for (const Point& point : _points) common.Places.push_back({point.index, point.place.Position, point.place.Radius});
  return WriteRecord(common);
}

std::optional<Dictionary> ControlPoints::StateData(const ModeStateDataDC& now) const {
  ControlPointsModeStateDataDC state{now.CurrentGameModeState, {}, now.WhenCurStateWillFinish};
  for (const Point& point : _points) {
    state.ControlPointsState[point.index] = {point.index, point.team, point.state,
                                             static_cast<uint8_t>(point.progress)};
  }
  return WriteRecord(state);
}

}  // namespace backend
