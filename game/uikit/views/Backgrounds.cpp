/*
 * Fits background pictures to the screen and animates a grain image. The parts work independently,
 * but ScaleBackgroundUgui and ScaleSpriteRendererBackground both measure the canvas with
 * RelativeCanvasSize. They do so once, in OnStart, so a later change of the canvas size does not
 * reach them.
 */
#include "game/uikit/views/Backgrounds.h"

#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Signs.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

namespace {

// The size of the canvas relative to the reference resolution, by axis.
Vec2 RelativeCanvasSize(const Canvas& canvas) {
  const CanvasScaler* const scaler = canvas.GetComponent<CanvasScaler>();
  // Without a scaler there is no reference size, so the ratio is neutral and the callers change no
  // size.
  if (!scaler) return {1, 1};
  const Vec2 size = canvas.Rectangle().Size(), reference = scaler->ReferenceResolution();
  return {size.x / reference.x, size.y / reference.y};
}

}  // namespace

void PreloadBackdrop(std::string_view sign) {
  const auto* const backdrop = dynamic_cast<const Sign*>(SpriteAtlasCache::Sign(sign));
  if (!backdrop) return;
  const Vec2 size = backdrop->Size();
  // The larger ratio covers both axes. A 1000x500 picture on a 2000x1500 screen has ratios 2 and
  // 3; with 3 it becomes 3000x1500, and the excess width is cut off.
  const float cover =
      std::max(static_cast<float>(Renderer::Width()) / size.x, static_cast<float>(Renderer::Height()) / size.y);
  backdrop->PrepareLargePicture(size * cover);
}

ENGINE_DESCRIBE(BackgroundScaler) {
  is.Fields<&BackgroundScaler::_scaler, &BackgroundScaler::_inside>();
}

void BackgroundScaler::OnEnable() {
  if (_scaler) _scaler->SetMode(_inside ? ScaleMode::Fit : ScaleMode::Cover);
}

ENGINE_DESCRIBE(ScaleBackgroundUgui) {
  is.Fields<&ScaleBackgroundUgui::_parentCanvas>();
}

void ScaleBackgroundUgui::OnStart() {
  // The search starts at the parent, so a canvas on this object itself is passed over.
  if (!_parentCanvas && Owner().Parent()) _parentCanvas = Owner().Parent()->GetComponentInParent<Canvas>();
  if (!_parentCanvas) return;
  const Vec2 relativeSize = RelativeCanvasSize(*_parentCanvas);
  UiRect& rect = UiRect::Of(Owner());
  // One factor for both axes keeps the picture's proportions: ratios 1.25 and 1 enlarge it by 1.25
  // each way.
  if (relativeSize.x != relativeSize.y) rect.SetSizeDelta(rect.SizeDelta() * std::max(relativeSize.x, relativeSize.y));
}

ENGINE_DESCRIBE(ScaleSpriteRendererBackground) {
  is.Fields<&ScaleSpriteRendererBackground::_fog>();
}

void ScaleSpriteRendererBackground::OnStart() {
  const MainSceneGui* const gui = MainSceneGui::Instance();
  const Vec2 relativeSize = gui ? RelativeCanvasSize(gui->Canvas()) : Vec2{1, 1};
  // Only a canvas relatively wider than the reference changes the scale. Height grows with width,
  // so the sprite is not distorted.
  if (relativeSize.x > relativeSize.y) Owner().SetLocalScale({relativeSize.x, relativeSize.x, 1});
  if (_fog) _fog->SetSprite(GUIHelperV2::GetSpriteFromLoader("Fog"));
}

ENGINE_DESCRIBE(NoiseScript) {
  is.Fields<&NoiseScript::_rect, &NoiseScript::countIndex>();
}

void NoiseScript::OnStart() {
  if (!_rect) _rect = UiRect::Find(Owner());
}

void NoiseScript::OnFrame() {
  constexpr float kStepSeconds = 0.05f;
  // Time is added before the other conditions are tested. With frames of 0.02 s the sum reaches
  // 0.06 in the third frame, which triggers one step.
  if ((_deltaTime += Time::Delta()) <= kStepSeconds || !_rect || countIndex.empty()) return;
  // The default list gives the angles 90, 0, 270 and 180, then repeats.
  _rect->Owner().SetEulerAngles({0, 0, static_cast<float>(countIndex[_index]) * 90});
  _index = (_index + 1) % countIndex.size();
  _deltaTime = 0;
}
