#include "game/ui/menu/MenuSceneManagerV2.h"

#include "engine/base/Log.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"

using namespace engine;

ENGINE_DESCRIBE(MenuSceneManagerV2) {
  is.Fields<&MenuSceneManagerV2::_head, &MenuSceneManagerV2::_topNotificationsGO>();
}

void MenuSceneManagerV2::ShowMenuScene() {
  PopupManagerV2::Instance().ShowPopup(PopupType::WaitingPopup, PopupPriority::Critical);
  CustomSceneManager::LoadScene(SceneNames::Menu);
}

void MenuSceneManagerV2::OnCreate() {
  _head->SetVisibility(false);
  _topNotificationsGO->SetActive(false);
  GlobalUIFaderV2::Instance().SetForceValue(1);
  RecentlyUnlockedFunctionalityManager::Init();
  UpgradesNotificationsManager::Init();
}

void MenuSceneManagerV2::OnEnable() {
  LocalUser::OnLevelChangedEvent.Add(this, &MenuSceneManagerV2::LocalUser_OnLevelChangedEvent);
  SEventsManager::Instance().StartProcessQueue();
}

void MenuSceneManagerV2::OnDisable() {
  StopAllRoutines();
  SEventsManager::Instance().StopProcessQueue();
  LocalUser::OnLevelChangedEvent.RemoveReceiver(*this);
}

void MenuSceneManagerV2::OnStart() {
  ConnectionManager::Instance().Restart();
  LocalUser_OnLevelChangedEvent();  // the level may have changed in a battle
  if (LocalUser::UserID() == 0 || LocalUser::UserID() == -1) {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::RestartProcess, "GameLogicErrorType.AuthError");
    return GlobalUIFaderV2::Instance().Unfade();
  }
  WindowsManagerV2::Instance()->ShowInstantly(WindowType::Lobby);
  IsTutorialActive = false;
  if (std::exchange(StartMenuTutorOnMenuLoading, false) && OnMenuTutorialWanted.HasHandlers()) {
    TestMenuTutorial();
  } else {
    StartRoutine(ProcessPreHomeUISequence());
  }
  UISounds::PlayMusic();
}

void MenuSceneManagerV2::TestMenuTutorial() {
  if (std::exchange(IsTutorialActive, true)) return;
  StopAllRoutines();
  _topNotificationsGO->SetActive(false);
  WindowsManagerV2::Instance()->ShowInstantly(WindowType::Lobby);
  OnMenuTutorialWanted(std::exchange(StartFastTutorial, false));
  StartRoutine([this]() -> Routine {
    while (IsTutorialActive) co_await NextFrame();
    co_await StartRoutine(ProcessRecurringSteps());
  });
}

Routine MenuSceneManagerV2::ProcessPreHomeUISequence() {
  GlobalUIFaderV2::Instance().Unfade();
  // Each step is a separate routine, so an exception in one does not end the others.
  for (const PreHomeSteps::Row& row : PreHomeSteps::All()) co_await StartRoutine(row.process());
  co_await StartRoutine(ProcessRecurringSteps());
}

Routine MenuSceneManagerV2::ProcessRecurringSteps() {
  _topNotificationsGO->SetActive(true);
  while (true) {
    co_await WaitSeconds(1);
    for (const PreHomeSteps::Row& row : PreHomeSteps::All()) {
      if (PreHomeSteps::IsRecurring(row.step)) co_await StartRoutine(row.process());
    }
  }
}

void MenuSceneManagerV2::LocalUser_OnLevelChangedEvent() {
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  if (LocalUser::Level() >= Configuration::MinLevelToEnterClan && !clan.Connected()) clan.Connect();
}

bool MenuSceneManagerV2::ShouldIgnoreChest(ChestType ct) {
  using enum ChestType;
  constexpr ChestType kOpened[] = {COMMON,
                                   RARE,
                                   LEGENDARY,
                                   ELITE,
                                   RANG,
                                   CONTRACT_1,
                                   CONTRACT_2,
                                   CONTRACT_3,
                                   TUTORIAL,
                                   LEVEL,
                                   SUBSCRIBE_CREDIT,
                                   SUBSCRIBE_BLUEPRINT,
                                   SUBSCRIBE_SKINS,
                                   SUBSCRIBE_LUCKY,
                                   COMMON_X3,
                                   RARE_X3,
                                   LEGENDARY_X3,
                                   ELITE_X3,
                                   CHEST_TYPE_HOLLIDAY,
                                   CHEST_TYPE_HOLLIDAY_X3,
                                   KILLER,
                                   WEEKLY_1,
                                   WEEKLY_2,
                                   WEEKLY_3};
  // Chests that the player opens after an advert or a waiting time.
  constexpr ChestType kOpenedByPlayer[] = {VIDEO,
                                           SUPPLY,
                                           SUPPLY_VIDEO,
                                           FREE_GOLD,
                                           GOLD,
                                           CHEST_TYPE_ADS_T10,
                                           CHEST_TYPE_ADS_T11,
                                           CHEST_TYPE_ADS_T12,
                                           CHEST_TYPE_ADS_T13,
                                           FREE_T11};
  if (std::ranges::count(kOpened, ct) > 0) return false;
  if (std::ranges::count(kOpenedByPlayer, ct) == 0)
    Log::Error("ERROR! [MenuSceneManager.ShouldIgnoreChest] Unknown chest type '{0}'", ct);
  return true;
}
