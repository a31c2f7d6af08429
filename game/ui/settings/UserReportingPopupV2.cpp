/*
 * Leads the player through a problem report as a sequence of views: loading, writing, submitting,
 * then success or failure. The manager is configured first, then creates the report with its
 * screenshot, and only then does the form appear; each step starts from the callback of the one
 * before. Unsent texts are kept outside the popup, so they survive its destruction. A separate
 * help button appears after a delay and opens this popup.
 */
#include "game/ui/settings/UserReportingPopupV2.h"

#include <array>

#include "engine/base/Math.h"
#include "engine/debug/Console.h"
#include "engine/device/BugReports.h"
#include "engine/render/Sprite.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/services/UserReportingManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using ReportType = UserReportingManager::ReportType;

ENGINE_DESCRIBE(UserReportingPopupV2) {
  using P = UserReportingPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&P::_stateViews, &P::_closeBtn, &P::_sendAllLogsGo, &P::_screenshotThumbnailTex, &P::_screenshotFrame,
            &P::_summaryInput, &P::_emailInput, &P::_descriptionInput, &P::_reportTypeDropdownList,
            &P::_descriptionLengthLabel, &P::_submittingProgressLabel, &P::_successText>();
  is.Methods<&P::OnSubmitBtnClicked, &P::OnSendAllLogsBtnClicked>();
}
ENGINE_DESCRIBE(HelpButtonV2) {
  is.Fields<&HelpButtonV2::_mainGo>();
  is.Methods<&HelpButtonV2::OnBtnClicked>();
}

namespace {

// The name part is either made of pieces joined by dots or enclosed in quotes. The domain needs at
// least one dot, and its last piece at least two characters.
constexpr const char* REGEX_EMAIL_PATTERN =
    R"re(^(([^<>()\[\]\.,;:\s@\"]+(\.[^<>()\[\]\.,;:\s@\"]+)*)|(\".+\"))@(([^<>()[\]\.,;:\s@\"]+\.)+[^<>()[\]\.,;:\s@\"]{2,})$)re";

bool IsWithin(const std::string& text, int minLength, int maxLength) {
  // Counts UTF-16 units, as the counter below the description does. A character outside the basic
  // plane, such as most emoji, therefore counts as two. Both limits are inclusive.
  const auto length = static_cast<int>(CountUtf16(text));
  return length >= minLength && length <= maxLength;
}

// The texts of a report that has not been sent, for the next time when the popup opens.
std::array<std::string, 3> unsentTexts;

// Decides both whether the button for the logs is shown and whether a failure opens the console.
bool MayReadLogs() {
  return LocalUser::Permission().Admin || LocalUser::Permission().Tester;
}

}  // namespace

UserReportingPopupV2::UserReportingPopupV2() = default;
UserReportingPopupV2::~UserReportingPopupV2() = default;

void UserReportingPopupV2::OnCreate() {
  InitForm();
  SetViewState(ViewState::Loading);
  // The screenshot must be taken before the popup is drawn and covers the screen.
  UserReportingManager::Instance().Configure(
      {this, [this](bool isReady) {
         // Ends the sequence here: no report is created, and the form never appears.
         if (!isReady) return SetViewState(ViewState::SubmittingFailed);
         UserReportingManager::Instance().CreateUserReport({this, &UserReportingPopupV2::ShowForm});
       }});
}

void UserReportingPopupV2::InitForm() {
  _summaryInput->SetCharacterLimit(MAX_SUMMARY_CHARACTERS_COUNT);
  _emailInput->SetCharacterLimit(MAX_EMAIL_CHARACTERS_COUNT);
  _descriptionInput->SetCharacterLimit(MAX_DESCRIPTION_CHARACTERS_COUNT);
  _descriptionInput->OnChanged.Add(this, [this](const std::string& text) {
    _descriptionLengthLabel->SetText(Format("{0} / {1}", CountUtf16(text), MAX_DESCRIPTION_CHARACTERS_COUNT));
  });
  std::vector<std::string> types;
  // The position in this list becomes the dropdown's value, which is cast to ReportType on
  // submitting. The order must therefore match the numbers of the enum.
  for (const ReportType type : {ReportType::Other, ReportType::Bug, ReportType::Suggestion, ReportType::Complaint}) {
    types.push_back(
        Localisation::Translate(Format("UserReporting/txtReportType_{0}", UserReportingManager::CategoryOf(type))));
  }
  _reportTypeDropdownList->SetOptions(std::move(types));
  _reportTypeDropdownList->SetValueQuietly(static_cast<int>(ReportType::Bug));
  _sendAllLogsGo->SetActive(MayReadLogs());
  _descriptionLengthLabel->SetText(Format("0 / {0}", MAX_DESCRIPTION_CHARACTERS_COUNT));
  // The array holds summary, email and description in this order, and each place that fills it
  // must keep to it. The texts are restored after the counter is set to 0, so that a change event
  // from the description can correct it.
  auto unsent = unsentTexts.begin();
  for (const Ref<InputField>& input : {_summaryInput, _emailInput, _descriptionInput}) input->SetText(*unsent++);
}

void UserReportingPopupV2::SetViewState(ViewState state) {
  // The number of a state is the index of its view, so the enum and the list of views must have
  // the same order. All other views are switched off.
  for (size_t i = 0; i < _stateViews.size(); ++i) _stateViews[i]->SetActive(i == static_cast<size_t>(state));
  // The close button is hidden while a report is being sent.
  _closeBtn->SetActive(state != ViewState::Submitting);
  if (state == ViewState::SubmittingFailed && MayReadLogs()) Console::Open();
}

void UserReportingPopupV2::ShowForm(Texture* screenshot) {
  SetViewState(ViewState::Creating);
  _screenshotFrame->SetActive(screenshot);
  if (!screenshot) return;  // null without a window
  const Rect whole{0, 0, static_cast<float>(screenshot->Width()), static_cast<float>(screenshot->Height())};
  // The popup keeps the sprite in _thumbnail, because the image is only given a plain pointer to
  // it.
  _thumbnail = Sprite::Make("Screenshot", screenshot, whole);
  _screenshotThumbnailTex->SetSprite(_thumbnail.get());
}

bool UserReportingPopupV2::CheckForm() const {
  // Static, so the pattern is compiled once, at the first check.
  static const Regex address(REGEX_EMAIL_PATTERN);
  const std::string& email = _emailInput->GetText();
  // Returns false in each case, so that a check can show its error and fail in one statement. The
  // translated text receives the limits as MIN and MAX.
  const auto complain = [](std::string_view term, int minLength, int maxLength) {
    GameErrorPopupV2* const error = PopupManagerV2::Instance().ShowErrorPopup();
    if (!error) return false;
    const std::string text = Localisation::Translate(term, {{"MIN", ToText(minLength)}, {"MAX", ToText(maxLength)}});
    error->FillWithLocalization("Errors/defaultTitle", text, "Gui/btnOk", false);
    return false;
  };
  if (!IsWithin(_summaryInput->GetText(), MIN_SUMMARY_CHARACTERS_COUNT, MAX_SUMMARY_CHARACTERS_COUNT)) {
    return complain("UserReporting/wrongSummaryLength", MIN_SUMMARY_CHARACTERS_COUNT, MAX_SUMMARY_CHARACTERS_COUNT);
  }
  // The length is tested first, so the pattern only runs on texts of permitted length. An empty
  // text does not match the pattern, which makes the address mandatory whatever the minimum is.
  if (!IsWithin(email, MIN_EMAIL_CHARACTERS_COUNT, MAX_EMAIL_CHARACTERS_COUNT) || !address.Matches(email)) {
    return complain("UserReporting/wrongEmailFormat", MIN_EMAIL_CHARACTERS_COUNT, MAX_EMAIL_CHARACTERS_COUNT);
  }
  if (!IsWithin(_descriptionInput->GetText(), MIN_DESCRIPTION_CHARACTERS_COUNT, MAX_DESCRIPTION_CHARACTERS_COUNT)) {
    return complain("UserReporting/wrongDescLength", MIN_DESCRIPTION_CHARACTERS_COUNT,
                    MAX_DESCRIPTION_CHARACTERS_COUNT);
  }
  return true;
}

void UserReportingPopupV2::OnSubmitBtnClicked() {
  if (!CheckForm()) return;
  const auto showProgress = [this](float up, float) {
    // The progress is a fraction: 0.42 is shown as "42%".
    _submittingProgressLabel->SetText(Format("{0}%", RoundToInt(up * 100)));
  };
  const auto finish = [this](bool isSuccess, const BugReport&) {
    // Success clears the kept texts, while a failure stores the current ones for the next attempt.
    unsentTexts = {};
    if (!isSuccess) unsentTexts = {_summaryInput->GetText(), _emailInput->GetText(), _descriptionInput->GetText()};
    const std::string folder = BugReports::Get().LocalFolder();
    // A folder name means that the reports are kept on this device, so the message says saved
    // instead of sent and names the folder.
    _successText->SetTerm(folder.empty() ? "UserReporting/txtSent" : "UserReporting/txtSaved");
    _successText->SetParameter("FOLDER", folder);
    SetViewState(isSuccess ? ViewState::SubmittingSuccess : ViewState::SubmittingFailed);
  };
  // The user ID is put in front of the description only here, so it does not count towards the
  // length that CheckForm tested.
  UserReportingManager::Instance().FillAndSubmitUserReport(
      {.summary = _summaryInput->GetText(),
       .reportType = static_cast<ReportType>(_reportTypeDropdownList->Value()),
       .email = _emailInput->GetText(),
       .description = Format("ID: {0} {1}", LocalUser::UserID(), _descriptionInput->GetText()),
       .onStarted = {this, [this] { SetViewState(ViewState::Submitting); }},
       .onProgress = {this, showProgress},
       .onFinished = {this, finish}});
}

void UserReportingPopupV2::OnSendAllLogsBtnClicked() {
  Console::Open();
}

// Keeps the texts if the player was still writing, because the end of a battle also closes the popup.
void UserReportingPopupV2::OnPopupWasDestroyed() {
  // After submitting, the writing view is inactive, so what the finish callback stored or cleared
  // is not overwritten here.
  if (_stateViews.at(static_cast<size_t>(ViewState::Creating))->IsActiveSelf())
    unsentTexts = {_summaryInput->GetText(), _emailInput->GetText(), _descriptionInput->GetText()};
  UserReportingManager::Instance().Clean();
}

// --- the button

void HelpButtonV2::OnEnable() {
  // Hidden at each activation, so the delay starts anew. If reports are not available, no routine
  // starts and the button stays hidden.
  SetVisibility(false);
  if (BugReports::IsAvailable()) StartRoutine(WaitAndShow());
}

Routine HelpButtonV2::WaitAndShow() {
  constexpr float kDelaySeconds = 40;
  co_await WaitSeconds(kDelaySeconds);
  SetVisibility(true);
}

void HelpButtonV2::SetVisibility(bool visible) {
  _mainGo->SetActive(visible);
}

void HelpButtonV2::OnBtnClicked() {
  PopupManagerV2::Instance().Show<UserReportingPopupV2>(PopupPriority::Critical);
}
