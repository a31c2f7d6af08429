#include "engine/ui/Canvas.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Pointer.h"

namespace engine {

namespace {

std::vector<Canvas*> awake;  // in the order in which they woke

void LayOutUnseen() {
  // With a window, they are laid out when it is drawn.
  if (!Renderer::IsOpen()) Canvas::UpdateAll();
}

}  // namespace

ENGINE_DESCRIBE(Canvas)
{ is.Field("order", &Canvas::_order); }

void Canvas::OnEnable() {
  [[maybe_unused]] static const bool isHooked = [] {
    FrameLoop::OnInput.Add(&Pointer::Update);
    FrameLoop::OnDraw.Add(&LayOutUnseen);
    Renderer::OnDraw2D.Add(&Canvas::DrawAll);
    return true;
  }();
  UiRect::Of(Owner())._canvas = this;
  awake.push_back(this);
  if (!Rectangle().ParentRect()) FitScreen();
}

void Canvas::OnDisable() {
  std::erase(awake, this);
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_canvas = nullptr;
}

void Canvas::FitScreen() {
  const Vec2 screen{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
  const CanvasScaler* const scaler = GetComponent<CanvasScaler>();
  _scaleFactor = scaler && scaler->IsEnabled() ? scaler->ScaleFor(screen) : 1;
  UiRect& rect = Rectangle();
  rect.SetAnchor({0, 0});
  rect.SetSizeDelta(screen / _scaleFactor);
  Owner().SetLocalScale({_scaleFactor, _scaleFactor, _scaleFactor});
  const Vec2 middle = screen * rect.Pivot();
  if (Owner().Position() != Vec3{middle.x, middle.y, 0}) Owner().SetPosition({middle.x, middle.y, 0});
}

std::vector<Canvas*> Canvas::Roots() {
  std::vector<Canvas*> roots;
  std::ranges::copy_if(awake, std::back_inserter(roots),
                       [](const Canvas* canvas) { return canvas->Rectangle().RootCanvas() == canvas; });
  std::ranges::stable_sort(roots, {}, &Canvas::Order);
  return roots;
}

void Canvas::UpdateAll() {
  for (Canvas* canvas : Roots()) {
    canvas->FitScreen();
    CanvasWalk(canvas->Rectangle()).Arrange();
  }
}

void Canvas::DrawAll() {
  Atlas::BeginFrame();
  for (Canvas* canvas : Roots()) {
    canvas->FitScreen();
    CanvasWalk walk(canvas->Rectangle());
    walk.Arrange();
    walk.Draw();
  }
}

// --- scaler

ENGINE_DESCRIBE(CanvasScaler)
{
  is.Field("referenceResolution", &CanvasScaler::_referenceResolution);
  is.Field("match", &CanvasScaler::_match);
}

float CanvasScaler::ScaleFor(Vec2 screen) const {
  const float width = screen.x / std::max(_referenceResolution.x, 1.0f);
  const float height = screen.y / std::max(_referenceResolution.y, 1.0f);
  return std::max(std::pow(width, 1 - _match) * std::pow(height, _match), 0.01f);
}

// --- groups and masks

ENGINE_DESCRIBE(CanvasGroup)
{
  is.Field("alpha", &CanvasGroup::_alpha);
  is.Field("isInteractable", &CanvasGroup::_isInteractable);
  is.Field("blocksPointer", &CanvasGroup::_blocksPointer);
}
void CanvasGroup::OnEnable() {
  UiRect::Of(Owner())._group = this;
}
void CanvasGroup::OnDisable() {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_group = nullptr;
}

ENGINE_DESCRIBE(Mask)
{}
void Mask::OnEnable() {
  UiRect::Of(Owner())._mask = this;
}
void Mask::OnDisable() {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_mask = nullptr;
}

}  // namespace engine
