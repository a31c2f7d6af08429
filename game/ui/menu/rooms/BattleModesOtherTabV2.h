#pragma once

#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/Tabs.h"

// The testers' window, with tabs to create, join and watch rooms, to select servers, and for other tests.
class BattleModesDevWindowV2 : public WindowBaseV2 {
 public:
  static void Describe(engine::ClassBuilder<BattleModesDevWindowV2>& is);
};

// Buttons for features that are hard to reach in normal play, such as the tutorials.
class BattleModesOtherTabV2 : public TabViewBaseV2 {
 public:
  void OnStartGameTutorialBtnClicked();
  void OnStartMenuTutorialBtnClicked();
  void OnScheduleTestNotificationBtnClicked();  // quits the game after two seconds, so that the notification can appear
  void ToggleAdditionalFPSCalculation();
  void SubscribeToTestPushNotificationsTopic();
  void UnsubscribeFromTestPushNotificationsTopic();
  void OnInviteFriendByDynamicLinkClicked();
  void OnTestUpdateGameLinkBtnClicked();
  void OnTestRateUsLinkBtnClicked();
  void OnRefreshTypeCheckerBtnClicked();
  void OnRequestConsentInformationUpdateBtnClicked();
  void OnResetConsentInformationUpdateBtnClicked();
  void OnResetAchievementsBtnClicked();
  void OnBankSetInfoClicked();
  static void Describe(engine::ClassBuilder<BattleModesOtherTabV2>& is);

 private:
  engine::Routine CloseTheGame();
};
