#pragma once

// The layers of scene objects. Cameras draw by them, rays meet by them, and bodies collide by them.
struct LayersHelper {
  static constexpr int DEFAULT = 0;  // the map
  static constexpr int IGNORE_RAYCAST = 2;
  static constexpr int BROKEN_ITEM = 6;        // scenery that stops shots
  static constexpr int WEAPON_CAMERA = 8;      // the player's own arms and weapon
  static constexpr int IGNORE_MY_PHYSICS = 9;  // the player's own body
  static constexpr int IGNORE_PHYSICS = 10;    // the other fighters, and where they can be hit
  static constexpr int MENU_TUTORIAL = 14;     // copies of what the menu shows
  static constexpr int DROPPED_WEAPON = 21;
  static constexpr int AI_RESERVE_1 = 23;
  static constexpr int LOCAL_PLAYER_WEAR = 24;
  static constexpr int FOR_LOCAL_BOTS_HIT_COLLIDER = 25;  // where the bots of this client can hit its player
  static constexpr int AIM_BLOCKING = 26;                 // stops the sight and no shot: smoke
  static constexpr int BATTLE_UNIT = 30;

  template <class... Layers>
  static constexpr int Mask(Layers... layers) {
    return (0 | ... | (1 << layers));
  }
};
