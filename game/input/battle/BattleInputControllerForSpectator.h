#pragma once

#include "game/input/battle/BattleInputController.h"

// The controls of a spectator. They always use the action map "Spectator", whatever happens in the battle.
class BattleInputControllerForSpectator : public BattleInputController, public IInputActionsHandlerForSpectator {
 public:
  static BattleInputControllerForSpectator& CreateControllerForSpectator(IControlledSpectator& localPlayer,
                                                                         IControlledBattle& battle);

  // While a popup is open, MoveUpDownInput and ZoomDeltaInput keep their last values.
  float MoveUpDownInput() const { return _moveUpDownInput; }
  float ZoomDeltaInput() const { return _zoomDeltaInput; }  // notches of the wheel

  void OnNextPlayerPerformed() override { _localPlayerForSpectator->FollowNextPlayer(); }
  void OnPrevPlayerPerformed() override { _localPlayerForSpectator->FollowPrevPlayer(); }
  void OnUnfollowPlayerPerformed() override { _localPlayerForSpectator->UnfollowPlayer(); }
  void OnToggleViewTypePerformed() override { _localPlayerForSpectator->ToggleViewType(); }

  static void Describe(engine::ClassBuilder<BattleInputControllerForSpectator>& is);

 private:
  void CreateInputActionWrappers() override;
  void SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper) override;
  void ReadValues() override;

  engine::Ref<BaseInputActionWrapper> _spectator_InputActionsWrapper;
  engine::Ref<IControlledSpectator> _localPlayerForSpectator;
  float _moveUpDownInput = 0, _zoomDeltaInput = 0;
};
