#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/core/config/Option.h"

// Keeps the AudioSource of its object as loud as the player wants it. While effects are off, it rests.
class AudioSourceVC : public engine::Component {
 public:
  std::string SoundType = "effect";  // or "music"

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AudioSourceVC>& is);

 private:
  float _volumePercent = 1;  // this source's share of that
  bool _isPaused = false;
};

// At the qualities that have no real shadows, keeps a blot of one under its object.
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

// The object ends so long after it has started.
struct DeleteAfterSeconds : engine::Component {
  float seconds = 2;
  void OnStart() override { engine::SceneObject::Destroy(&Owner(), seconds); }
  static void Describe(engine::ClassBuilder<DeleteAfterSeconds>& is);
};

// The same, after somebody has said so.
struct TriggerDeleteAfterSeconds : engine::Component {
  float seconds = 1;
  void Trigger() { engine::SceneObject::Destroy(&Owner(), seconds); }
  static void Describe(engine::ClassBuilder<TriggerDeleteAfterSeconds>& is);
};

// A bar in the world, whose filling grows between two ends.
class ProgressBar : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> lifeMeterFill, leftTransform, rightTransform;
  int axis = 0;  // x, y or z

  void SetValue(float share);  // nothing while it is disabled
  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }

  static void Describe(engine::ClassBuilder<ProgressBar>& is);
};
