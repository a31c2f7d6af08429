/*
 * Takes the game into the tutorial's battle and back to the menu. A request raised on TutorialFlow
 * starts a coroutine that loads the map behind a dark screen, builds the battle on it and hands
 * over to BattleTutorialController, whose callback ends the run. Finishing, failing and restarting
 * share one cleanup, which drops the battle and puts back the settings saved in BeginBattle. In
 * between, the three frame methods drive the battle for as long as _battleManager is set.
 */
#include "game/tutorial/battle/MainTutorialController.h"

#include "engine/base/TaskQueue.h"
#include "engine/scene/Template.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/assets/audio/SoundManager.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/session/loading/GameModePreloadingController.h"
#include "game/core/SceneNames.h"
#include "game/core/config/NetworkDev.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/tutorial/battle/BattleTutorialController.h"
#include "game/tutorial/battle/TutorialBattleManager.h"
#include "game/tutorial/battle/TutorialBattleNetworkManager.h"
#include "game/tutorial/battle/TutorialEnemies.h"
#include "game/tutorial/battle/TutorialInGameUI.h"
#include "game/tutorial/battle/TutorialKit.h"
#include "game/tutorial/battle/TutorialSceneObjects.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/uikit/GlobalUIFaderV2.h"

using namespace engine;

namespace {

// Lets code that knows only TutorialFlow start the battle tutorial. The controller is not asked
// for until the event is raised.
[[maybe_unused]] const Subscription hearsTutorialWanted = TutorialFlow::OnBattleTutorialWanted.Add(
    [](bool isMenuNext) { MainTutorialController::Instance().StartTutorial(isMenuNext); });

[[maybe_unused]] const Subscription endsWithTheGame =
    CustomSceneManager::OnRestart.Add([](CustomSceneManager::RestartType, const std::string& reason) {
      // The flag is also true during the menu tutorial. OnRestartGame then clears it, and the
      // cleanup finds no battle left to drop.
      if (TutorialFlow::IsTutorialActive)
        MainTutorialController::Instance().OnRestartGame("[CustomSceneManager.RestartGame] reason=" + reason);
      // Reset these flags when the game restarts, because another player may sign in then.
      TutorialFlow::StartMenuTutorOnMenuLoading = TutorialFlow::StartFastTutorial = false;
    });

// Looks through the active scene, so the map must have been activated before. Throws instead of
// returning null; Start catches this and skips the tutorial.
TutorialSceneObjects& FindSceneObjects() {
  for (SceneObject* const root : Scenes::Active().RootObjects()) {
    if (auto* const found = root->GetComponentInChildren<TutorialSceneObjects>(true)) return *found;
  }
  throw std::runtime_error("Can't find TutorSceneObjects");
}

// The fader's value is 1 when the screen is fully dark. At 0.5 or below this does nothing.
void Uncover() {
  if (GlobalUIFaderV2::Instance().Value() > 0.5f) GlobalUIFaderV2::Instance().Unfade();
}

}  // namespace

MainTutorialController::MainTutorialController() = default;
MainTutorialController::~MainTutorialController() = default;

// --- Starting the battle

void MainTutorialController::StartTutorial(bool startMenuTutorAfterGameTutor) {
  LogLifecycle("StartTutorial startMenuTutorAfterGameTutor={0}", startMenuTutorAfterGameTutor);
  if (IsTutorialActive) return Log::Error("[MainTutorialController.StartTutorial] Tutorial is already active!");
  _startRoutine.Stop();
  _startRoutine = StartRoutine(Start(startMenuTutorAfterGameTutor));
}

Routine MainTutorialController::Start(bool startMenuTutorAfterGameTutor) {
  // Set before the first wait, so that a second request during loading is refused by
  // StartTutorial.
  IsTutorialActive = true;
  GlobalUIFaderV2::Instance().Fade();
  GlobalUIFaderV2::Instance().StopAutoUnfade();
  std::string fault;
  try {
    co_await LoadMap();
    LogLifecycle("Scene {0} is loaded! startMenuTutorAfterGameTutor={1}", SceneNames::Training,
                 startMenuTutorAfterGameTutor);
    BeginBattle();
  } catch (const std::exception& error) {
    // Only the message is kept, so that the tutorial is skipped after the handler has been left
    // and not while the exception is still being handled.
    fault = error.what();
  }
  if (!fault.empty()) {
    SkipTutorial(startMenuTutorAfterGameTutor, fault);
    co_return;
  }
  // The screen stays dark for one frame, because some objects are only created when they are first drawn.
  co_await NextFrame();
  co_await NextFrame();
  Uncover();
  // The lambda copies the flag, because this coroutine and its parameters are gone by the time the
  // last step is done.
  _battleTutorialController->StartBattleTutor({this, [=, this] { Finish(startMenuTutorAfterGameTutor); }});
  LogLifecycle("Tutorial is started! startMenuTutorAfterGameTutor={0}", startMenuTutorAfterGameTutor);
}

// Loads the map and the weapons' models while the screen is dark.
Routine MainTutorialController::LoadMap() {
  bool areModelsLoaded = false;
  _preloader = std::make_unique<TutorialPreloadingController>(TutorialFirstLookWeaponsConfig::SystemNames());
  _preloader->DoLoad({this, [&areModelsLoaded] { areModelsLoaded = true; }});
  Ref<SceneLoad> map = CustomSceneManager::LoadSceneAsync(SceneNames::Training);
  // Holds the map back until the models are loaded and the fader has reached 1, so that the change
  // of scene is not seen.
  map->AllowActivation(false);
  while (!areModelsLoaded || GlobalUIFaderV2::Instance().Value() < 1) co_await NextFrame();
  if (SoundManager::HasInstance()) UISounds::StopMusic();
  // The reference may have become null during the wait above. The exception ends in SkipTutorial,
  // like the others on this path.
  if (!map) throw std::runtime_error("Another scene has taken the training's place");
  map->AllowActivation(true);
  // BeginBattle searches the active scene, so it must not run before the map has taken over.
  co_await *map;
}

void MainTutorialController::BeginBattle() {
  const Ref<SceneObject> root = Templates::Instantiate("Battle/GameTutorial");
  auto* const routineHost = root ? root->GetComponent<GameGlobalRoutineHost>() : nullptr;
  _battleTutorialController = root ? root->GetComponent<BattleTutorialController>() : nullptr;
  // Checked after both lookups, so a template that could not be created is reported as a missing
  // host too.
  if (!routineHost) throw std::runtime_error("Missing GameGlobalRoutineHost");
  if (!_battleTutorialController) throw std::runtime_error("Missing BattleTutorialController");
  TutorialSceneObjects& scene = FindSceneObjects();
  scene.Owner().SetActive(true);

  // Taken before the first option is changed. If a later line throws, the cleanup restores these
  // values; if an earlier one throws, the field is still empty and the settings are left alone.
  _settingsBefore = Settings::Current();
  // Switched off ahead of the Set calls, so that the forced options do not replace the player's
  // stored ones. Restore switches it on again.
  OptionsManager::CanSave = false;
  OptionsManager::EnableAutoshot.Set(true);
  OptionsManager::EnableAutoaim.Set(true);
  OptionsManager::AutoSwitchWeapon.Set(false);  // off, because switching to the pistol is one of the steps
  _networkManager = std::make_unique<TutorialBattleNetworkManager>(*routineHost);
  BattleServerTimeManager::Instance().StartWork(*_networkManager);
  // The cast is to a reference, so a battle of another type throws std::bad_cast, which Start
  // handles as a failed start.
  TutorialBattleManager& battle = dynamic_cast<TutorialBattleManager&>(_networkManager->Open(
      std::make_shared<const RoomSettingsResponse>(RoomSettingsResponse::CreateRoomSettingsForTutorial())));
  _battleManager = &battle;
  // Must come before RequestCurrentGameState, which initialises the enemies and so needs their
  // models to be known.
  battle.SetTutorialEnemiesModelsReferences(scene.FirstEnemy(), scene.SecondEnemy(), scene.ThirdTankEnemy());
  _networkManager->RequestCurrentGameState();

  BattleUIManager& battleUI = *Ref(BattleUIManager::Instance());
  _battleTutorialController->Init(battle, battleUI, scene);
  battleUI.HUD()->Initialize(battle);
  battle.SpawnPupil();
  // InGameUI can only be used after Init, which creates the layer. These parts are hidden at the
  // start of the battle.
  TutorialInGameUI& ui = _battleTutorialController->InGameUI();
  ui.SetLeftTopPanelVisibility(false);
  ui.SetInGameMessagesPanelVisibility(false);
  ui.SetWeaponBtnActiveState(false);
  ui.SetJoystickActiveState(false);
}

// --- Leaving the battle

void MainTutorialController::Finish(bool startMenuTutorAfterGameTutor) {
  LogLifecycle("Tutorial is finished! startMenuTutorAfterGameTutor={0}", startMenuTutorAfterGameTutor);
  // The cleanup leaves IsTutorialActive as it is, so the flag is still true when the menu is asked
  // for.
  CleanBattleTutorialData("BattleTutorial is finished!");
  ShowMenu(startMenuTutorAfterGameTutor);
}

void MainTutorialController::SkipTutorial(bool startMenuTutorAfterGameTutor, const std::string& reason) {
  Uncover();
  Log::Error("[MainTutorialController] Tutorial skipped: {0}", reason);
  CleanBattleTutorialData(reason);
  ShowMenu(startMenuTutorAfterGameTutor);
}

// Opens the menu, with the menu tutorial if `startMenuTutorAfterGameTutor` is true.
void MainTutorialController::ShowMenu(bool startMenuTutorAfterGameTutor) {
  // Set before the scene is requested, because the next menu reads it when it starts.
  StartMenuTutorOnMenuLoading = startMenuTutorAfterGameTutor;
  CustomSceneManager::LoadScene(SceneNames::Menu);
}

void MainTutorialController::OnRestartGame(const std::string& reason) {
  // Unlike Finish and SkipTutorial, this clears the flag and opens no menu, as the restart is
  // already under way.
  IsTutorialActive = false;
  CleanBattleTutorialData(reason);
}

// Restores the player's own options, so that those of the tutorial are not stored.
void MainTutorialController::OnQuit() {
  SceneSingleton::OnQuit();
  // Empty if no battle has begun or if the cleanup has already restored the options; then there is
  // nothing to save either.
  if (!_settingsBefore) return;
  // Restore also allows saving again, so it has to run before Save.
  std::exchange(_settingsBefore, std::nullopt)->Restore();
  OptionsManager::Save();
}

// Can run at any stage of the start and more than once, because what may be missing is checked
// first and what is used up is emptied. A start that failed halfway is thus cleaned in the same
// way as a finished battle.
void MainTutorialController::CleanBattleTutorialData(const std::string& reason) {
  _startRoutine.Stop();
  if (_networkManager) _networkManager->Clean();
  // The field is emptied before Clean is called, so the frame methods no longer reach a battle
  // that is being taken down.
  if (const Ref<TutorialBattleManager> battle = std::exchange(_battleManager, nullptr)) battle->Clean();
  if (BattleServerTimeManager::HasInstance()) BattleServerTimeManager::Instance().StopWork();
  // Destroyed in the next frame, because the battle may be calling this function.
  TaskQueue::DropLater(std::shared_ptr(std::move(_networkManager)));
  _preloader.reset();
  if (PoolWrapper::HasInstance()) PoolWrapper::Instance().CleanAfterBattle();
  // From here on CurrentTutorialStep returns null.
  _battleTutorialController = nullptr;
  // Emptied while being applied, so that a later OnQuit does not put old values over options the
  // player has changed since.
  if (const auto settings = std::exchange(_settingsBefore, std::nullopt)) settings->Restore();
  LogLifecycle("Tutorial battle data is cleaned! reason={0}", reason);
}

// --- Updating the battle

BaseGameTutorialStep* MainTutorialController::CurrentTutorialStep() const {
  return _battleTutorialController ? _battleTutorialController->CurrentTutorialStep() : nullptr;
}

void MainTutorialController::OnFrame() {
  if (_battleManager) _battleManager->CustomUpdate();
}

void MainTutorialController::OnPhysicsStep() {
  if (_battleManager) _battleManager->CustomFixedUpdate();
}

void MainTutorialController::OnLateFrame() {
  if (_battleManager) _battleManager->CustomLateUpdate();
}

// --- Global settings

MainTutorialController::Settings MainTutorialController::Settings::Current() {
  using C = Configuration;
  // Each field read here is written back in Restore. A new setting needs an entry in the struct
  // and in both functions, or the tutorial's value stays in force after it.
  return {.tps = NetworkDev::TPS,
          .motorPrediction = C::MotorPrediction,
          .motorPredictionSmooth = C::MotorPredictionSmooth,
          .runOnDelay = C::RunOnDelay,
          .cameraWalkShake = C::CameraWalkShake,
          .isJumpingAllowed = C::IsJumpingAllowed,
          .isCrouchingAllowed = C::IsCrouchingAllowed,
          .canUserChangeAutoShot = C::CanUserChangeAutoShot,
          .enableAutoshot = OptionsManager::EnableAutoshot.Chosen(),
          .enableAutoaim = OptionsManager::EnableAutoaim.Chosen(),
          .autoSwitchWeapon = OptionsManager::AutoSwitchWeapon.Chosen()};
}

void MainTutorialController::Settings::Restore() const {
  using C = Configuration;
  NetworkDev::TPS = tps;
  C::MotorPrediction = motorPrediction;
  C::MotorPredictionSmooth = motorPredictionSmooth;
  C::RunOnDelay = runOnDelay;
  C::CameraWalkShake = cameraWalkShake;
  C::IsJumpingAllowed = isJumpingAllowed;
  C::IsCrouchingAllowed = isCrouchingAllowed;
  C::CanUserChangeAutoShot = canUserChangeAutoShot;
  OptionsManager::EnableAutoshot.Set(enableAutoshot);
  OptionsManager::EnableAutoaim.Set(enableAutoaim);
  OptionsManager::AutoSwitchWeapon.Set(autoSwitchWeapon);
  // Comes last, so that the Set calls above still run with saving off. It becomes true whatever it
  // was before, as the snapshot does not hold it.
  OptionsManager::CanSave = true;
}
