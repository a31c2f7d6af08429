#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/Button.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// The panel with the texts for the player.
class MenuTutorialMessagePanel : public engine::Component {
 public:
  // Hides the title or the description if its term is empty.
  void SetText(std::string_view titleTerm, std::string_view descTerm);
  void SetState(bool active) { Owner().SetActive(active); }
  enum class Place { Top, Bottom };  // edge of the screen
  void SetPlace(Place place);
  static void Describe(engine::ClassBuilder<MenuTutorialMessagePanel>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLabel, _msgLabel;
  engine::Ref<engine::SceneObject> _titlePanel, _msgPanel;
};

// Arrows and a frame around a widget, which they follow. With the frame, the rest of the screen is dark.
class MenuTutorialPointerV2 : public engine::Component {
 public:
  void SetPointer(engine::UiRect& btnWidget, bool top, bool bottom, bool left, bool right, bool frame);
  void SetFrame(bool frame, engine::UiRect* pointerWidget);
  void DisablePointer();

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<MenuTutorialPointerV2>& is);

 private:
  void Follow();

  engine::Ref<engine::UiRect> _pointerWidget;  // covers the target
  engine::Ref<engine::Image> _frame;
  engine::Ref<engine::SceneObject> _leftArrow, _topArrow, _rightArrow, _bottomArrow;
  engine::Ref<engine::UiRect> _leftRect, _topRect, _rightRect, _bottomRect;  // the dark areas at each side

  engine::Ref<engine::UiRect> _target, _framed;
};

// An overlay above the menu that gives access to only one thing at a time. The buttons to press are shown as copies
// above its dark background; pressing a copy presses the original. While the game shows an error or a reward, the whole
// overlay is hidden.
class MenuTutorialUIV2 : public engine::Component, public engine::BackHandler {
 public:
  static constexpr const char* kTemplate = "Gui/Prefabs/Other/Tutorial/MenuTutorialUI";

  void SetViewState(bool active) { Owner().SetActive(active); }
  // Shows or hides the dark background. While it is shown, the player cannot use the menu below, even if `alpha` is 0.
  void SetFaderActiveState(bool active, float alpha);
  void ShowGoToEquipmentPanel(bool active) { _equipmentPanel->SetActive(active); }
  void ShowBattlePanel(bool active) { _battlePanel->SetActive(active); }
  engine::Button& GoToEquipBtn() const { return *_equipmentPanelButton; }
  engine::Button& BattleButtonBtn() const { return *_battleButton; }
  engine::Button& FullScreenCloseCollider() const { return *_fullScreenCloseCollider; }

  void ShowDescription(std::string_view titleTerm, std::string_view descTerm);
  void HideDescription() { _messagePanel->SetState(false); }

  // Shows arrows at the chosen sides of `rect`, and moves the texts to the other half of the screen. If `frame` is
  // true, the screen around `rect` is darkened.
  void SetArrowPoint(engine::UiRect& rect, bool top, bool bottom, bool left, bool right, bool frame);
  void ShowFrame(bool frame, engine::UiRect& frameRect) { _menuBtnPointer->SetFrame(frame, &frameRect); }
  void HidePointer() { _menuBtnPointer->DisablePointer(); }

  // Pressing the copy removes it, presses the original, and then calls `onClickHandler`.
  engine::Button& CloneAndPrepareButton(engine::Button& button, engine::Callback<> onClickHandler = {});
  // Creates a copy of an object at the same position. The player cannot use the copy. It follows the original, and is
  // hidden while the original is inactive.
  engine::SceneObject& InstantiateAndPrepareGO(engine::SceneObject& originalGO);

  // Sets the popup that is part of the tutorial. The overlay stays visible above it.
  void SetOwnPopup(const PopupInfoV2* popup) { _ownPopup = popup; }
  // Hides the overlay for a window that the player should use normally.
  void SetOverlayHidden(bool isHidden) { _isOverlayHidden = isHidden; }
  bool IsOverlayHidden() const;
  // Whether there is something that the player can press, on the overlay or below it.
  bool CanPlayerAct() const;

  // The back key is disabled while the overlay is visible.
  bool OnBack() override { return !IsOverlayHidden(); }
  void OnEnable() override { OnLateFrame(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<MenuTutorialUIV2>& is);

 private:
  // Moves the texts to the half of the screen without the target. Called in each frame, because the layout of a new
  // window is not complete at first.
  void MoveMessageFromTarget();

  engine::Ref<engine::SceneObject> _clonedBtnsParent;  // parent of the copied buttons, above the dark background
  engine::Ref<MenuTutorialMessagePanel> _messagePanel;
  engine::Ref<MenuTutorialPointerV2> _menuBtnPointer;
  engine::Ref<engine::Image> _faderSprite;
  engine::Ref<engine::SceneObject> _equipmentPanel, _battlePanel;
  engine::Ref<engine::Button> _equipmentPanelButton, _battleButton, _fullScreenCloseCollider;

  struct Copy {
    engine::Ref<engine::SceneObject> copy, original;
  };
  std::vector<Copy> _copies;
  engine::Ref<engine::UiRect> _pointedAt;
  engine::Ref<const PopupInfoV2> _ownPopup;
  bool _isOverlayHidden = false;
};
