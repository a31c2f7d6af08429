#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/scene/Scenes.h"
#include "game/core/singletons/SceneSingleton.h"

// Switches scenes, restarts the game and ends it.
class CustomSceneManager : public SceneSingleton<CustomSceneManager> {
 public:
  // Partly loads everything anew, Full goes through the whole chain of scenes, terms and sign-in included, and
  // RestartProcess starts the app itself anew, or does as Full where that is not possible.
  ENGINE_NESTED_ENUM(RestartType, int32_t, Partly, Full, RestartProcess);

  using OnSceneLoadedCallback = std::function<void(const engine::Scene&)>;
  // The callback runs for every scene that is loaded until the next call replaces it.
  static void LoadScene(const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded = nullptr);
  // The same in the background; null for an empty name.
  static engine::SceneLoad* LoadSceneAsync(const std::string& sceneToLoad,
                                           OnSceneLoadedCallback onSceneLoaded = nullptr);
  static const engine::Scene& CurrentScene() { return engine::Scenes::Active(); }
  static bool IsGameScene(std::string_view scene);  // a battle map
  static bool IsCurrentSceneIsGame() { return IsGameScene(CurrentScene().name); }
  static bool IsCurrentSceneIsMenu();

  // Battle maps run at the player's frame limit, all other scenes at 30 frames a second.
  static void SetTargetFramerate(std::string_view sceneName);

  static void RestartGame(RestartType restartType, const std::string& reason);
  static void CloseTheGame(const std::string& reason);

  static inline engine::Event<const std::string&> OnSceneChange;       // a scene is about to be loaded
  static inline engine::Event<const std::string&> OnSceneFullyLoaded;  // after the callback

  void OnCreate() override;
  void OnQuit() override;

 private:
  // What comes before either load; false when there is nothing to load.
  static bool PrepareLoad(const char* method, const std::string& sceneToLoad, OnSceneLoadedCallback onSceneLoaded);
  void OnSceneLoaded(const engine::Scene& loadedScene);

  OnSceneLoadedCallback _currentOnSceneLoadedCallback;
};
