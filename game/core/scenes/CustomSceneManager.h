#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "engine/scene/Scenes.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder changes scenes, and restarts and quits the game. startup/Restart.cpp resets the managers on a restart.

// Changes scenes, restarts the game and quits it. The game starts with the scenes of startup/scenes/; the last of them
// runs the load steps of startup/steps/ and opens the menu.
//
// After a serious failure, the game restarts instead of repairing its state, and the load steps create everything
// again.
class CustomSceneManager : public SceneSingleton<CustomSceneManager> {
 public:
  static void Init();

  // --- Scenes
  // `onSceneLoaded` is called for every loaded scene, until the next call replaces it.
  using OnSceneLoadedCallback = engine::Callback<const engine::Scene&>;
  static void LoadScene(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded = nullptr);
  // Loads in the background. Returns null for an empty name.
  static engine::SceneLoad* LoadSceneAsync(const std::string& sceneToLoad,
                                           OnSceneLoadedCallback onSceneLoaded = nullptr);
  static inline engine::Event<const std::string&> OnSceneChange;       // raised before a scene is loaded
  static inline engine::Event<const std::string&> OnSceneFullyLoaded;  // raised after `onSceneLoaded` has been called
  static inline engine::Event<const std::string&> OnSceneUnload;

  static const engine::Scene& CurrentScene() { return engine::Scenes::Active(); }
  static bool IsGameScene(std::string_view scene);  // whether it is a battle map
  static bool IsCurrentSceneIsGame() { return IsGameScene(CurrentScene().name); }
  static bool IsCurrentSceneIsMenu();
  static bool IsLoadingBattleScene();
  static bool IsNeedCheckBackButton();  // whether the scene handles Escape: menu, battle search and maps

  // Sets the frame limit for a scene: the player's own limit on battle maps, and 30 frames per second elsewhere.
  static void SetTargetFramerate(std::string_view sceneName);
  static void SetFog(bool isOn);  // has no effect in the menu, which has no fog

  // --- Restarting
  // Partly repeats only the load steps. Full repeats all start-up scenes, including terms of use and login.
  // RestartProcess restarts the app itself, or does the same as Full where that is impossible.
  ENGINE_NESTED_ENUM(RestartType, int32_t, Partly, Full, RestartProcess);
  static void RestartGame(RestartType restartType, const std::string& reason);
  // Raised before anything is cleaned up, with the requested type and the reason.
  static inline engine::Event<RestartType, const std::string&> OnRestart;
  // Raised so that managers that survive scene changes clear the player's data.
  static inline engine::Event<RestartType> OnCleanManagers;
  // Call this after the player has chosen another region. The game restarts a second later.
  static void OnRegionChanged(const std::string& region);
  static inline engine::Event<> OnLeavingRegion;

  // --- Quitting
  static inline engine::Event<> OnAndroidBackButton;  // Escape was pressed, and no popup or window has handled it
  static void ForceBattleLeaveByPlayer();
  static inline engine::Event<> OnBattleLeaveForced;
  static void CloseTheGame(const std::string& reason);

  void OnCreate() override;
  void OnFrame() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override;

 private:
  // Seconds after the start during which a return from the background never restarts the game.
  static constexpr float CHECK_FIRST_START_GAME_SEC = 10;
  static constexpr int TIME_TO_RESTART = 3600;  // seconds in the background after which a resume restarts the game

  // Logs a line with its frame and time.
  template <class... Args>
  static void LogStep(std::string_view format, const Args&... args) {
    WriteLine(engine::Format(format, args...));
  }
  static void WriteLine(const std::string& text);

  // The common first steps of LoadScene and LoadSceneAsync. Returns false if there is nothing to load.
  static bool PrepareLoad(const char* method, const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded);
  void OnSceneLoaded(const engine::Scene& loadedScene);
  static void CheckSessionTimeout();
  engine::Routine WaitChangeRegion(std::string region);

  OnSceneLoadedCallback _currentOnSceneLoadedCallback;
  engine::RoutineHandle _waitChangeRegionCoroutine;
  bool _isRestarting = false;  // true from RestartGame until the menu is loaded
  // Web server time in the last frame. OnPause uses it as the start of the pause, because some systems report a pause
  // only after it has ended.
  int64_t _lastFrameTime = 0;
};
