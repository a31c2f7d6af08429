#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

class BaseBattleModeItemViewV2;
class RandomModeAccessDescriptionPanelV2;

// A group of mode tiles, one of which is selected. Used by the battle-modes window and by the leader of a squad.
class GameModesGridV2 : public engine::Component {
 public:
  // Locked: the player's level is too low. UnderDevelopment: not available in this version, or without a map.
  ENGINE_NESTED_ENUM(BattleModeState, int32_t, None, Unlocked, Unselected, Selected, Locked, UnderDevelopment);
  static BattleModeState GetModeState(GameModeType mode);

  GameModeType SelectedMode = GameModeType::NONE;
  // Selects the mode in the next frame. Ignored while the animation of the previous selection is running.
  void SelectMode(GameModeType mode);
  engine::Event<GameModeType> OnModeSelected;

  void OnBattleModeItemClicked(BaseBattleModeItemViewV2& m);
  // `onSelectMode` is called immediately for each click on a selectable tile, even if the grid ignores it.
  void InitCallback(engine::Callback<> onSelectMode) { _onSelectModeClicked = std::move(onSelectMode); }
  void RemoveRandomModeViewItem();

  void OnCreate() override { FindBattleModesViews(); }
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GameModesGridV2>& is);

 private:
  void FindBattleModesViews();
  engine::Routine Select(GameModeType mode, engine::Callback<GameModeType> onAccepted);

  bool _isPopup = false;  // in a squad's popup, where a random mode is not possible
  bool _selectDefaultFromPlayerPrefs = false;
  std::vector<engine::Ref<BaseBattleModeItemViewV2>> _battleModesViews;
  std::vector<engine::Ref<RandomModeAccessDescriptionPanelV2>> _modeAcceessDesc;
  engine::Callback<> _onSelectModeClicked;
  bool _isUnlock = true;
};
