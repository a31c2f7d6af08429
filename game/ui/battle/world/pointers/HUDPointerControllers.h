#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/ui/battle/world/pointers/UIPointerToWorldObjectV2.h"

class BattleUnitBase;
class IBattle;
class IBattlePlayer;
namespace engine {
class Image;
}

// Manages pointers by the id of their target, and reuses free ones. Its object covers the screen and contains the
// inactive template. Calls with an unknown id do nothing.
class HUDPointerControllerBase : public engine::Component {
 public:
  void UpdatePointerVisibility(int64_t id, bool isVisible);
  void DisablePointer(int64_t id) { UpdatePointerVisibility(id, false); }
  void FreePointer(int64_t id);  // also hides the pointer
  void ResetView();
  HUDUIPointerToWorldV2* FindPointer(int64_t id) const;  // null if the target has no pointer

  static void Describe(engine::ClassBuilder<HUDPointerControllerBase>& is);

 protected:
  HUDUIPointerToWorldV2& AddPointer(int64_t id, const engine::SceneObject& target, float delayInSec);

 private:
  struct Entry {
    std::optional<int64_t> id;  // empty: the pointer is free
    engine::Ref<HUDUIPointerToWorldV2> pointer;
  };
  engine::Ref<HUDUIPointerToWorldV2> _template;
  std::vector<Entry> _pointers;
};

// The pointer to a grenade, with its icon.
class HUDGrenadeUIPointerWrapperV2 : public HUDUIPointerToWorldV2 {
 public:
  struct GrenadeViewData {
    std::string _systemName;
    engine::Color _spriteColor;
    static void Describe(engine::ClassBuilder<GrenadeViewData>& is);
  };
  void Fill(const std::string& grenadeSystemName);
  static void Describe(engine::ClassBuilder<HUDGrenadeUIPointerWrapperV2>& is);

 private:
  engine::Ref<engine::Image> _grenadeSprite;
  std::vector<GrenadeViewData> _grenadeSpriteViewData;  // colours of grenade icons; icons that are not listed are white
};

// Warns the player of grenades near him.
class HUDGrenadePointerControllerV2 : public HUDPointerControllerBase {
 public:
  // Does nothing while the HUD is hidden.
  void AddPointer(int64_t grenadeID, const engine::SceneObject& grenade, const std::string& grenadeSystemName,
                  float delayInSec);
  static void Describe(engine::ClassBuilder<HUDGrenadePointerControllerV2>& is);
};

// Marks all living enemies and their units for a player in a plane.
class HUDAirplaneEnemyPointerControllerV2 : public HUDPointerControllerBase {
 public:
  // Added to the ids of battle units, because the ids below 256 belong to fighters.
  static constexpr int BATTLE_UNITS_UI_POINTERS_IDS_OFFSET = 256;

  void Activate(IBattle& battle);
  void Deactivate();
  static void Describe(engine::ClassBuilder<HUDAirplaneEnemyPointerControllerV2>& is);

 private:
  void OnPlayerSpawned(const IBattlePlayer& player);
  void OnBattleUnitHasBeenAdded(const BattleUnitBase& unit);
  void OnBattleUnitHasBeenRemoved(const BattleUnitBase& unit);  // also called for destroyed units

  engine::Ref<IBattle> _battle;  // null while deactivated
  engine::Subscriptions _subscriptions;
};
