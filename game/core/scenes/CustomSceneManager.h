#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "engine/scene/Scenes.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder changes scenes, and restarts and ends the game. What that means for the managers stands in startup/.

// Switches scenes, restarts the game and ends it. The game begins in the scenes of startup/scenes/, the last of which
// runs the load steps of startup/steps/ and opens the menu.
//
// After a serious failure nothing is repaired in place: the game restarts, and the load steps build everything anew.
class CustomSceneManager : public SceneSingleton<CustomSceneManager> {
 public:
  static void Init();

  // --- Scenes
  // The callback runs for every scene that is loaded until the next call replaces it.
  using OnSceneLoadedCallback = engine::Callback<const engine::Scene&>;
  static void LoadScene(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded = nullptr);
  // The same in the background; null for an empty name.
  static engine::SceneLoad* LoadSceneAsync(const std::string& sceneToLoad,
                                           OnSceneLoadedCallback onSceneLoaded = nullptr);
  static inline engine::Event<const std::string&> OnSceneChange;       // a scene is about to be loaded
  static inline engine::Event<const std::string&> OnSceneFullyLoaded;  // after the callback
  static inline engine::Event<const std::string&> OnSceneUnload;

  static const engine::Scene& CurrentScene() { return engine::Scenes::Active(); }
  static bool IsGameScene(std::string_view scene);  // a battle map
  static bool IsCurrentSceneIsGame() { return IsGameScene(CurrentScene().name); }
  static bool IsCurrentSceneIsMenu();
  static bool IsLoadingBattleScene();
  static bool IsNeedCheckBackButton();  // the menu, the search and the maps

  // Battle maps run at the player's frame limit, all other scenes at 30 frames a second.
  static void SetTargetFramerate(std::string_view sceneName);
  static void SetFog(bool isOn);  // the menu never has any

  // --- Starting over
  // Partly runs the load steps again, Full goes through the whole chain of scenes, terms and sign-in included, and
  // RestartProcess starts the app itself anew, or does as Full where that is not possible.
  ENGINE_NESTED_ENUM(RestartType, int32_t, Partly, Full, RestartProcess);
  static void RestartGame(RestartType restartType, const std::string& reason);
  static inline engine::Event<RestartType, const std::string&> OnRestart;  // as asked for, before anything is cleaned
  static inline engine::Event<RestartType> OnCleanManagers;                // what outlives scenes forgets the player
  // The player has picked another region: the game restarts in a second.
  static void OnRegionChanged(const std::string& region);
  static inline engine::Event<> OnLeavingRegion;

  // --- Ending
  static inline engine::Event<> OnAndroidBackButton;  // escape, when no popup and no window has taken it
  static void ForceBattleLeaveByPlayer();
  static inline engine::Event<> OnBattleLeaveForced;
  static void CloseTheGame(const std::string& reason);

  void OnCreate() override;
  void OnFrame() override;
  void OnPause(bool isPaused) override;
  void OnQuit() override;

 private:
  static constexpr float CHECK_FIRST_START_GAME_SEC = 10;  // a resume before this belongs to the app's own start
  static constexpr int TIME_TO_RESTART = 3600;             // seconds in the background

  // A line that says when it was written.
  template <class... Args>
  static void LogStep(std::string_view format, const Args&... args) {
    WriteLine(engine::Format(format, args...));
  }
  static void WriteLine(const std::string& text);

  // What comes before either load; false when there is nothing to load.
  static bool PrepareLoad(const char* method, const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded);
  void OnSceneLoaded(const engine::Scene& loadedScene);
  static void CheckSessionTimeout();
  engine::Routine WaitChangeRegion(std::string region);

  OnSceneLoadedCallback _currentOnSceneLoadedCallback;
  engine::RoutineHandle _waitChangeRegionCoroutine;
  bool _isRestarting = false;  // until the menu is reached again
  int64_t _lastFrameTime = 0;  // by the web server's clock: a pause may be told of only once it is over
};
