#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/core/types/WindowType.h"
#include "game/ui/menu/frame/MainMenuHeadV2.h"

// Base of every window of the menu. Its template says which type it serves and what it wants of the top bar; a row in
// "Menu/Windows" makes it part of the menu. It sleeps there until WindowsManagerV2 shows it, and fills itself in
// OnEnable, before it counts as the active window.
class WindowBaseV2 : public engine::Component {
 public:
  static constexpr const char* DEFAULT_CLOSING_RESULT = "DefaultClosingResult";

  WindowType Type() const { return _type; }
  MainMenuHeadV2::ViewState HeadViewState() const { return _headViewState; }
  void SetHeadViewState(MainMenuHeadV2::ViewState state) { _headViewState = state; }
  // In the player's language.
  virtual std::string WindowTitle() const { return TitleOf(_type); }
  static std::string TitleOf(WindowType type);

  // Once, asleep, while the scene loads: for pictures whose loading would hold up its first showing. By itself it draws
  // those that cover the screen.
  virtual void Preload();
  // False when it is that way already.
  bool Show();
  bool Hide(WindowBaseV2* newWindow);
  // The window is shown and set up, and the screen is still covered.
  virtual void OnShowFadingIsDone() {}

  // What the next hiding reports, and every one after it.
  const std::string& ClosingResult() const { return _closingResult; }
  virtual void SetClosingResult(std::string result) { _closingResult = std::move(result); }
  // With the closing result, and the window that comes in its place, if any.
  engine::Event<const std::string&, WindowBaseV2*> OnWindowHidden;

  std::string ToString() const;
  static void Describe(engine::ClassBuilder<WindowBaseV2>& is);

 private:
  WindowType _type = WindowType::None;
  MainMenuHeadV2::ViewState _headViewState = MainMenuHeadV2::ViewState::MainWithBackBtn;
  std::string _closingResult = DEFAULT_CLOSING_RESULT;
};
