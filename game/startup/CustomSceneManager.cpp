/*
 * Takes every scene change through one path and performs restarts on top of it. PrepareLoad stores
 * the callback and announces the change, then the engine loads the scene, and OnSceneLoaded sets
 * the frame rate, runs the callback and raises OnSceneFullyLoaded, in that order. RestartGame
 * first closes popups and connections and clears the user's data, then loads one of the
 * first-loading scenes.
 */
#include "game/startup/CustomSceneManager.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/MatchmakerSignature.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/SceneNames.h"
#include "game/ui/kit/PopupManagerV2.h"

using namespace engine;

namespace {

// A log line that says when it was written.
template <class... Args>
void LogStep(std::string_view format, const Args&... args) {
  // The message is formatted first and then passed as an argument, so the frame and the time can
  // use their own numbering from 1 on.
  Log::Info("{0}\nFrame={1}, Time={2}", Format(format, args...), Time::FrameCount(), Time::UnscaledNow());
}

}  // namespace

void CustomSceneManager::OnCreate() {
  Scenes::OnLoaded.Add(this, &CustomSceneManager::OnSceneLoaded);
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
  // Checked before anything changes: after a refusal the former callback is still in place and no
  // event has been raised.
  if (sceneToLoad.empty()) {
    Log::Error(
        "[CustomSceneManager.{0}] You have tried to load scene with empty name. sceneToLoad={1}, CurrentScene={2}",
        method, sceneToLoad, CurrentScene().name);
    return false;
  }
  // Stored before the load begins, so that a scene that loads at once finds its own callback. A
  // null callback also replaces the former one, which would otherwise run for the new scene.
  Instance()._currentOnSceneLoadedCallback = std::move(onSceneLoaded);
  OnSceneChange(sceneToLoad);
  return true;
}

void CustomSceneManager::LoadScene(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded) {
  if (PrepareLoad("LoadScene", sceneToLoad, std::move(onSceneLoaded))) Scenes::Load(sceneToLoad);
}

SceneLoad* CustomSceneManager::LoadSceneAsync(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded) {
  if (!PrepareLoad("LoadSceneAsync", sceneToLoad, std::move(onSceneLoaded))) return nullptr;
  // The caller gets a pointer to the engine's object and does not own it.
  return &Scenes::LoadAsync(sceneToLoad);
}

void CustomSceneManager::OnSceneLoaded(const Scene& loadedScene) {
  LogStep("[CustomSceneManager.OnSceneLoaded] loadedScene={0}, CurrentScene={1}", loadedScene.name,
          CurrentScene().name);
  // Set before the callback, which may already start the next load.
  SetTargetFramerate(loadedScene.name);
  // A copy: the callback may ask for the next scene.
  if (const auto callback = _currentOnSceneLoadedCallback; callback && loadedScene.name == CurrentScene().name) {
    callback(loadedScene);
  }
  OnSceneFullyLoaded(loadedScene.name);
}

bool CustomSceneManager::IsGameScene(std::string_view scene) {
  static constexpr std::string_view kOthers[] = {SceneNames::Menu,
                                                 SceneNames::LoadingBattle,
                                                 SceneNames::FirstLoadingPerfomance,
                                                 SceneNames::FirstLoadingAuth,
                                                 SceneNames::FirstLoadingMain,
                                                 SceneNames::UnloadBattle};
  // Whatever is not listed counts as a battle map, even an unknown name. A new scene that is not a
  // battle has to be added to the list, or it runs at the player's frame limit and the back key
  // treats it as a battle.
  return std::ranges::find(kOthers, scene) == std::end(kOthers);
}

bool CustomSceneManager::IsCurrentSceneIsMenu() {
  return CurrentScene().name == SceneNames::Menu;
}

void CustomSceneManager::SetTargetFramerate(std::string_view sceneName) {
  constexpr int kMenuFrameRate = 30;
  OptionsManager::SetFrameRate(IsGameScene(sceneName) ? OptionsManager::FpsLimit() : kMenuFrameRate);
}

[[maybe_unused]] static const Subscription followsOptions =
    OptionsManager::OnOptionChanged.Add([](OptionFieldType type, const OptionValue&) {
      // Only these two options lead to a new frame rate. In the menu the result is still 30,
      // whatever limit the player chooses.
      if (type != OptionFieldType::QualityChanged && type != OptionFieldType::FPS) return;
      CustomSceneManager::SetTargetFramerate(CustomSceneManager::CurrentScene().name);
    });

void CustomSceneManager::RestartGame(RestartType restartType, const std::string& reason) {
  LogStep("_______[CustomSceneManager.RestartGame]_______\nreason={0}, restartType={1}, CurrentScene={2}", reason,
          restartType, CurrentScene().name);
  if (restartType == RestartType::RestartProcess) {
    // After a successful call nothing below runs. Otherwise the restart goes on as Full and ends
    // in FirstLoadingPerfomance.
    if (App::Restart()) return;
    Log::Error("[CustomSceneManager.RestartGame] The process cannot be restarted! RestartType.Full will done instead!");
    restartType = RestartType::Full;
  }
  // The checks for an instance keep a restart from creating managers that were not in use.
  if (PopupManagerV2::HasInstance()) PopupManagerV2::Instance().DestroyAllPopupsInAllLayers();
  if (ConnectionManager::HasInstance()) {
    ConnectionManager::Instance().Disponse();
    // Without this, ConnectionManager::Restart would return early and the closed connections would
    // stay closed.
    ConnectionManager::Instance().SetRestart();
  }
  LocalUser::Clean();
  MatchmakerSignature::Instance().Clear();
  LoadScene(restartType == RestartType::Full ? SceneNames::FirstLoadingPerfomance : SceneNames::FirstLoadingMain);
}

void CustomSceneManager::CloseTheGame(const std::string& reason) {
  LogStep("[CustomSceneManager.CloseTheGame] reason={0}, CurrentScene={1}", reason, CurrentScene().name);
  FrameLoop::Quit();
}
