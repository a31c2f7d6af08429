/*
 * Displays the tutorial's overlay: a message, a pointer with arrows and dark masks, and copies of
 * widgets from the menu. A copy is stripped to its visual parts, and CloneAndPrepareButton then
 * gives it a new button that passes the press on to the original. In each late frame the overlay
 * checks whether a popup must hide it, moves the message away from the target and aligns the
 * copies with their originals. The pointer follows its own target separately. Menu objects can
 * disappear while the overlay refers to them, so references to them are tested before use.
 */
#include "game/tutorial/menu/MenuTutorialUIV2.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace {

// Returns the factor that converts lengths from the units of `from` to those of `to`. The two may be on canvases with
// different scales.
float ScaleBetween(const UiRect& from, const UiRect& to) {
  // For example, scales of 2 and 1 give the factor 2, so a length of 50 becomes 100. Only x is
  // read, so the scale must be the same on both axes.
  return from.Owner().LossyScale().x / to.Owner().LossyScale().x;
}

bool IsVisualComponent(const Component& part) {
  // A dynamic_cast also accepts derived classes, so every subclass of a listed kind is kept.
  const auto is = [&]<class... Kinds>() { return (dynamic_cast<const Kinds*>(&part) || ...); };
  return is.template operator()<UiRect, Graphic, GraphicEffect, LayoutPart, CanvasGroup, Mask>();
}

// Removes all components except the visual ones, so that the copy of a widget only displays something.
void RemoveBehaviour(SceneObject& object) {
  for (SceneObject& child : object.Children()) RemoveBehaviour(child);
  // The components are collected first, because destroying them inside the loop would change the
  // list that it iterates over.
  std::vector<Component*> others;
  for (const auto& part : object.Components()) {
    if (!IsVisualComponent(*part)) others.push_back(part.get());
  }
  for (Component* const part : others) SceneObject::DestroyNow(part);
}

}  // namespace

// --- the message

ENGINE_DESCRIBE(MenuTutorialMessagePanel) {
  using Self = MenuTutorialMessagePanel;
  is.Fields<&Self::_titleLabel, &Self::_msgLabel, &Self::_titlePanel, &Self::_msgPanel>();
}

void MenuTutorialMessagePanel::SetText(std::string_view titleTerm, std::string_view descTerm) {
  // Makes the panel visible again if HideDescription has hidden it.
  SetState(true);
  _titlePanel->SetActive(!titleTerm.empty());
  _titleLabel->SetTerm(titleTerm);
  _msgPanel->SetActive(!descTerm.empty());
  _msgLabel->SetTerm(descTerm);
}

void MenuTutorialMessagePanel::SetPlace(Place place) {
  constexpr float kMargin = 150;  // leaves space for the top bar
  // The anchor and the pivot are on the same edge, and the offset points inwards: -150 from the
  // top edge (1), or 150 from the bottom edge (0).
  const float side = place == Place::Top ? 1 : 0;
  UiRect& rect = UiRect::Of(Owner());
  rect.SetAnchor({0.5f, side});
  rect.SetPivot({0.5f, side});
  rect.SetAnchoredPosition({0, place == Place::Top ? -kMargin : kMargin});
}

// --- the pointer

ENGINE_DESCRIBE(MenuTutorialPointerV2) {
  using Self = MenuTutorialPointerV2;
  is.Fields<&Self::_pointerWidget, &Self::_frame, &Self::_leftArrow, &Self::_topArrow, &Self::_rightArrow,
            &Self::_bottomArrow, &Self::_leftRect, &Self::_topRect, &Self::_rightRect, &Self::_bottomRect>();
}

void MenuTutorialPointerV2::SetPointer(UiRect& btnWidget, bool top, bool bottom, bool left, bool right, bool frame) {
  Owner().SetActive(true);
  _target = &btnWidget;
  _frame->SetAlpha(frame ? 1 : 0);
  _leftArrow->SetActive(left);
  _topArrow->SetActive(top);
  _rightArrow->SetActive(right);
  _bottomArrow->SetActive(bottom);
  // The masks surround the pointer widget, which has the target's size and position, and not the
  // target itself.
  SetFrame(frame, _pointerWidget.Get());
  // Places everything now, so that the pointer is not seen at its previous target until the next
  // late frame.
  Follow();
}

// The framed rectangle is independent of the arrows' target: a step can point at a button and
// frame the larger panel around it. Without a frame, `_framed` is null and Follow leaves the masks
// alone.
void MenuTutorialPointerV2::SetFrame(bool frame, UiRect* pointerWidget) {
  for (const Ref<UiRect>& mask : {_leftRect, _topRect, _rightRect, _bottomRect}) mask->Owner().SetActive(frame);
  _framed = frame ? pointerWidget : nullptr;
}

void MenuTutorialPointerV2::DisablePointer() {
  SetFrame(false, nullptr);
  _target = nullptr;
  Owner().SetActive(false);
}

void MenuTutorialPointerV2::OnLateFrame() {
  Follow();
}

// Moves the pointer widget first and the masks second, because the framed rectangle is often the
// pointer widget, whose new place the masks need.
void MenuTutorialPointerV2::Follow() {
  if (_target) {
    const Vec2 size = _target->Size() * ScaleBetween(*_target, *_pointerWidget);
    _pointerWidget->SetSize({std::trunc(size.x), std::trunc(size.y)});
    const Vec2 middle = _target->ScreenRect().Center();
    _pointerWidget->Owner().SetPosition({middle.x, middle.y, 0});
  }
  const MainSceneGui* const gui = _framed ? MainSceneGui::Instance() : nullptr;
  if (!gui) return;
  const Rect area = _framed->ScreenRect();
  // Converts screen pixels to GUI units. With a scale of 2, a GUI height of 540 and an area from y
  // = 200 with height 100, the bottom mask is 100 high and the top one 540 - 150 = 390, which
  // leaves a gap of 50 units, or 100 pixels.
  const float scale = gui->GUIScale();
  const float bottom = area.y / scale, top = gui->GUIHeight() - (area.y + area.height) / scale;
  const float left = area.x / scale, right = gui->GUIWidth() - (area.x + area.width) / scale;
  _topRect->SetHeight(top);
  _bottomRect->SetHeight(bottom);
  // The left and right masks fill the height between the top and bottom ones.
  for (const auto& [mask, width] : {std::pair(_leftRect.Get(), left), std::pair(_rightRect.Get(), right)}) {
    mask->SetWidth(width);
    mask->SetOffsets({mask->OffsetMin().x, bottom}, {mask->OffsetMax().x, -top});
  }
}

// --- the overlay

ENGINE_DESCRIBE(MenuTutorialUIV2) {
  using Self = MenuTutorialUIV2;
  is.Fields<&Self::_clonedBtnsParent, &Self::_messagePanel, &Self::_menuBtnPointer, &Self::_faderSprite,
            &Self::_equipmentPanel, &Self::_battlePanel, &Self::_equipmentPanelButton, &Self::_battleButton,
            &Self::_fullScreenCloseCollider>();
}

void MenuTutorialUIV2::SetFaderActiveState(bool active, float alpha) {
  _faderSprite->SetAlpha(alpha);
  _faderSprite->Owner().SetActive(active);
}

void MenuTutorialUIV2::ShowDescription(std::string_view titleTerm, std::string_view descTerm) {
  _messagePanel->SetText(titleTerm, descTerm);
}

void MenuTutorialUIV2::SetArrowPoint(UiRect& rect, bool top, bool bottom, bool left, bool right, bool frame) {
  _menuBtnPointer->SetPointer(rect, top, bottom, left, right, frame);
  _pointedAt = &rect;
  MoveMessageFromTarget();
}

void MenuTutorialUIV2::MoveMessageFromTarget() {
  const MainSceneGui* const gui = MainSceneGui::Instance();
  if (!gui || !_pointedAt) return;
  // Compares in screen pixels: with a GUI height of 540 and a scale of 2, the middle is at 540, so
  // a target centred at 300 is low and the message goes to the top.
  const bool isLow = _pointedAt->ScreenRect().Center().y < gui->GUIHeight() * gui->GUIScale() / 2;
  _messagePanel->SetPlace(isLow ? MenuTutorialMessagePanel::Place::Top : MenuTutorialMessagePanel::Place::Bottom);
}

SceneObject& MenuTutorialUIV2::InstantiateAndPrepareGO(SceneObject& originalGO) {
  // The copy is created below an inactive object, so that none of its components starts.
  SceneObject& shelf = SceneObject::Create("Shelf", _clonedBtnsParent.Get());
  shelf.SetActive(false);
  SceneObject& copy = SceneObject::Clone(originalGO, &shelf);
  // Must happen while the copy is still below the inactive shelf, before its game logic could
  // start.
  RemoveBehaviour(copy);
  Utils::SetLayerRecursively(copy, LayersHelper::MENU_TUTORIAL);
  // With the anchor at a single point, the size set in OnLateFrame does not depend on the parent's
  // size.
  UiRect::Of(copy).SetAnchor({0.5f, 0.5f});
  // The copy has to leave the shelf before the shelf is destroyed, or it would be destroyed with
  // it.
  copy.SetParent(_clonedBtnsParent.Get());
  SceneObject::DestroyNow(&shelf);
  copy.SetActive(true);
  _copies.push_back({&copy, &originalGO});
  // Gives the new copy its size, scale and position at once, and hides it if the original is
  // inactive.
  OnLateFrame();
  return copy;
}

Button& MenuTutorialUIV2::CloneAndPrepareButton(Button& button, Callback<> onClickHandler) {
  SceneObject& object = InstantiateAndPrepareGO(button.Owner());
  auto& copy = object.AddComponent<Button>();
  copy.SetSound("");
  copy.SetDefault(true);
  copy.SetColors(button.Colors());
  copy.OnClick.Add(&copy, [onClickHandler = std::move(onClickHandler), source = Ref(&button), own = Ref(&copy)] {
    // If the original is gone or cannot be used now, the press is ignored and the copy stays, so
    // the player can try again.
    if (!source || !source->IsUsable()) return;
    // Prevents a second press. The calls below still use this lambda's captures, which belong to
    // the copy's button, so the copy is not removed with DestroyNow.
    own->SetInteractable(false);
    SceneObject::Destroy(&own->Owner());
    source->Click();
    onClickHandler();
  });
  return copy;
}

// Only the top popup counts. If no own popup is set, any popup hides the overlay.
bool MenuTutorialUIV2::IsOverlayHidden() const {
  const PopupInfoV2* const popup = PopupManagerV2::HasInstance() ? PopupManagerV2::Instance().TopPopup() : nullptr;
  return _isOverlayHidden || (popup && _ownPopup != popup);
}

bool MenuTutorialUIV2::CanPlayerAct() const {
  const PopupInfoV2* const popup = PopupManagerV2::HasInstance() ? PopupManagerV2::Instance().TopPopup() : nullptr;
  // While the overlay is hidden, the player uses what is below it, and only a waiting popup on top
  // blocks him. The cast also gives null if there is no popup, and the result is then true.
  if (IsOverlayHidden()) return !dynamic_cast<const WaitingPopupV2*>(popup);
  const auto isShown = [](const Button& button) { return button.Owner().IsActive(); };
  return std::ranges::any_of(_copies, [](const Copy& pair) { return pair.copy && pair.copy->IsActive(); }) ||
         isShown(*_equipmentPanelButton) || isShown(*_battleButton) || isShown(*_fullScreenCloseCollider);
}

void MenuTutorialUIV2::OnLateFrame() {
  const bool isOverlayHidden = IsOverlayHidden();
  auto& group = *GetComponent<CanvasGroup>();
  // The overlay is hidden through its CanvasGroup and stays active, so that this method continues
  // to run and can show it again.
  group.SetAlpha(isOverlayHidden ? 0 : 1);
  group.SetBlocksPointer(!isOverlayHidden);
  MoveMessageFromTarget();
  // Drops copies that were destroyed after a press, because the loop below dereferences each copy.
  std::erase_if(_copies, [](const Copy& pair) { return !pair.copy; });
  for (const auto& [copy, original] : _copies) {
    // If the original has been destroyed, its copy is only hidden. CanPlayerAct then no longer
    // counts it.
    copy->SetActive(original && original->IsActive());
    if (!original) continue;
    const UiRect& source = UiRect::Of(*original);
    UiRect& rect = UiRect::Of(*copy);
    rect.SetSize(source.Size());
    // Divides by the parent's scale, so that the copy looks as large as the original. For an
    // original at 0.5 and a parent at 0.25, the local scale is 2, and 2 * 0.25 is 0.5 again.
    copy->SetLocalScale(original->LossyScale() / copy->Parent()->LossyScale().x);
    copy->SetPositionAndRotation(original->Position(), original->Rotation());
  }
}
