#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// This folder contains small controls and displays for all screens.

namespace engine {
class Text;
}  // namespace engine

// A value between two arrow buttons (template "Kit/ValueSelector"). It wraps around at both ends.
class ValueSelectorWithButtonsV2 : public engine::Component {
 public:
  using TextForValue = std::function<std::string(int index)>;
  void Init(int currentIndex, int minValue, int maxIndex, int step, TextForValue getTextForValueHandler);

  int CurrentIndex() const { return _currentIndex; }
  void SetCurrentIndex(int index);
  engine::Event<int> OnValueChangedEvent;

  void UpdateText();
  void SetButtonsStates(bool active);
  void OnLeftBtnClicked() { SetCurrentIndex(_currentIndex - _step); }
  void OnRightBtnClicked() { SetCurrentIndex(_currentIndex + _step); }

  static void Describe(engine::ClassBuilder<ValueSelectorWithButtonsV2>& is);

 private:
  engine::Ref<engine::SceneObject> _leftBtn, _rightBtn;
  engine::Ref<engine::Text> _valueLabel;
  int _currentIndex = -1, _minValue = 0, _maxIndex = 0, _step = 0;
  TextForValue _getTextForValueHandler;
};
