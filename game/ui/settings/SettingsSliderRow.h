#pragma once

#include "engine/ui/Selectable.h"
#include "game/core/config/Option.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// A number among the options: a slider between two step buttons, and its figure. "Settings/SliderRow". The focus
// takes the whole row, as it does a switch's, and the arrows step.
class SettingsSliderRow : public engine::Selectable {
 public:
  // The option's range, and the figures that stand for its ends.
  struct Scale {
    float min = 0, max = 1;
    float figureMin = 0, figureMax = 100;
    const char* format = "{0:0}";
  };

  // Shows the option, and writes it from now on.
  void Fill(Option<float>& option, const Scale& scale);
  void OnStepBtnClicked(int direction);

  bool OnStep(engine::Vec2 direction) override;
  static void Describe(engine::ClassBuilder<SettingsSliderRow>& is);

 private:
  void OnSliderChanged(float share);
  float Share() const;  // of the option's range
  void ShowFigure() const;

  engine::Ref<engine::Slider> _slider;  // in shares of the range: one that ends below 1 offers only its beginning
  engine::Ref<engine::Text> _value;
  Option<float>* _option = nullptr;  // options live as long as the game
  Scale _scale;
};
