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

// What the player reads.
class MenuTutorialMessagePanel : public engine::Component {
 public:
  // An empty term hides its part.
  void SetText(std::string_view titleTerm, std::string_view descTerm);
  void SetState(bool active) { Owner().SetActive(active); }
  enum class Place { Top, Bottom };  // of the screen
  void SetPlace(Place place);
  static void Describe(engine::ClassBuilder<MenuTutorialMessagePanel>& is);

 private:
  engine::Ref<engine::LocalisedText> _titleLabel, _msgLabel;
  engine::Ref<engine::SceneObject> _titlePanel, _msgPanel;
};

// Arrows and a frame around something on the screen, which it follows. With the frame, all else is dark.
class MenuTutorialPointerV2 : public engine::Component {
 public:
  void SetPointer(engine::UiRect& btnWidget, bool top, bool bottom, bool left, bool right, bool frame);
  void SetFrame(bool frame, engine::UiRect* pointerWidget);
  void DisablePointer();

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<MenuTutorialPointerV2>& is);

 private:
  void Follow();

  engine::Ref<engine::UiRect> _pointerWidget;  // lies over the target
  engine::Ref<engine::Image> _frame;
  engine::Ref<engine::SceneObject> _leftArrow, _topArrow, _rightArrow, _bottomArrow;
  engine::Ref<engine::UiRect> _leftRect, _topRect, _rightRect, _bottomRect;  // what is dark at each side

  engine::Ref<engine::UiRect> _target, _framed;
};

// Lies over the real menu and lets the player reach one thing at a time. What he is to press stands above its veil as a
// copy, which presses the button that it was made of. Whatever the game shows meanwhile, an error or a reward, comes
// first: the whole overlay steps aside for it.
class MenuTutorialUIV2 : public engine::Component, public engine::BackHandler {
 public:
  static constexpr const char* kTemplate = "Gui/Prefabs/Other/Tutorial/MenuTutorialUI";

  void SetViewState(bool active) { Owner().SetActive(active); }
  // The fader keeps the menu below out of reach also where its alpha is 0.
  void SetFaderActiveState(bool active, float alpha);
  void ShowGoToEquipmentPanel(bool active) { _equipmentPanel->SetActive(active); }
  void ShowBattlePanel(bool active) { _battlePanel->SetActive(active); }
  engine::Button& GoToEquipBtn() const { return *_equipmentPanelButton; }
  engine::Button& BattleButtonBtn() const { return *_battleButton; }
  engine::Button& FullScreenCloseCollider() const { return *_fullScreenCloseCollider; }

  void ShowDescription(std::string_view titleTerm, std::string_view descTerm);
  void HideDescription() { _messagePanel->SetState(false); }

  // The words keep out of its way: they stand in the other half of the screen.
  void SetArrowPoint(engine::UiRect& rect, bool top, bool bottom, bool left, bool right, bool frame);
  void ShowFrame(bool frame, engine::UiRect& frameRect) { _menuBtnPointer->SetFrame(frame, &frameRect); }
  void HidePointer() { _menuBtnPointer->DisablePointer(); }

  // A press on the copy takes it away, presses the button, and then calls the handler.
  engine::Button& CloneAndPrepareButton(engine::Button& button, engine::Callback<> onClickHandler = {});
  // The picture of an object, at its place. It follows it, and hides while that is gone.
  engine::SceneObject& InstantiateAndPrepareGO(engine::SceneObject& originalGO);

  // The popup that the tutorial itself leads through: for that one it stays.
  void SetOwnPopup(const PopupInfoV2* popup) { _ownPopup = popup; }
  // A window that the player is to use as it stands.
  void SetAside(bool aside) { _isSetAside = aside; }
  bool IsAside() const;
  // Whether the player has something to press, here or beneath.
  bool IsPlayersTurn() const;

  // While it is up, there is no way back.
  bool OnBack() override { return !IsAside(); }
  void OnEnable() override { OnLateFrame(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<MenuTutorialUIV2>& is);

 private:
  void KeepWordsAside();  // in each frame: a window that has just opened is not yet laid out

  engine::Ref<engine::SceneObject> _clonedBtnsParent;  // above the fader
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
  bool _isSetAside = false;
};
