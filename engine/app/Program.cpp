#include "engine/app/Program.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/audio/Sound.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"
#include "engine/base/Usage.h"
#include "engine/debug/Console.h"
#include "engine/debug/Overlay.h"
#include "engine/device/App.h"
#include "engine/device/SystemDialogs.h"
#include "engine/input/Devices.h"
#include "engine/input/Press.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Widgets.h"
#include "engine/web/Http.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// Maximum time step; the game does not catch up after a longer interruption.
constexpr float kMaxFrameSeconds = 1.0f / 3;
constexpr float kMaxTypingSeconds = 3600;
constexpr float kSettlingSeconds = 1.5f;  // time for the first animations of a new scene to finish

bool ReadNumber(std::string_view text, float& number) {
  number = ParseNumber<float>(text).value_or(-1);
  return number >= 0;
}

bool ReadSize(std::string_view text, int& width, int& height) {
  const size_t cross = text.find('x');
  float w = 0, h = 0;
  if (cross == std::string_view::npos || !ReadNumber(text.substr(0, cross), w) ||
      !ReadNumber(text.substr(cross + 1), h) || w < 1 || h < 1 || w > 16384 || h > 16384) {
    return false;
  }
  width = static_cast<int>(w);
  height = static_cast<int>(h);
  return true;
}

// Waits for the rest of the frame according to the target frame rate. The frames keep a constant rhythm: if one wait
// takes too long, the next one is shorter. With vsync, drawing already waits for the screen. The wait here is then
// slightly shorter than a frame, and only matters for drivers that ignore vsync.
void WaitForNextFrame(Clock::time_point& beat) {
  const int target = Time::TargetFrameRate();
  if (target <= 0) return;
  const int refreshRate = Renderer::RefreshRate();
  const double seconds =
      Renderer::IsVsync() ? 0.97 * Renderer::RefreshesAFrame(refreshRate, target) / refreshRate : 1.0 / target;
  beat = std::max(beat + std::chrono::duration_cast<Clock::duration>(Seconds(seconds)), Clock::now());
  Http::WorkUntil(beat);
}

// Preferences that store the window's size and mode for the next start.
constexpr char kWidthKey[] = "WindowWidth", kHeightKey[] = "WindowHeight", kFullScreenKey[] = "WindowFullScreen";

void RememberWindow(int, int) {
  Preferences::SetInt(kFullScreenKey, Renderer::IsFullScreen());
  if (Renderer::IsFullScreen()) return;
  const auto [width, height] = Renderer::WindowSize();
  Preferences::SetInt(kWidthKey, width);
  Preferences::SetInt(kHeightKey, height);
}

bool OpenGameWindow(const Program::Options& options) {
  Renderer::Settings settings{.title = App::Name(), .width = options.width, .height = options.height};
  if (!options.isSizeGiven) {
    settings.width = Clamp(Preferences::GetInt(kWidthKey, options.width), 640, 16384);
    settings.height = Clamp(Preferences::GetInt(kHeightKey, options.height), 360, 16384);
    settings.isFullScreen = Preferences::GetInt(kFullScreenKey);
  }
  if (!Renderer::Open(settings)) return false;
  if (!options.isSizeGiven) Renderer::OnResized.Add(&RememberWindow);
  if (const auto* const icon = dynamic_cast<const Sign*>(Signs::All().Find(options.icon))) {
    constexpr int kIconPixels = 128;
    Renderer::SetIcon(icon->ToPixels(kIconPixels, kIconPixels), kIconPixels);
  }
  return true;
}

bool WriteOutput(const std::string& path, const std::string& bytes) {
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  file.close();
  if (bytes.empty() || !file) Log::Error("[Program] Cannot write {0}", path);
  return !bytes.empty() && file;
}

// Quits the game when it has finished what the player has started, such as sending changes to a server, or after a
// timeout.
void Close() {
  constexpr double kTimeoutSeconds = 2;
  const Clock::time_point start = Clock::now();
  while (!FrameLoop::IsQuitting()) {
    bool isBusy = false;
    App::OnClosing(isBusy);
    if (!isBusy || Seconds(Clock::now() - start).count() > kTimeoutSeconds) return FrameLoop::Quit();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    FrameLoop::Step(0.005f);
  }
}

// Milliseconds since the computer started, including the time in which it was suspended. Unlike the date and time,
// this clock is never corrected.
int64_t UptimeMSec() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

// Notifies the game after the computer was suspended, by pausing and resuming it. Detects this by a long gap between
// two frames.
void DetectSuspend() {
  constexpr int64_t kMaxFrameMSec = 60'000;
  static int64_t last = UptimeMSec();
  const int64_t now = UptimeMSec();
  if (now - std::exchange(last, now) <= kMaxFrameMSec) return;
  FrameLoop::SetPaused(true);
  FrameLoop::SetPaused(false);
}

volatile std::sig_atomic_t hasTerminalClosed = false;

// Closing the terminal quits the game, like SIGTERM and Ctrl+C, which SDL handles. With nohup, the game goes on.
void HandleClosedTerminal() {
  if (std::signal(SIGHUP, [](int) { hasTerminalClosed = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// Runs frames in real time, until the player quits or `isEnough` returns true.
void PlayUntil(const std::function<bool()>& isEnough) {
  Clock::time_point frameStart = Clock::now(), beat = frameStart;
  float delta = 1.0f / 60;
  bool hadFocus = true;
  while (!FrameLoop::IsQuitting()) {
    if (!Devices::Poll() || hasTerminalClosed) return Close();
    App::WatchMemory();
    if (Renderer::HasFocus() != hadFocus) FrameLoop::SetFocused(hadFocus = !hadFocus);
    FrameLoop::SetMinimized(Renderer::IsMinimized());
    DetectSuspend();
    FrameLoop::Step(delta);
    if (isEnough()) return;
    WaitForNextFrame(beat);
    const Clock::time_point now = Clock::now();
    delta = std::min(static_cast<float>(Seconds(now - frameStart).count()), kMaxFrameSeconds);
    frameStart = now;
  }
}

// Runs the game for `seconds`, or until the player quits if this is 0. Returns false if the game was not in a valid
// state at the end.
bool Play(float seconds, const std::function<bool()>& isStateValid) {
  const Clock::time_point start = Clock::now();
  PlayUntil([&] { return seconds > 0 && Seconds(Clock::now() - start).count() >= seconds; });
  return FrameLoop::IsQuitting() || !isStateValid || isStateValid();
}

bool Reach(const std::function<Program::Progress()>& goal) {
  Program::Progress progress = Program::Progress::OnTheWay;
  PlayUntil([&] { return (progress = goal()) != Program::Progress::OnTheWay; });
  return progress == Program::Progress::Reached;
}

bool TakeScreenshot(const Program::Options& options) {
  FrameLoop::Run(options.seconds > 0 ? options.seconds : kSettlingSeconds);
  FrameLoop::OnDraw.Add(&Renderer::DrawFrame);
  // The first frame is not saved, because some parts of the image are only up to date in the second one.
  FrameLoop::Step();
  FrameLoop::Step();
  return WriteOutput(options.screenshot, Renderer::Capture()->ToPng());
}

// Simulates a click on the first widget with this name.
bool Click(std::string_view name) {
  SceneObject* const object = Scenes::FindObject(name);
  ClickHandler* const widget = object ? object->GetComponent<ClickHandler>() : nullptr;
  if (widget) {
    Log::Guard(name, [&] { widget->OnPointerClick({}); });
  } else {
    Log::Error("[Program] There is no {0} to click", name);
  }
  return widget;
}

// Types the lines from the command line into the console, starting with the next frame.
class Typist : public Object {
 public:
  explicit Typist(std::vector<std::string> lines) : _lines(std::move(lines)) {
    FrameLoop::OnInput.Add(this, &Typist::Type);
  }
  bool HasSucceeded() const { return _isUnderstood && _next == _lines.size(); }
  bool IsFinished() const { return _next == _lines.size() && Time::UnscaledNow() >= _waitsUntil; }

 private:
  void Type() {
    constexpr std::string_view kWait = "wait ", kClick = "click ", kPress = "press ";
    if (_held && Time::UnscaledNow() >= _waitsUntil) std::exchange(_held, {})->Hold(false);
    while (_next < _lines.size() && Time::UnscaledNow() >= _waitsUntil) {
      const std::string& line = _lines[_next++];
      float seconds = 0;
      if (line.starts_with(kWait) && ReadNumber(std::string_view(line).substr(kWait.size()), seconds)) {
        _waitsUntil = Time::UnscaledNow() + seconds;
      } else if (line.starts_with(kPress)) {
        Begin(Press::Read(std::string_view(line).substr(kPress.size())));
      } else if (line.starts_with(kClick)) {
        _isUnderstood &= Click(std::string_view(line).substr(kClick.size()));
      } else {
        _isUnderstood &= Console::Run(line);
      }
    }
  }

  void Begin(Press press) {
    constexpr float kTapSeconds = 0.1f;
    press.Hold(true);
    _waitsUntil = Time::UnscaledNow() + press.seconds.value_or(kTapSeconds);
    _held = std::move(press);
  }

  const std::vector<std::string> _lines;
  std::optional<Press> _held;
  size_t _next = 0;
  float _waitsUntil = 0;
  bool _isUnderstood = true;
};

// Whether there is a player who can close the device's message box.
bool HasPlayer(const Program::Options& options) {
  return !options.isHeadless && options.screenshot.empty();
}

// Shows `words` in the device's message box, and logs `reason`. Always returns false.
bool CannotStart(const Program::Options& options, const std::string& words, std::string_view reason) {
  FinishSymbolisingStacks();
  Log::Error("[Program] {0}", reason);
  if (!HasPlayer(options)) return false;
  NativePopups::Get().ShowMessage(App::Name(), words, "OK", {});
  FrameLoop::Step();  // the box is shown in the next frame
  return false;
}

bool Start(const Program::Options& options) {
  Renderer::Resize(options.width, options.height);
  if (!options.screenshot.empty()) {
    // Open the renderer now, because the game also uses it to make icons from its models. But do not draw the game
    // itself until the last frames before the screenshot.
    if (!Renderer::Open({.width = options.width, .height = options.height, .isOffscreen = true})) return false;
    FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  } else if (!options.isHeadless) {
    if (!OpenGameWindow(options)) {
      return CannotStart(options, Localisation::Translate("Errors/NoWindow"),
                         "There is no window to play in; --headless does without");
    }
    if (options.recording.empty()) Audio::Open();
  }
  if (!options.recording.empty() && !Audio::OpenRecorder()) return false;
  // Uses the system's message box, because the game may have no font to show the text.
  if (HasPlayer(options) && !Fonts::Damage().empty())
    NativePopups::Get().ShowMessage(App::Name(), Fonts::Damage(), "OK", {});
  Overlay::Attach();
  try {
    if (options.onStart) options.onStart();
  } catch (const std::exception& error) {
    return CannotStart(options, Format("{0}\n\n{1}", Localisation::Translate("Errors/CannotStart"), error.what()),
                       Format("The game cannot start: {0}", error.what()));
  }
  return true;
}

bool ShowScreen(const std::string& path) {
  if (Templates::Instantiate(path, &widgets::AddCanvas("Canvas").Owner())) return true;
  Log::Error(
      "[Program] There is no screen {0}: neither a file assets/templates/{0}.json nor a component class that "
      "ENGINE_DESCRIBE makes known",
      path);
  return false;
}

// Does what the command line requests. Returns false if any of it failed.
bool Perform(const Program::Options& options) {
  if (options.screen.empty() || options.until) Scenes::Load(options.scene);
  bool isDone = !options.until || Reach(options.until);
  const bool isForPicture = !options.screenshot.empty();
  if (!isDone && !isForPicture) return false;
  isDone &= options.screen.empty() || ShowScreen(options.screen);
  if (!options.console.empty()) FrameLoop::Step();
  const Typist typist(options.console);
  if (isForPicture) {
    const auto isFinished = [&] { return typist.IsFinished(); };
    // With `until`, the game is connected to servers that reply in real time, so its frames must not run faster.
    // Without servers, they run as fast as possible.
    options.until ? PlayUntil(isFinished) : static_cast<void>(FrameLoop::RunUntil(isFinished, kMaxTypingSeconds));
    isDone &= TakeScreenshot(options);
  } else if (options.until && options.seconds == 0) {
    PlayUntil([&] { return typist.IsFinished(); });
  } else {
    isDone &= Play(options.seconds, options.isStateValid);
  }
  return isDone && typist.HasSucceeded();
}

}  // namespace

std::optional<int> Program::ReadCommandLine(int argc, char** argv, Options& options) {
  bool isUnderstood = true;
  for (int i = 1; i < argc && isUnderstood; ++i) {
    const std::string_view option = argv[i];
    if (option == "--headless") {
      options.isHeadless = true;
      continue;
    }
    const std::string_view value = i + 1 < argc ? argv[++i] : "";
    const auto own = std::ranges::find(options.gameOptions, option, &GameOption::name);
    if (own != options.gameOptions.end()) {
      *own->value = value;
      isUnderstood = !value.empty() && (!own->isValid || own->isValid(value));
    } else if (option == "--screenshot" && !value.empty()) {
      options.screenshot = value;
    } else if (option == "--record" && !value.empty()) {
      options.recording = value;
    } else if (option == "--scene" && !value.empty()) {
      options.scene = value;
    } else if (option == "--screen" && !value.empty()) {
      options.screen = value;
    } else if (option == "--console" && !value.empty()) {
      options.console.emplace_back(value);
    } else {
      isUnderstood = (option == "--for" && ReadNumber(value, options.seconds)) ||
                     (option == "--size" && ReadSize(value, options.width, options.height));
      options.isSizeGiven |= option == "--size";
    }
  }
  if (isUnderstood) return std::nullopt;
  std::string ownOptions;
  for (const GameOption& own : options.gameOptions) ownOptions += Format(" [{0} {1}]", own.name, own.meaning);
  return ShowUsage(
      argc, argv,
      Format(
          "Usage: {0} [--headless] [--screenshot FILE.png] [--for SECONDS] [--size WIDTHxHEIGHT] [--scene NAME]\n"
          "       [--record FILE.wav] [--screen TEMPLATE] [--console LINE]...{1}\n"
          "A line is an action of the testers' console, \"VARIABLE = VALUE\", \"wait SECONDS\", \"press KEY SECONDS\" "
          "or \"click WIDGET\".\n",
          argv[0], ownOptions));
}

int Program::Run(const Options& options) {
  HandleClosedTerminal();
  bool isDone = Start(options) && Perform(options);
  if (!options.recording.empty()) {
    isDone &= WriteOutput(options.recording, Sound(Audio::TakeRecording(), Audio::kRecordingRate, 2).ToWav());
  }
  Close();
  FrameLoop::Shutdown();
  Renderer::Close();
  Audio::Close();
  TaskQueue::Shutdown();
  return isDone ? 0 : 1;
}

}  // namespace engine
