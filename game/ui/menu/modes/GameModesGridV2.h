#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

class BaseBattleModeItemViewV2;
class RandomModeAccessDescriptionPanelV2;

// The tiles below its object, of which one mode is selected: in the battle-modes window, and for a squad's leader.
class GameModesGridV2 : public engine::Component {
 public:
  // Locked: by the player's level. UnderDevelopment: not in this version, or without a map.
  ENGINE_NESTED_ENUM(BattleModeState, int32_t, None, Unlocked, Unselected, Selected, Locked, UnderDevelopment);
  static BattleModeState GetModeState(GameModeType mode);

  GameModeType SelectedMode = GameModeType::NONE;
  // In the next frame. It is dropped while the tiles still move for the one before.
  void SelectMode(GameModeType mode);
  engine::Event<GameModeType> OnModeSelected;

  void OnBattleModeItemClicked(BaseBattleModeItemViewV2& m);
  // Hears every click on a tile that can be selected, at once.
  void InitCallback(engine::Callback<> onSelectMode) { _onSelectModeClicked = std::move(onSelectMode); }
  void RemoveRandomModeViewItem();

  void OnCreate() override { FindBattleModesViews(); }
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GameModesGridV2>& is);

 private:
  void FindBattleModesViews();
  engine::Routine Select(GameModeType mode, engine::Callback<GameModeType> onAccepted);

  bool _isPopup = false;  // a squad cannot leave its mode to chance
  bool _selectDefaultFromPlayerPrefs = false;
  std::vector<engine::Ref<BaseBattleModeItemViewV2>> _battleModesViews;
  std::vector<engine::Ref<RandomModeAccessDescriptionPanelV2>> _modeAcceessDesc;
  engine::Callback<> _onSelectModeClicked;
  bool _isUnlock = true;
};
