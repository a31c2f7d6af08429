#include "game/ui/menu/frame/WindowsManagerV2.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Theme.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

Ref<WindowsManagerV2> instance;

bool IsSceneWithWindows() {
  if (CustomSceneManager::IsCurrentSceneIsMenu() || CustomSceneManager::IsCurrentSceneIsGame()) return true;
  Log::Error(
      "ERROR! [WindowsManager.GetWindowBase] You can use WindowsManager only on menu and game scenes! CurrentScene={0}",
      CustomSceneManager::CurrentScene().name);
  return false;
}

}  // namespace

ENGINE_DESCRIBE(WindowsManagerV2) {
  is.Fields<&WindowsManagerV2::_blockerObj, &WindowsManagerV2::_head>();
}

WindowsManagerV2* WindowsManagerV2::Instance() {
  return instance.Get();
}

void WindowsManagerV2::OnCreate() {
  instance = this;
  for (WindowBaseV2* window : Owner().GetComponentsInChildren<WindowBaseV2>(true)) _windows.emplace_back(window);
  for (const Ref<WindowBaseV2>& window : _windows) {
    if (Renderer::IsOpen()) window->Preload();
  }
  // Blocks input to the windows while a popup is open. If a popup opens a window and then closes, input stays blocked
  // during the fade-out, because the previous window is still visible.
  PopupManagerV2::OnBlockWindows.Add(this, [this](bool hasPopup) {
    Block(hasPopup || (_isFadingOut && GlobalUIFaderV2::Instance().IsFaderActive()));
  });
  // Closes the active window before the game ends, because some windows only send their changes when they are closed.
  App::OnClosing.Add(this, [this](bool& isBusy) {
    HideActiveWindow(false, nullptr, false);
    const GMNetworkManager& gameLogic = GMNetworkManager::Instance();
    isBusy = isBusy || !Ajax::Complete() || (gameLogic.Connected() && !gameLogic.IsSettled());
  });
  // Does the same before a battle, because the leader of the squad may start it while this player uses any window.
  CustomSceneManager::OnSceneChange.Add(this, [this](const std::string& scene) {
    if (scene == SceneNames::LoadingBattle) HideActiveWindow(false, nullptr, false);
  });
}

void WindowsManagerV2::OnDestroy() {
  // Removes the fader, which would cover the loading screen if the leader of the squad starts a battle during a fade.
  if (_isFadingOut && !FrameLoop::IsQuitting()) GlobalUIFaderV2::Instance().SetForceValue(0);
}

// --- finding

WindowBaseV2* WindowsManagerV2::FindWindow(WindowType type) const {
  const auto found =
      std::ranges::find_if(_windows, [&](const auto& window) { return window && window->Type() == type; });
  return found != _windows.end() ? found->Get() : nullptr;
}

WindowBaseV2* WindowsManagerV2::GetWindowBase(WindowType type) const {
  if (!IsSceneWithWindows()) return nullptr;
  if (WindowBaseV2* const window = FindWindow(type)) return window;
  throw std::out_of_range(Format("Window with type {0} does not exist. UserID={1}, scene={2}, count={3}, first w={4}.",
                                 type, LocalUser::UserID(), CustomSceneManager::CurrentScene().name, _windows.size(),
                                 _windows.empty() || !_windows[0] ? "null" : _windows[0]->ToString()));
}

// --- with a fade

WindowBaseV2* WindowsManagerV2::Show(WindowType type, OnFaded onFaded) {
  return Show(type, ViewState::NotInited, std::move(onFaded));
}

WindowBaseV2* WindowsManagerV2::Show(WindowType type, ViewState customHeadType, OnFaded onFaded) {
  return Show(type, true, customHeadType, std::move(onFaded));
}

WindowBaseV2* WindowsManagerV2::Show(WindowType type, bool saveInPrevQueue, ViewState customHeadType, OnFaded onFaded) {
  // Keeps the windows blocked after the fade if another window is already fading in, or if a popup has opened.
  return ShowFaded(type, saveInPrevQueue, customHeadType, std::move(onFaded),
                   {this, [this] { Block(_isFadingOut || PopupManagerV2::Instance().HaveAnyOpenedPopup()); }});
}

WindowBaseV2* WindowsManagerV2::ShowAndBlock(WindowType type, bool saveInPrevQueue, ViewState customHeadType,
                                             OnFaded onFaded) {
  return ShowFaded(type, saveInPrevQueue, customHeadType, std::move(onFaded), {});
}

WindowBaseV2* WindowsManagerV2::ShowFaded(WindowType type, bool saveInPrevQueue, ViewState customHeadType,
                                          OnFaded onFaded, Callback<> onUnfaded) {
  if (!IsSceneWithWindows()) return nullptr;
  const Ref<WindowBaseV2> win = FindWindow(type);
  if (!win) {
    Log::Error("[WindowsManagerV2.Show] The menu has no window {0}", type);
    return nullptr;
  }
  const auto onCovered = [=, this] {
    _isFadingOut = false;
    // If the window throws an exception, the screen must still be uncovered.
    Log::Guard(TypeName(), [&] {
      ShowInstantly(win.Get(), saveInPrevQueue, customHeadType, true);
      onFaded(*win);
      win->OnShowFadingIsDone();
    });
    GlobalUIFaderV2::Instance().Unfade(onUnfaded);
  };
  Block(true);
  _isFadingOut = true;
  _comingWindow = win;
  GlobalUIFaderV2::Instance().Fade({this, onCovered});
  return win.Get();
}

WindowBaseV2* WindowsManagerV2::ShowPrevWindow() {
  const WindowBaseV2* const previous = PeekPrevWindow();
  if (!previous) {
    Log::Error(
        "[WindowsManager.ShowPrevWindow] Can't show prev windows because it`s null. Lobby will be shown instead!");
  }
  // Shows the lobby instead if the previous window belongs to a squad or clan that the player has left meanwhile.
  using enum WindowType;
  const WindowType type = previous ? previous->Type() : None;
  const bool isOfClan = type == ClanMenu || type == ClanSettings || type == ClanRequestsHandling;
  const bool isOver =
      (type == SquadWindow && !SquadController::Instance().CurrentSquad()) || (isOfClan && !LocalUserClan::Clan());
  if (!previous || isOver) {
    return Show(WindowType::Lobby, false, ViewState::NotInited);
  }
  return Show(type, false, ViewState::NotInited);
}

// --- without a fade

WindowBaseV2* WindowsManagerV2::ShowInstantly(WindowType type, ViewState customHeadType) {
  return ShowInstantly(GetWindowBase(type), true, customHeadType, true);
}

WindowBaseV2* WindowsManagerV2::ShowInstantlyWithoutAddingToStack(WindowType type) {
  return ShowInstantly(GetWindowBase(type), false, ViewState::NotInited, true);
}

WindowBaseV2* WindowsManagerV2::ShowPrevWindowInstantly() {
  return ShowInstantly(PeekPrevWindow(), false, ViewState::NotInited, false);
}

WindowBaseV2* WindowsManagerV2::ShowInstantly(WindowBaseV2* win, bool saveInPrevQueue, ViewState customHeadType,
                                              bool fireEvent) {
  if (!win) return nullptr;
  // A return to the previous window removes it from the stack. This is not done before the end of the fade-out, because
  // another window may be requested until then.
  if (!saveInPrevQueue && win == PeekPrevWindow()) _prevWindows.pop_back();
  HideActiveWindow(saveInPrevQueue && win != ActiveWindow(), win, fireEvent);
  PrepareHeadForNewWindow(*win, customHeadType);
  win->Show();
  _activeWindow = win;
  if (_head) _head->UpdateWindowsTitles();
  if (fireEvent) OnWindowOpened(*win);
  return win;
}

WindowBaseV2* WindowsManagerV2::HideActiveWindow(bool saveInPrevQueue, WindowBaseV2* newWindow, bool fireEvent) {
  const Ref<WindowBaseV2> hidden = _activeWindow;
  if (!hidden) return nullptr;
  hidden->Hide(newWindow);
  if (saveInPrevQueue && PeekPrevWindow() != hidden.Get()) _prevWindows.push_back(hidden);
  _activeWindow = nullptr;
  if (fireEvent) OnWindowClosed(hidden->Type(), hidden->ClosingResult());
  return hidden.Get();
}

void WindowsManagerV2::PrepareHeadForNewWindow(const WindowBaseV2& win, ViewState customHeadType) {
  if (_head) _head->Fill(customHeadType == ViewState::NotInited ? win.HeadViewState() : customHeadType);
}

// --- input

void WindowsManagerV2::Block(bool block) {
  if (!_blockerObj) return Log::Info("_blockerObj is null! new state={0}", block);
  _blockerObj->SetActive(block);
}

bool WindowsManagerV2::OnBack() {
  if (GlobalUIFaderV2::Instance().Value() > 0) return true;
  if (!_activeWindow || _activeWindow->Type() == WindowType::Lobby) return false;
  Theme::OnSound("back", *this);
  if (_head) {
    _head->OnBackBtnClicked();
  } else {
    ShowPrevWindow();
  }
  return true;
}
