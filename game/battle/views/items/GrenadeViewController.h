#pragma once

#include <memory>

#include "engine/storage/Resources.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/animation/states/AnimatorStatePlaybackController.h"

struct WeaponAudioAssetData;
namespace engine {
class AudioSource;
}

// On the model of a grenade.
class BaseGrenadeViewController : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseGrenadeViewController>& is);
};

// A grenade in the player's own hands, with his arms. Drawn back, it waits until he lets it fly. Whoever drives it
// knows how long each part lasts, and when it is over.
class GrenadeViewController : public BaseGrenadeViewController {
 public:
  void SetAudioSource(engine::AudioSource* source);

  void LaunchGrenadeStartSwingAnimation(int animDurMSec);  // shows it
  void LaunchGrenadeFinishSwingAnimation(int animDurMSec);
  void LaunchGrenadeBlowAnimation(int animDurMSec);  // the thumb on the button of a charge that lies out there
  void ResetState();                                 // hides it

  // From the clips
  void OnGrenadeReadyForThrow() {}  // marks the time at which it waits
  void AnimationFrameEventHandler(const std::string& eventIdentName);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<GrenadeViewController>& is);

 private:
  // Answers the clip, or null where nothing moves the arms.
  const engine::AnimationClip* Begin(const char* state);
  void SetPace(float clipSeconds, int animDurMSec);

  engine::Ref<engine::AudioSource> _grenadeAudioSource;
  engine::Ref<WeaponAudioAssetData> _granadeAudioAssetData;
  std::unique_ptr<AnimatorControllerAdapter> _animator;
  std::unique_ptr<AnimatorStateSplitter> _throwStateSplitter;  // while it is drawn back
};
