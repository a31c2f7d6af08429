/*
 * Turns pointer events into the values 1 and 0 of a control. With _actLikeOnPress, down and up map
 * directly to them; without it, OnPointerUp presses and OnFrame releases.
 */
#include "game/input/hud/OnScreenButton_Custom.h"

#include "engine/base/Time.h"

using namespace engine;

ENGINE_DESCRIBE(OnScreenButton_Custom) {
  is.Base<OnScreenControl>();
  is.Fields<&OnScreenButton_Custom::_actLikeOnPress>();
}

void OnScreenButton_Custom::OnPointerDown(const PointerEvent&) {
  _actLikeOnPress ? SendValueToControl(1.0f) : Release();
}

void OnScreenButton_Custom::OnPointerUp(const PointerEvent& event) {
  // Sliding off the button before lifting the finger therefore cancels the press.
  if (_actLikeOnPress || !event.target || !event.target->IsChildOf(Owner())) return Release();
  SendValueToControl(1.0f);
  _needToResetInNextFrame = true;
  _frameToReset = Time::FrameCount() + 1;
}

void OnScreenButton_Custom::OnFrame() {
  if (_needToResetInNextFrame && Time::FrameCount() == _frameToReset) Release();
}

void OnScreenButton_Custom::OnDisable() {
  OnScreenControl::OnDisable();
  // Drops a pending release, which would otherwise outlive the disabling.
  _needToResetInNextFrame = false;
}

void OnScreenButton_Custom::Release() {
  SendValueToControl(0.0f);
  _needToResetInNextFrame = false;
}
