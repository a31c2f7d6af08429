/*
 * Fades by moving the material's alpha a little in each frame, in a coroutine.
 */
#include "game/toolbox/effects/UnlitWithAlphaTween.h"

#include "engine/base/Time.h"

using namespace engine;

ENGINE_DESCRIBE(UnlitWithAlphaTween) {
  is.Fields<&UnlitWithAlphaTween::_r, &UnlitWithAlphaTween::_speed>();
}

void UnlitWithAlphaTween::StartFade(float to, bool resetProgress, Callback<> onDone) {
  _fade.Stop();
  if (resetProgress) SetAlpha(1 - to);
  _fade = StartRoutine(Fade(to, std::move(onDone)));
}

Routine UnlitWithAlphaTween::Fade(float to, Callback<> onDone) {
  // If the alpha is already at its goal, the callback runs without waiting for a frame.
  for (float alpha = _r->OwnMaterial().GetFloat(_alpha); alpha != to;) {
    co_await NextFrame();
    SetAlpha(alpha = MoveTowards(alpha, to, _speed * Time::Delta()));
  }
  onDone();
}
