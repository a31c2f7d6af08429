#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/Pointer.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

// Shows the menu's windows, one at a time, and keeps a stack of the previous ones. The windows are its children.
//
//   WindowsManagerV2::Instance()->Show(WindowType::Shop, {this, [](WindowBaseV2& shop) { ... }});
//
// This folder contains what all windows share: this manager, the base classes, the top bar and the background.
class WindowsManagerV2 : public engine::Component, public engine::BackHandler {
 public:
  using ViewState = MainMenuHeadV2::ViewState;
  // Sets up the window after it was shown, while the fader still covers the screen.
  using OnFaded = engine::Callback<WindowBaseV2&>;

  static WindowsManagerV2* Instance();  // null in a scene without windows

  // --- With a fade. Each returns its window immediately, before it is shown. A call during the fade-out replaces the
  // previous one. If the menu has no such window, logs an error and returns null. With the `customHeadType` NotInited,
  // the top bar has the layout that the window selects.
  WindowBaseV2* Show(WindowType type, OnFaded onFaded = {});
  WindowBaseV2* Show(WindowType type, ViewState customHeadType, OnFaded onFaded = {});
  WindowBaseV2* Show(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded = {});
  // Like Show, but the windows still ignore input after the fade. The caller must open a popup. When it is closed, the
  // windows accept input again.
  WindowBaseV2* ShowAndBlock(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded = {});
  WindowBaseV2* ShowPrevWindow();  // the lobby if there is no previous window

  // --- Without a fade
  WindowBaseV2* ShowInstantly(WindowType type, ViewState customHeadType = ViewState::NotInited);
  WindowBaseV2* ShowInstantlyWithoutAddingToStack(WindowType type);
  WindowBaseV2* ShowInstantly(WindowBaseV2* win, bool saveInPrevQueue, ViewState customHeadType, bool fireEvent);
  WindowBaseV2* ShowPrevWindowInstantly();  // raises no events; null if there is no previous window
  WindowBaseV2* HideActiveWindow(bool saveInPrevQueue, WindowBaseV2* newWindow, bool fireEvent);

  WindowBaseV2* FindWindow(WindowType type) const;  // null if the scene has no such window
  // Logs an error and returns null outside the menu and battles. Throws std::out_of_range if the scene has no such
  // window.
  WindowBaseV2* GetWindowBase(WindowType type) const;
  WindowBaseV2* ActiveWindow() const { return _activeWindow.Get(); }
  // The active window, or during a fade-out the window that will replace it.
  WindowBaseV2* ComingWindow() const { return _isFadingOut ? _comingWindow.Get() : _activeWindow.Get(); }
  WindowBaseV2* PeekPrevWindow() const { return _prevWindows.empty() ? nullptr : _prevWindows.back().Get(); }
  size_t PrevWindowsCount() const { return _prevWindows.size(); }
  MainMenuHeadV2* Head() const { return _head.Get(); }

  // Blocks or unblocks input to the windows and the top bar. One Block(false) ends any number of Block(true).
  void Block(bool block);
  bool IsBlocked() const { return _blockerObj && _blockerObj->IsActiveSelf(); }

  engine::Event<WindowBaseV2&> OnWindowOpened;
  engine::Event<WindowType, const std::string&> OnWindowClosed;  // the second argument is the closing result

  // Returns to the previous window. In the lobby it returns false, and the game asks whether to quit.
  bool OnBack() override;
  void OnCreate() override;
  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<WindowsManagerV2>& is);

 private:
  WindowBaseV2* ShowFaded(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded,
                          engine::Callback<> onUnfaded);
  void PrepareHeadForNewWindow(const WindowBaseV2& win, ViewState customHeadType);

  engine::Ref<engine::SceneObject> _blockerObj;
  engine::Ref<MainMenuHeadV2> _head;
  std::vector<engine::Ref<WindowBaseV2>> _windows;
  engine::Ref<WindowBaseV2> _activeWindow, _comingWindow;
  std::vector<engine::Ref<WindowBaseV2>> _prevWindows;  // from the oldest to the latest
  bool _isFadingOut = false;
};
