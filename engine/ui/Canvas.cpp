/*
 * Keeps the list of enabled canvases, fits the root ones to the window and sorts the layers for
 * drawing. DrawAll fits, arranges and prepares the root canvases before it draws the first layer.
 * The work on the objects is done by the CanvasWalk of the root canvas, which nested canvases
 * share. Groups and masks just enter themselves in their UiRect, where the walk reads them.
 */
#include "engine/ui/Canvas.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Pointer.h"

namespace engine {

namespace {

std::vector<Canvas*> activeCanvases;  // the enabled canvases, in the order of activation

void UpdateWithoutWindow() {
  // Only necessary without a window. Otherwise, drawing updates the layout.
  if (!Renderer::IsOpen()) Canvas::UpdateAll();
}

}  // namespace

ENGINE_DESCRIBE(Canvas) {
  is.Fields<&Canvas::_order, &Canvas::_hasOwnOrder, &Canvas::_camera>();
}

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

void Canvas::OnEnable() {
  // A static initializer runs once, so the hooks are added with the first enabled canvas and not
  // again for later ones.
  [[maybe_unused]] static const bool isHooked = [] {
    FrameLoop::OnInput.Add(&Pointer::Update);
    FrameLoop::OnDraw.Add(&UpdateWithoutWindow);
    Renderer::OnDraw2D.Add(&Canvas::DrawAll);
    return true;
  }();
  UiRect::Of(Owner())._canvas = this;
  activeCanvases.push_back(this);
  if (!Rectangle().ParentRect()) FitScreen();
}

void Canvas::OnDisable() {
  std::erase(activeCanvases, this);
  _walk = nullptr;
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_canvas = nullptr;
}

void Canvas::FitScreen() {
  const Rect part = _camera ? _camera->viewport : Rect{0, 0, 1, 1};
  const Vec2 whole{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
  const Vec2 screen = whole * part.Size();
  const CanvasScaler* const scaler = GetComponent<CanvasScaler>();
  _scaleFactor = scaler && scaler->IsEnabled() ? scaler->ScaleFor(screen) : 1;
  UiRect& rect = Rectangle();
  rect.SetAnchor({0, 0});
  rect.SetSizeDelta(screen / _scaleFactor);
  Owner().SetLocalScale({_scaleFactor, _scaleFactor, _scaleFactor});
  // The position is that of the pivot, in pixels of the whole window. For a viewport on the right
  // half of 1600 x 900 and a pivot of 0.5, it is 800 + 400 = 1200 and 0 + 450 = 450.
  const Vec2 pivot = whole * Vec2{part.x, part.y} + screen * rect.Pivot();
  if (Owner().Position() != Vec3{pivot.x, pivot.y, 0}) Owner().SetPosition({pivot.x, pivot.y, 0});
}

bool Canvas::IsSeen() const {
  return !_camera || (_camera->IsActiveAndEnabled() && !_camera->target);
}

CanvasWalk& Canvas::Walk() {
  if (!_walk) _walk = std::make_unique<CanvasWalk>(Rectangle());
  return *_walk;
}

SceneObject* Canvas::ObjectAt(Vec2 screenPoint) const {
  // Arranges first, so that the node indices and sizes used by the search are current.
  CanvasWalk& walk = Rectangle().RootCanvas()->Walk();
  walk.Arrange();
  return walk.ObjectAt(Rectangle(), screenPoint);
}

std::vector<Canvas*> Canvas::Layers() {
  std::vector<Canvas*> layers;
  GetLayers(layers);
  return layers;
}

void Canvas::GetLayers(std::vector<Canvas*>& layers) {
  layers.clear();
  std::ranges::copy_if(activeCanvases, std::back_inserter(layers), [](const Canvas* canvas) {
    const Canvas* const root = canvas->Rectangle().RootCanvas();
    return (canvas == root || canvas->_hasOwnOrder) && root->IsSeen();
  });
  // False sorts before true, so canvases with a camera come first and are drawn lowest, by depth
  // and then by order.
  const auto rank = [](const Canvas* canvas) {
    const Camera* const camera = canvas->Rectangle().RootCanvas()->GetCamera();
    return std::tuple(!camera, camera ? camera->depth : 0, canvas->_order);
  };
  // A stable insertion sort. std::stable_sort would allocate memory.
  for (auto next = layers.begin(); next != layers.end(); ++next) {
    // upper_bound finds the place behind all canvases of equal rank, which keeps the order of
    // activation: orders 0, 5, 0 become 0, 0, 5 with the later 0 second.
    std::rotate(std::ranges::upper_bound(layers.begin(), next, rank(*next), {}, rank), next, next + 1);
  }
}

void Canvas::UpdateAll() {
  for (size_t i = 0; i < activeCanvases.size(); ++i) {
    Canvas* const canvas = activeCanvases[i];
    if (!canvas->IsRoot() || !canvas->IsSeen()) continue;
    canvas->FitScreen();
    canvas->Walk().Arrange();
  }
}

void Canvas::DrawAll() {
  Atlas::BeginFrame();
  static auto& layers = *new std::vector<Canvas*>;  // static to reuse its memory
  GetLayers(layers);
  for (Canvas* canvas : layers) {
    if (!canvas->IsRoot()) continue;
    canvas->FitScreen();
    canvas->Walk().Arrange();
    canvas->Walk().PrepareDrawing();
  }
  // Needs a second loop: a nested canvas with a lower order than its root comes earlier in
  // `layers`, but draws with what the root has prepared.
  for (const Canvas* canvas : layers) canvas->Rectangle().RootCanvas()->Walk().Draw(canvas->Rectangle());
}

// --- scaler

ENGINE_DESCRIBE(CanvasScaler) {
  is.Fields<&CanvasScaler::_referenceResolution, &CanvasScaler::_mode, &CanvasScaler::_match>();
}

void CanvasScaler::SetMatch(float match) {
  _mode = ScaleMode::Match;
  _match = match;
}

float CanvasScaler::MatchFor(Vec2 screen) const {
  if (_mode == ScaleMode::Match) return _match;
  // Compares the aspect ratios without dividing. With a reference of 1600 x 900, a screen of 1600
  // x 1200 is narrower: Fit takes the width (0) and scale 1, Cover the height (1) and scale 1.33.
  const bool isNarrower = _referenceResolution.x * screen.y > screen.x * _referenceResolution.y;
  return isNarrower == (_mode == ScaleMode::Fit) ? 0 : 1;
}

float CanvasScaler::ScaleFor(Vec2 screen) const {
  const float match = MatchFor(screen);
  const float width = screen.x / std::max(_referenceResolution.x, 1.0f);
  const float height = screen.y / std::max(_referenceResolution.y, 1.0f);
  // Blends by powers, so ratios of 2 and 0.5 with a match of 0.5 give 1. The lower limit matters
  // because FitScreen divides by the result.
  return std::max(std::pow(width, 1 - match) * std::pow(height, match), 0.01f);
}

// --- groups and masks

ENGINE_DESCRIBE(CanvasGroup) {
  is.Fields<&CanvasGroup::_alpha, &CanvasGroup::_isInteractable, &CanvasGroup::_blocksPointer>();
}
void CanvasGroup::OnEnable() {
  UiRect::Of(Owner())._group = this;
}
void CanvasGroup::OnDisable() {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_group = nullptr;
}

ENGINE_DESCRIBE(Mask) {
  is.Fields<&Mask::isRound>();
}
void Mask::OnEnable() {
  UiRect::Of(Owner())._mask = this;
}
void Mask::OnDisable() {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->_mask = nullptr;
}

}  // namespace engine
