#include "game/uikit/controls/ValueSelectorWithButtonsV2.h"

#include "engine/ui/Text.h"

using ValueSelector = ValueSelectorWithButtonsV2;

ENGINE_DESCRIBE(ValueSelectorWithButtonsV2) {
  is.Fields<&ValueSelector::_leftBtn, &ValueSelector::_rightBtn, &ValueSelector::_valueLabel>();
  is.Methods<&ValueSelector::OnLeftBtnClicked, &ValueSelector::OnRightBtnClicked>();
}

void ValueSelector::Init(int currentIndex, int minValue, int maxIndex, int step, TextForValue getTextForValueHandler) {
  _getTextForValueHandler = std::move(getTextForValueHandler);
  _minValue = minValue;
  _maxIndex = maxIndex;
  _step = step;
  SetCurrentIndex(currentIndex);
}

void ValueSelector::SetCurrentIndex(int index) {
  if (index == _currentIndex) return;
  _currentIndex = index < _minValue ? _maxIndex : index > _maxIndex ? _minValue : index;
  UpdateText();
  OnValueChangedEvent(_currentIndex);
}

void ValueSelector::UpdateText() {
  if (_valueLabel && _getTextForValueHandler) _valueLabel->SetText(_getTextForValueHandler(_currentIndex));
}

void ValueSelector::SetButtonsStates(bool active) {
  _leftBtn->SetActive(active);
  _rightBtn->SetActive(active);
}
