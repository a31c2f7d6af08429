/*
 * Wraps the engine's scene loading with events, a callback and per-scene settings, and closes the
 * game once pending work has had time to finish. Both load functions go through PrepareLoad, which
 * stores the callback and raises OnSceneChange before the engine starts loading. OnSceneLoaded
 * then sets the frame limit, calls the callback, raises OnSceneFullyLoaded and sets the fog. These
 * handlers are attached in OnCreate, so the instance must exist before the first load.
 */
#include "game/core/scenes/CustomSceneManager.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/render/Environment.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Pointer.h"
#include "game/core/SceneNames.h"
#include "game/core/config/DeviceUtils.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/NativeController.h"

using namespace engine;

namespace {

// Whether this is a loading scene in which Escape does nothing. In LoadingBattle, Escape cancels the search.
bool IsTransitionScene(std::string_view scene) {
  return scene == SceneNames::FirstLoadingPerfomance || scene == SceneNames::FirstLoadingAuth ||
         scene == SceneNames::FirstLoadingMain || scene == SceneNames::UnloadBattle;
}

// Shows an error, then closes the game. Without this message, the player would be stuck, because a scene that cannot be
// read is empty.
void ShowDamagedSceneError(const std::string& name) {
  // The text is translated here because the file name has to be filled in. The finished sentence
  // is not a term, so it is shown unchanged.
  ShowGameError(
      {.title = "Errors/CannotStart",
       .text = Localisation::Translate("Errors/DamagedFile", {{"FILE", Format("assets/scenes/{0}.json", name)}}),
       .onClosed = [] { CustomSceneManager::CloseTheGame("A scene is damaged"); }});
}

// Closes the game when all changes of the player's data have been sent to the servers, but after two seconds at the
// latest.
Routine FinishAndClose() {
  constexpr double kTimeoutSeconds = 2;
  const double end = Time::UnscaledNow() + kTimeoutSeconds;
  // `isBusy` starts as true so that at least one frame passes. It is cleared before each
  // OnClosing, so a listener with unfinished work has to set it again every frame, or the app
  // closes.
  for (bool isBusy = true; isBusy && Time::UnscaledNow() < end;) {
    co_await NextFrame();
    isBusy = false;
    App::OnClosing(isBusy);
  }
  NativeController::CloseApp();
}

[[maybe_unused]] const Subscription followsOptions =
    OptionsManager::OnOptionChanged.Add([](OptionFieldType type, const OptionValue&) {
      if (type != OptionFieldType::QualityChanged && type != OptionFieldType::FPS) return;
      // Going through SetTargetFramerate keeps the menu at its own rate: a limit chosen there
      // takes effect when a battle map is loaded.
      CustomSceneManager::SetTargetFramerate(CustomSceneManager::CurrentScene().name);
    });

}  // namespace

void CustomSceneManager::WriteLine(const std::string& text) {
  Log::Info("{0}\nFrame={1}, Time={2}", text, Time::FrameCount(), Time::UnscaledNow());
}

void CustomSceneManager::Init() {
  Instance();
  LogStep("[CustomSceneManager.Init] CurrentScene={0}", CurrentScene().name);
  Utils::PrintDeviceIDsInfo();
}

void CustomSceneManager::OnCreate() {
  Scenes::OnLoaded.Add(this, &CustomSceneManager::OnSceneLoaded);
  Scenes::OnUnloaded.Add(this, [](const Scene& scene) {
    LogStep("[CustomSceneManager.OnSceneUnloaded] unloadedScene={0}, CurrentScene={1}", scene.name,
            CurrentScene().name);
    OnSceneUnload(scene.name);
  });
  Scenes::OnActiveChanged.Add(this, [](const Scene& current, const Scene& next) {
    LogStep("[CustomSceneManager.OnActiveSceneChanged] current={0}, next={1}", current.name, next.name);
  });
  // On a Chromebook, the system handles Escape.
  if (!NativeController::IsAppLaunchedOnChromebook()) {
    Pointer::OnCancel.Add(this, [] {
      // The scene is tested at each press, because the handler stays attached while scenes change.
      if (IsNeedCheckBackButton()) OnAndroidBackButton();
    });
  }
}

void CustomSceneManager::OnQuit() {
  SceneSingleton::OnQuit();
  LogStep("[CustomSceneManager.OnApplicationQuit] CurrentScene={0}", CurrentScene().name);
  OptionsManager::Save();
}

bool CustomSceneManager::PrepareLoad(const char* method, const std::string& sceneToLoad,
                                     OnSceneLoadedCallback onSceneLoaded) {
  LogStep("[CustomSceneManager.{0}] sceneToLoad={1}, CurrentScene={2}, time={3}", method, sceneToLoad,
          CurrentScene().name, Time::RealSinceStart());
  // Rejected before anything is changed: the earlier callback stays in place and OnSceneChange is
  // not raised.
  if (sceneToLoad.empty()) {
    Log::Error(
        "[CustomSceneManager.{0}] You have tried to load scene with empty name. sceneToLoad={1}, CurrentScene={2}",
        method, sceneToLoad, CurrentScene().name);
    return false;
  }
  // Stored before the load starts, so that it is in place when OnSceneLoaded runs. A call without
  // a callback also replaces the earlier one, which therefore can't run for the wrong scene.
  Instance()._currentOnSceneLoadedCallback = std::move(onSceneLoaded);
  OnSceneChange(sceneToLoad);
  return true;
}

void CustomSceneManager::LoadScene(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded) {
  if (PrepareLoad("LoadScene", sceneToLoad, std::move(onSceneLoaded))) Scenes::Load(sceneToLoad);
}

SceneLoad* CustomSceneManager::LoadSceneAsync(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded) {
  if (!PrepareLoad("LoadSceneAsync", sceneToLoad, std::move(onSceneLoaded))) return nullptr;
  return &Scenes::LoadAsync(sceneToLoad);
}

void CustomSceneManager::OnSceneLoaded(const Scene& loadedScene) {
  const std::string name = loadedScene.name;  // a copy, because the callback may load the next scene
  LogStep("[CustomSceneManager.OnSceneLoaded] loadedScene={0}, CurrentScene={1}", name, CurrentScene().name);
  SetTargetFramerate(name);
  // A battle room can forbid players to change some options. In the menu, the player can change all of them again.
  if (name == SceneNames::Menu)
    Configuration::CanUserChangeAutoShot = Configuration::CanUserChangeWeaponAutoSwitch = true;
  // A transition scene without root objects counts as damaged, too: it has nothing to lead the
  // player on, and Escape does nothing there.
  if (loadedScene.isDamaged || (IsTransitionScene(name) && loadedScene.RootObjects().empty()))
    ShowDamagedSceneError(name);
  // If another scene is active, the callback is skipped, but the event and the steps below still
  // run.
  if (name == CurrentScene().name) _currentOnSceneLoadedCallback(loadedScene);
  OnSceneFullyLoaded(name);
  SetFog(OptionsManager::EnableFog());
  // The name is tested first, so the loading scenes on the way to the menu leave the flag set. The
  // exchange then clears it, and later visits to the menu log nothing.
  if (name == SceneNames::Menu && std::exchange(_isRestarting, false)) {
    LogStep("[CustomSceneManager.OnRestartDone] CurrentScene={0}", CurrentScene().name);
  }
}

bool CustomSceneManager::IsGameScene(std::string_view scene) {
  // Defined by exclusion: a new scene counts as a battle map, with the player's frame limit,
  // unless it is excluded here or in IsTransitionScene.
  return !IsTransitionScene(scene) && scene != SceneNames::Menu && scene != SceneNames::LoadingBattle;
}

bool CustomSceneManager::IsCurrentSceneIsMenu() {
  return CurrentScene().name == SceneNames::Menu;
}

bool CustomSceneManager::IsLoadingBattleScene() {
  return CurrentScene().name == SceneNames::LoadingBattle;
}

bool CustomSceneManager::IsNeedCheckBackButton() {
  return !IsTransitionScene(CurrentScene().name);
}

void CustomSceneManager::SetTargetFramerate(std::string_view sceneName) {
  constexpr int kMenuFrameRate = 30;
  OptionsManager::SetFrameRate(IsGameScene(sceneName) ? OptionsManager::FpsLimit() : kMenuFrameRate);
}

void CustomSceneManager::SetFog(bool isOn) {
  // A scene without an Environment is left alone. In the menu, the flag is set to false whatever
  // `isOn` says.
  if (Environment* const air = Scenes::FindComponent<Environment>()) air->hasFog = isOn && !IsCurrentSceneIsMenu();
}

void CustomSceneManager::ForceBattleLeaveByPlayer() {
  LogStep("[CustomSceneManager.ForceBattleLeaveByPlayer] CurrentScene={0}", CurrentScene().name);
  OnBattleLeaveForced();
}

void CustomSceneManager::CloseTheGame(const std::string& reason) {
  LogStep("[CustomSceneManager.CloseTheGame] reason={0}, CurrentScene={1}", reason, CurrentScene().name);
  bool isBusy = false;
  App::OnClosing(isBusy);
  // If no listener reports work, the app closes at once. Otherwise, the routine asks again in each
  // frame until the work is done or its time is up.
  isBusy ? static_cast<void>(Instance().StartRoutine(FinishAndClose())) : NativeController::CloseApp();
}
