#include "game/uikit/motion/Tweens.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "game/uikit/GUIHelperV2.h"

using namespace engine;

namespace {

constexpr Tween::Rules kAlphaOfAll{.showsStart = true,
                                   .samplesSeconds = true,
                                   .samplesForward = true,
                                   .rewindsWhenDisabled = true,
                                   .enablesForward = false,
                                   .enablesReverse = false};
constexpr Tween::Rules kAlphaOrColor{.turnsRound = true, .reversesOnce = true, .samplesAtOnce = true};
constexpr Tween::Rules kPosition{.showsStart = true,
                                 .samplesSeconds = true,
                                 .samplesForward = true,
                                 .rewindsWhenDisabled = true,
                                 .enablesReverse = false,
                                 .activatesReverse = true};
constexpr Tween::Rules kRotation{.reversesOnce = true, .showsStart = true};
constexpr Tween::Rules kScale{
    .turnsRound = true, .reversesOnce = true, .showsStart = true, .samplesForward = true, .rewindsWhenDisabled = true};
constexpr Tween::Rules kSize{.showsStart = true,
                             .samplesSeconds = true,
                             .samplesForward = true,
                             .enablesReverse = false,
                             .activatesReverse = true};

}  // namespace

// --- TweenAlphaV2 and TweenAlphaV3

ENGINE_DESCRIBE(TweenAlphaV2) {
  is.Base<Tween>();
  is.Fields<&TweenAlphaV2::_from, &TweenAlphaV2::_to>();
}

TweenAlphaV2::TweenAlphaV2() : ValueTween(kAlphaOfAll, 1, 0) {}

void TweenAlphaV2::SetAlpha(float alpha) {
  GUIHelperV2::SetAlpha(&Owner(), alpha);
}

ENGINE_DESCRIBE(TweenAlphaV3) {
  is.Base<Tween>();
  is.Fields<&TweenAlphaV3::_from, &TweenAlphaV3::_to, &TweenAlphaV3::_rootCanvas, &TweenAlphaV3::_manageRaycastByAlpha,
            &TweenAlphaV3::_raycastAlphaThreshold>();
}

TweenAlphaV3::TweenAlphaV3() : ValueTween(kAlphaOrColor, 1, 0) {}

CanvasGroup* TweenAlphaV3::Group() const {
  return _rootCanvas ? _rootCanvas.Get() : GetComponent<CanvasGroup>();
}

void TweenAlphaV3::SetAlpha(float alpha) {
  CanvasGroup* const group = Group();
  if (!group) return;
  group->SetAlpha(alpha);
  if (_manageRaycastByAlpha) group->SetBlocksPointer(alpha > _raycastAlphaThreshold);
}

void TweenAlphaV3::Apply(float progress) {
  _value = At(progress);
  SetAlpha(GetCurve().Evaluate(_value));
}

void TweenAlphaV3::Show(float time) {
  if (CurrentState() <= TweenerState::Once) return Apply(Way(time));
  _value = GetCurve().Evaluate(time);
  SetAlpha(At(Way(Clamp01(_value))));
}

void TweenAlphaV3::OnDisable() {
  Tween::OnDisable();
  if (_manageRaycastByAlpha && Group()) Group()->SetBlocksPointer(true);
}

// --- TweenColor

ENGINE_DESCRIBE(TweenColor) {
  is.Base<Tween>();
  is.Fields<&TweenColor::_from, &TweenColor::_to>();
}

TweenColor::TweenColor() : ValueTween(kAlphaOrColor, {1, 1, 1, 1}, {0, 0, 0, 1}) {}

void TweenColor::Apply(float progress) {
  _value = At(progress);
  if (Graphic* const graphic = GetComponent<Graphic>()) graphic->SetColor(_value);
}

void TweenColor::ResetToBeginning() {
  SetEnabled(true);
  _value = IsReversePlayed() ? _to : _from;
  Stop();
}

void TweenColor::Finished() {
  _value = _to;
  Stop();
}

// --- position, rotation, scale and size

ENGINE_DESCRIBE(TweenPositionV2) {
  is.Base<Tween>();
  is.Fields<&TweenPositionV2::_from, &TweenPositionV2::_to>();
}

TweenPositionV2::TweenPositionV2() : ValueTween(kPosition, {}, {}) {}

void TweenPositionV2::SetPosition(float x, float y) {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->SetAnchoredPosition({x, y});
}
void TweenPositionV2::SetStartToCurrentValue() {
  _from = UiRect::Of(Owner()).AnchoredPosition();
}
void TweenPositionV2::SetEndToCurrentValue() {
  _to = UiRect::Of(Owner()).AnchoredPosition();
}

ENGINE_DESCRIBE(TweenRotationV2) {
  is.Base<Tween>();
  is.Fields<&TweenRotationV2::_from, &TweenRotationV2::_to>();
}

TweenRotationV2::TweenRotationV2() : ValueTween(kRotation, Vec3::One(), Vec3::One()) {}

ENGINE_DESCRIBE(TweenScaleV2) {
  is.Base<Tween>();
  is.Fields<&TweenScaleV2::_from, &TweenScaleV2::_to>();
}

TweenScaleV2::TweenScaleV2() : ValueTween(kScale, Vec3::One(), Vec3::One()) {}

void TweenScaleV2::ResetToBeginning() {
  SetEnabled(true);
  Sample(IsReversePlayed() ? 1 : 0);
}

void TweenScaleV2::Finished() {
  Apply(Way(Clamp01(_curveValue)));
  Stop();
}

ENGINE_DESCRIBE(TweenSize) {
  is.Base<Tween>();
  is.Fields<&TweenSize::_from, &TweenSize::_to>();
}

TweenSize::TweenSize() : ValueTween(kSize, {}, {}) {}

void TweenSize::SetPosition(float x, float y) {
  if (UiRect* const rect = UiRect::Find(Owner())) rect->SetSizeDelta({x, y});
}
void TweenSize::SetStartToCurrentValue() {
  _from = UiRect::Of(Owner()).SizeDelta();
}
void TweenSize::SetEndToCurrentValue() {
  _to = UiRect::Of(Owner()).SizeDelta();
}

void TweenSize::ResetToBeginning() {
  SetEnabled(true);
  RewindRun();
  _curveValue = GetCurve().Evaluate(0);
  Apply(Clamp01(_curveValue));
}

void TweenSize::Finished() {
  Show(1);
  EndRun();
}
