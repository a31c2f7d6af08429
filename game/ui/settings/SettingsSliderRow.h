#pragma once

#include "engine/ui/Selectable.h"
#include "game/core/config/Option.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// A row for a numeric option: a slider between two step buttons, and its value (template "Settings/SliderRow"). The
// focus is on the whole row, as for switches, and the arrow keys change the value.
class SettingsSliderRow : public engine::Selectable {
 public:
  // The range of the option, and the displayed values of its ends.
  struct Scale {
    float min = 0, max = 1;
    float displayedMin = 0, displayedMax = 100;
    const char* format = "{0:0}";
  };

  // Shows the option, and sets it when the slider moves.
  void Fill(Option<float>& option, const Scale& scale);
  void OnStepBtnClicked(int direction);

  bool OnStep(engine::Vec2 direction) override;
  static void Describe(engine::ClassBuilder<SettingsSliderRow>& is);

 private:
  void OnSliderChanged(float share);
  float Share() const;  // the option as a fraction of its range
  void ShowFigure() const;

  // Its value is the option as a fraction of the range. If its maximum is below 1, the player can only select the lower
  // part of the range.
  engine::Ref<engine::Slider> _slider;
  engine::Ref<engine::Text> _value;
  Option<float>* _option = nullptr;  // a plain pointer, because options are never destroyed
  Scale _scale;
};
