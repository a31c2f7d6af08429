/*
 * Plays a grenade throw in two halves with a pause between them, and the detonator animation in
 * one piece. Begin shows the model and starts a state, SetPace stretches the clip to the caller's
 * duration, and the splitter holds the arm back until the finish call releases it. The splitter
 * also marks that a throw is open: without it the finish call does nothing.
 */
#include "game/battle/views/items/GrenadeViewController.h"

#include "game/animation/states/AnimationExtension.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/battle/views/items/FirstLookKeys.h"
#include "game/battle/views/items/ItemSounds.h"

using namespace engine;

// The event's name must match the one in the throw clip, because its time decides where the swing
// ends.
static constexpr char kThrowState[] = "Throw", kReadyEvent[] = "OnGrenadeReadyForThrow";

ENGINE_DESCRIBE(BaseGrenadeViewController) {
  is.Fields<&BaseGrenadeViewController::SystemName>();
}

void GrenadeViewController::SetAudioSource(AudioSource* source) {
  _grenadeAudioSource = source;
  // The bank does not depend on SystemName, so one load serves every grenade this view shows.
  if (_granadeAudioAssetData) return;
  const IAssetLoader& sounds = *AssetManager::Instance().GetLoader(AssetGroupType::SoundAssets);
  _granadeAudioAssetData = sounds.Load<WeaponAudioAssetData>("Weapons/Grenade/Grenade");
  if (!_granadeAudioAssetData) Log::Error("[WeaponViewController] OnLoadAsset is null");
}

const AnimationClip* GrenadeViewController::Begin(const char* state) {
  Owner().SetActive(true);
  // Drops a throw that was left open, so its pause cannot act on the state started below.
  _throwStateSplitter.reset();
  if (!_animator) _animator = std::make_unique<AnimatorControllerAdapter>(GetComponent<Animator>());
  if (!_animator->IsValid()) {
    Log::Error("VIEW error: animator is missing");
    return nullptr;
  }
  _animator->SetFireEvents(true);
  // Must come before the clip query, which asks what layer 0 is playing.
  _animator->Play(state, 0, 0);
  const auto clips = _animator->GetCurrentAnimatorClipInfo(0);
  return clips.empty() ? nullptr : clips.front().clip.Get();
}

// The floor of 0.01 s keeps the speed finite and positive when the duration is zero or negative.
void GrenadeViewController::SetPace(float clipSeconds, int animDurMSec) {
  constexpr float kMinSeconds = 0.01f;
  const float seconds = std::max(static_cast<float>(animDurMSec) * 0.001f, kMinSeconds);
  _animator->SetFloat(FirstLookKeys::kLaunchSpeed, clipSeconds / seconds);
}

void GrenadeViewController::LaunchGrenadeStartSwingAnimation(int animDurMSec) {
  const AnimationClip* const clip = Begin(kThrowState);
  if (!clip) return;
  // Only the part up to the event has to fit the duration. If the event is at 0.4 s of a 1 s clip
  // and 800 ms are given, the speed is 0.5 and the split point is 0.4.
  const float drawnBackAt = AnimationExtension::GetAnimationClipLengthCroppedByEventTime(*clip, kReadyEvent);
  SetPace(drawnBackAt, animDurMSec);
  _throwStateSplitter =
      std::make_unique<AnimatorStateSplitter>(_animator.get(), 0, kThrowState, drawnBackAt / clip->length);
}

// Plays the rest of the throw, from the current position of the arm.
void GrenadeViewController::LaunchGrenadeFinishSwingAnimation(int animDurMSec) {
  constexpr int kArmsDownMSec = 150;
  if (!_throwStateSplitter) return;
  const auto clips = _animator->GetCurrentAnimatorClipInfo(0);
  const float left = 1 - _throwStateSplitter->stateNormalizedTime();
  // Paces only what is left of the clip, less 150 ms kept at the end. With 0.6 of a 1 s clip left
  // and 450 ms given, 0.6 s play in 0.3 s, at speed 2. Durations under 150 ms fall to SetPace's
  // floor.
  if (!clips.empty()) SetPace(clips.front().clip->length * left, animDurMSec - kArmsDownMSec);
  _throwStateSplitter->Continue();
  _throwStateSplitter.reset();
}

void GrenadeViewController::LaunchGrenadeBlowAnimation(int animDurMSec) {
  if (const AnimationClip* const clip = Begin("BlowUp")) SetPace(clip->length, animDurMSec);
}

void GrenadeViewController::ResetState() {
  _throwStateSplitter.reset();
  Owner().SetActive(false);
}

// The splitter needs this call in each frame to notice that the swing has reached its end.
void GrenadeViewController::OnFrame() {
  if (_throwStateSplitter) _throwStateSplitter->Update();
}

void GrenadeViewController::AnimationFrameEventHandler(const std::string& eventIdentName) {
  if (!_grenadeAudioSource || !_granadeAudioAssetData) return;
  // An event without a sound in the bank is harmless, since Play ignores null.
  ItemSounds::Play(*_grenadeAudioSource, _granadeAudioAssetData->GetAudioClip(0, 0, eventIdentName));
}

ENGINE_DESCRIBE(GrenadeViewController) {
  is.Base<BaseGrenadeViewController>();
  is.Methods<&GrenadeViewController::OnGrenadeReadyForThrow, &GrenadeViewController::AnimationFrameEventHandler>();
}
