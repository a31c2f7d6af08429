#pragma once

#include <any>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/uikit/PopupType.h"

namespace engine {
class UiRect;
}

// Base class of all popups: the component on the root of the popup's template. PopupManagerV2 creates and destroys
// them. A popup's class defines its type, and its template has the name of the class.
//
//   class PromptPopupV2 : public PopupInfoV2 {
//    public:
//     static constexpr PopupType kType = PopupType::PromptPopup;
//
// OnCreate is called before the caller can fill the popup. OnEnable is called right after OnCreate, and again whenever
// a popup that covered this one is closed. So initialise the popup and subscribe to events in OnCreate, and only
// refresh what may have changed in OnEnable. Overrides of OnEnable and OnDisable must call the base class.
class PopupInfoV2 : public engine::Component {
 public:
  static constexpr const char* DEFAULT_CLOSING_RESULT = "None";
  // The player was sent to another screen, so a sequence that waits for this popup must not continue.
  static constexpr const char* INTERRUPTION_CLOSING_RESULT = "Imterruption";

  PopupType CurrentType() const { return _currentType; }
  PopupPriority Priority() const { return _priority; }
  bool UseBackground() const { return _useBackground; }
  // True from the closed event on. The object is destroyed at the end of the frame.
  bool IsDestroyed() const { return _isDestroyed; }

  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  void SetParentPanel(engine::UiRect& panel);

  // How the popup was closed: one of the constants of its class.
  const std::string& ClosingResult() const { return _closingResult; }
  void SetClosingResult(std::string closingResult) { _closingResult = std::move(closingResult); }
  void Destroy(std::string closingResult, const std::any& data = {});
  void Destroy();

  // Raised once, with the closing result and optional data of the popup.
  using PopupClosed = engine::Event<const std::string&, const std::any&>;
  template <class... Handler>
  void AddDestroyEventListener(Handler&&... handler) {
    _onPopupClosed.Add(std::forward<Handler>(handler)...);
  }

  // Called by the close button, and by the back key while the popup is on top. By default, the popup stays open.
  virtual void OnCloseBtnClicked() {}
  // Called by the back key on every visible popup.
  virtual void OnUICancelActionPerformed() {}

  // Raised when a popup becomes visible, and when it is hidden. The battle's controls are disabled in between. The
  // arguments are the instance id and the type of the popup.
  static inline engine::Event<int, PopupType> OnInputActionMapWanted, OnInputActionMapReleased;

  std::string ToString() const;
  void OnEnable() override { TryInitPopupInputActionMap(); }
  void OnDisable() override { TryCleanPopupInputActionMap(); }
  static void Describe(engine::ClassBuilder<PopupInfoV2>& is);

 protected:
  engine::UiRect* ParentPanel() const;
  // Called when the popup is added to its layer, and when the screen size may have changed.
  virtual void OnParentPanelSet(engine::UiRect& /*panel*/) {}
  // Called before the closed event.
  virtual void OnPopupWasDestroyed() {}
  // A popup that does not block the battle's controls overrides TryInitPopupInputActionMap and
  // TryCleanPopupInputActionMap with empty functions.
  virtual void TryInitPopupInputActionMap() { OnInputActionMapWanted(Owner().InstanceId(), _currentType); }
  virtual void TryCleanPopupInputActionMap() { OnInputActionMapReleased(Owner().InstanceId(), _currentType); }

 private:
  friend class PopupLayerV2;
  friend class PopupManagerV2;
  void OnDestroyed(const std::any& data);

  PopupType _currentType = PopupType::None;
  PopupPriority _priority = PopupPriority::Low;
  bool _useBackground = true;
  std::string _openSound = "open";  // empty: opens and closes without a sound
  bool _isDestroyed = false;
  engine::Ref<engine::UiRect> _parentPanel;
  std::string _closingResult = DEFAULT_CLOSING_RESULT;
  PopupClosed _onPopupClosed;
};
