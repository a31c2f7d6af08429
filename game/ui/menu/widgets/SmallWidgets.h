#pragma once

// This folder contains small widgets that the menu's windows share.

#include <vector>

#include "engine/base/Callback.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/services/TipsManager.h"
#include "game/uikit/views/UIHoverControllerV2.h"

namespace engine {
class LocalisedText;
class ScrollView;
class UiRect;
}  // namespace engine

// Copies `text` to the clipboard, and shows a confirmation on the pressed label for some seconds.
void CopyText(const std::string& text, engine::LocalisedText& pressed);

// Scrolls a list to its first row, for example after it was filled with other rows. `content` contains the rows.
void ScrollToTop(const engine::UiRect& content);

// The hint on a locked button, with the level that unlocks it.
class AccesLimiterUIHover : public UIHover {
 public:
  void SetLevel(int lvl);  // -1: "coming soon"
  static void Describe(engine::ClassBuilder<AccesLimiterUIHover>& is);

 private:
  engine::Ref<engine::LocalisedText> _locLabel;
};

// A loading indicator that turns in steps. Continues from its last angle when it is shown again.
class LoadingCircle : public engine::Component {
 public:
  void OnEnable() override { StartRoutine(Turn()); }
  void OnDisable() override { StopAllRoutines(); }
  static void Describe(engine::ClassBuilder<LoadingCircle>& is);

 private:
  engine::Routine Turn();

  engine::Ref<engine::SceneObject> _centerAnchorTr;
  float _stepsDelayInSec = 0.25f;
  bool _transformBySteps = true;  // uses the angles of `_angels`; otherwise turns clockwise by `_anglesStep`
  std::vector<float> _angels;     // degrees
  size_t _index = 0;
  float _anglesStep = 0, _startAngle = 0;
};

// The turning hand of a clock symbol.
class TimerClockView : public engine::Component {
 public:
  void SetState(bool isSeen) { Owner().SetActive(isSeen); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TimerClockView>& is);

 private:
  engine::Ref<engine::SceneObject> _arrowTr;
  float _rotSpeed = 1;  // degrees per second
};

// Shows a tip for the player, a new one each time it is enabled.
class AdviceField : public engine::Component {
 public:
  void OnEnable() override;
  void Say(std::string_view term);  // replaces the tip until the field is enabled again
  static void Describe(engine::ClassBuilder<AdviceField>& is);

 private:
  engine::Ref<engine::LocalisedText> _tipLoc;
  TipsManager::Category _category = TipsManager::Category::Any;
};

// Plays a sound of the menu when a button calls Play, or whenever its object is shown.
class UISoundPlayer : public engine::Component {
 public:
  void Play() { UISounds::PlaySoundByEvent(soundType); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<UISoundPlayer>& is);

  UISounds::SoundType soundType = UISounds::SoundType::BtnMain;

 private:
  bool _playOnEnable = false;
};

// The card "no item" in a list of items.
class EmptyCCItemView : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<> onItemClickedHandler) {
    _onItemClickedHandler = std::move(onItemClickedHandler);
  }
  virtual void Fill() {}
  void SetName(std::string_view term);
  void Select() { _selectedState->SetActive(true); }
  void Deselect() { _selectedState->SetActive(false); }
  void SetEquippedState(bool equipped) { _equippedState->SetActive(equipped); }

  void OnItemClicked() { _onItemClickedHandler(); }
  static void Describe(engine::ClassBuilder<EmptyCCItemView>& is);

 private:
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<engine::SceneObject> _selectedState, _equippedState;
  engine::Callback<> _onItemClickedHandler;
};

// Covers controls that must not be clicked, and raises an event for each click.
class MainMenuBlocker : public engine::Component {
 public:
  engine::Callback<> ClickOnBlocker;
  void OnClick() { ClickOnBlocker(); }
  static void Describe(engine::ClassBuilder<MainMenuBlocker>& is);
};

// Arranges its children in rows below its own position. Each row is centred, including an incomplete last one.
class CenteredUIGrid : public engine::Component {
 public:
  void Reposition();  // ignores inactive children
  static void Describe(engine::ClassBuilder<CenteredUIGrid>& is);

 private:
  engine::Vec2 _cellSize{100, 100};
  int _columnsCount = 3;
};

// Base class of the message lists of chats. New messages do not change the player's scroll position.
class BaseScrollPanelWithAutoScrollV2 : public engine::Component {
 public:
  engine::SceneObject* Table() const { return _table.Get(); }
  engine::ScrollView* ScrollView() const;
  // Returns the active element that precedes `addedItem` in the hierarchy of Table(), which includes the table itself.
  // Null if there is none, or if `addedItem` is inactive.
  engine::SceneObject* GetPrevActiveTransform(const engine::SceneObject& addedItem) const;
  static void Describe(engine::ClassBuilder<BaseScrollPanelWithAutoScrollV2>& is);

 private:
  engine::Ref<engine::SceneObject> _table;
  engine::Ref<engine::ScrollView> _scrollView;
};
