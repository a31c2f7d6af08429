/*
 * Implements the device services for a Linux desktop with SDL and the programs xdg-open and
 * notify-send. InstallDesktopServices registers them, after which the game reaches them through
 * their general interfaces. Scheduled notifications and message boxes run as tasks in the
 * TaskQueue. Notifications and toasts share one function that starts notify-send, and sharing
 * builds on the clipboard service.
 */
#include "engine/device/Desktop.h"

#include <SDL.h>

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/DesktopNetwork.h"
#include "engine/device/Notifications.h"
#include "engine/device/Programs.h"
#include "engine/device/SystemActions.h"
#include "engine/device/SystemDialogs.h"

namespace engine {

namespace {

class DesktopClipboard : public Clipboard {
 public:
  bool SetText(const std::string& text) override { return HasVideo() && SDL_SetClipboardText(text.c_str()) == 0; }
  std::string Text() const override {
    char* held = HasVideo() ? SDL_GetClipboardText() : nullptr;
    const std::string text = held ? held : "";
    SDL_free(held);
    return text;
  }

 private:
  // SDL's clipboard belongs to its video system, so without a window system nothing is set and the
  // text is empty.
  static bool HasVideo() { return SDL_WasInit(SDL_INIT_VIDEO); }
};

class DesktopLinks : public Links {
 protected:
  bool Launch(const std::string& address) override { return StartProgram({"xdg-open", address}); }
};

class DesktopSharing : public Sharing {
 public:
  void Share(const std::string&, const std::string& text, const std::string& link, Answer<std::string> done) override {
    // The line break is only added between two parts that both exist. A link without text is
    // copied alone.
    if (!Clipboard::Get().SetText(text + (text.empty() || link.empty() ? "" : "\n") + link)) return Refuse(done);
    // Not reported as a success, because there is no way to know whether the player shares the text.
    Reply(done, {1, "Put on the clipboard"}, "clipboard");
  }
};

bool ShowNotification(const std::string& title, const std::string& text, float seconds) {
  // Escapes the text, because the notification service interprets it as markup.
  std::string plain;
  // Goes through the original characters once, so the ampersands that it inserts are not escaped
  // again.
  for (const char c : text) plain += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
  std::vector<std::string> arguments{"notify-send", "--app-name=" + App::Name()};
  // notify-send expects milliseconds: 2.5 seconds become 2500. With 0 the desktop chooses the
  // duration.
  if (seconds > 0) arguments.push_back(Format("--expire-time={0}", static_cast<int>(seconds * 1000)));
  // The "--" ends the options, so that a title such as "-5 lives" is not taken for one.
  arguments.insert(arguments.end(), {"--", title, plain});
  return StartProgram(std::move(arguments));
}

// Shows notifications while the game runs. Those that are still scheduled when it quits are dropped.
class DesktopNotifications : public LocalNotifications {
 public:
  bool Schedule(const Notification& notification) override {
    // Scheduling an id again replaces the waiting notification and restarts its delay.
    _waiting[notification.id] = {notification, Time::UtcMilliseconds() + notification.delaySeconds * 1000};
    // Watch keeps posting itself, so a second call would start a second chain of tasks that runs
    // beside the first.
    if (!_isWatching) Watch();
    return true;
  }
  bool Cancel(int id) override { return _waiting.erase(id) > 0; }
  int CancelAll() override {
    const int count = static_cast<int>(_waiting.size());
    // The running watch finds the map empty in its next task and ends by itself.
    _waiting.clear();
    return count;
  }

 private:
  struct Waiting {
    Notification notification;
    int64_t due = 0;  // milliseconds since 1970
  };

  // Shows the notifications that are due. Runs in each frame while any are scheduled.
  void Watch() {
    // Clearing the flag when nothing is left lets the next Schedule start a new watch.
    _isWatching = !_waiting.empty();
    if (!_isWatching) return;
    const int64_t now = Time::UtcMilliseconds();
    for (auto each = _waiting.begin(); each != _waiting.end();) {
      auto& [notification, due] = each->second;
      const bool isDue = due <= now;
      if (isDue) {
        ShowNotification(notification.title, notification.text, 0);
        // Counts from now and not from the previous due time, so repeats that were missed during a
        // pause are not shown in a burst. If one that repeats every 60 seconds is shown 5 seconds
        // late, the next is due 65 seconds after the old time.
        due = now + notification.repeatSeconds * 1000;
      }
      // Erasing invalidates the iterator, so the loop continues with the one that erase returns.
      // This is why the loop header has no increment.
      each = isDue && notification.repeatSeconds <= 0 ? _waiting.erase(each) : std::next(each);
    }
    TaskQueue::Post({this, [this] { Watch(); }});
  }

  std::map<int, Waiting> _waiting;
  bool _isWatching = false;
};

class DesktopPermissions : public Permissions {
 public:
  bool IsGranted(const std::string&) const override { return true; }
  void Request(const std::string&, Answer<> done) override { Reply(done, kDone); }
};

class DesktopPopups : public NativePopups {
 public:
  void ShowMessage(const std::string& title, const std::string& text, const std::string& button,
                   Answer<> done) override {
    // The box blocks until it is closed, so it is opened from a task and ShowMessage returns
    // first. The lambda copies the texts, because the caller's strings may be gone by then.
    TaskQueue::Post({kNoOwner, [=] { Reply(done, ShowBox(title, text, {button}) < 0 ? kNoBox : kDone); }});
  }
  void Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no,
           Answer<bool> done) override {
    TaskQueue::Post({kNoOwner, [=] {
                       const int pressed = ShowBox(title, text, {yes, no});
                       // "Yes" is button 0. Closing the box gives the index of the last button, so
                       // it counts as "no".
                       Reply(done, pressed < 0 ? kNoBox : kDone, pressed == 0);
                     }});
  }
  bool Toast(const std::string& text, float seconds) override { return ShowNotification(App::Name(), text, seconds); }

 private:
  inline static const Outcome kNoBox{1, "The desktop showed no message box"};

  // Returns the index of the pressed button, or that of the last one if the box was closed. -1: the box could not be
  // shown. The game is blocked until then.
  static int ShowBox(const std::string& title, const std::string& text, const std::vector<std::string>& buttons) {
    std::vector<SDL_MessageBoxButtonData> buttonData;
    for (const std::string& button : buttons) {
      // The number of buttons so far serves as the id, which makes the id equal to the index. SDL
      // only gets pointers to the labels, so `buttons` must outlive the call.
      buttonData.push_back({0, static_cast<int>(buttonData.size()), button.c_str()});
    }
    // A single button is both first and last, so the flags are combined and it reacts to Return
    // and Escape. The list must not be empty.
    buttonData.front().flags |= SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
    buttonData.back().flags |= SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
    const SDL_MessageBoxData box{SDL_MESSAGEBOX_INFORMATION,          nullptr,           title.c_str(), text.c_str(),
                                 static_cast<int>(buttonData.size()), buttonData.data(), nullptr};
    int pressed = -1;
    if (SDL_ShowMessageBox(&box, &pressed) != 0) return -1;
    // SDL reports -1 if the player closed the box without pressing a button.
    return pressed < 0 ? static_cast<int>(buttonData.size()) - 1 : pressed;
  }
};

// A desktop has no vibration, but a gamepad has.
class DesktopVibration : public Vibration {
 public:
  void SetGamepadMotors(float low, float high) override {
    // Maps 0..1 to the full range of 16 bits: 0.5 becomes 32767. Without the limits, a share above
    // 1 would not fit.
    const auto speed = [](float share) { return static_cast<Uint16>(std::clamp(share, 0.0f, 1.0f) * 0xffff); };
    for (int i = 0; i < SDL_NumJoysticks(); ++i) {
      // Returns null for gamepads that the game has not opened.
      SDL_GameController* gamepad = SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i));
      // The duration is in milliseconds, so the motors stop after about 65 seconds unless this is
      // called again. A call with zeros stops them earlier.
      if (gamepad) SDL_GameControllerRumble(gamepad, speed(low), speed(high), 0xffff);
    }
  }
};

}  // namespace

void InstallDesktopServices() {
  Clipboard::Install(std::make_unique<DesktopClipboard>());
  Links::Install(std::make_unique<DesktopLinks>());
  Sharing::Install(std::make_unique<DesktopSharing>());
  // Without notify-send, whatever LocalNotifications had before stays in place.
  if (HasProgram("notify-send")) LocalNotifications::Install(std::make_unique<DesktopNotifications>());
  Permissions::Install(std::make_unique<DesktopPermissions>());
  NativePopups::Install(std::make_unique<DesktopPopups>());
  Vibration::Install(std::make_unique<DesktopVibration>());
  Network::Install(std::make_unique<DesktopNetwork>());
}

}  // namespace engine
