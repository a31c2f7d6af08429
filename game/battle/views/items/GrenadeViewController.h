#pragma once

#include <memory>

#include "engine/storage/Resources.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/animation/states/AnimatorStatePlaybackController.h"

struct WeaponAudioAssetData;
namespace engine {
class AudioSource;
}

// Says which grenade a model shows. A component of the model.
class BaseGrenadeViewController : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseGrenadeViewController>& is);
};

// The arms of the local player with a grenade, in first person. The animation of a throw pauses after the swing, until
// the player throws. The caller sets the duration of each animation, and hides the model at the end.
class GrenadeViewController : public BaseGrenadeViewController {
 public:
  void SetAudioSource(engine::AudioSource* source);

  void LaunchGrenadeStartSwingAnimation(int animDurMSec);  // shows the grenade
  void LaunchGrenadeFinishSwingAnimation(int animDurMSec);
  void LaunchGrenadeBlowAnimation(int animDurMSec);  // presses the detonator of a remote charge
  void ResetState();                                 // hides the grenade

  // Animation events
  void OnGrenadeReadyForThrow() {}  // marks the end of the swing
  void AnimationFrameEventHandler(const std::string& eventIdentName);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<GrenadeViewController>& is);

 private:
  // Returns the state's clip, or null if there is no animation.
  const engine::AnimationClip* Begin(const char* state);
  void SetPace(float clipSeconds, int animDurMSec);

  engine::Ref<engine::AudioSource> _grenadeAudioSource;
  engine::Ref<WeaponAudioAssetData> _granadeAudioAssetData;
  std::unique_ptr<AnimatorControllerAdapter> _animator;
  std::unique_ptr<AnimatorStateSplitter> _throwStateSplitter;  // exists while the arm is swung back
};
