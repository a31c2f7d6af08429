/*
 * Takes the player from the terms of use to the login scene. The answers are kept in Preferences,
 * so the game does not repeat a question that has a stored answer. OnStart leads to AcceptTerms,
 * which starts two independent checks: the game's own question about adverts and the form of the
 * advert service. Both end in TryFinish, and whichever ends last sets the graphics defaults and
 * loads the next scene.
 */
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"

#include "engine/base/Time.h"
#include "engine/device/Device.h"
#include "engine/device/RewardedAdverts.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "game/core/SceneNames.h"
#include "game/core/config/DeviceUtils.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/platform/GoogleUMPManager.h"
#include "game/platform/IOSAccounts.h"
#include "game/startup/AsyncTasksManager.h"
#include "game/startup/auth/AuthIOSHelpers.h"
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"
#include "game/startup/services/DebugLogsCollector.h"

using namespace engine;
using StaticAndConstItems::PPK_ADS_GDPR;
using StaticAndConstItems::PPK_AGREE_TERMS;

namespace {

// Whether a quality level was ever chosen. FIRST_QUALITY_LEVEL_PREFS_KEY proves that. QUALITY_LEVEL_INDEX_PREFS_KEY
// alone does not, because the current level is stored whenever the game ends.
bool IsQualityChosen() {
  using O = OptionsManager;
  // Without a stored level nothing was chosen. With one, any of the three signs below is enough,
  // such as a level that differs from the default.
  if (!Preferences::Has(O::QUALITY_LEVEL_INDEX_PREFS_KEY)) return false;
  return Preferences::Has(O::FPS_LIMIT_PERFORMANCE_KEY) || Preferences::Has(O::FIRST_QUALITY_LEVEL_PREFS_KEY) ||
         Preferences::GetInt(O::QUALITY_LEVEL_INDEX_PREFS_KEY) != O::DEFAULT_QUALITY_LVL_INDEX;
}

void ChooseGraphicsDefaults() {
  if (IsQualityChosen()) return;
  const Utils::DevicePerfomance device = Utils::TryCheckPerfomance();
  OptionsManager::QualityLevelIndex.Set(device.qualityLevelIndex);
  OptionsManager::FpsLimit.Set(device.fps);
  OptionsManager::EnableFog.Set(device.enableFog);
  // IsQualityChosen looks for this key. Without it, a device whose suitable level equals the
  // default would not count as chosen and would be measured again at the next start.
  Preferences::SetInt(OptionsManager::FPS_LIMIT_PERFORMANCE_KEY, device.fps);
  OptionsManager::Save();
}

}  // namespace

ENGINE_DESCRIBE(FirstLoadingPerfomanceManager) {
  using M = FirstLoadingPerfomanceManager;
  is.Base<Component>();
  is.Fields<&M::_termsPopup, &M::_adsGDPRPopup, &M::_textPopup, &M::_textTitle, &M::_text>();
  is.Methods<&M::OnClickAgree, &M::OnClickGDPR_Yes, &M::OnClickGDPR_No, &M::OnConfidentialityBtnClicked,
             &M::OnTermsOfUseBtnClicked, &M::OnCloseTextBtnClicked>();
}

// Leaves its answers in stored settings and a static flag, so it must run before OnStart reads
// them. OnStart then goes straight to AcceptTerms.
void FirstLoadingPerfomanceManager::UseDefaultAnswers() {
  Preferences::SetInt(PPK_AGREE_TERMS, 1);
  // An answer that the player gave earlier is kept.
  if (!Preferences::Has(PPK_ADS_GDPR)) Preferences::SetInt(PPK_ADS_GDPR, 0);
  // Otherwise, players without an account would be asked at each start to log in.
  const bool isAsked = AuthIOSHelperWrapper::UsedLoginType() <= IOSLoginType::Guest;
  if (IsIOSDevice() && isAsked) AuthIOSHelperWrapper::SetUsedLoginType(IOSLoginType::GameCenter);
  FirstLoadingMainManagerV2::OffersTutorial = false;
}

// The log collector starts first, so that it receives the lines of this scene. The options are
// loaded here because ChooseGraphicsDefaults sets and saves them later.
void FirstLoadingPerfomanceManager::OnEnable() {
  DebugLogsCollector::Instance().Start();
  AsyncTasksManager::Instance();
  OptionBase::EnsureLoaded();
}

void FirstLoadingPerfomanceManager::OnStart() {
  Pointer::OnCancel.Add(this, &FirstLoadingPerfomanceManager::OnBack);
  Log::Info("[FirstLoadingPerfomanceManager.CheckTerms]");
  if (Preferences::Has(PPK_AGREE_TERMS)) return AcceptTerms();
  _termsPopup->SetActive(true);
}

void FirstLoadingPerfomanceManager::OnClickAgree() {
  // The button is where "Close" was before, so the second click of a double click must not count as consent.
  constexpr float kDoubleClickSeconds = 0.5f;
  // If a text closes at 10.0 s, a click at 10.3 s is ignored and one at 10.5 s counts. The initial
  // -1 lets a click through when no text was opened, even at time 0.
  if (Time::UnscaledNow() - _textClosedAt < kDoubleClickSeconds) return;
  Log::Info("[FirstLoadingPerfomanceManager.OnClickAgree]");
  AcceptTerms();
}

void FirstLoadingPerfomanceManager::OnConfidentialityBtnClicked() {
  ShowText("Startup/btnPrivacy", "Startup/txtPrivacyPolicy");
}

void FirstLoadingPerfomanceManager::OnTermsOfUseBtnClicked() {
  ShowText("Startup/btnTermsOfUse", "Startup/txtTermsOfUse");
}

void FirstLoadingPerfomanceManager::ShowText(std::string_view titleTerm, std::string_view term) {
  _textTitle->SetTerm(titleTerm);
  _text->SetTerm(term);
  _termsPopup->SetActive(false);
  _textPopup->SetActive(true);
}

void FirstLoadingPerfomanceManager::OnCloseTextBtnClicked() {
  _textPopup->SetActive(false);
  _termsPopup->SetActive(true);
  _textClosedAt = Time::UnscaledNow();
}

void FirstLoadingPerfomanceManager::AcceptTerms() {
  Preferences::SetInt(PPK_AGREE_TERMS, 1);
  _termsPopup->SetActive(false);

  Log::Info("[FirstLoadingPerfomanceManager.CheckGDPR]");
  // Where adverts are unavailable, the question is skipped but no answer is stored, so a later
  // start can still ask it.
  if (Preferences::Has(PPK_ADS_GDPR) || !RewardedAdverts::IsAvailable()) {
    CheckGDPRCompete(Preferences::GetInt(PPK_ADS_GDPR) == 1);
  } else {
    _adsGDPRPopup->SetActive(true);
  }

  // The game starts whatever the result of the form is.
  const auto onFormDone = [this](auto&&...) {
    _completeAdmobGdpr = true;
    TryFinish();
  };
  const GoogleUMPManager::OnError onError(this, onFormDone);
  // A false result counts as a finished form too. Otherwise _completeAdmobGdpr could stay false
  // and the scene would not end.
  if (!GoogleUMPManager::Instance().RequestConsentInformationForm({this, onFormDone}, onError, onError)) onFormDone();
}

void FirstLoadingPerfomanceManager::AnswerGDPR(bool gdprEnable) {
  Preferences::SetInt(PPK_ADS_GDPR, gdprEnable);
  CheckGDPRCompete(gdprEnable);
}

void FirstLoadingPerfomanceManager::CheckGDPRCompete(bool gdprEnable) {
  _completeGdpr = true;
  Log::Info("[FirstLoadingPerfomanceManager.CheckGDPRCompete] gdprEnable={0}", gdprEnable);
  _adsGDPRPopup->SetActive(false);
  // Must be set before TryFinish, because later code such as FacebookWrapper::Init reads this
  // consent.
  Configuration::SetEnableGDPR(gdprEnable);
  TryFinish();
}

void FirstLoadingPerfomanceManager::TryFinish() {
  Log::Info("[FirstLoadingPerfomanceManager.TryFinish] _completeGdpr={0}, _completeAdmobGdpr={1}", _completeGdpr,
            _completeAdmobGdpr);
  // The two checks can end in either order, so the first call normally stops here and the second
  // goes on.
  if (!_completeGdpr || !_completeAdmobGdpr) return;
  ChooseGraphicsDefaults();
  Scenes::LoadAsync(SceneNames::FirstLoadingAuth);
  CustomSceneManager::Instance().SetTargetFramerate(SceneNames::FirstLoadingAuth);
}

// Handles the popup that is open: the back key refuses personalised adverts or returns from a text
// to the terms. While no popup is open, for example during the wait for the advert service's form,
// it does nothing.
void FirstLoadingPerfomanceManager::OnBack() {
  if (_adsGDPRPopup->IsActive()) return OnClickGDPR_No();
  if (_textPopup->IsActive()) return OnCloseTextBtnClicked();
  // The back key quits the game only on Android, because a desktop's window has a close button.
  if (!_termsPopup->IsActive() || Device().operatingSystemFamily != "Android") return;
  Log::Info("[FirstLoadingPerfomanceManager.CloseTheGame]");
  FrameLoop::Quit();
}
