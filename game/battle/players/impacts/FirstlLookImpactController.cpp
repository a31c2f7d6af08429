/*
 * Supplies the effects for a fighter whose impacts are experienced from his own view. Blindness
 * gets a ringing sound that fades in on activation and out on the end; other impacts get a plain
 * effect without any action, which still lets the base controller time them and raise their
 * events.
 */
#include "game/battle/players/impacts/FirstlLookImpactController.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "game/assets/audio/SoundManager.h"
#include "game/assets/effects/WeaponsImpactEffectManager.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/items/AdditionalValues.h"

using namespace engine;

namespace {

class FlashbangImpactEffect : public BaseImpactEffect {
 public:
  // Without the ringing object `_audioSource` stays null, and the effect then does nothing. The
  // volume starts at 0 to match `_loudness`.
  explicit FlashbangImpactEffect(const AudioSource* playersSource) {
    auto* const ringing = BattleEffectsManager::Instance().WeaponsImpactEffectManager().GetImpact("ShellschokAudio");
    if (!ringing) return;
    if (playersSource) ringing->Owner().SetParent(&playersSource->Owner(), false);
    _audioSource = ringing->GetComponent<AudioSource>();
    if (_audioSource) _audioSource->volume = 0;
  }

  void OnActivate() override {
    // After a new flash during the fade-out the source is still playing, so it is not started
    // again.
    if (_audioSource && !_audioSource->IsPlaying()) _audioSource->Play();
    StartFade(1);
  }
  void OnDisable() override { StartFade(0); }

 private:
  void StartFade(float to) {
    // Two fades at once would both write the volume.
    _currentSoundRoutine.Stop();
    _currentSoundRoutine = SoundManager::Instance().StartRoutine(Fade(to));
  }

  // Fades from the current volume, because a short flash may end before the sound has reached its full volume.
  Routine Fade(float to) {
    constexpr float kFadeSeconds = 1.5f;
    // If the flash ends after 0.75 seconds, `_loudness` is about 0.5, and the fade-out runs from
    // there to 0.
    const float from = _loudness;
    for (float time = 0; _audioSource; time += Time::Delta()) {
      _loudness = Lerp(from, to, time / kFadeSeconds);
      // The option is applied apart from `_loudness`, so a changed setting takes effect during a
      // fade without distorting the next one's start.
      _audioSource->volume = _loudness * OptionsManager::SoundVolumeEffect();
      if (time >= kFadeSeconds) break;
      co_await NextFrame();
    }
    if (_audioSource && to == 0) _audioSource->Stop();
  }

  Ref<AudioSource> _audioSource;
  RoutineHandle _currentSoundRoutine;
  float _loudness = 0;
};

}  // namespace

FirstlLookImpactController::FirstlLookImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime)
    : BaseImpactController(owner, serverResponseCheckoutTime), _player(&owner) {}

std::unique_ptr<BaseImpactEffect> FirstlLookImpactController::CreateEffect(ImpactType type) {
  return EffectOf(type, *_player);
}

// Never returns null, so events are raised for every type.
std::unique_ptr<BaseImpactEffect> FirstlLookImpactController::EffectOf(ImpactType type, const IBattlePlayer& player) {
  if (type == ImpactType::Blindness) return std::make_unique<FlashbangImpactEffect>(player.Audio());
  return std::make_unique<BaseImpactEffect>();
}
