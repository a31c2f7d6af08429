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
  explicit FlashbangImpactEffect(const AudioSource* playersSource) {
    auto* const ringing = BattleEffectsManager::Instance().WeaponsImpactEffectManager().GetImpact("ShellschokAudio");
    if (!ringing) return;
    if (playersSource) ringing->Owner().SetParent(&playersSource->Owner(), false);
    _audioSource = ringing->GetComponent<AudioSource>();
    if (_audioSource) _audioSource->volume = 0;
  }

  void OnActivate() override {
    if (_audioSource && !_audioSource->IsPlaying()) _audioSource->Play();
    StartFade(0, 1);
  }
  void OnDisable() override { StartFade(1, 0); }

 private:
  void StartFade(float from, float to) {
    _currentSoundRoutine.Stop();
    _currentSoundRoutine = SoundManager::Instance().StartRoutine(Fade(from, to));
  }

  Routine Fade(float from, float to) {
    constexpr float kSeconds = 1.5f;
    for (float time = 0; _audioSource; time += Time::Delta()) {
      _audioSource->volume = Lerp(from, to, time / kSeconds) * OptionsManager::SoundVolumeEffect();
      if (time >= kSeconds) break;
      co_await NextFrame();
    }
    if (_audioSource && to == 0) _audioSource->Stop();
  }

  Ref<AudioSource> _audioSource;
  RoutineHandle _currentSoundRoutine;
};

}  // namespace

FirstlLookImpactController::FirstlLookImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime)
    : BaseImpactController(owner, serverResponseCheckoutTime), _player(&owner) {}

std::unique_ptr<BaseImpactEffect> FirstlLookImpactController::CreateEffect(ImpactType type) {
  return EffectOf(type, *_player);
}

std::unique_ptr<BaseImpactEffect> FirstlLookImpactController::EffectOf(ImpactType type, const IBattlePlayer& player) {
  if (type == ImpactType::Blindness) return std::make_unique<FlashbangImpactEffect>(player.Audio());
  return std::make_unique<BaseImpactEffect>();
}
