#include "engine/app/Program.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <fstream>

#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/debug/Overlay.h"
#include "engine/device/App.h"
#include "engine/device/Prompts.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/Widgets.h"
#include "engine/web/Http.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

constexpr float kLongestFrame = 1.0f / 3;  // seconds; after a standstill the game goes on, it does not catch up
constexpr float kSettling = 1.5f;          // until a new scene's first movements are over

bool ReadNumber(std::string_view text, float& number) {
  const auto end = std::from_chars(text.data(), text.data() + text.size(), number);
  return end.ec == std::errc() && end.ptr == text.data() + text.size() && number >= 0;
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

// Lets the time pass that the aimed-at frame rate leaves over. Showing the picture already waits for the screen, so
// that a screen that is slower sets the pace alone.
void WaitForNextFrame(Clock::time_point frameStart) {
  const int target = Time::TargetFrameRate();
  if (target <= 0 || (Renderer::IsVsync() && Renderer::RefreshRate() <= target)) return;
  Http::WorkUntil(frameStart + std::chrono::duration_cast<Clock::duration>(Seconds(1.0 / target)));
}

// False when the game was not in order at its end.
bool Play(float seconds, const std::function<bool()>& isWell) {
  const Clock::time_point start = Clock::now();
  Clock::time_point frameStart = start;
  float delta = 1.0f / 60;
  bool hadFocus = true, wasWell = true;
  while (!FrameLoop::IsQuitting()) {
    if (!Devices::Poll()) break;
    App::WatchMemory();
    if (Renderer::HasFocus() != hadFocus) FrameLoop::SetFocused(hadFocus = !hadFocus);
    FrameLoop::Step(delta);
    if (seconds > 0 && Seconds(Clock::now() - start).count() >= seconds) {
      wasWell = !isWell || isWell();
      break;
    }
    WaitForNextFrame(frameStart);
    const Clock::time_point now = Clock::now();
    delta = std::min(static_cast<float>(Seconds(now - frameStart).count()), kLongestFrame);
    frameStart = now;
  }
  return wasWell;
}

// The frames before the one that counts need no card.
bool TakeScreenshot(const Program::Options& options) {
  FrameLoop::Run(options.seconds > 0 ? options.seconds : kSettling);
  if (!Renderer::Open({.width = options.width, .height = options.height, .isOffscreen = true})) return false;
  FrameLoop::Step();  // some displays tell of the picture before
  FrameLoop::Step();
  const std::string png = Renderer::Capture()->ToPng();
  std::ofstream file(options.screenshot, std::ios::binary);
  file.write(png.data(), static_cast<std::streamsize>(png.size()));
  file.close();
  if (png.empty() || !file) {
    Log::Error("[Program] Cannot write the picture {0}", options.screenshot);
    return false;
  }
  return true;
}

// As if the player had clicked the first widget of this name.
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

// Types the command line's words to the console, from the next frame on.
class Typist : public Object {
 public:
  explicit Typist(std::vector<std::string> lines) : _lines(std::move(lines)) {
    FrameLoop::OnInput.Add(this, &Typist::Type);
  }
  bool IsDone() const { return _isUnderstood && _next == _lines.size(); }

 private:
  void Type() {
    constexpr std::string_view kWait = "wait ", kClick = "click ";
    while (_next < _lines.size() && Time::UnscaledNow() >= _waitsUntil) {
      const std::string& line = _lines[_next++];
      float seconds = 0;
      if (line.starts_with(kWait) && ReadNumber(std::string_view(line).substr(kWait.size()), seconds)) {
        _waitsUntil = Time::UnscaledNow() + seconds;
      } else if (line.starts_with(kClick)) {
        _isUnderstood &= Click(std::string_view(line).substr(kClick.size()));
      } else {
        _isUnderstood &= Console::Run(line);
      }
    }
  }

  const std::vector<std::string> _lines;
  size_t _next = 0;
  float _waitsUntil = 0;
  bool _isUnderstood = true;
};

// An unseen game would go on for ever.
int EndWithoutWindow() {
  Log::Error("[Program] There is no window to play in; --headless does without");
  NativePopups::Get().Tell(App::Name(), Localisation::Translate("Errors/NoWindow"), "OK", {});
  FrameLoop::Step();  // the box comes with the next frame
  FrameLoop::Shutdown();
  TaskQueue::Shutdown();
  return 1;
}

bool ShowScreen(const std::string& path) {
  if (Templates::Instantiate(path, &widgets::AddCanvas("Canvas").Owner())) return true;
  Log::Error(
      "[Program] There is no screen {0}: neither a file assets/templates/{0}.json nor a component class that "
      "ENGINE_DESCRIBE makes known",
      path);
  return false;
}

}  // namespace

bool Program::ReadCommandLine(int argc, char** argv, Options& options) {
  bool isUnderstood = true;
  for (int i = 1; i < argc && isUnderstood; ++i) {
    const std::string_view option = argv[i];
    if (option == "--headless") {
      options.isHeadless = true;
      continue;
    }
    const std::string_view value = i + 1 < argc ? argv[++i] : "";
    if (option == "--screenshot" && !value.empty()) {
      options.screenshot = value;
    } else if (option == "--scene" && !value.empty()) {
      options.scene = value;
    } else if (option == "--screen" && !value.empty()) {
      options.screen = value;
    } else if (option == "--console" && !value.empty()) {
      options.console.emplace_back(value);
    } else {
      isUnderstood = (option == "--for" && ReadNumber(value, options.seconds)) ||
                     (option == "--size" && ReadSize(value, options.width, options.height));
    }
  }
  if (!isUnderstood) {
    std::fprintf(
        stderr,
        "Usage: %s [--headless] [--screenshot FILE.png] [--for SECONDS] [--size WIDTHxHEIGHT] [--scene NAME]\n"
        "       [--screen TEMPLATE] [--console LINE]...\n"
        "A line is an action of the testers' console, \"VARIABLE = VALUE\", \"wait SECONDS\" or \"click WIDGET\".\n",
        argv[0]);
  }
  return isUnderstood;
}

int Program::Run(const Options& options) {
  Renderer::Resize(options.width, options.height);
  const bool isForPicture = !options.screenshot.empty();
  if (!options.isHeadless && !isForPicture) {
    if (!Renderer::Open({.title = App::Name(), .width = options.width, .height = options.height}))
      return EndWithoutWindow();
    Audio::Open();
  }
  // In the system's own box: the game may have no letters to say it with.
  if (!Fonts::Damage().empty()) NativePopups::Get().Tell(App::Name(), Fonts::Damage(), "OK", {});
  Overlay::Attach();
  if (options.onStart) options.onStart();
  if (options.screen.empty()) Scenes::Load(options.scene);
  bool isDone = options.screen.empty() || ShowScreen(options.screen);
  if (!options.console.empty()) FrameLoop::Step();
  const Typist typist(options.console);
  if (isForPicture) {
    isDone &= TakeScreenshot(options);
  } else {
    isDone &= Play(options.seconds, options.isWell);
  }
  isDone &= typist.IsDone();
  if (!FrameLoop::IsQuitting()) FrameLoop::Quit();
  FrameLoop::Shutdown();
  Renderer::Close();
  Audio::Close();
  TaskQueue::Shutdown();
  return isDone ? 0 : 1;
}

}  // namespace engine
