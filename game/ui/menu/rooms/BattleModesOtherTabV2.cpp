#include "game/ui/menu/rooms/BattleModesOtherTabV2.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/servers/NetworkTypeCheckerHelper.h"
#include "game/platform/AppsFlyerWrapper.h"
#include "game/platform/GoogleUMPManager.h"
#include "game/platform/SocialPlatforms.h"
#include "game/startup/services/LocalNotificationWrapper.h"
#include "game/startup/services/PushNotificationsWrapper.h"
#include "game/ui/menu/MenuSceneManagerV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"

using namespace engine;

ENGINE_DESCRIBE(BattleModesDevWindowV2) {
  is.Base<WindowBaseV2>();
}
ENGINE_DESCRIBE(BattleModesOtherTabV2) {
  using Self = BattleModesOtherTabV2;
  is.Base<TabViewBaseV2>();
  is.Methods<&Self::OnStartGameTutorialBtnClicked, &Self::OnStartMenuTutorialBtnClicked,
             &Self::OnScheduleTestNotificationBtnClicked, &Self::ToggleAdditionalFPSCalculation,
             &Self::SubscribeToTestPushNotificationsTopic, &Self::UnsubscribeFromTestPushNotificationsTopic,
             &Self::OnInviteFriendByDynamicLinkClicked, &Self::OnTestUpdateGameLinkBtnClicked,
             &Self::OnTestRateUsLinkBtnClicked, &Self::OnRefreshTypeCheckerBtnClicked,
             &Self::OnRequestConsentInformationUpdateBtnClicked, &Self::OnResetConsentInformationUpdateBtnClicked,
             &Self::OnResetAchievementsBtnClicked, &Self::OnBankSetInfoClicked>();
}

namespace {

constexpr const char* kTestTopic = "TEST_TOPIC_JUST_FOR_TESTERS";

Callback<bool> ShowResult(const char* title) {
  return {kNoOwner, [title](bool isDone) {
            auto* const popup = PopupManagerV2::Instance().Show<InfoPopup>();
            if (!popup) return;
            popup->FillWithText(Format("{0} to topic '{1}'!", title, kTestTopic), isDone ? "True" : "False");
            popup->FillButtonsWithText("Ok");
          }};
}

}  // namespace

void BattleModesOtherTabV2::OnStartGameTutorialBtnClicked() {
  TutorialFlow::OnBattleTutorialWanted(false);
}

void BattleModesOtherTabV2::OnStartMenuTutorialBtnClicked() {
  auto* const menu = Scenes::FindComponent<MenuSceneManagerV2>();
  menu ? menu->TestMenuTutorial() : Log::Error("No MenuSceneManagerV2 object could be found");
}

void BattleModesOtherTabV2::OnScheduleTestNotificationBtnClicked() {
  LocalNotificationWrapper::Instance().ScheduleTextNotification();
  StartRoutine(CloseTheGame());
}

Routine BattleModesOtherTabV2::CloseTheGame() {
  co_await WaitSeconds{2};
  CustomSceneManager::CloseTheGame("ScheduleTextNotification");
}

void BattleModesOtherTabV2::ToggleAdditionalFPSCalculation() {
  FPSDisplay& display = FPSDisplay::Instance();
  display.SetEnableStats(!display.EnableStats());
}

void BattleModesOtherTabV2::SubscribeToTestPushNotificationsTopic() {
  PushNotificationsWrapper::Instance().SubscribeToTopic(kTestTopic, ShowResult("Subscribe"));
}

void BattleModesOtherTabV2::UnsubscribeFromTestPushNotificationsTopic() {
  PushNotificationsWrapper::Instance().UnsubscribeFromTopic(kTestTopic, ShowResult("Unsubscribe"));
}

void BattleModesOtherTabV2::OnInviteFriendByDynamicLinkClicked() {
  AppsFlyerWrapper::InviteFriend();
}

void BattleModesOtherTabV2::OnTestUpdateGameLinkBtnClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::UpdateGamePopup);
}

void BattleModesOtherTabV2::OnTestRateUsLinkBtnClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::RateUsPopup);
}

void BattleModesOtherTabV2::OnResetAchievementsBtnClicked() {
  SocialPlatformFactory::Get().ResetAchievements();
}

void BattleModesOtherTabV2::OnBankSetInfoClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::BankSetsInfoPopup_DEV);
}

void BattleModesOtherTabV2::OnRefreshTypeCheckerBtnClicked() {
  NetworkTypeCheckerHelper::Instance().Refresh();
}

void BattleModesOtherTabV2::OnRequestConsentInformationUpdateBtnClicked() {
  GoogleUMPManager::Instance().ShowForm("BattleModesOtherTab");
}

void BattleModesOtherTabV2::OnResetConsentInformationUpdateBtnClicked() {
  GoogleUMPManager::Instance().Reset("BattleModesOtherTab");
}
