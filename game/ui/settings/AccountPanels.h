#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Button;
class LocalisedText;
class Text;
}  // namespace engine

// The account's tab: the language and the region in use, the legal texts, and the maker's channels. A channel without
// an address has no button; a legal page without one is read in the game.
class SelectionPanel : public engine::Component {
 public:
  void OnConfidentialityBtnClicked();
  void OnTermsOfUseBtnClicked();

  void OnEnable() override;
  void OnStart() override;
  static void Describe(engine::ClassBuilder<SelectionPanel>& is);

 private:
  void ShowLanguage();
  void Link(engine::Button* button, const std::string& url);

  engine::Ref<engine::LocalisedText> _currentLanguage;
  engine::Ref<engine::Text> _currentRegion;
  std::string _confidentialityURL, _termsURL, _youtubeUrl, _vkUrl, _facebookUrl, _instaUrl, _discordUrl;
  // Each of these may be absent.
  engine::Ref<engine::Button> _discordButton, _youtubeButton, _vkButton, _facebookButton, _instaButton;
  engine::Ref<engine::SceneObject> _changeRegionObj, _saveProgressObj;
  std::vector<engine::Ref<engine::SceneObject>> _onlyMenuObjects;
};

// Shows a list's shadow only where the list holds more rows than fit on its page. They are counted once.
class SettingsShadowHider : public engine::Component {
 public:
  void Hide() { _objectToHide->SetActive(_elementsCountOnPage < _activeChildCount); }

  void OnStart() override;
  static void Describe(engine::ClassBuilder<SettingsShadowHider>& is);

 private:
  engine::Ref<engine::SceneObject> _objectToHide, _parentTransform;
  int _elementsCountOnPage = 0, _activeChildCount = 0;
};
