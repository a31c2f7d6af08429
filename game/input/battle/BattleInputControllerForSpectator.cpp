#include "game/input/battle/BattleInputControllerForSpectator.h"

#include "engine/base/Log.h"
#include "game/input/actions/PlayerInputActions.h"

using namespace engine;
using SpectatorInput = BattleInputControllerForSpectator;

ENGINE_DESCRIBE(BattleInputControllerForSpectator) {
  is.Base<BattleInputController>();
}

SpectatorInput& SpectatorInput::CreateControllerForSpectator(IControlledSpectator& localPlayer,
                                                             IControlledBattle& battle) {
  SpectatorInput& controller = Create<SpectatorInput>(localPlayer, battle);
  controller._localPlayerForSpectator = &localPlayer;
  return controller;
}

void SpectatorInput::CreateInputActionWrappers() {
  BattleInputController::CreateInputActionWrappers();
  _spectator_InputActionsWrapper = AddWrapper<Spectator_InputActionWrapper>(_playerInputActions->Spectator.Get, *this);
}

void SpectatorInput::SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper) {
  Log::Info("[BattleInputControllerForSpectator.SetCurrentPlayerActionMap {0}] prev={1}", wrapper.Name(),
            _curInputActionsWrapper ? _curInputActionsWrapper->Name() : "");
  _curInputActionsWrapper = _spectator_InputActionsWrapper;
  if (!HasPopupMap()) _curInputActionsWrapper->Enable();
}

void SpectatorInput::ReadValues() {
  const PlayerInputActions::SpectatorActions& actions = _playerInputActions->Spectator;
  ReadVectors(actions.Looking, actions.Moving);
  _moveUpDownInput = actions.MovingUpDown.ReadValue().x;
  _zoomDeltaInput = actions.Zoom.ReadValue().y;
}
