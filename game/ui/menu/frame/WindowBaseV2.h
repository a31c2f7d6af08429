#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/WindowType.h"
#include "game/ui/menu/frame/MainMenuHeadV2.h"

// Base class of the menu's windows. The template sets the window's type and the layout of the top bar. A row in
// "Menu/Windows" adds the window to the menu, where it stays inactive until WindowsManagerV2 shows it. Windows fill
// themselves in OnEnable. WindowsManagerV2::ActiveWindow returns the window only after that.
class WindowBaseV2 : public engine::Component {
 public:
  static constexpr const char* DEFAULT_CLOSING_RESULT = "DefaultClosingResult";

  WindowType Type() const { return _type; }
  MainMenuHeadV2::ViewState HeadViewState() const { return _headViewState; }
  void SetHeadViewState(MainMenuHeadV2::ViewState state) { _headViewState = state; }
  // The translated title of the window.
  virtual std::string WindowTitle() const { return TitleOf(_type); }
  static std::string TitleOf(WindowType type);

  // Called once while the scene loads, when the window is still inactive. Loads images that would delay the first time
  // that the window is shown. The base class does so for full-screen backgrounds.
  virtual void Preload();
  // These return false if the window is already shown or hidden.
  bool Show();
  bool Hide(WindowBaseV2* newWindow);
  // Whether the player waits for the end of an animation. Until then, no other window replaces this one by itself.
  virtual bool IsBusy() const { return false; }
  // Called after the window was shown and set up by the caller, while the fader still covers the screen.
  virtual void OnShowFadingIsDone() {}

  // Passed to OnWindowHidden whenever the window is hidden. Keeps its value until it is set again.
  const std::string& ClosingResult() const { return _closingResult; }
  virtual void SetClosingResult(std::string result) { _closingResult = std::move(result); }
  // The arguments are the closing result and the window that replaces this one, or null.
  engine::Event<const std::string&, WindowBaseV2*> OnWindowHidden;

  std::string ToString() const;
  static void Describe(engine::ClassBuilder<WindowBaseV2>& is);

 private:
  WindowType _type = WindowType::None;
  MainMenuHeadV2::ViewState _headViewState = MainMenuHeadV2::ViewState::MainWithBackBtn;
  std::string _closingResult = DEFAULT_CLOSING_RESULT;
};
