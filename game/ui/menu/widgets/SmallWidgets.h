#pragma once

// This folder has small pieces that the menu's windows share. Those here have a few lines of behaviour each.

#include <vector>

#include "engine/base/Callback.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/services/TipsManager.h"
#include "game/uikit/views/UIHoverControllerV2.h"

namespace engine {
class LocalisedText;
class ScrollView;
}  // namespace engine

// Copies the text, and says so for a moment where the player has pressed.
void CopyText(const std::string& text, engine::LocalisedText& pressed);

// Says at which level a locked button opens.
class AccesLimiterUIHover : public UIHover {
 public:
  void SetLevel(int lvl);  // -1: at none yet
  static void Describe(engine::ClassBuilder<AccesLimiterUIHover>& is);

 private:
  engine::Ref<engine::LocalisedText> _locLabel;
};

// A spinner that turns in steps. It goes on where it stood when it was hidden.
class LoadingCircle : public engine::Component {
 public:
  void OnEnable() override { StartRoutine(Turn()); }
  void OnDisable() override { StopAllRoutines(); }
  static void Describe(engine::ClassBuilder<LoadingCircle>& is);

 private:
  engine::Routine Turn();

  engine::Ref<engine::SceneObject> _centerAnchorTr;
  float _stepsDelayInSec = 0.25f;
  bool _transformBySteps = true;  // through the angles of the list; else by equal steps, clockwise
  std::vector<float> _angels;     // degrees
  size_t _index = 0;
  float _anglesStep = 0, _startAngle = 0;
};

// The hand of a clock that runs.
class TimerClockView : public engine::Component {
 public:
  void SetState(bool isSeen) { Owner().SetActive(isSeen); }
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TimerClockView>& is);

 private:
  engine::Ref<engine::SceneObject> _arrowTr;
  float _rotSpeed = 1;  // degrees a second
};

// A hint for the player, another one each time it shows.
class AdviceField : public engine::Component {
 public:
  void OnEnable() override;
  void Say(std::string_view term);  // instead, until it shows again
  static void Describe(engine::ClassBuilder<AdviceField>& is);

 private:
  engine::Ref<engine::LocalisedText> _tipLoc;
  TipsManager::Category _category = TipsManager::Category::Any;
};

// One of the menu's sounds, for a button to call, or each time its object shows.
class UISoundPlayer : public engine::Component {
 public:
  void Play() { UISounds::PlaySoundByEvent(soundType); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<UISoundPlayer>& is);

  UISounds::SoundType soundType = UISounds::SoundType::BtnMain;

 private:
  bool _playOnEnable = false;
};

// The card that stands for "none" in a list of items.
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

// Lies over what must not be touched, and tells its owner of each click on it.
class MainMenuBlocker : public engine::Component {
 public:
  engine::Callback<> ClickOnBlocker;
  void OnClick() { ClickOnBlocker(); }
  static void Describe(engine::ClassBuilder<MainMenuBlocker>& is);
};

// Rows of children, downwards from its own place. Each row stands in the middle, a short last one too.
class CenteredUIGrid : public engine::Component {
 public:
  void Reposition();  // the active ones
  static void Describe(engine::ClassBuilder<CenteredUIGrid>& is);

 private:
  engine::Vec2 _cellSize{100, 100};
  int _columnsCount = 3;
};

// Base of the chats' lists. They stay where the player has scrolled them when a message comes.
class BaseScrollPanelWithAutoScrollV2 : public engine::Component {
 public:
  engine::SceneObject* Table() const { return _table.Get(); }
  engine::ScrollView* ScrollView() const;
  // What is shown last before this one, counting from the table down; null where there is nothing.
  engine::SceneObject* GetPrevActiveTransform(const engine::SceneObject& addedItem) const;
  static void Describe(engine::ClassBuilder<BaseScrollPanelWithAutoScrollV2>& is);

 private:
  engine::Ref<engine::SceneObject> _table;
  engine::Ref<engine::ScrollView> _scrollView;
};
