#include "game/ui/battle/widgets/layout/LumenGUIDragAndDropElement.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "game/ui/battle/widgets/layout/ObjectHighlighterV2.h"
#include "game/ui/battle/widgets/layout/SliderControllers.h"

using namespace engine;
using DragElement = LumenGUIDragAndDropElement;

void DragElement::Init(const LayoutEditorTools& tools) {
  _tools = tools;
  _tools.hightLight->SetActive(false);
}

void DragElement::Pick() {
  _tools.slidersPanel->SetActive(true);
  _tools.hightLight->SetActive(true);
  Owner().SetAsLastSibling();
  _tools.slider->GetComponent<SizeSliderController>()->Init(Owner());
  _tools.alphaSlider->GetComponent<AlphaSliderController>()->Init(Owner());
  SetHightLightScale();
}

void DragElement::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Pick();
  _dragOffset = Place() - event.position;
}

void DragElement::OnDrag(const PointerEvent& event) {
  MoveTo(event.position + _dragOffset);
}

void DragElement::OnPointerClick(const PointerEvent& event) {
  if (event.pressed) return;  // the control is already selected, by OnPointerDown
  Pick();
  SetCarried(!_isCarried);
}

void DragElement::SetCarried(bool isCarried) {
  using enum ObjectHighlighterV2::State;
  _isCarried = isCarried;
  if (_tools.hightLight)
    _tools.hightLight->GetComponent<ObjectHighlighterV2>()->SetColor(isCarried ? Warning : Selected);
}

bool DragElement::OnStep(Vec2 direction) {
  constexpr float kStep = 16;  // canvas units
  if (_isCarried) MoveTo(Place() + direction * kStep * Rectangle().RootCanvas()->ScaleFactor());
  return _isCarried;
}

Vec2 DragElement::Place() const {
  const Vec3 position = Owner().Position();
  return {position.x, position.y};
}

void DragElement::MoveTo(Vec2 place) {
  Owner().SetPosition({place.x, place.y, 0});
  KeepOnScreen(Rectangle());
  _tools.hightLight->GetComponent<ObjectHighlighterV2>()->Surround(Rectangle().ScreenRect());
}

void DragElement::SetHightLightScale() {
  MoveTo(Place());
}

Vec2 DragElement::SetSliderPos() const {
  const Rect own = Rectangle().ScreenRect();
  return own.Center() + Vec2{0, (own.height + _tools.slider->Rectangle().ScreenRect().height) / 2};
}
