#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

// Covers the whole screen while the window changes or the player respawns. If the caller does not unfade, the fader
// does so after some seconds, and when the game restarts.
class GlobalUIFaderV2 : public engine::Component {
 public:
  static constexpr const char* FADER_PREFAB_RES_PATH = "Gui/Prefabs/Other/GlobalUIFaderV2";

  static GlobalUIFaderV2& Instance();

  // Fade covers the screen, and Unfade uncovers it. The handler is called at the end, or immediately if there is
  // nothing to do. A running fade in the other direction is completed first, and its handler is called. A running fade
  // in the same direction is replaced, and its handler is not called.
  void Fade(engine::Callback<> onDoneHandler = {});
  void Unfade(engine::Callback<> onDoneHandler = {});
  // Sets the value immediately. A running fade is cancelled without calling its handler, and there is no automatic
  // unfade.
  void SetForceValue(float value);
  void StopAutoUnfade() { _autoUnfade.Stop(); }

  float Value() const { return _alpha; }  // 0: invisible, 1: the screen is covered
  void SetValue(float value);
  bool IsFaderActive() const { return _alpha > 0 && _alpha < 1; }
  float FadeInDurationInSec() const { return 1 / _inSpeed; }
  float FadeOutDurationOutSec() const { return 1 / _outSpeed; }

  void SetAlpha(float alpha);  // changes only the image, not the state of the fade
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
  float _inSpeed = 2.5f, _outSpeed = 2.5f;  // full fades per second
  float _alpha = 1;
  Direction _direction = Direction::None;
  engine::Callback<> _onDone;
  engine::RoutineHandle _move, _autoUnfade;
};
