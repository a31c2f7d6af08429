#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"
#include "game/profile/items/Grenade.h"

class GameModeConfigs;

// A part of the display that is switched off for a while, and then put back as it was.
class HUDPartVisibilityCtrlV2 : public engine::Component {
 public:
  virtual void Init(GameModeType, const GameModeConfigs&) {}
  void SaveDefaultState();  // the first call counts
  bool CurrentState() const { return MainObj().IsActiveSelf(); }

  virtual void ChangeState(bool active);
  // Whether there is such a control at all, as the player's options have it. It is seen once nobody hides it.
  void SetWanted(bool isWanted);
  static void SetWanted(engine::SceneObject& part, bool isWanted);  // of a part that perhaps nobody ever hides
  // Takes one ChangeState(false) back. A killstreak and the bomb may hide the same part: the last one brings it back.
  void RestoreState();
  void ResetToDefault();

  static void Describe(engine::ClassBuilder<HUDPartVisibilityCtrlV2>& is);

 private:
  engine::SceneObject& MainObj() const { return _mainObj ? *_mainObj : Owner(); }

  engine::Ref<engine::SceneObject> _mainObj;  // null: its own
  int _hiddenBy = 0;
  bool _isWanted = false;  // when the last of them lets go
  std::optional<bool> _defaultState;
};
using HUDPartVisibilityCtrl = HUDPartVisibilityCtrlV2;

// A grenade's slot: in a deathmatch with knives the server alone says whether it is there.
class HUDGrenadeBtnVisibilityCtrlV2 : public HUDPartVisibilityCtrlV2 {
 public:
  void Init(GameModeType gameMode, const GameModeConfigs& configs) override;
  void ChangeState(bool active) override { HUDPartVisibilityCtrlV2::ChangeState(_canUseThisGrenade.value_or(active)); }
  static void Describe(engine::ClassBuilder<HUDGrenadeBtnVisibilityCtrlV2>& is);

 private:
  GrenadeSlotType _slot = GrenadeSlotType::None;
  std::optional<bool> _canUseThisGrenade;
};

// The parts that a mode does without, or that go while the player is busy with its bomb. For a mode that has no list
// here it does nothing.
class HUDPartsVisibilityControllerForGameMode : public engine::Component {
 public:
  struct DataBinding {
    GameModeType GameMode = GameModeType::NONE;
    bool IsForGood = false;  // else they go only for a while
    std::vector<engine::Ref<HUDPartVisibilityCtrlV2>> Parts;
    static void Describe(engine::ClassBuilder<DataBinding>& is);
  };

  void Init(GameModeType gm, const GameModeConfigs& configs);
  void ChangeState(bool visible);
  void RestoreState();
  void ResetToDefaults();  // as they were at Init, at the begin of a round; not those that the mode does without

  static void Describe(engine::ClassBuilder<HUDPartsVisibilityControllerForGameMode>& is);

 private:
  template <class Step>
  void ForEachPart(Step step);

  std::vector<DataBinding> _data;
  DataBinding _curData;
};

// Says what becomes of a widget in the tutorial, and what else goes. A widget without this is switched off.
class HUDTutorialObject : public engine::Component {
 public:
  bool MustBeDestroyedForTutor = false, MustBeDisabledForTutor = true;
  static void Describe(engine::ClassBuilder<HUDTutorialObject>& is);
};

// Strips the display for the tutorial, which brings the widgets back as it teaches them.
class HUDTutorialLayout {
 public:
  explicit HUDTutorialLayout(engine::SceneObject& hudObj) : _hudObj(&hudObj) {}
  void Prepare();

 private:
  engine::Ref<engine::SceneObject> _hudObj;
};
