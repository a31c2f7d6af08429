#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

// Covers the whole screen while a window or a life changes behind it. A fade that nobody lifts lifts itself.
class GlobalUIFaderV2 : public engine::Component {
 public:
  static constexpr const char* FADER_PREFAB_RES_PATH = "Gui/Prefabs/Other/GlobalUIFaderV2";

  static GlobalUIFaderV2& Instance();

  // A fade first brings one in the other direction to its end, with its handler. One in the same direction is replaced,
  // and its handler is never called. Where there is nothing to do, the handler runs inside the call.
  void Fade(engine::Callback<> onDoneHandler = {});
  void Unfade(engine::Callback<> onDoneHandler = {});
  // At once. What is under way ends without its handler, and nothing lifts this by itself.
  void SetForceValue(float value);
  void StopAutoUnfade() { _autoUnfade.Stop(); }

  float Value() const { return _alpha; }  // 0: unseen, 1: the screen is covered
  void SetValue(float value);
  bool IsFaderActive() const { return _alpha > 0 && _alpha < 1; }
  float FadeInDurationInSec() const { return 1 / _inSpeed; }
  float FadeOutDurationOutSec() const { return 1 / _outSpeed; }

  void SetAlpha(float alpha);  // of the picture alone
  void SetFaderImageState(bool active);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<GlobalUIFaderV2>& is);

 private:
  enum class Direction { None, In, Out };

  void Begin(Direction direction, engine::Callback<> onDone);
  engine::Routine Move();
  void Finish();
  engine::Routine UnfadeLater();

  engine::Ref<engine::Image> _faderImage;
  float _delaySecToAutoUnfade = 5;
  float _inSpeed = 2.5f, _outSpeed = 2.5f;  // of the whole way, a second
  float _alpha = 1;
  Direction _direction = Direction::None;
  engine::Callback<> _onDone;
  engine::RoutineHandle _move, _autoUnfade;
};
