/*
 * Shows bomb sites and control points as lettered pointers with a progress ring. The base classes
 * place each pointer, then PlacePointer::OnLateFrame adjusts the result for a player at the point
 * or a pointer at the screen's side. State changes go through a controller, which finds the
 * pointer by point id, and the pointer translates the state into a look, a colour and a fill
 * amount for Paint. The controllers cast without a check, so their template must have the matching
 * pointer type.
 */
#include "game/ui/battle/world/pointers/PlantPointPointers.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/battle/modes/ModeProtocol.h"

using namespace engine;
using battle::BombState;

ENGINE_DESCRIBE(PlacePointer) {
  is.Base<HUDUIPointerToWorldV2>();
  using P = PlacePointer;
  is.Fields<&P::_progressSprite, &P::_pointCapturedBackgroundSprite, &P::_insideTextLabel>();
}
ENGINE_DESCRIBE(PlacePointerController) {
  is.Base<HUDPointerControllerBase>();
}
ENGINE_DESCRIBE(BombPlantAreaPointer) {
  is.Base<PlacePointer>();
  is.Fields<&BombPlantAreaPointer::_swatTeamColor, &BombPlantAreaPointer::_terrorTeamColor>();
}
ENGINE_DESCRIBE(BombPlantAreaPointerController) {
  is.Base<PlacePointerController>();
}
ENGINE_DESCRIBE(ControlPointPointer) {
  is.Base<PlacePointer>();
  is.Fields<&ControlPointPointer::_blueTeamColor, &ControlPointPointer::_redTeamColor>();
}
ENGINE_DESCRIBE(ControlPointPointerController) {
  is.Base<PlacePointerController>();
}

// The letter is counted from 'A', so point 2 shows "C". Only the ids 0 to 25 give capital letters.
void PlacePointer::Use(int pointID, float radius) {
  _pointID = pointID;
  _radius = radius;
  _insideTextLabel->SetText(std::string(1, static_cast<char>('A' + pointID)));
}

// The base call must come first, because it writes the position, scale and states that are
// replaced here. The scale from the distance is therefore not used for these pointers.
void PlacePointer::OnLateFrame() {
  constexpr float kStackSpacing = 48, kHeightInsidePoint = 0.22f;
  HUDUIPointerToWorldV2::OnLateFrame();
  // With the default radius of 0 this is never true, as a distance is not negative. Without a
  // camera the distance is the largest float, which also counts as outside.
  const bool isInside = DistanceToTarget() < _radius;
  Owner().SetLocalScale(Vec3::One() * (isInside ? 1.4f : 1));
  if (isInside) {
    // On a parent 1000 units high, the pointer is 220 above the centre.
    Owner().SetLocalPosition({0, kHeightInsidePoint * UiRect::Of(*Owner().Parent()).Size().y, 0});
    HideStates();
  } else if (IsAtSideEdge()) {  // stacks the pointers at the screen's edge in the order of their ids
    // Moves the pointer 48 further from the centre on its own side, so -700 becomes -748. Points
    // 0, 1, 2 and 3 get the heights 96, 48, 0 and -48.
    const float x = Owner().LocalPosition().x;
    Owner().SetLocalPosition(
        {x + std::copysign(kStackSpacing, x), kStackSpacing * static_cast<float>(2 - _pointID), 0});
  }
}

// An idle ring is white whatever colour is passed, and its background is off, so callers need no
// special colour for idle points.
void PlacePointer::Paint(Look look, const Color& color) {
  _progressSprite->SetColor(look == Look::Idle ? Color(1, 1, 1, 1) : color);
  _pointCapturedBackgroundSprite->SetEnabled(look == Look::Done);
  _pointCapturedBackgroundSprite->SetColor(color);
}

void PlacePointerController::AddPointer(int pointID, const SceneObject& place, float delayInSec, float radius) {
  auto& pointer = static_cast<PlacePointer&>(HUDPointerControllerBase::AddPointer(pointID, place, delayInSec));
  pointer.Use(pointID, radius);
  // The id is also the index, so it must not be negative. Adding point 2 first makes three
  // elements, of which 0 and 1 are null until their points are added.
  if (std::cmp_greater_equal(pointID, _places.size())) _places.resize(pointID + 1);
  _places[pointID] = &pointer;
}

void PlacePointerController::SetActivePointers(bool active) {
  for (const Ref<PlacePointer>& place : _places) {
    // Skips ids without a pointer. Hidden pointers keep their ids and can be shown again.
    if (place) active ? place->Enable() : place->Disable();
  }
}

// `std::cmp_less` compares the signed id with the unsigned size by value, without a conversion.
PlacePointer* PlacePointerController::PointerOf(int pointID) const {
  return std::cmp_less(pointID, _places.size()) ? _places[pointID].Get() : nullptr;
}

// --- The bomb

void BombPlantAreaPointer::UpdatePointerView(BombState state, float progress) {
  _progressSprite->SetFillAmount(progress);
  // After an explosion the ring gets its new fill amount, but colour and background stay as they
  // were.
  if (state == BombState::Exploded) return;
  const bool isUnderWay = state == BombState::Planting || state == BombState::Defusing;
  const bool isDone = state == BombState::Planted || state == BombState::Defused;
  // Planting at 0.4 shows a ring filled to 40% in the terror team's colour without the background.
  // Planted adds the background. Defusing switches to the swat team's colour, again without
  // background.
  Paint(isDone       ? Look::Done
        : isUnderWay ? Look::UnderWay
                     : Look::Idle,
        state == BombState::Defusing || state == BombState::Defused ? _swatTeamColor : _terrorTeamColor);
}

void BombPlantAreaPointerController::UpdatePointerView(int pointID, BombState state, float progress) {
  if (auto* const site = static_cast<BombPlantAreaPointer*>(PointerOf(pointID))) {
    site->UpdatePointerView(state, progress);
  }
}

// --- Control points

void ControlPointPointer::UpdatePointerView(ControlPointState state, bool isLocalUserTeam, float progress) {
  // A neutral point has a full white ring.
  _progressSprite->SetFillAmount(state == ControlPointState::None ? 1 : progress);
  // States other than Captured and Capture are idle, which makes the ring white.
  Paint(state == ControlPointState::Captured  ? Look::Done
        : state == ControlPointState::Capture ? Look::UnderWay
                                              : Look::Idle,
        isLocalUserTeam ? _blueTeamColor : _redTeamColor);
}

// An unknown id is logged as an error here, whereas the bomb controller ignores it silently.
void ControlPointPointerController::UpdatePointerView(int pointID, ControlPointState state, bool isLocalUserTeam,
                                                      float progress) {
  auto* const point = static_cast<ControlPointPointer*>(PointerOf(pointID));
  if (point) return point->UpdatePointerView(state, isLocalUserTeam, progress);
  Log::Error("[ControlPointPointerController.UpdatePointerView] Can't find control point with id '{0}'!", pointID);
}
