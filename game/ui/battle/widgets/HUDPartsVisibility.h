#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"
#include "game/profile/items/Grenade.h"

class GameModeConfigs;

// A part of the HUD that can be hidden temporarily, and then returns to its former state.
class HUDPartVisibilityCtrlV2 : public engine::Component {
 public:
  virtual void Init(GameModeType, const GameModeConfigs&) {}
  void SaveDefaultState();  // only the first call has an effect
  bool CurrentState() const { return MainObj().IsActiveSelf(); }

  virtual void ChangeState(bool active);
  // Shows or hides the part, for example when an option changes. If ChangeState has hidden the part, `isWanted` takes
  // effect when the part is restored.
  void SetWanted(bool isWanted);
  static void SetWanted(engine::SceneObject& part, bool isWanted);  // also for objects without this component
  // Undoes one call of ChangeState(false). If both a killstreak and the bomb have hidden the part, it is shown again
  // after the second call.
  void RestoreState();
  void ResetToDefault();

  static void Describe(engine::ClassBuilder<HUDPartVisibilityCtrlV2>& is);

 private:
  engine::SceneObject& MainObj() const { return _mainObj ? *_mainObj : Owner(); }

  engine::Ref<engine::SceneObject> _mainObj;  // null: the component's own object
  int _hideCount = 0;
  bool _isWanted = false;  // the state to restore
  std::optional<bool> _defaultState;
};
using HUDPartVisibilityCtrl = HUDPartVisibilityCtrlV2;

// A grenade button. In the deathmatch with knives, the server's configuration decides whether it is visible.
class HUDGrenadeBtnVisibilityCtrlV2 : public HUDPartVisibilityCtrlV2 {
 public:
  void Init(GameModeType gameMode, const GameModeConfigs& configs) override;
  void ChangeState(bool active) override { HUDPartVisibilityCtrlV2::ChangeState(_canUseThisGrenade.value_or(active)); }
  static void Describe(engine::ClassBuilder<HUDGrenadeBtnVisibilityCtrlV2>& is);

 private:
  GrenadeSlotType _slot = GrenadeSlotType::None;
  std::optional<bool> _canUseThisGrenade;
};

// Hides the parts of the HUD that a mode does not need, or those that the player cannot use while he plants or defuses
// its bomb. Has no effect for modes without a list in `_data`.
class HUDPartsVisibilityControllerForGameMode : public engine::Component {
 public:
  struct DataBinding {
    GameModeType GameMode = GameModeType::NONE;
    bool IsForGood = false;  // hidden for the whole battle, not only temporarily
    std::vector<engine::Ref<HUDPartVisibilityCtrlV2>> Parts;
    static void Describe(engine::ClassBuilder<DataBinding>& is);
  };

  void Init(GameModeType gm, const GameModeConfigs& configs);
  void ChangeState(bool visible);
  void RestoreState();
  // Restores the state that the parts had at Init, unless IsForGood is set. Called at the start of a round.
  void ResetToDefaults();

  static void Describe(engine::ClassBuilder<HUDPartsVisibilityControllerForGameMode>& is);

 private:
  template <class Step>
  void ForEachPart(Step step);

  std::vector<DataBinding> _data;
  DataBinding _curData;
};

// Defines whether the tutorial destroys or hides an object. Widgets without this component are hidden.
class HUDTutorialObject : public engine::Component {
 public:
  bool MustBeDestroyedForTutor = false, MustBeDisabledForTutor = true;
  static void Describe(engine::ClassBuilder<HUDTutorialObject>& is);
};

// Hides the widgets of the HUD at the start of the tutorial. The tutorial shows each widget when it explains it.
class HUDTutorialLayout {
 public:
  explicit HUDTutorialLayout(engine::SceneObject& hudObj) : _hudObj(&hudObj) {}
  void Prepare();

 private:
  engine::Ref<engine::SceneObject> _hudObj;
};
