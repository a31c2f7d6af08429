#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Button;
class LocalisedText;
class Text;
}  // namespace engine

// The account tab: current language and region, legal texts, and links to the developer's channels. Channels without an
// address have no button. Legal texts without an address are shown in the game.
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
  // Any of these may be null.
  engine::Ref<engine::Button> _discordButton, _youtubeButton, _vkButton, _facebookButton, _instaButton;
  engine::Ref<engine::SceneObject> _changeRegionObj, _saveProgressObj;
  std::vector<engine::Ref<engine::SceneObject>> _onlyMenuObjects;
};

// Shows the shadow of a list only if the list has more rows than fit on its page. The rows are counted once.
class SettingsShadowHider : public engine::Component {
 public:
  void Hide() { _objectToHide->SetActive(_elementsCountOnPage < _activeChildCount); }

  void OnStart() override;
  static void Describe(engine::ClassBuilder<SettingsShadowHider>& is);

 private:
  engine::Ref<engine::SceneObject> _objectToHide, _parentTransform;
  int _elementsCountOnPage = 0, _activeChildCount = 0;
};
