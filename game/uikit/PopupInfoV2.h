#pragma once

#include <any>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/uikit/PopupType.h"

namespace engine {
class UiRect;
}

// Base of every popup: the component on its template's root. PopupManagerV2 makes and destroys them. A popup's class
// names its type, and its template bears the class's name.
//
//   class PromptPopupV2 : public PopupInfoV2 {
//    public:
//     static constexpr PopupType kType = PopupType::PromptPopup;
//
// It wakes before whoever asked for it fills it, and again whenever a popup that covered it is gone. So what opening
// means belongs into OnCreate, with all that the player may change or that must be heard meanwhile; OnEnable only shows
// anew what may have changed. Overriders of OnEnable and OnDisable call the base.
class PopupInfoV2 : public engine::Component {
 public:
  static constexpr const char* DEFAULT_CLOSING_RESULT = "None";
  // The player was led elsewhere: what waits for this popup's end must not go on.
  static constexpr const char* INTERRUPTION_CLOSING_RESULT = "Imterruption";

  PopupType CurrentType() const { return _currentType; }
  PopupPriority Priority() const { return _priority; }
  bool UseBackground() const { return _useBackground; }
  // True from the closed event on; the object goes at the end of the frame.
  bool IsDestroyed() const { return _isDestroyed; }

  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  void SetParentPanel(engine::UiRect& panel);

  // The closing result says how the popup was closed, in a word that its class defines.
  const std::string& ClosingResult() const { return _closingResult; }
  void SetClosingResult(std::string closingResult) { _closingResult = std::move(closingResult); }
  void Destroy(std::string closingResult, const std::any& data = {});
  void Destroy();

  // Called once, with the closing result and what the popup hands over.
  using PopupClosed = engine::Event<const std::string&, const std::any&>;
  template <class... Handler>
  void AddDestroyEventListener(Handler&&... handler) {
    _onPopupClosed.Add(std::forward<Handler>(handler)...);
  }

  // The close button, or the back key while the popup is on top. One that does not override it stays open.
  virtual void OnCloseBtnClicked() {}
  // The back key, for every popup that is seen.
  virtual void OnUICancelActionPerformed() {}

  // While a popup is seen, the battle's controls rest. With a number that is the popup's own, and its type.
  static inline engine::Event<int, PopupType> OnInputActionMapWanted, OnInputActionMapReleased;

  std::string ToString() const;
  void OnEnable() override { TryInitPopupInputActionMap(); }
  void OnDisable() override { TryCleanPopupInputActionMap(); }
  static void Describe(engine::ClassBuilder<PopupInfoV2>& is);

 protected:
  engine::UiRect* ParentPanel() const;
  // When it is put on its layer, and again when the screen may have changed its size.
  virtual void OnParentPanelSet(engine::UiRect& /*panel*/) {}
  // Before the listeners hear of it.
  virtual void OnPopupWasDestroyed() {}
  // A popup beneath which the battle goes on overrides both with nothing.
  virtual void TryInitPopupInputActionMap() { OnInputActionMapWanted(Owner().InstanceId(), _currentType); }
  virtual void TryCleanPopupInputActionMap() { OnInputActionMapReleased(Owner().InstanceId(), _currentType); }

 private:
  friend class PopupLayerV2;
  friend class PopupManagerV2;
  void OnDestroyed(const std::any& data);

  PopupType _currentType = PopupType::None;
  PopupPriority _priority = PopupPriority::Low;
  bool _useBackground = true;
  std::string _openSound = "open";  // empty: it comes and goes silently
  bool _isDestroyed = false;
  engine::Ref<engine::UiRect> _parentPanel;
  std::string _closingResult = DEFAULT_CLOSING_RESULT;
  PopupClosed _onPopupClosed;
};
