#include "engine/scene/SceneObject.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

// Switches optional effects of a map on or off, depending on the player's settings for quality and map effects. Maps
// refer to this class by name.
class AdditionalEffectManager : public Component {
 public:
  struct SwitchableEffect {
    Ref<SceneObject> EffectObject;
    static void Describe(ClassBuilder<SwitchableEffect>& is);
  };

  void OnStart() override {
    SyncByOptionSettings();
    OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType field, const OptionValue&) {
      if (field == OptionFieldType::QualityChanged || field == OptionFieldType::EnableEffectChanged) {
        SyncByOptionSettings();
      }
    });
  }
  static void Describe(ClassBuilder<AdditionalEffectManager>& is);

 private:
  void SyncByOptionSettings() {
    constexpr int kMinQuality = 2;
    SwitchAll(OptionsManager::QualityLevelIndex() >= kMinQuality && OptionsManager::EnableMapEffects());
  }
  void SwitchAll(bool on) {
    for (const SwitchableEffect& effect : _managedEffects) {
      if (effect.EffectObject) effect.EffectObject->SetActive(on);
    }
  }

  std::vector<SwitchableEffect> _managedEffects;
};

ENGINE_DESCRIBE(AdditionalEffectManager::SwitchableEffect) {
  is.Fields<&AdditionalEffectManager::SwitchableEffect::EffectObject>();
}

ENGINE_DESCRIBE(AdditionalEffectManager) {
  is.Fields<&AdditionalEffectManager::_managedEffects>();
}
