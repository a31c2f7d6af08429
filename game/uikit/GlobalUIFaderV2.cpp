#include "game/uikit/GlobalUIFaderV2.h"

#include "engine/base/Time.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/uikit/MainSceneGui.h"

using namespace engine;

namespace {

Ref<GlobalUIFaderV2> instance;

}  // namespace

ENGINE_DESCRIBE(GlobalUIFaderV2) {
  is.Fields<&GlobalUIFaderV2::_delaySecToAutoUnfade, &GlobalUIFaderV2::_inSpeed, &GlobalUIFaderV2::_outSpeed,
            &GlobalUIFaderV2::_alpha>();
}

GlobalUIFaderV2& GlobalUIFaderV2::Instance() {
  if (instance) return *instance;
  const MainSceneGui* const gui = MainSceneGui::Instance();
  if (!gui || !Templates::Instantiate(FADER_PREFAB_RES_PATH, &gui->Owner())) {
    ExceptionAnalytic::Instance().AddException(
        "[FaderController.Instance_get] Can't find FaderController prefab at {0}, ActiveScene={1}",
        FADER_PREFAB_RES_PATH, Scenes::Active().name);
    SceneObject& bare = SceneObject::Create("GlobalUIFaderV2");
    SceneObject::KeepAcrossScenes(bare);
    bare.AddComponent<GlobalUIFaderV2>();
  }
  return *instance;
}

void GlobalUIFaderV2::OnCreate() {
  _faderImage = Owner().GetComponentInChildren<Image>(true);
  instance = this;
  // A restart may cancel the code that would have uncovered the screen.
  CustomSceneManager::OnRestart.Add(this, [this](auto, const std::string&) { SetForceValue(0); });
}

void GlobalUIFaderV2::SetValue(float value) {
  _alpha = Clamp01(value);
  SetAlpha(_alpha);
}

void GlobalUIFaderV2::SetAlpha(float alpha) {
  if (_faderImage) _faderImage->SetAlpha(alpha);
}

void GlobalUIFaderV2::SetFaderImageState(bool active) {
  if (_faderImage) _faderImage->Owner().SetActive(active);
}

void GlobalUIFaderV2::SetForceValue(float value) {
  StopAllRoutines();
  _direction = Direction::None;
  _onDone = {};
  SetValue(value);
  SetFaderImageState(_alpha > 0);
}

void GlobalUIFaderV2::Fade(Callback<> onDoneHandler) {
  if (_direction == Direction::Out) Finish();
  // Start the timer first, because the handler may be called immediately and stop it.
  StopAutoUnfade();
  _autoUnfade = StartRoutine(UnfadeLater());
  Begin(Direction::In, std::move(onDoneHandler));
}

void GlobalUIFaderV2::Unfade(Callback<> onDoneHandler) {
  if (_direction == Direction::In) Finish();
  Begin(Direction::Out, std::move(onDoneHandler));
}

void GlobalUIFaderV2::Begin(Direction direction, Callback<> onDone) {
  _move.Stop();
  _direction = direction;
  _onDone = std::move(onDone);
  SetFaderImageState(true);
  if (_alpha == (direction == Direction::In ? 1 : 0)) return Finish();
  _move = StartRoutine(Move());
}

Routine GlobalUIFaderV2::Move() {
  const bool isIn = _direction == Direction::In;
  while (isIn ? _alpha < 1 : _alpha > 0) {
    SetValue(_alpha + Time::Delta() * (isIn ? _inSpeed : -_outSpeed));
    co_await NextFrame();
  }
  Finish();
}

void GlobalUIFaderV2::Finish() {
  _move.Stop();
  const bool isIn = std::exchange(_direction, Direction::None) == Direction::In;
  SetValue(isIn ? 1 : 0);
  if (!isIn) {
    StopAutoUnfade();
    SetFaderImageState(false);
  }
  std::exchange(_onDone, {})();
}

Routine GlobalUIFaderV2::UnfadeLater() {
  co_await WaitSeconds(_delaySecToAutoUnfade);
  Unfade();
}
