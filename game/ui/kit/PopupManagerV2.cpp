/*
 * Keeps a stack of open popups for each priority, under one canvas with a shared dark background.
 * ShowPopup hides the old top, pushes the new popup and raises OnPopupOpen; DestroyPopup takes a
 * popup out, tells its listeners and brings the new top back. Both then update the layers and the
 * background count, which have to stay in step with the stacks.
 */
#include "game/ui/kit/PopupManagerV2.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/ui/kit/GameErrorPopupV2.h"

using namespace engine;

namespace {

constexpr const char* POPUP_PATH = "Gui/Prefabs/LumenPopups/";
constexpr int kCanvasOrder = 100;  // above the menu and the battle's displays
constexpr PopupPriority kPriorities[] = {PopupPriority::Low, PopupPriority::Normal, PopupPriority::Critical};

SceneObject& MakePanel(std::string_view name, SceneObject& parent) {
  SceneObject& panel = SceneObject::Create(name, &parent);
  UiRect::Of(panel).Fill();
  return panel;
}

}  // namespace

void PopupManagerV2::OnCreate() {
  Owner().AddComponent<Canvas>().SetOrder(kCanvasOrder);
  Owner().AddComponent<CanvasScaler>();
  _background = &MakePanel("Background", Owner()).AddComponent<Image>();
  _background->SetColor({0, 0, 0, 0.7f});
  _background->Owner().SetActive(false);
  for (const PopupPriority priority : kPriorities) {
    SceneObject& root = MakePanel(EnumName(priority), Owner());
    root.SetActive(false);
    LayerOf(priority).root = &root;
  }
  // Popups live on the manager's own canvas and not in the scene, so they are closed here when a
  // scene unloads.
  Scenes::OnUnloaded.Add(this, [this](const Scene&) { DestroyAllPopupsInAllLayers(); });
}

PopupInfoV2* PopupManagerV2::ShowPopup(PopupType type, PopupPriority priority, bool canHaveDublicate) {
  if (!canHaveDublicate) {
    if (PopupInfoV2* existing = Find(type)) return existing;
  }
  Layer& layer = LayerOf(priority);
  const std::string path = POPUP_PATH + std::string(EnumName(type));
  // It wakes before it goes below its layer, which may be hidden: whoever asked for it fills it at once.
  SceneObject* object = Templates::Instantiate(path);
  if (!object) object = Templates::Instantiate(path + "V2");  // undrawn: made of its class, which bears this name
  PopupInfoV2* popup = object ? object->GetComponent<PopupInfoV2>() : nullptr;
  if (!popup) {
    Log::Error("[PopupManager.GetPopupPrefab] Popup prefab with type {0} does not exist. Path={1}", type, path);
    SceneObject::Destroy(object);
    return nullptr;
  }
  PopupInfoV2* top = GetCurrentPopup(priority);
  // Without duplicates, a top popup of the same type can be met only on the Low layer, which Find
  // does not search. It is then left active.
  if (top && (canHaveDublicate || top->CurrentType() != type)) top->Owner().SetActive(false);

  object->SetParent(layer.root.Get(), false);
  popup->_currentType = type;
  popup->_priority = priority;
  layer.popups.push_back(popup);
  CountBackground(popup->UseBackground());
  UpdateLayers();
  OnPopupOpen(popup);
  return popup;
}

GameErrorPopupV2* PopupManagerV2::ShowErrorPopup() {
  return ShowPopup<GameErrorPopupV2>(PopupType::GameErrorPopup, PopupPriority::Critical, true);
}

bool PopupManagerV2::DestroyPopup(PopupInfoV2* popup, const std::any& data) {
  if (!popup) return false;
  Layer& layer = LayerOf(popup->Priority());
  const auto found = std::ranges::find(layer.popups, popup);
  if (found == layer.popups.end()) return false;
  // Taken out before the listeners run, so a listener that destroys the same popup again gets
  // false and the event is not raised twice.
  layer.popups.erase(found);

  popup->Owner().SetActive(false);
  popup->_isDestroyed = true;
  // An exception from a listener is reported and goes no further, so the steps below still run and
  // the next popup comes back.
  try {
    popup->_onPopupClosed(popup->_closingResult, data);
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException("[PopupManagerV2.DestroyPopup()] ex:{0}", error.what());
  }
  SceneObject::Destroy(&popup->Owner());

  // Undoes the step made on opening, which is why the flag is negated. The popup can still be
  // read, because its object stays until the end of the frame.
  CountBackground(!popup->UseBackground());
  OnPopupClose(popup);
  // Looked up only now, since a listener may have opened or closed other popups in this layer.
  if (PopupInfoV2* top = GetCurrentPopup(popup->Priority())) top->Owner().SetActive(true);
  UpdateLayers();
  return true;
}

void PopupManagerV2::DestroyAllPopupsInAllLayer(PopupPriority priority) {
  // Those that a listener shows meanwhile stay.
  const auto popups = LayerOf(priority).popups;
  // Goes through a copy from the top down, because DestroyPopup changes the layer's own list. For
  // a popup that a listener has closed already, it just returns false.
  for (auto popup = popups.rbegin(); popup != popups.rend(); ++popup) DestroyPopup(popup->Get());
}

void PopupManagerV2::DestroyAllPopupsInAllLayers() {
  for (const PopupPriority priority : kPriorities) DestroyAllPopupsInAllLayer(priority);
}

PopupInfoV2* PopupManagerV2::GetCurrentPopup(PopupPriority priority) const {
  const Layer& layer = LayerOf(priority);
  return layer.popups.empty() ? nullptr : layer.popups.back().Get();
}

PopupInfoV2* PopupManagerV2::Find(PopupType type) const {
  for (const PopupPriority priority : {PopupPriority::Normal, PopupPriority::Critical}) {
    for (const auto& popup : LayerOf(priority).popups) {
      if (popup && popup->CurrentType() == type) return popup.Get();
    }
  }
  return nullptr;
}

int PopupManagerV2::OpenedPopupsCount() const {
  size_t count = 0;
  for (const Layer& layer : _layers) count += layer.popups.size();
  return static_cast<int>(count);
}

// Goes from Critical down to Low, and only the first layer with popups is shown. With two popups
// on Low and one on Critical, Low stays hidden until the critical one is closed.
void PopupManagerV2::UpdateLayers() {
  bool isCovered = false;
  for (auto layer = _layers.rbegin(); layer != _layers.rend(); ++layer) {
    layer->root->SetActive(!isCovered && !layer->popups.empty());
    isCovered = isCovered || !layer->popups.empty();
  }
}

// A popup without a background counts as -1, so it can cancel one that has it. Opening one of each
// gives 1 - 1 = 0 and hides the background; closing the one without brings the count back to 1.
void PopupManagerV2::CountBackground(bool isUsed) {
  _backgroundUsageCount += isUsed ? 1 : -1;
  _background->Owner().SetActive(_backgroundUsageCount > 0);
}
