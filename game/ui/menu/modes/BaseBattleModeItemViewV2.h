#pragma once

#include "game/ui/menu/modes/GameModesGridV2.h"

namespace engine {
class Button;
class Graphic;
class Image;
class LocalisedText;
class Tween;
}  // namespace engine

// The tile of a game mode (template "Menu/ModeTile"). Name, icon and colour depend on the mode.
class BaseBattleModeItemViewV2 : public engine::Component {
 public:
  using State = GameModesGridV2::BattleModeState;

  GameModeType BattleMode() const { return _battleMode; }
  State BattleModeState() const { return _state; }
  bool IsSelectable() const { return _state >= State::Unlocked && _state <= State::Selected; }
  void Fill(State state, engine::Callback<BaseBattleModeItemViewV2&> onItemClickedHandler);
  float MoveSeconds() const;  // duration of the animation for a new selection

  void OnItemClicked() { _onItemClickedHandler(*this); }
  void OnInfoBtnClicked();
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BaseBattleModeItemViewV2>& is);

 private:
  void SetStates(State state);

  GameModeType _battleMode = GameModeType::NONE;
  engine::Ref<engine::Button> _mainBtn;
  engine::Ref<engine::LocalisedText> _title, _sides, _needLvlToUnlockParam;
  engine::Ref<engine::Image> _icon;
  std::vector<engine::Ref<engine::Graphic>> _inModeColor;  // these get the mode's colour, and keep their alpha
  engine::Ref<engine::SceneObject> _selectionStateGO, _inactiveStateGO, _lockedStateGO, _underDevelopmentStatGO;
  engine::Ref<engine::SceneObject> _newIco, _infoBtnGo;
  std::vector<engine::Ref<engine::Tween>> _tweens;  // played forward on selection, and in reverse on deselection

  State _state = State::None;
  engine::Callback<BaseBattleModeItemViewV2&> _onItemClickedHandler;
};
