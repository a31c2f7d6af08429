/*
 * Opens, stacks and closes popups in three queues, one for each layer. Show clones a template,
 * puts it on top of its queue and updates which layer is visible; DestroyPopup takes it out,
 * informs the listeners and uncovers the popup below. The queues decide what counts as open, while
 * the active state of the objects only decides what is seen. BuildLayers must run before the first
 * popup is shown.
 */
#include "game/uikit/PopupManagerV2.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupLayerV2.h"

using namespace engine;

namespace {

// BuildLayers creates the layers in this order, and it must agree with IndexOf, because one index
// is used for both _layers and _queues.
constexpr PopupPriority kPriorities[] = {PopupPriority::Low, PopupPriority::Normal, PopupPriority::Critical};

Ref<PopupManagerV2> thePopups;

// Returns the layer's index. Invalid priorities count as Normal.
size_t IndexOf(PopupPriority priority) {
  return priority == PopupPriority::Low ? 0 : priority == PopupPriority::Critical ? 2 : 1;
}

SceneObject& AddPanel(std::string_view name, SceneObject& parent) {
  return UiRect::Of(SceneObject::Create(name, &parent)).Fill().Owner();
}

std::string PathOf(PopupType type) {
  return PopupManagerV2::POPUP_PATH + EnumText(type);
}

SceneObject* LoadByType(PopupType type) {
  SceneObject* const found = Templates::Load(PathOf(type));
  // The class names of most popups end with "V2", and so do the names of their templates.
  return found ? found : Templates::Load(PathOf(type) + "V2");
}

// With a class, the template is looked up by the name of the class and its component must be of
// that class. Without one, the type's text is tried as it is and then with "V2", such as
// "PromptPopup" and "PromptPopupV2".
PopupInfoV2* FindTemplate(PopupType type, const ClassInfo* popupClass) {
  SceneObject* const found =
      popupClass ? Templates::Load(PopupManagerV2::POPUP_PATH + popupClass->Name()) : LoadByType(type);
  PopupInfoV2* const popup = found ? found->GetComponent<PopupInfoV2>() : nullptr;
  if (popup && (!popupClass || popup->Class().IsA(*popupClass))) return popup;
  Log::Error("[PopupManager.GetPopupPrefab] Popup prefab with type {0} does not exist. Path={1}", type, PathOf(type));
  return nullptr;
}

}  // namespace

ENGINE_DESCRIBE(PopupManagerV2) {
  is.Fields<&PopupManagerV2::_background, &PopupManagerV2::_layersParent, &PopupManagerV2::_layers>();
}

PopupManagerV2& PopupManagerV2::Instance() {
  if (!thePopups) {
    if (const MainSceneGui* const gui = MainSceneGui::Instance()) thePopups = &gui->PopupManager();
  }
  return *thePopups;
}

// Does not create anything. It is false until Instance has been called, even if the canvas already
// exists.
bool PopupManagerV2::HasInstance() {
  return static_cast<bool>(thePopups);
}

void PopupManagerV2::BuildLayers() {
  // Created before the layers, so that it is drawn behind all of them.
  _background = &AddPanel("PopupBackground", Owner());
  _background->AddComponent<Image>().SetColor(Theme::Current().veil);
  _background->SetActive(false);
  _layersParent = &AddPanel("PopupLayers", Owner());
  for (const PopupPriority priority : kPriorities) {
    PopupLayerV2& layer = AddPanel(EnumName(priority), *_layersParent).AddComponent<PopupLayerV2>();
    layer.SetLayerType(priority);
    layer.SetState(false);
    _layers.emplace_back(&layer);
  }
  // Errors are drawn above the fader.
  Canvas& critical = _layers.back()->Owner().AddComponent<Canvas>();
  critical.SetOwnOrder(true);
  critical.SetOrder(MainSceneGui::kCanvasOrder + 1);
}

void PopupManagerV2::OnCreate() {
  // The manager outlives scenes together with its canvas, so its popups would otherwise stay open
  // in the next scene.
  Scenes::OnUnloaded.Add(this, [this](const Scene&) { DestroyAllPopupsInAllLayers(); });
}

// --- showing

PopupInfoV2* PopupManagerV2::Show(PopupType type, const ClassInfo* popupClass, PopupPriority priority,
                                  bool canHaveDublicate) {
  if (PopupInfoV2* const existing = canHaveDublicate ? nullptr : Find(type)) return existing;
  PopupInfoV2* const original = FindTemplate(type, popupClass);
  if (!original) return nullptr;
  PopupInfoV2* const top = GetCurrentPopup(priority);
  if (top && (canHaveDublicate || top->CurrentType() != type)) top->Disable();

  // Set on the template, because OnEnable already runs during cloning and reports the type to the
  // listeners of OnInputActionMapWanted. Several types can share a template, so it is set each
  // time.
  original->_currentType = type;
  // Clone it outside of its layer. The layer may be hidden, but the popup must be initialised before the caller fills
  // it.
  PopupInfoV2& popup = SceneObject::Clone(*original);
  // Sets the priority as well, without which DestroyPopup would search the wrong queue.
  _layers[IndexOf(priority)]->AddPopup(popup);
  _queues[IndexOf(priority)].emplace_back(&popup);
  OnBlockWindows(true);
  UpdateLayers();
  if (!popup._openSound.empty()) Theme::OnSound(popup._openSound, popup);
  OnPopupOpen(&popup);
  return &popup;
}

bool PopupManagerV2::HasTemplate(PopupType type) {
  return LoadByType(type) != nullptr;
}

GameErrorPopupV2* PopupManagerV2::ShowErrorPopup() {
  // Duplicates are allowed, so each error gets its own popup and an earlier one reappears when the
  // later one is closed.
  return Show<GameErrorPopupV2>(PopupPriority::Critical, true);
}

// --- closing

bool PopupManagerV2::DestroyPopup(PopupInfoV2* popup, const std::any& data) {
  // Removal from the queue comes first. If a listener closes the same popup again, nothing is
  // found and the second call returns false.
  if (!popup || !std::erase(_queues[IndexOf(popup->Priority())], popup)) return false;
  // Listeners run in OnDestroyed and may destroy the object. The Ref then becomes null, and the
  // priority is copied because it could no longer be read.
  const Ref<PopupInfoV2> closed = popup;
  const PopupPriority priority = popup->Priority();
  if (popup->Owner().IsActive() && !popup->_openSound.empty()) Theme::OnSound("close", *popup);
  popup->Disable();
  popup->OnDestroyed(data);
  if (closed) SceneObject::Destroy(&closed->Owner());

  OnBlockWindows(HaveAnyOpenedPopup());
  if (closed) OnPopupClose(closed.Get());
  // The top is read after the listeners have run. If one of them opened a new popup on this layer,
  // that popup is the top, and the older ones below it stay hidden.
  if (PopupInfoV2* const top = GetCurrentPopup(priority)) top->Enable();
  UpdateLayers();
  return true;
}

void PopupManagerV2::DestroyAllPopupsInAllLayer(PopupPriority layer) {
  // IndexOf treats unknown values as Normal, so without this check an invalid priority would close
  // the Normal layer.
  if (std::ranges::find(kPriorities, layer) == std::end(kPriorities)) return;
  // A copy, so that popups opened by a listener are not closed.
  const Queue popups = _queues[IndexOf(layer)];
  // Goes from top to bottom. Entries that a listener has closed in the meantime are rejected by
  // DestroyPopup.
  for (auto popup = popups.rbegin(); popup != popups.rend(); ++popup) DestroyPopup(popup->Get());
}

void PopupManagerV2::DestroyAllPopupsInAllLayers() {
  for (const PopupPriority priority : kPriorities) DestroyAllPopupsInAllLayer(priority);
}

bool PopupManagerV2::OnBack() {
  const Ref<PopupInfoV2> top = TopPopup();
  if (!top) return false;
  // In respawn popups, this gamepad button requests the respawn.
  if (IsRespawnPopup(top->CurrentType()) && Devices::WasGamepadPressed("b")) return false;
  // Popups that block the start-up, such as the request to update the game, can only be closed by their buttons. In
  // respawn popups, the back key opens the battle menu, as it does during the fight.
  const bool takesKey = CustomSceneManager::IsNeedCheckBackButton() && !IsRespawnPopup(top->CurrentType());
  // The visible popups are noted before the top one reacts. If it closes and uncovers another,
  // that one does not receive the same key press.
  Queue seen = _queues[IndexOf(top->Priority())];
  std::erase_if(seen, [](const Ref<PopupInfoV2>& popup) { return !popup || !popup->IsActiveAndEnabled(); });
  if (takesKey) top->OnCloseBtnClicked();
  for (const Ref<PopupInfoV2>& popup : seen) {
    if (popup && popup->IsActiveAndEnabled()) popup->OnUICancelActionPerformed();
  }
  return takesKey;
}

// --- open popups

PopupInfoV2* PopupManagerV2::GetCurrentPopup(PopupPriority layer) const {
  // The result can be hidden, because a higher layer may cover this one.
  const Queue& queue = _queues[IndexOf(layer)];
  return queue.empty() ? nullptr : queue.back().Get();
}

PopupInfoV2* PopupManagerV2::TopPopup() const {
  for (auto queue = _queues.rbegin(); queue != _queues.rend(); ++queue) {
    if (!queue->empty()) return queue->back().Get();
  }
  return nullptr;
}

std::vector<PopupInfoV2*> PopupManagerV2::Popups() const {
  std::vector<PopupInfoV2*> popups;
  for (const PopupPriority priority : {PopupPriority::Normal, PopupPriority::Critical}) {
    for (const Ref<PopupInfoV2>& popup : _queues[IndexOf(priority)]) {
      if (popup) popups.push_back(popup.Get());
    }
  }
  return popups;
}

PopupInfoV2* PopupManagerV2::Find(PopupType type) const {
  const std::vector<PopupInfoV2*> popups = Popups();
  // Popups lists the Normal layer first, so a match there wins over one on Critical, and the
  // oldest wins within a layer.
  const auto found = std::ranges::find(popups, type, &PopupInfoV2::CurrentType);
  return found != popups.end() ? *found : nullptr;
}

int PopupManagerV2::OpenedPopupsCount() const {
  size_t count = 0;
  for (const Queue& queue : _queues) count += queue.size();
  return static_cast<int>(count);
}

// --- layers and background

void PopupManagerV2::UpdateLayers() {
  bool isCovered = false;
  // Goes from Critical down to Low, and only the first layer with popups becomes active. With
  // queue sizes of 2, 1 and 0 from Low to Critical, only Normal is shown. The condition compares
  // before it decrements, so the unsigned index stops after 0.
  for (size_t i = _queues.size(); i-- > 0;) {
    _layers[i]->SetState(!isCovered && !_queues[i].empty());
    isCovered = isCovered || !_queues[i].empty();
  }
  const PopupInfoV2* const top = TopPopup();
  SetBackgroundState(top && top->UseBackground());
}

void PopupManagerV2::SetLayersParentActiveState(bool active) {
  // Switches all layers together and leaves their own states and the queues unchanged. The
  // background is not a child of this object and keeps its state.
  _layersParent->SetActive(active);
}

void PopupManagerV2::SetBackgroundState(bool state) {
  _background->SetActive(state);
}

bool PopupManagerV2::IsBackgroundShown() const {
  return _background->IsActiveSelf();
}
