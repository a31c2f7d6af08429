#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

namespace engine {

// A value that the player drags. Also serves as a progress bar if it is not interactable.
class Slider : public Selectable, public DragHandler {
 public:
  float Value() const { return _value; }
  void SetValue(float value);  // limited to the range; raises OnChanged if the value differs
  void SetValueQuietly(float value);
  Event<float> OnChanged;

  float MinValue() const { return _minValue; }
  float MaxValue() const { return _maxValue; }
  void SetRange(float min, float max);
  bool HasWholeNumbers() const { return _hasWholeNumbers; }
  void SetWholeNumbers(bool whole);

  // The bar that grows with the value, and the knob that moves with it. Each moves within its parent.
  void SetParts(UiRect* fill, UiRect* handle);

  bool OnStep(Vec2 direction) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  static void Describe(ClassBuilder<Slider>& is);

 protected:
  void OnEnable() override;

 private:
  void Set(float value, bool raises);
  void Show();
  void Follow(Vec2 screenPoint);

  float _minValue = 0, _maxValue = 1, _value = 0;
  float _step = 0;  // an arrow key moves the value to the next multiple of this; 0: by a twentieth of the range
  bool _hasWholeNumbers = false;
  Ref<UiRect> _fill, _handle;
};

}  // namespace engine
