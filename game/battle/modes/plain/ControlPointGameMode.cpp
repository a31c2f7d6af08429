/*
 * Keeps the markers of the control points in step with the server and passes each change on to the
 * UI. InitializationData reads the places and spawns the markers; InitGameModeUIController hands
 * these markers to the UI, so it has to run afterwards. States arrive in two ways, from the join
 * state and from unique events, and both end in SetPointState, which writes the marker before it
 * informs the UI and the listeners.
 */
#include "game/battle/modes/plain/ControlPointGameMode.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/PlaceMarkers.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/ControlPointEvents.h"
#include "game/net/battle/modes/ModeStates.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<ControlPointGameMode> controlPointsRow(GameModeType::CONTROL_POINTS);

}  // namespace

ControlPointGameMode::ControlPointGameMode(IBattle& battle) : RespawnGameMode(GameModeType::CONTROL_POINTS, battle) {
  // Hide the points at the end, because the podium stands at one of them.
  OnGameModeFinishedEvent.Add(this, [this] {
    for (const Ref<ControlPoint>& point : _points) {
      // Entries can be null, so they are checked here as in SetPointState.
      if (point) point->Owner().SetActive(false);
    }
  });
}

ControlPointGameMode::~ControlPointGameMode() = default;

// The cast gives null both without a UI and for a UI that does not implement this interface, so
// callers need one check.
IControlPointGameModeUI* ControlPointGameMode::PointsUI() const {
  return dynamic_cast<IControlPointGameModeUI*>(_gameModeUICtrl.Get());
}

void ControlPointGameMode::InitializationData(const BaseGameModeData& gameModeData,
                                              const ScoreDataDataContract& scoresData) {
  RespawnGameMode::InitializationData(gameModeData, scoresData);
  _places = ReadRecord<PlacesCommonDataDC>(gameModeData.GameModeCommonData).Places;
  // The position in this vector is the index by which the server's states and events address a
  // point, so its order must not change.
  _points = SpawnPlaceMarkers(*_battle, _places, "ControlPoint");
}

void ControlPointGameMode::InitGameModeUIController(IGameModeUI& gameModeUICtrl) {
  RespawnGameMode::InitGameModeUIController(gameModeUICtrl);
  if (IControlPointGameModeUI* const ui = PointsUI()) ui->InitControlPoints(_points);
}

// --- State of the points

ModeStateDataDC ControlPointGameMode::ReadJoinState(const Dictionary& state) {
  // Returns just the part of the record that the base class needs. ProcessJoinGameModeState reads
  // the same record again for the points.
  const auto joined = ReadRecord<ControlPointsModeStateDataDC>(state);
  return {joined.CurrentGameModeState, joined.WhenCurStateWillFinish, std::nullopt};
}

void ControlPointGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  RespawnGameMode::ProcessJoinGameModeState(joined);
  const auto state = ReadRecord<ControlPointsModeStateDataDC>(JoinState());
  // The key of the map is ignored, because SetPointState takes the index from the state itself.
  for (const auto& [index, point] : state.ControlPointsState) SetPointState(point);
}

void ControlPointGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  const auto* const point = dynamic_cast<const ControlPointBaseUniqueEvent*>(&ev);
  if (!point) return RespawnGameMode::ProcessGameModeUniqueEvent(ev);
  ControlPointStateData now{.Index = point->PointIndex};
  if (const auto* const state = dynamic_cast<const PointStateEvent*>(point)) {
    now.CurrentState = state->PointState;
    now.Team = state->PointOwnerTeam;
  }
  // This is tested apart from the state above, not as an alternative, so one event can supply both
  // the owner and the progress.
  if (const auto* const progress = dynamic_cast<const PointProgressEvent*>(point)) now.Progress = progress->Progress;
  // Has to follow the progress above, because a capture overrides it: a captured point shows 100
  // even if the event says 97.
  if (point->UniqueEventType == ControlPointsUniqueEventType::PointCaptured) now.Progress = 100;
  SetPointState(now);
}

void ControlPointGameMode::SetPointState(const ControlPointStateData& now) {
  // With three markers, the indices 0 to 2 reach a marker and 3 gives null. Such a state is
  // dropped without a message.
  ControlPoint* const point = now.Index < _points.size() ? _points[now.Index].Get() : nullptr;
  if (!point) return;
  // A point in the state None is passed on with team 0, whatever team the server's data names.
  const BattleTeam team = now.CurrentState == ControlPointState::None ? BattleTeam{0} : now.Team;
  point->SetTeam(static_cast<int>(team), static_cast<int>(_localPlayer->Team()));
  point->State = now.CurrentState;
  point->Progress = now.Progress;
  // The UI and the listeners get the marker itself, so its team, state and progress must all be
  // set before this.
  if (IControlPointGameModeUI* const ui = PointsUI()) ui->UpdatePointerView(*point);
  OnPointStateChangedEvent(*point);
}
