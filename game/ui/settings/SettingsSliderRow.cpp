/*
 * Translates between an option in its own units, the slider's fraction from 0 to 1, and the
 * displayed number. The option is the only stored value; fraction and text are derived from it.
 */
#include "game/ui/settings/SettingsSliderRow.h"

#include "engine/base/Format.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(SettingsSliderRow) {
  is.Base<Selectable>();
  is.Fields<&SettingsSliderRow::_slider, &SettingsSliderRow::_value>();
  is.Methods<&SettingsSliderRow::OnStepBtnClicked>();
}

void SettingsSliderRow::Fill(Option<float>& option, const Scale& scale) {
  // Subscribes only on the first call, so this test must precede the assignment of _option.
  // Filling again after a reset then adds no second listener.
  if (!_option) _slider->OnChanged.Add(this, &SettingsSliderRow::OnSliderChanged);
  _option = &option;
  _scale = scale;
  _slider->SetValueQuietly(Share());
  ShowFigure();
}

void SettingsSliderRow::OnStepBtnClicked(int direction) {
  OnStep({static_cast<float>(direction), 0});
}

bool SettingsSliderRow::OnStep(Vec2 direction) {
  return _slider->OnStep(direction);
}

void SettingsSliderRow::OnSliderChanged(float share) {
  Pointer::SetFocus(this);  // focuses the row, so that the arrow keys can change the value further
  // With a range from 0.5 to 2.5, a share of 0.25 sets 1.0.
  _option->Set(_scale.min + share * (_scale.max - _scale.min));
  ShowFigure();
}

float SettingsSliderRow::Share() const {
  // The range must not be empty, since its width is the divisor.
  return ((*_option)() - _scale.min) / (_scale.max - _scale.min);
}

void SettingsSliderRow::ShowFigure() const {
  // Computes the share from the option and not from the slider, so the text shows the value that
  // was really stored.
  _value->SetText(Format(_scale.format, LerpUnclamped(_scale.displayedMin, _scale.displayedMax, Share())));
}
