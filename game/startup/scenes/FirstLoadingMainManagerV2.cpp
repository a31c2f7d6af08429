/*
 * Controls the loading screen, from the start of the load queue to the menu or the tutorial.
 * OnStart loads at once unless too many loads have failed in a row. While the queue runs, its
 * progress callback updates the display, and OnFrame watches for a standstill. When the queue is
 * complete, the remaining services start, and the player goes to the menu or is first asked about
 * the tutorial. The tip and the trouble panel replace each other, and showing the tip also
 * restarts the standstill timer.
 */
#include "game/startup/scenes/FirstLoadingMainManagerV2.h"

#include <algorithm>

#include "engine/device/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/core/services/TipsManager.h"
#include "game/platform/Analytic.h"
#include "game/platform/AnalyticsSdk.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/startup/Auth.h"
#include "game/startup/services/LocalNotificationWrapper.h"
#include "game/startup/services/SessionDuration.h"
#include "game/startup/steps/MainLoadManager.h"
#include "game/startup/texts/LocUpdateManager.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/StartTutorialPromptPopupV2.h"

using namespace engine;

namespace {

// Reports players who return, once for each of certain days after the first start.
void SendRetentionDay() {
  constexpr int kCounted[] = {2, 3, 4, 5, 7, 14, 30};
  constexpr int64_t kMSecPerDay = 24 * 60 * 60 * 1000;
  const std::optional<DateTime>& first = LocalNotificationWrapper::Instance().FirstEntranceDateTime();
  if (!first) return;
  const int64_t now = LocalNotificationWrapper::CurrentDateTime().ToUnixMilliseconds();
  // Counts full periods of 24 hours, not calendar days. A start 50 hours after the first gives 2
  // and is reported, while one after 47 hours gives 1 and is not.
  const auto day = static_cast<int>((now - first->ToUnixMilliseconds()) / kMSecPerDay);
  // The key contains the user id, so a second account on the same device is reported separately.
  const std::string key = Format("RetentionDay_{0}_USER_ID_{1}", day, LocalUser::UserID());
  if (std::ranges::count(kCounted, day) == 0 || Preferences::Has(key)) return;
  Preferences::SetInt(key, day);
  Analytic::RetentionDay(day, LocalUser::Level());
}

// Whether the player has completed the tutorial. The servers list the tutorial's quest until its reward has been
// collected.
bool HasCompletedTutorial() {
  const auto& quests = DailyQuestsManager::Instance().TodayQuests();
  const auto tutorialQuest = std::ranges::find(quests, TutorialConfiguration::TUTOR_QUEST_ID, &ActiveQuest::ID);
  // A missing quest counts as completed. So does a missing handler, because then nothing could
  // start the tutorial battle.
  return tutorialQuest == quests.end() || tutorialQuest->State == ActiveQuest::QuestState::Rewarded ||
         !TutorialFlow::OnBattleTutorialWanted.HasHandlers();
}

void ShowMenuScene() {
  CustomSceneManager::LoadScene(SceneNames::Menu);
}

}  // namespace

ENGINE_DESCRIBE(FirstLoadingMainManagerV2) {
  using M = FirstLoadingMainManagerV2;
  is.Base<Component>();
  is.Fields<&M::_progressBar, &M::_progressPercent, &M::_versionTextParamManager, &M::_userIdLabel, &M::_tip,
            &M::_tipText, &M::_trouble, &M::_troubleText, &M::_troubleDetails>();
  is.Methods<&M::OnTryAgainBtnClicked>();
}

void FirstLoadingMainManagerV2::OnStart() {
  CustomSceneManager::Init();
  BadWordFilter::Instance().Init();
  _versionTextParamManager->SetParameter("version", App::Version());
  _tipText->SetTerm(TipsManager::GetTip(TipsManager::Category::LoadingScreen));
  const MainLoadManager& queue = MainLoadManager::Instance();
  // Below the limit the scene loads by itself. Once the limit is reached, it shows the last
  // failure and waits for the player to press the button.
  if (queue.FailuresInARow() < kFailuresBeforeError) return Load();
  ShowError("Startup/txtFailed", queue.LastFailure());
}

void FirstLoadingMainManagerV2::Load() {
  ShowTip();
  MainLoadManager::Instance().Load({this, &FirstLoadingMainManagerV2::OnProgressChanged},
                                   {this, &FirstLoadingMainManagerV2::LoadManagersComplete});
}

void FirstLoadingMainManagerV2::OnProgressChanged(float progress) {
  ShowTip();
  // Progress runs from 0 to 100, while the bar takes a fraction: 45 fills 0.45 of it and is shown
  // as "45%".
  if (_progressBar) _progressBar->SetFillAmount(progress * 0.01f);
  _progressPercent->SetText(Format("{0:0}%", progress));
  // The id is shown only once it is known. Until then the label is left as it is.
  if (_userIdLabel && LocalUser::UserID() > 0) {
    _userIdLabel->SetText(Format("ID: {0}", LocalUser::UserID()));
    _userIdLabel->Owner().SetActive(true);
  }
}

// SendRetentionDay reads the first start from LocalNotificationWrapper, so it must stay after that
// wrapper's Init.
void FirstLoadingMainManagerV2::LoadManagersComplete() {
  SoundManager::Instance().Init();
  LocUpdateManager::UpdateLocalize();
  LocalNotificationWrapper::Instance().Init();
  SendRetentionDay();
  if (AnalyticsSdk::IsAvailable()) SessionDuration::Instance().StartSession();
  // A lost account takes the longer way even if the tutorial counts as completed, because
  // OfferTutorial also shows the notice about the loss.
  if (!OffersTutorial || (HasCompletedTutorial() && !Auth::IsAccountLost)) return ShowMenuScene();
  StartRoutine(OfferTutorial());
}

// Asks a new player whether to play the tutorial. A restart of the game also closes the popup, but then this scene is
// destroyed before the answer is used.
Routine FirstLoadingMainManagerV2::OfferTutorial() {
  // Reads and clears the flag in one step, so the notice appears once per loss.
  if (std::exchange(Auth::IsAccountLost, false)) {
    const Ref<InfoPopup> notice = PopupManagerV2::Instance().Show<InfoPopup>();
    if (notice) notice->FillWithLocalization("ErrorsInfoTitles/USER_NOT_FOUND", "Errors/AccountLost");
    while (notice && !notice->IsDestroyed()) co_await NextFrame();
    if (HasCompletedTutorial()) {  // some servers start new players without the tutorial
      ShowMenuScene();
      co_return;
    }
  }
  Preferences::SetInt(StaticAndConstItems::PP_KEY_ANALYTIC_BATTLE_MATCH, 1);
  // Lives in the coroutine's frame, so the listener's reference stays valid while the routine
  // waits.
  std::string answer;
  if (auto* const prompt = PopupManagerV2::Instance().Show<StartTutorialPromptPopupV2>()) {
    prompt->AddDestroyEventListener(this, [&answer](const std::string& result, const std::any&) { answer = result; });
    // An empty result does not end the wait. Only a popup that closes with an answer does.
    co_await WaitUntil{[&answer] { return !answer.empty(); }};
    // This extra frame gives a restart the time to destroy the scene before the code below acts on
    // the answer.
    co_await NextFrame{};
  }
  // If the popup could not be shown, the answer is empty and counts as not skipped, so the
  // tutorial starts.
  const bool isSkipped = answer == StartTutorialPromptPopupV2::SKIP_TUTORIAL_BTN_CLICKED;
  // Checks again, because quests or handlers may have changed while the popup was open.
  if (!isSkipped && !HasCompletedTutorial()) {
    TutorialFlow::OnBattleTutorialWanted(true);
    co_return;
  }
  // Both flags are true only if the player skipped. If the tutorial turned out to be completed,
  // both are false and the menu opens normally.
  TutorialFlow::StartMenuTutorOnMenuLoading = TutorialFlow::StartFastTutorial = isSkipped;
  ShowMenuScene();
}

// --- failures

void FirstLoadingMainManagerV2::OnFrame() {
  constexpr float kTimeoutSeconds = 6;
  if (!MainLoadManager::Instance().IsQueueActive()) return;
  // An open popup already explains what the start-up is waiting for.
  if (PopupManagerV2::HasInstance() && PopupManagerV2::Instance().HaveAnyOpenedPopup()) return ShowTip();
  // Uses unscaled time, so a changed game speed does not affect the timeout. The sum goes back to
  // zero with each progress report and while a popup is open. The check of the trouble panel below
  // keeps the error from being set again in every frame.
  _secondsWithoutProgress += Time::UnscaledDelta();
  if (_secondsWithoutProgress > kTimeoutSeconds && !_trouble->IsActive())
    ShowError("ErrorsInfoDescr/SERVER_NOT_RESPOND", "");
}

void FirstLoadingMainManagerV2::ShowTip() {
  _secondsWithoutProgress = 0;
  _tip->SetActive(true);
  _trouble->SetActive(false);
}

void FirstLoadingMainManagerV2::ShowError(std::string_view term, std::string_view details) {
  _tip->SetActive(false);
  _trouble->SetActive(true);
  _troubleText->SetTerm(term);
  _troubleDetails->SetText(details);
  // Hides the whole details object when there is no text, as with the timeout error.
  _troubleDetails->Owner().SetActive(!details.empty());
}

void FirstLoadingMainManagerV2::OnTryAgainBtnClicked() {
  // With no active queue, loading can start directly. An active one is given up instead, so that
  // no second load is started on top of it.
  if (!MainLoadManager::Instance().IsQueueActive()) return Load();
  MainLoadManager::Instance().GiveUp("The player tries again");
}
