#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class PopupManagerV2;

namespace engine {
class Canvas;
class CanvasScaler;
class UiRect;
}  // namespace engine

// The one canvas that outlives every scene. From below: the battle's displays, the popups, the tutorial, the fader.
class MainSceneGui : public engine::Component {
 public:
  static constexpr const char* MAIN_GUI_RES_PATH = "Gui/Prefabs/MainSceneGui";
  static constexpr int kCanvasOrder = 100;  // the canvases of scenes lie below

  // Made on first use. Null once the game's end has taken it.
  static MainSceneGui* Instance();

  PopupManagerV2& PopupManager() const;
  engine::SceneObject& HUDContainer() const { return *_hudContainer; }
  engine::SceneObject& MenuTutorialContainer() const { return *_menuTutorialContainer; }
  engine::Canvas& Canvas() const;
  engine::CanvasScaler& Scaler() const;
  engine::UiRect& Rect() const;

  float GUIScale() const { return Owner().LocalScale().x; }  // pixels for one canvas unit
  float GUIWidth() const;                                    // canvas units
  float GUIHeight() const;
  // How many times higher the canvas is than screens are drawn for: above 1 on a narrow screen.
  float AspectFactor() const;

  // --- the battle's displays
  // A copy of the template in the container; null, with an error, without one.
  engine::SceneObject* LoadHUDGameObject(const engine::SceneObject* hudTemplate);
  // One that was made elsewhere and goes with the others.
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
