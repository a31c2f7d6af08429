/*
 * Builds the main canvas in code, creates it on first request and keeps it across scenes. Instance
 * instantiates the template that Build fills, and theGui holds the result for later calls. HUD
 * objects are collected in one list, whether cloned here or registered from elsewhere, so that
 * DestroyHUD can remove them together.
 */
#include "game/uikit/MainSceneGui.h"

#include "engine/base/Log.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

Ref<MainSceneGui> theGui;
bool wasDestroyed = false;

}  // namespace

ENGINE_DESCRIBE(MainSceneGui) {
  is.Fields<&MainSceneGui::_hudContainer, &MainSceneGui::_menuTutorialContainer>();
}

// Defined in code, because it must be able to show an error message if asset files are damaged.
const bool MainSceneGui::isDefined = (Templates::Define(MAIN_GUI_RES_PATH, &Build), true);

// The order of creation sets the drawing order: the HUD first, then the popup layers, then the
// menu tutorial in front of them. The accessors below dereference the components added here
// without a check, so each must stay on this root.
void MainSceneGui::Build(SceneObject& root) {
  const auto addContainer = [&](const char* name) {
    return &UiRect::Of(SceneObject::Create(name, &root)).Fill().Owner();
  };
  root.AddComponent<CanvasScaler>();
  root.AddComponent<engine::Canvas>().SetOrder(kCanvasOrder);
  MainSceneGui& gui = root.AddComponent<MainSceneGui>();
  gui._hudContainer = addContainer("HUD");
  root.AddComponent<PopupManagerV2>().BuildLayers();
  gui._menuTutorialContainer = addContainer("MenuTutorial");
}

MainSceneGui* MainSceneGui::Instance() {
  // Once the canvas has been destroyed while the game is quitting, this returns null instead of
  // building a new one during shutdown. If it was destroyed at another time, a new one is created.
  if (theGui || (wasDestroyed && FrameLoop::IsQuitting())) return theGui.Get();
  SceneObject* const root = Templates::Instantiate(MAIN_GUI_RES_PATH);
  if (!root) {
    ExceptionAnalytic::Instance().AddException("[MainSceneGui] Cant find PopupManager at {0}", MAIN_GUI_RES_PATH);
    return nullptr;
  }
  SceneObject::KeepAcrossScenes(*root);
  theGui = root->GetComponent<MainSceneGui>();
  return theGui.Get();
}

void MainSceneGui::OnDestroy() {
  wasDestroyed = true;
}

PopupManagerV2& MainSceneGui::PopupManager() const {
  return *GetComponent<PopupManagerV2>();
}
Canvas& MainSceneGui::Canvas() const {
  return *GetComponent<engine::Canvas>();
}
CanvasScaler& MainSceneGui::Scaler() const {
  return *GetComponent<CanvasScaler>();
}
UiRect& MainSceneGui::Rect() const {
  return UiRect::Of(Owner());
}

float MainSceneGui::GUIWidth() const {
  return Rect().Width();
}
float MainSceneGui::GUIHeight() const {
  return Rect().Height();
}
float MainSceneGui::AspectFactor() const {
  // With a reference height of 1000, a canvas height of 1250 gives 1.25, while 900 would give 0.9
  // and is raised to 1.
  return std::max(1.0f, GUIHeight() / Scaler().ReferenceResolution().y);
}

SceneObject* MainSceneGui::LoadHUDGameObject(const SceneObject* hudTemplate) {
  if (!hudTemplate) {
    Log::Error("Load prefab: component is missing");
    return nullptr;
  }
  SceneObject& object = SceneObject::Clone(*hudTemplate, _hudContainer.Get());
  // Registering the clone hands it to DestroyHUD, so the caller does not have to destroy it.
  AddHUDGameObject(object);
  return &object;
}

void MainSceneGui::DestroyHUD() {
  // The list is emptied before the loop. An object registered while the old ones are being
  // deactivated goes into the new list and does not disturb the iteration.
  for (const Ref<SceneObject>& object : std::exchange(_hudObjects, {})) {
    // Deactivate it immediately, because the battle may be destroyed before the end of the frame.
    if (object) object->SetActive(false);
    SceneObject::Destroy(object.Get());
  }
}
