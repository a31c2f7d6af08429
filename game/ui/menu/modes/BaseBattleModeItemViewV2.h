#pragma once

#include "game/ui/menu/modes/GameModesGridV2.h"

namespace engine {
class Button;
class Graphic;
class Image;
class LocalisedText;
class Tween;
}  // namespace engine

// The tile of one game mode: "Menu/ModeTile". It takes its name, its sign and its colour from its mode.
class BaseBattleModeItemViewV2 : public engine::Component {
 public:
  using State = GameModesGridV2::BattleModeState;

  GameModeType BattleMode() const { return _battleMode; }
  State BattleModeState() const { return _state; }
  bool IsSelectable() const { return _state >= State::Unlocked && _state <= State::Selected; }
  void Fill(State state, engine::Callback<BaseBattleModeItemViewV2&> onItemClickedHandler);
  float MoveSeconds() const;  // that it takes to show a new selection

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
  std::vector<engine::Ref<engine::Graphic>> _inModeColor;  // with their own alpha
  engine::Ref<engine::SceneObject> _selectionStateGO, _inactiveStateGO, _lockedStateGO, _underDevelopmentStatGO;
  engine::Ref<engine::SceneObject> _newIco, _infoBtnGo;
  std::vector<engine::Ref<engine::Tween>> _tweens;  // forward when it is selected, back when another one is

  State _state = State::None;
  engine::Callback<BaseBattleModeItemViewV2&> _onItemClickedHandler;
};
