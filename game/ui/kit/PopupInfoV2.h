#pragma once

#include <any>
#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/kit/PopupType.h"

// Base of every popup: the component on its template's root. PopupManagerV2 makes and destroys them.
//
//   GameErrorPopupV2* error = PopupManagerV2::Instance().ShowErrorPopup();
//   error->AddDestroyEventListener(this, &Lobby::OnErrorClosed);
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

  // The closing result says how the popup was closed, in a word that its class defines.
  void SetClosingResult(std::string closingResult) { _closingResult = std::move(closingResult); }
  void Destroy(std::string closingResult, const std::any& data = {});
  void Destroy();

  // Called once, with the closing result and what the popup hands over.
  using PopupClosed = engine::Event<const std::string&, const std::any&>;
  template <class... Handler>
  void AddDestroyEventListener(Handler&&... handler) {
    _onPopupClosed.Add(std::forward<Handler>(handler)...);
  }

  // The player closes the popup with the back key. One that does not override it stays open.
  virtual void OnCloseBtnClicked() {}
  std::string ToString() const;

  static void Describe(engine::ClassBuilder<PopupInfoV2>& is);

 private:
  friend class PopupManagerV2;

  PopupType _currentType = PopupType::None;
  PopupPriority _priority = PopupPriority::Low;
  bool _useBackground = true;
  bool _isDestroyed = false;
  std::string _closingResult = DEFAULT_CLOSING_RESULT;
  PopupClosed _onPopupClosed;
};
