#pragma once

#include "engine/input/InputActionAsset.h"

// This folder defines the input actions of a battle and forwards them to their handlers.

// One copy of the battle's controls (assets/Input/PlayerInputActions.txt). The constructor looks up all action maps,
// and the actions that are read every frame. It throws std::out_of_range if one is missing.
struct PlayerInputActions {
  using Map = engine::InputActionMap;
  using Action = engine::InputAction;

  struct Player_MovementActions {
    Map& Get;
    Action& Looking = Get.Action("Looking");
    Action& Moving = Get.Action("Moving");
  };
  struct SpectatorActions {
    Map& Get;
    Action& Looking = Get.Action("Looking");
    Action& Moving = Get.Action("Moving");
    Action& MovingUpDown = Get.Action("MovingUpDown");
    Action& Zoom = Get.Action("Zoom");
  };

  engine::InputActionAsset asset{"PlayerInputActions"};

  Map& Player = asset.Map("Player");
  Map& Player_Shop = asset.Map("Player_Shop");
  Map& Player_Tutorial = asset.Map("Player_Tutorial");
  SpectatorActions Spectator{asset.Map("Spectator")};
  Player_MovementActions Player_Movement{asset.Map("Player_Movement")};
  Map& Player_Killstreak_Turret = asset.Map("Player_Killstreak_Turret");
  Map& Player_Killstreak_Shield = asset.Map("Player_Killstreak_Shield");
  Map& Player_Killstreak_RocketLauncher = asset.Map("Player_Killstreak_RocketLauncher");
  Map& Player_Killstreak_Flamer = asset.Map("Player_Killstreak_Flamer");
  Map& Player_Killstreak_Juggernaut = asset.Map("Player_Killstreak_Juggernaut");
  Map& Player_Killstreak_Wall = asset.Map("Player_Killstreak_Wall");
  Map& Player_Killstreak_EnergyShield = asset.Map("Player_Killstreak_EnergyShield");
  Map& Player_Killstreak_MGPlane = asset.Map("Player_Killstreak_MGPlane");
  Map& Player_Zoom_Actions = asset.Map("Player_Zoom_Actions");
  Map& UI_TabScoresPopup = asset.Map("UI_TabScoresPopup");
  Map& UI_GameMenuPopup = asset.Map("UI_GameMenuPopup");
  Map& UI_RespawnPopup = asset.Map("UI_RespawnPopup");
  Map& UI_SettingsPopup = asset.Map("UI_SettingsPopup");
  Map& UI_ChatPopup = asset.Map("UI_ChatPopup");
  Map& UI_Default = asset.Map("UI_Default");
};
