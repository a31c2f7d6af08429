#include "game/uikit/controls/InputFieldRefocus.h"

#include "engine/device/SystemDialogs.h"
#include "engine/input/Devices.h"
#include "engine/ui/InputField.h"

using namespace engine;

ENGINE_DESCRIBE(InputFieldRefocus) {}

void InputFieldRefocus::OnPointerClick(const PointerEvent&) {
  InputField* const field = GetComponent<InputField>();
  // With a physical keyboard, a click only moves the caret and must not end the editing.
  if (!field || !field->IsFocused() || !Devices::HasTouchScreen()) return;
  if (ScreenKeyboard::IsAvailable() && ScreenKeyboard::Get().IsShown()) return;
  field->Deactivate();
  field->Activate();
}
