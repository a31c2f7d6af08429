/*
 * Fills the account tab and decides whether a list needs its shadow. SelectionPanel repeats in
 * OnEnable the checks whose result may differ at the next opening, while OnStart holds the work
 * that would pile up if repeated: the language subscription and the click handlers of the channel
 * buttons. The legal pages share ShowLegalPage, which prefers the web address.
 */
#include "game/ui/settings/AccountPanels.h"

#include "engine/device/SystemActions.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/settings/AccountLinks.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"

using namespace engine;

ENGINE_DESCRIBE(SelectionPanel) {
  using P = SelectionPanel;
  is.Fields<&P::_currentLanguage, &P::_currentRegion, &P::_changeRegionObj, &P::_saveProgressObj,
            &P::_onlyMenuObjects>();
  is.Fields<&P::_confidentialityURL, &P::_termsURL, &P::_youtubeUrl, &P::_vkUrl, &P::_facebookUrl, &P::_instaUrl,
            &P::_discordUrl>();
  is.Fields<&P::_discordButton, &P::_youtubeButton, &P::_vkButton, &P::_facebookButton, &P::_instaButton>();
  is.Methods<&P::OnConfidentialityBtnClicked, &P::OnTermsOfUseBtnClicked>();
}
ENGINE_DESCRIBE(SettingsShadowHider) {
  using H = SettingsShadowHider;
  is.Fields<&H::_objectToHide, &H::_parentTransform, &H::_elementsCountOnPage>();
}
namespace {

void ShowLegalPage(const std::string& url, std::string_view titleTerm, std::string_view term) {
  // An address that Open cannot open also leads to the popup, so the player gets the text in both
  // cases.
  if (!url.empty() && Links::Get().Open(url)) return;
  InfoPopup* const page = PopupManagerV2::Instance().Show<InfoPopup>(PopupPriority::Normal, true);
  if (page) page->FillWithLocalization(titleTerm, term);
}

}  // namespace

void SelectionPanel::OnEnable() {
  if (_saveProgressObj) _saveProgressObj->SetActive(HasPlatformAccounts());
  if (_changeRegionObj) _changeRegionObj->SetActive(LocalUser::Permission().ChangeRegion);
  // Outside the menu scene, the objects in _onlyMenuObjects are switched off. This class does not
  // switch them on again.
  if (CustomSceneManager::IsCurrentSceneIsMenu()) return;
  for (const Ref<SceneObject>& object : _onlyMenuObjects) object->SetActive(false);
}

void SelectionPanel::OnStart() {
  // The event only reports later changes, so the first text is set by hand.
  ShowLanguage();
  CustomLanguageManager::OnCurrentLanguageCodeHasBeenChangedEvent.Add(this, &SelectionPanel::ShowLanguage);
  _currentRegion->SetText(WebUrls::CurrentRegion());
  Link(_discordButton.Get(), _discordUrl);
  Link(_youtubeButton.Get(), _youtubeUrl);
  Link(_vkButton.Get(), _vkUrl);
  Link(_facebookButton.Get(), _facebookUrl);
  Link(_instaButton.Get(), _instaUrl);
}

void SelectionPanel::ShowLanguage() {
  _currentLanguage->SetTerm("Lang/" + CustomLanguageManager::CurrentLanguage());
}

void SelectionPanel::Link(Button* button, const std::string& url) {
  if (!button) return;
  button->Owner().SetActive(!url.empty());
  // The handler keeps its own copy of the address and does not read the field again.
  button->OnClick.Add(this, [url] { Links::Get().Open(url); });
}

void SelectionPanel::OnConfidentialityBtnClicked() {
  ShowLegalPage(_confidentialityURL, "Startup/btnPrivacy", "Startup/txtPrivacyPolicy");
}

void SelectionPanel::OnTermsOfUseBtnClicked() {
  ShowLegalPage(_termsURL, "Startup/btnTermsOfUse", "Startup/txtTermsOfUse");
}

void SettingsShadowHider::OnStart() {
  // Counts direct children that are active themselves. With 7 children, 6 of them active, and 5
  // rows on a page, 5 < 6 shows the shadow; with 5 active it is hidden.
  for (int i = 0; i < _parentTransform->ChildCount(); ++i)
    _activeChildCount += _parentTransform->Child(i).IsActiveSelf();
  Hide();
}
