#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/ui/Pointer.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

// Shows the menu's windows, one at a time, and remembers the way back. Its windows are those below its object.
//
//   WindowsManagerV2::Instance()->Show(WindowType::Shop, {this, [](WindowBaseV2& shop) { ... }});
//
// This folder has what every window stands in: the manager, the bases of windows, the top bar and the background.
class WindowsManagerV2 : public engine::Component, public engine::BackHandler {
 public:
  using ViewState = MainMenuHeadV2::ViewState;
  // Sets the window up, after the switch and before the screen clears.
  using OnFaded = engine::Callback<WindowBaseV2&>;

  static WindowsManagerV2* Instance();  // null in a scene without windows

  // --- Behind a fade. Each returns its window at once, before it is shown; a show that begins before the screen is
  // covered replaces the one that is under way. For a window that the game does not have, the player is told so, and
  // the answer is null. `customHeadType` NotInited is the layout that the window itself wants.
  WindowBaseV2* Show(WindowType type, OnFaded onFaded = {});
  WindowBaseV2* Show(WindowType type, ViewState customHeadType, OnFaded onFaded = {});
  WindowBaseV2* Show(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded = {});
  // The blocker stays up for a popup that follows, and goes down with the last popup.
  WindowBaseV2* ShowAndBlock(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded = {});
  WindowBaseV2* ShowPrevWindow();  // the lobby where there is no way back

  // --- At once
  WindowBaseV2* ShowInstantly(WindowType type, ViewState customHeadType = ViewState::NotInited);
  WindowBaseV2* ShowInstantlyWithoutAddingToStack(WindowType type);
  WindowBaseV2* ShowInstantly(WindowBaseV2* win, bool saveInPrevQueue, ViewState customHeadType, bool fireEvent);
  WindowBaseV2* ShowPrevWindowInstantly();  // without events; null where there is no way back
  WindowBaseV2* HideActiveWindow(bool saveInPrevQueue, WindowBaseV2* newWindow, bool fireEvent);

  WindowBaseV2* FindWindow(WindowType type) const;  // or null
  // Null, with an error, outside the menu and the battles; std::out_of_range for a window that the scene lacks.
  WindowBaseV2* GetWindowBase(WindowType type) const;
  WindowBaseV2* ActiveWindow() const { return _activeWindow.Get(); }
  // The window that replaces the active one once the screen is covered, or else the active one.
  WindowBaseV2* ComingWindow() const { return _isFadingOut ? _comingWindow.Get() : _activeWindow.Get(); }
  WindowBaseV2* PeekPrevWindow() const { return _prevWindows.empty() ? nullptr : _prevWindows.back().Get(); }
  MainMenuHeadV2* Head() const { return _head.Get(); }

  // Whether the windows and the top bar are out of the player's reach. A switch, not a counter.
  void Block(bool block);
  bool IsBlocked() const { return _blockerObj && _blockerObj->IsActiveSelf(); }

  engine::Event<WindowBaseV2&> OnWindowOpened;
  engine::Event<WindowType, const std::string&> OnWindowClosed;  // with its closing result

  // One window back. The lobby leaves the key to the question whether to quit.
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
  std::vector<engine::Ref<WindowBaseV2>> _prevWindows;  // the last one was left last
  bool _isFadingOut = false;
};
