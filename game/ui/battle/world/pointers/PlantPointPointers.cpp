#include "game/ui/battle/world/pointers/PlantPointPointers.h"

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/battle/modes/ModeProtocol.h"

using namespace engine;
using battle::BombState;

ENGINE_DESCRIBE(BombPlantAreaPointer) {
  is.Base<HUDUIPointerToWorldV2>();
  using P = BombPlantAreaPointer;
  is.Fields<&P::_swatTeamColor, &P::_terrorTeamColor, &P::_progressSprite, &P::_pointCapturedBackgroundSprite,
            &P::_insideTextLabel>();
}

void BombPlantAreaPointer::Use(char letter) {
  _insideTextLabel->SetText(std::string(1, letter));
}

void BombPlantAreaPointer::UpdatePointerView(BombState state, bool isLocalUserTeamSwat, float progress) {
  _progressSprite->SetFillAmount(progress);
  if (state == BombState::Exploded) return;
  const Color ownColor = isLocalUserTeamSwat ? _swatTeamColor : _terrorTeamColor;
  const bool isUnderWay = state == BombState::Planting || state == BombState::Defusing;
  const bool isDone = state == BombState::Planted || state == BombState::Defused;
  _insideTextLabel->SetColor(isDone ? ownColor : Color(1, 1, 1, 1));
  _progressSprite->SetColor(isUnderWay || isDone ? ownColor : Color(1, 1, 1, 1));
  _pointCapturedBackgroundSprite->SetEnabled(isDone);
  _pointCapturedBackgroundSprite->SetColor(ownColor);
}

ENGINE_DESCRIBE(BombPlantAreaPointerController) {
  is.Base<HUDPointerControllerBase>();
}

void BombPlantAreaPointerController::AddPointer(int pointID, const SceneObject& site, float delayInSec) {
  auto& pointer = static_cast<BombPlantAreaPointer&>(HUDPointerControllerBase::AddPointer(pointID, site, delayInSec));
  pointer.Use(static_cast<char>('A' + pointID));
  if (std::cmp_greater_equal(pointID, _sites.size())) _sites.resize(pointID + 1);
  _sites[pointID] = &pointer;
}

void BombPlantAreaPointerController::SetActivePointers(bool active) {
  for (const Ref<BombPlantAreaPointer>& site : _sites) {
    if (site) active ? site->Enable() : site->Disable();
  }
}

void BombPlantAreaPointerController::UpdatePointerView(int pointID, BombState state, bool isLocalUserTeamSwat,
                                                       float progress) {
  if (std::cmp_less(pointID, _sites.size()) && _sites[pointID]) {
    _sites[pointID]->UpdatePointerView(state, isLocalUserTeamSwat, progress);
  }
}
