#include "game/ui/battle/widgets/layout/SliderControllers.h"

#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/ui/battle/widgets/layout/LumenGUIDragAndDropElement.h"

using namespace engine;

ENGINE_DESCRIBE(LayoutSliderController) {
  is.Fields<&LayoutSliderController::_curentScaleValue>();
}
ENGINE_DESCRIBE(SizeSliderController) {
  is.Base<LayoutSliderController>();
}
ENGINE_DESCRIBE(SliderController) {
  is.Base<SizeSliderController>();
}
ENGINE_DESCRIBE(AlphaSliderController) {
  is.Base<LayoutSliderController>();
}
ENGINE_DESCRIBE(AlphaContainerV2) {}

void LayoutSliderController::OnCreate() {
  GetComponent<Slider>()->OnChanged.Add(this, &LayoutSliderController::SetValue);
}

void LayoutSliderController::Init(SceneObject& curentObject) {
  _curentObject = &curentObject;
  Slider& slider = *GetComponent<Slider>();
  slider.SetValueQuietly(Read(curentObject));
  SetValue(slider.Value());
}

void LayoutSliderController::SetValue(float value) {
  if (!_curentObject) return;
  Write(*_curentObject, value);
  // The addition prevents a rounding error from showing 1.15 as 114%.
  _curentScaleValue->SetText(Format("{0}%", static_cast<int>(value * 100 + 0.001f)));
}

void SizeSliderController::Write(SceneObject& object, float value) {
  object.SetLocalScale({value, value, 1});
  object.GetComponent<LumenGUIDragAndDropElement>()->SetHightLightScale();
}

void SliderController::Write(SceneObject& object, float value) {
  SizeSliderController::Write(object, value);
  const Vec2 place = object.GetComponent<LumenGUIDragAndDropElement>()->SetSliderPos();
  Owner().SetPosition({place.x, place.y, 0});
}

float AlphaSliderController::Read(SceneObject& object) const {
  return object.GetComponent<CanvasGroup>()->Alpha();
}

void AlphaSliderController::Write(SceneObject& object, float value) {
  object.GetComponent<CanvasGroup>()->SetAlpha(value);
}

void AlphaContainerV2::SetAlpha(int percent) {
  for (Graphic* graphic : Owner().GetComponentsInChildren<Graphic>()) {
    graphic->SetColor(graphic->GetColor().WithAlpha(static_cast<float>(percent) * 0.01f));
  }
}
