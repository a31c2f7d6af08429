/*
 * Moves the alpha or the colour of a group of images towards a target, a little in each frame. The
 * owner rewinds a tween to start it and then calls Step once per frame. Step asks Advance for this
 * frame's share of the remaining distance and applies it to the images. Advance returns 0 while
 * ProcessTween is off or the delay is running.
 */
#include "game/ui/battle/widgets/aim/GroupWidgetTweeners.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "game/core/utils/SmoothingFactor.h"

using namespace engine;

void GroupWidgetTweenerBase::Rewind(float progress) {
  _progress = progress;
  // The wait starts again with each rewind, also when a tween is restarted halfway.
  _delay = Delay;
}

float GroupWidgetTweenerBase::Advance() {
  // The order matters: while ProcessTween is off, the delay doesn't run down either.
  if (!ProcessTween || (_delay -= Time::Delta()) > 0) return 0;
  // With a LerpSpeed of 0.3 and frames of 1/60 s, the progress grows by 0.005 per frame: 0.5% of
  // the distance, then 1% of the rest, then 1.5%.
  _progress += Time::Delta() * LerpSpeed;
  // `_progress` is the fraction for a frame of 1/60 s. SmoothingFactor returns the equivalent fraction for the duration
  // of this frame, so that the tween takes the same time at any frame rate.
  return SmoothingFactor(_progress);
}

// --- Alpha

GroupWidgetAlphaTweenerV2::GroupWidgetAlphaTweenerV2(SceneObject* container, float startAlpha, float targetAlpha,
                                                     float delay, float lerpSpeed)
    : StartAlpha(startAlpha), TargetAlpha(targetAlpha) {
  Delay = delay;
  LerpSpeed = lerpSpeed;
  if (container) {
    // The images are collected only once, so those added to the container later don't fade with
    // it.
    const auto images = container->GetComponentsInChildren<Image>(true);
    _images.assign(images.begin(), images.end());
  }
  // Has to come after the images are collected, because it writes the target alpha to them.
  ResetToEnd();
}

void GroupWidgetAlphaTweenerV2::ResetToStart() {
  Rewind(0);
  Show(StartAlpha);
}

void GroupWidgetAlphaTweenerV2::ResetToEnd() {
  Rewind(1);
  Show(TargetAlpha);
}

void GroupWidgetAlphaTweenerV2::Step() {
  // The exact comparison works because the line with Show below sets precisely TargetAlpha at the
  // end.
  if (_alpha == TargetAlpha) return;
  const float alpha = Lerp(_alpha, TargetAlpha, Advance());
  // A share of the remaining distance may never reach the target. Less than one step of an 8-bit
  // channel, about 0.0039, is therefore treated as arrival.
  Show(std::abs(alpha - TargetAlpha) < 1 / 255.0f ? TargetAlpha : alpha);
}

void GroupWidgetAlphaTweenerV2::Show(float alpha) {
  _alpha = alpha;
  for (const Ref<Image>& image : _images) image->SetRendererAlpha(alpha);
}

// --- Colour

GroupWidgetColorTweenerV2::GroupWidgetColorTweenerV2(std::vector<Ref<Image>> images, const Color& startColor,
                                                     const Color& targetColor, float delay, float lerpSpeed)
    : StartColor(startColor), TargetColor(targetColor) {
  _images = std::move(images);
  Delay = delay;
  LerpSpeed = lerpSpeed;
  // Only prepares the timing. The images keep their colours until ResetToStart(true) or a Step
  // with a share above 0.
  Rewind(0);
}

void GroupWidgetColorTweenerV2::ResetToStart(bool resetColor) {
  Rewind(0);
  if (!resetColor) return;
  for (const Ref<Image>& image : _images) image->SetColor(StartColor);
}

void GroupWidgetColorTweenerV2::Step() {
  const float share = Advance();
  if (share == 0) return;
  for (const Ref<Image>& image : _images) {
    // Each image starts from its own colour. Its alpha is put back, so that a fade of the same
    // image isn't disturbed.
    image->SetColor(Lerp(image->GetColor(), TargetColor, share).WithAlpha(image->GetColor().a));
  }
}

std::string GroupWidgetColorTweenerV2::ToString() const {
  return Format(
      "[GroupWidgetColorTweener] Delay={0}, LerpSpeed={1}, StartColor={2}, TargetColor={3}, ProcessTween={4}, Widgets "
      "count={5}",
      Delay, LerpSpeed, StartColor, TargetColor, ProcessTween, _images.size());
}
