#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/config/Option.h"

// Applies the player's volume settings to the AudioSource of its object. The source is paused while effects are
// switched off.
class AudioSourceVC : public engine::Component {
 public:
  std::string SoundType = "effect";  // "effect" or "music"

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AudioSourceVC>& is);

 private:
  float _volumePercent = 1;  // volume of this source relative to the setting
  bool _isPaused = false;
};

// Shows a simple round shadow below its object at graphics qualities without real shadows.
class ShadowMover : public engine::Component {
 public:
  engine::SceneObject* ShadowProjector() const { return _shadowProjector.Get(); }

  void OnEnable() override { FitToQuality(); }
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override { engine::SceneObject::Destroy(_shadowProjector.Get()); }
  static void Describe(engine::ClassBuilder<ShadowMover>& is);

 private:
  void OnOptionChanged(OptionFieldType field, const OptionValue&);
  void FitToQuality();

  engine::Ref<engine::SceneObject> _shadowProjectorPrefab, _shadowProjector;
};

// Destroys its object after `seconds`.
struct DeleteAfterSeconds : engine::Component {
  float seconds = 2;
  void OnStart() override { engine::SceneObject::Destroy(&Owner(), seconds); }
  static void Describe(engine::ClassBuilder<DeleteAfterSeconds>& is);
};

// Destroys its object `seconds` after a call of Trigger.
struct TriggerDeleteAfterSeconds : engine::Component {
  float seconds = 1;
  void Trigger() { engine::SceneObject::Destroy(&Owner(), seconds); }
  static void Describe(engine::ClassBuilder<TriggerDeleteAfterSeconds>& is);
};

// A progress bar in the world.
class ProgressBar : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> lifeMeterFill, leftTransform, rightTransform;
  int axis = 0;  // 0, 1 or 2 for x, y or z

  void SetValue(float share);  // 0 to 1; ignored while the object is inactive
  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }

  static void Describe(engine::ClassBuilder<ProgressBar>& is);
};
