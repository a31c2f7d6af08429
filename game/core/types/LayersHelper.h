#pragma once

// The layers of scene objects. Cameras, raycasts and collisions select objects by layer.
struct LayersHelper {
  static constexpr int DEFAULT = 0;  // the map's geometry, and objects for which no layer was set
  static constexpr int IGNORE_RAYCAST = 2;
  static constexpr int BROKEN_ITEM = 6;        // scenery out of reach, such as ships
  static constexpr int WEAPON_CAMERA = 8;      // the local player's arms and weapon in first person
  static constexpr int IGNORE_MY_PHYSICS = 9;  // the local player's body
  static constexpr int IGNORE_PHYSICS = 10;    // other fighters and their hit colliders
  static constexpr int MENU_TUTORIAL = 14;     // copies of menu widgets for the menu tutorial
  static constexpr int DROPPED_WEAPON = 21;
  static constexpr int SHIELD_PIECE = 22;  // pieces of a broken shield
  static constexpr int AI_RESERVE_1 = 23;
  static constexpr int LOCAL_PLAYER_WEAR = 24;
  static constexpr int FOR_LOCAL_BOTS_HIT_COLLIDER = 25;  // hit colliders of the local player, for this client's bots
  static constexpr int AIM_BLOCKING = 26;                 // smoke: blocks aiming, but not shots
  static constexpr int BATTLE_UNIT = 30;

  static constexpr int kMapLayers = 1 << DEFAULT | 1 << BROKEN_ITEM;  // mask of everything solid on the map

  template <class... Layers>
  static constexpr int Mask(Layers... layers) {
    return (0 | ... | (1 << layers));
  }
};
