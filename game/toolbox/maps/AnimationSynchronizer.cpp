/*
 * Starts and stops the gun clips of an object and keeps its movement state. The movement methods
 * store a value in _baseState, either directly or parsed from a name, while the gun methods act on
 * the Animation components at once. Each Animation reference may be unset, and its part is then
 * skipped.
 */
#include "engine/animation/Animation.h"
#include "engine/base/Enum.h"
#include "engine/base/Log.h"

using namespace engine;

// Controls the clips of an object with a gun. Its methods are called by data of that object, such as the events of a
// clip.
class AnimationSynchronizer : public Component {
 public:
  ENGINE_NESTED_ENUM(BaseAnimationState, int32_t, Idle, RunForward, RunBackward);

  void PlayIdle() { _baseState = BaseAnimationState::Idle; }
  void PlayRunForward() { _baseState = BaseAnimationState::RunForward; }
  void PlayRunBackward() { _baseState = BaseAnimationState::RunBackward; }
  void RemoteStateUpdate(const std::string& state) {
    const auto named = ParseEnum<BaseAnimationState>(state);
    // An unknown name is logged and leaves the previous state in place.
    if (!named) return Log::Error("[AnimationSynchronizer.RemoteStateUpdate] Unknown state {0}", state);
    _baseState = *named;
  }

  void PlayMachineGunAnimation() {
    // MachineGunL1 takes precedence; an object without that clip falls back to MachineGun.
    if (_anim) Play(*_anim, _anim->FindClip("MachineGunL1") ? "MachineGunL1" : "MachineGun");
    // The second animation plays the first clip in its list, whatever its name. An empty list or
    // an unset first entry plays nothing.
    if (_anim2 && !_anim2->clips.empty() && _anim2->clips.front()) Play(*_anim2, _anim2->clips.front()->Name());
  }
  void StopMachineGunAnimation() {
    if (_anim) _anim->Stop();
    if (_anim2) _anim2->Stop();
  }
  void PlayRailGunAnimation() {
    if (_railGunAnim) Play(*_railGunAnim, "RailGun");
  }

  void OnStart() override { StopMachineGunAnimation(); }
  static void Describe(ClassBuilder<AnimationSynchronizer>& is);

 private:
  static void Play(Animation& animation, std::string_view clip) {
    animation.CrossFadeQueued(clip, 0, Animation::QueueMode::PlayNow);
  }

  Ref<Animation> _anim, _anim2, _railGunAnim;
  BaseAnimationState _baseState = BaseAnimationState::Idle;
};

ENGINE_DESCRIBE(AnimationSynchronizer) {
  using Self = AnimationSynchronizer;
  is.Fields<&Self::_anim, &Self::_anim2, &Self::_railGunAnim, &Self::_baseState>();
  is.Methods<&Self::PlayIdle, &Self::PlayRunForward, &Self::PlayRunBackward, &Self::RemoteStateUpdate,
             &Self::PlayMachineGunAnimation, &Self::StopMachineGunAnimation, &Self::PlayRailGunAnimation>();
}
