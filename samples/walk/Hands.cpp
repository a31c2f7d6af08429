/*
 * Turns the game's input into one Wishes value a frame. OnCreate makes the input controller with
 * this component as both its fighter and its battle. Callbacks set flags, and TakeWishes combines
 * them with the polled movement and buttons.
 */
#include "samples/walk/Hands.h"

#include "engine/scene/Template.h"
#include "game/input/battle/BattleInputController.h"
#include "game/input/hud/EnhancedTouchController.h"
#include "game/ui/kit/InfoPopup.h"
#include "game/ui/kit/PopupManagerV2.h"

using namespace engine;

namespace samples {

void Hands::OnCreate() {
  BattleInputController& input = BattleInputController::CreateController(*this, *this);
  input.SkipEnterBattlePopup();
  _input = &input;
  _touchControls = Templates::Instantiate("Samples/TouchControls");
}

// Clears the trigger and reload flags as it reads them, so a second call in the same frame would
// miss them. A trigger pulled and released between two calls still fires once.
Wishes Hands::TakeWishes() {
  _touchControls->SetActive(EnhancedTouchController::Instance().HasTouchscreen());
  _input->CustomUpdate();
  const Vec2 move = _input->MoveInputVector();
  const bool isJumpPressed = _input->IsJumpPressed();
  // Shortens diagonals: (1, 1) becomes about (0.71, 0.71), while a half-pushed stick keeps its
  // 0.5. A held jump button counts in its first frame only.
  return {.move = move.SqrLength() > 1 ? move.Normalized() : move,
          .turn = _input->LookInputVector() * Vec2{1, 0.5f},  // as a fighter looks: half as fast up and down
          .jumps = !std::exchange(_wasJumpPressed, isJumpPressed) && isJumpPressed,
          .crouches = _input->IsCrouchPressed(),
          .fires = std::exchange(_hasPulledTrigger, false) || _fires,
          .aims = _zoom,
          .reloads = std::exchange(_reloads, false)};
}

void Hands::ShowGameMenuPopup() {
  InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>(PopupPriority::Normal);
  if (!popup) return;
  popup->FillWithLocalization("Walk/titleControls", "Walk/txtControls");
  popup->FillButtonsWithLocalization("Walk/btnGoOn");
}

}  // namespace samples
