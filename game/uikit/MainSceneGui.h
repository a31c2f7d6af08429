#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class PopupManagerV2;

namespace engine {
class Canvas;
class CanvasScaler;
class UiRect;
}  // namespace engine

// The canvas that is kept in all scenes. From back to front, it contains the HUD of the battle, the popups, the menu
// tutorial and the fader.
class MainSceneGui : public engine::Component {
 public:
  static constexpr const char* MAIN_GUI_RES_PATH = "Gui/Prefabs/MainSceneGui";
  static constexpr int kCanvasOrder = 100;  // above the canvases of scenes

  // Created on first use. Null after it has been destroyed at the end of the game.
  static MainSceneGui* Instance();

  PopupManagerV2& PopupManager() const;
  engine::SceneObject& HUDContainer() const { return *_hudContainer; }
  engine::SceneObject& MenuTutorialContainer() const { return *_menuTutorialContainer; }
  engine::Canvas& Canvas() const;
  engine::CanvasScaler& Scaler() const;
  engine::UiRect& Rect() const;

  float GUIScale() const { return Owner().LocalScale().x; }  // pixels per canvas unit
  float GUIWidth() const;                                    // canvas units
  float GUIHeight() const;
  // The height of the canvas relative to the reference resolution. Greater than 1 on narrow screens, otherwise 1.
  float AspectFactor() const;

  // --- the HUD of the battle
  // Adds a copy of the template to the HUD container. Logs an error and returns null if there is no template.
  engine::SceneObject* LoadHUDGameObject(const engine::SceneObject* hudTemplate);
  // Registers an object created elsewhere, so that DestroyHUD also destroys it.
  void AddHUDGameObject(engine::SceneObject& object) { _hudObjects.emplace_back(&object); }
  const std::vector<engine::Ref<engine::SceneObject>>& HUDObjects() const { return _hudObjects; }
  void DestroyHUD();

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<MainSceneGui>& is);

 private:
  static void Build(engine::SceneObject& root);
  static const bool isDefined;

  engine::Ref<engine::SceneObject> _hudContainer, _menuTutorialContainer;
  std::vector<engine::Ref<engine::SceneObject>> _hudObjects;
};
