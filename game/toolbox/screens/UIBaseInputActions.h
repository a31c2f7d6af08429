/*
 * Loads an input asset by name and binds references to the actions of its "UI" map, so that users
 * need no lookups by name.
 */
#pragma once

#include "engine/input/InputActionAsset.h"

// Input actions for pointing and cancelling (assets/Input/UIBaseInputActions.txt).
struct UIBaseInputActions {
  struct UIActions {
    // Declared first because the initialisers below call it.
    engine::InputActionMap& Get;
    engine::InputAction& Point = Get.Action("Point");
    engine::InputAction& Click = Get.Action("Click");
    engine::InputAction& ScrollWheel = Get.Action("ScrollWheel");
    engine::InputAction& RightClick = Get.Action("RightClick");
    engine::InputAction& Cancel = Get.Action("Cancel");
  };

  // Must stay above UI, since members are initialised in the order of their declaration.
  engine::InputActionAsset asset{"UIBaseInputActions"};
  UIActions UI{asset.Map("UI")};
};
