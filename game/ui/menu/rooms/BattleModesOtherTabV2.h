#pragma once

#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/Tabs.h"

// The testers' window: rooms to make, to join and to watch, the servers, and what else is worth a try.
class BattleModesDevWindowV2 : public WindowBaseV2 {
 public:
  static void Describe(engine::ClassBuilder<BattleModesDevWindowV2>& is);
};

// What testers want to see at once, though players meet it rarely: a button for each.
class BattleModesOtherTabV2 : public TabViewBaseV2 {
 public:
  void OnStartGameTutorialBtnClicked();
  void OnStartMenuTutorialBtnClicked();
  void OnScheduleTestNotificationBtnClicked();  // quits soon, so that it can be seen to come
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
