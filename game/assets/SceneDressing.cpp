// Components that adapt a scene to the season and to the graphics quality. Templates refer to them by name.

#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Text.h"
#include "game/assets/TimedVisualsManager.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

// Applies the background of the current season to a loading screen, if there is one.
class LoadingBackgroundCustomizer : public Component {
 public:
  void OnCreate() override {
    const SeasonBackgroundAsset* const look =
        TimedVisualsManager::Instance().GetVisualObject(TimedVisualsManager::VisualType::Background);
    if (!look) return;
    for (const auto& [image, name] : {std::pair(_background, look->background), std::pair(_logo, look->logo)}) {
      Sprite* const sign = image ? Signs::All().Find(name) : nullptr;
      if (!sign) continue;
      image->SetSprite(sign);
      image->SetEnabled(true);
    }
    if (!look->useCustomColor) return;
    if (_loadingCircle) _loadingCircle->SetColor(look->textAndLoadingColor);
    if (_version) _version->SetColor(look->textAndLoadingColor);
  }
  static void Describe(ClassBuilder<LoadingBackgroundCustomizer>& is);

 private:
  Ref<Image> _background, _logo, _loadingCircle;
  Ref<Text> _version;
};

ENGINE_DESCRIBE(LoadingBackgroundCustomizer) {
  using Self = LoadingBackgroundCustomizer;
  is.Fields<&Self::_background, &Self::_logo, &Self::_loadingCircle, &Self::_version>();
}

// Shows purely decorative objects of the menu only at the two highest graphics qualities.
class MenuSettingsConfiguration : public Component {
 public:
  void OnStart() override {
    OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType, const OptionValue&) { Apply(); });
    Apply();
  }
  static void Describe(ClassBuilder<MenuSettingsConfiguration>& is);

 private:
  void Apply() const {
    const int quality = OptionsManager::QualityLevelIndex();
    if (quality < 0 || quality > 3) return Log::Error("Unknown Settings Applied");
    for (const Ref<SceneObject>& object : _gameObjects) {
      if (object) object->SetActive(quality >= 2);
    }
  }

  std::vector<Ref<SceneObject>> _gameObjects;
};

ENGINE_DESCRIBE(MenuSettingsConfiguration) {
  is.Fields<&MenuSettingsConfiguration::_gameObjects>();
}
