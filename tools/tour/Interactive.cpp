#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>

#include "backend/LineReader.h"
#include "engine/app/Program.h"
#include "engine/audio/Audio.h"
#include "engine/audio/Sound.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/input/Press.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/core/config/OptionsManager.h"
#include "game/debug/BattleConsole.h"
#include "game/debug/DebugConsole.h"
#include "game/debug/ProfileConsole.h"
#include "game/ui/battle/widgets/controls/HUDLookJoystick.h"
#include "tools/Controls.h"
#include "tools/tour/Tour.h"

using namespace engine;

namespace tour {

namespace {

constexpr float kFrame = 1.0f / 60;

void Run(float seconds) {
  FrameLoop::Run(seconds, kFrame);
}

// Converts a pixel of a screenshot, with y down, to a mouse position, with y up.
Vec2 FromPicture(Vec2 pixel) {
  return {pixel.x, static_cast<float>(Renderer::Height()) - pixel.y};
}

// Turns the view until the crosshair points at what the screenshot shows at `pixel`.
void Aim(Vec2 pixel) {
  const Camera* const eyes = Camera::Main();
  if (!eyes) return;
  const Vec3 wanted = Quat::Look(eyes->ScreenToRay(FromPicture(pixel)).direction).EulerAngles();
  const Vec3 own = eyes->Owner().EulerAngles();
  Turn({DeltaAngle(own.y, wanted.y), -DeltaAngle(own.x, wanted.x)});
}

// Draws a frame, which also lays out the interface. Before that, new buttons are not at their final position.
void Draw() {
  FrameLoop::OnDraw.Add(&Renderer::DrawFrame);
  FrameLoop::Step(kFrame);
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
}

void Point(Vec2 pixel) {
  Draw();
  Devices::SimulateMouse(FromPicture(pixel));
  FrameLoop::Step(kFrame);
}

void Click(Vec2 pixel, int clicks = 1) {
  Point(pixel);
  for (int half = 0; half < 2 * clicks; ++half) {
    Devices::SimulateMouseButton(MouseButton::Left, half % 2 == 0);
    FrameLoop::Step(kFrame);
  }
}

std::vector<const Text*> WordsOn(const SceneObject& object) {
  std::vector<const Text*> words;
  for (const Text* text : object.GetComponentsInChildren<Text>()) {
    if (text->Owner().IsActive() && !text->GetText().empty()) words.push_back(text);
  }
  return words;
}

std::vector<Selectable*> Buttons() {
  std::vector<Selectable*> buttons;
  for (const Canvas* screen : Screens())
    std::ranges::copy_if(screen->Owner().GetComponentsInChildren<Selectable>(), std::back_inserter(buttons),
                         [](const Selectable* button) { return FocusNavigation::IsReachable(*button); });
  return buttons;
}

// Clicks on the button with this text or, if there is none, on the one with this object name. If several fit, and one
// is inside another, clicks on the innermost.
bool Tap(const std::string& wanted, int clicks) {
  Draw();
  std::vector<Selectable*> fitting = Buttons();
  std::erase_if(fitting, [&wanted](const Selectable* button) {
    const std::vector<const Text*> words = WordsOn(button->Owner());
    return std::ranges::find(words, wanted, &Text::GetText) == words.end();
  });
  if (fitting.empty()) {
    fitting = Buttons();
    std::erase_if(fitting, [&wanted](const Selectable* button) { return button->Owner().Name() != wanted; });
  }
  if (fitting.empty()) return false;
  Selectable& button = **std::ranges::min_element(
      fitting, {}, [](const Selectable* each) { return each->Owner().GetComponentsInChildren<Selectable>().size(); });
  if (auto* const list = button.Owner().GetComponentInParent<ScrollView>()) list->Reveal(button.Rectangle());
  Draw();
  Click(FromPicture(button.Rectangle().ScreenRect().Center()), clicks);
  return true;
}

void Print(const UiRect& place, const std::string& words) {
  const Vec2 pixel = FromPicture(place.ScreenRect().Center());
  std::printf("%5.0f %4.0f  %s\n", pixel.x, pixel.y, words.c_str());
}

// Prints the texts on the screen, and the names of buttons without a text, each with its pixel position in a
// screenshot.
void Read() {
  Draw();
  for (const Canvas* screen : Screens()) {
    for (const Text* text : WordsOn(screen->Owner())) Print(text->Rectangle(), text->GetText());
  }
  for (const Selectable* control : Buttons()) {
    if (WordsOn(control->Owner()).empty()) Print(control->Rectangle(), "(" + control->Owner().Name() + ")");
  }
}

// Puts a finger on the screen, or moves it to `pixel` within `seconds` if it is there already.
void Touch(int finger, Vec2 pixel, float seconds) {
  Draw();
  const Vec2 to = FromPicture(pixel);
  const auto& touches = Devices::Touches();
  const auto touch = std::ranges::find(touches, finger, &engine::Touch::id);
  if (touch == touches.end()) {
    Devices::SimulateTouch(finger, TouchPhase::Began, to);
    return FrameLoop::Step(kFrame);
  }
  const Vec2 from = touch->position;
  const int frames = std::max(1, static_cast<int>(std::lround(seconds / kFrame)));
  for (int frame = 1; frame <= frames; ++frame) {
    const float share = static_cast<float>(frame) / static_cast<float>(frames);
    Devices::SimulateTouch(finger, TouchPhase::Moved, from + (to - from) * share);
    FrameLoop::Step(kFrame);
  }
}

void Lift(int finger) {
  const auto& touches = Devices::Touches();
  const auto touch = std::ranges::find(touches, finger, &engine::Touch::id);
  if (touch != touches.end()) Devices::SimulateTouch(finger, TouchPhase::Ended, touch->position);
  FrameLoop::Step(kFrame);
}

// The id of the finger that turns the view. It stays down. At the edge of the screen, it is lifted and starts again at
// its first position.
constexpr int kThumbTouchId = 9;

void Swipe(Vec2 degrees, int frames) {
  const HUDLookJoystick* const look = Scenes::FindComponent<HUDLookJoystick>();
  if (!look) return FrameLoop::Step(kFrame);
  const float width = static_cast<float>(Renderer::Width()), height = static_cast<float>(Renderer::Height());
  const Vec2 scale = look->DegreesPerPixel();
  const Vec2 move{degrees.x / scale.x / static_cast<float>(frames), degrees.y / scale.y / static_cast<float>(frames)};
  for (int frame = 0; frame < frames; ++frame) {
    const auto& touches = Devices::Touches();
    const auto thumb = std::ranges::find(touches, kThumbTouchId, &engine::Touch::id);
    const Vec2 to = (thumb == touches.end() ? Vec2{0.7f * width, 0.6f * height} : thumb->position) + move;
    const bool isOnScreen = to.x > 0 && to.x < width && to.y > 0 && to.y < height;
    if (thumb != touches.end() && !isOnScreen) Lift(kThumbTouchId);
    if (thumb == touches.end() || !isOnScreen) {
      Devices::SimulateTouch(kThumbTouchId, TouchPhase::Began, Vec2{0.7f * width, 0.6f * height});
      FrameLoop::Step(kFrame);
      Devices::SimulateTouch(kThumbTouchId, TouchPhase::Moved, Vec2{0.7f * width, 0.6f * height} + move);
    } else {
      Devices::SimulateTouch(kThumbTouchId, TouchPhase::Moved, to);
    }
    FrameLoop::Step(kFrame);
  }
}

// Pushes the right stick as far as it takes to turn by `degrees` in one frame.
void PushStick(Vec2 degrees) {
  const float sensitivity = OptionsManager::GamepadRStickSens() * OptionsManager::GAMEPAD_BASE_SENS_MULTIPLIER;
  const Vec2 push(degrees.x / sensitivity, -2 * degrees.y / sensitivity);
  const float length = push.Length(), deadZone = OptionsManager::GamepadRStickDeadzone();
  const Vec2 stick = push.Normalized() * (length == 0 ? 0 : deadZone + (1 - deadZone) * std::min(length, 1.0f));
  Devices::SimulateGamepadAxis("rightx", stick.x);
  Devices::SimulateGamepadAxis("righty", stick.y);
}

// Turns the view by `degrees` with the stick. Sets the stick in each frame by the angle that is left, and stops close
// to the goal.
void TurnByStick(Vec2 degrees, int frames) {
  constexpr float kStickPerDegree = 0.5f, kMaxErrorDegrees = 0.3f;
  constexpr int kMaxFrames = 120;
  const auto view = [] {
    const Camera* const eyes = Camera::Main();
    const Vec3 angles = eyes ? eyes->Owner().EulerAngles() : Vec3();
    return Vec2{angles.y, -angles.x};
  };
  const Vec2 wanted = view() + degrees;
  for (int frame = 0; frame < (frames == 1 ? 1 : kMaxFrames); ++frame) {
    const Vec2 own = view(), rest(DeltaAngle(own.x, wanted.x), DeltaAngle(own.y, wanted.y));
    PushStick(rest * kStickPerDegree);
    FrameLoop::Step(kFrame);
    if (rest.Length() < kMaxErrorDegrees) break;
  }
  if (frames > 1) PushStick({});
}

// Pauses the game for `seconds`, as if the player had switched to another app.
void PutAside(float seconds) {
  FrameLoop::SetFocused(false);
  FrameLoop::SetPaused(true);
  Run(seconds);
  FrameLoop::SetPaused(false);
  FrameLoop::SetFocused(true);
  FrameLoop::Step(kFrame);
}

std::unique_ptr<Texture> TakePicture() {
  Draw();  // some parts of the interface are updated one frame late
  Draw();
  return Renderer::Capture();
}

void Save(const std::string& path, const Texture& picture) {
  std::ofstream(path, std::ios::binary) << picture.ToPng();
}

// Saves six frames, evenly spaced over `seconds`, as one image.
void SaveFilm(const std::string& path, float seconds) {
  constexpr int kColumns = 2, kRows = 3;
  const int width = Renderer::Width(), height = Renderer::Height();
  const std::unique_ptr<Texture> sheet = Texture::Clear(kColumns * width, kRows * height);
  for (int at = 0; at < kColumns * kRows; ++at) {
    Run(seconds / (kColumns * kRows) - 2 * kFrame);
    sheet->SetPixels(at % kColumns * width, at / kColumns * height, width, height, TakePicture()->Pixels());
  }
  Save(path, *sheet);
}

void SaveSound(const std::string& path) {
  std::ofstream(path, std::ios::binary) << Sound(Audio::TakeRecording(), Audio::kRecordingRate, 2).ToWav();
}

// Returns false for an unknown command.
bool Do(std::string_view line) {
  const size_t space = line.find(' ');
  const std::string_view command = line.substr(0, space);
  const std::string rest(space == std::string_view::npos ? "" : line.substr(space + 1));
  const size_t gap = rest.find(' ');
  const std::string first = rest.substr(0, gap), second = gap == std::string::npos ? "" : rest.substr(gap + 1);
  const auto number = [](const std::string& text) { return ParseNumber<float>(text).value_or(0); };
  if (command == "go") {
    Run(number(first));
  } else if (command == "hold" || command == "free") {
    Press{rest, {}}.Hold(command == "hold");
    FrameLoop::Step(kFrame);
  } else if (command == "press") {
    const Press press = Press::Read(rest);
    press.Hold(true);
    Run(std::max(press.seconds.value_or(0), 2 * kFrame));
    press.Hold(false);
    FrameLoop::Step(kFrame);
  } else if (command == "turn") {
    Turn({number(first), number(second)});
    StopTurning();
  } else if (command == "stick") {
    if (!Devices::HasGamepad()) Devices::SimulateGamepad(true);
    Devices::SimulateGamepadAxis(first, number(second));
    FrameLoop::Step(kFrame);
  } else if (command == "aim") {
    Aim({number(first), number(second)});
    StopTurning();
  } else if (command == "at") {
    Click({number(first), number(second)});
  } else if (command == "tap" || command == "twice") {
    return Tap(rest, command == "tap" ? 1 : 2);
  } else if (command == "read") {
    Read();
  } else if (command == "point") {
    Point({number(first), number(second)});
  } else if (command == "finger") {
    std::istringstream words(rest);
    int finger = 0;
    Vec2 pixel;
    float seconds = 0;
    if (!(words >> finger >> pixel.x >> pixel.y)) return false;
    words >> seconds;
    Touch(finger, pixel, seconds);
  } else if (command == "lift") {
    Lift(static_cast<int>(number(first)));
  } else if (command == "aside") {
    PutAside(number(first));
  } else if (command == "size") {
    Renderer::Resize(static_cast<int>(number(first)), static_cast<int>(number(second)));
    Run(0.1f);
  } else if (command == "wheel") {
    Devices::SimulateWheel({0, number(first)});
    FrameLoop::Step(kFrame);
  } else if (command == "type") {
    Devices::SimulateText(rest);
    FrameLoop::Step(kFrame);
  } else if (command == "see") {
    Save(rest, *TakePicture());
  } else if (command == "film") {
    SaveFilm(second, number(first));
  } else if (command == "hear") {
    SaveSound(rest);
  } else if (command == "walk") {
    WalkTo({number(first), number(second)});
  } else if (command == "fight") {
    Fight(number(first));
  } else if (command == "where") {
    PrintBattle();
  } else {
    return Console::Run(line);
  }
  return true;
}

// Reads the next line of input. Returns false at its end. On a shared server the game continues in the meantime.
bool NextLine(const TourPlayer& player, std::string& line) {
  if (!player.IsAmongOthers()) return static_cast<bool>(std::getline(std::cin, line));
  static backend::LineReader terminal(STDIN_FILENO);
  while (terminal.IsOpen() && !FrameLoop::IsQuitting()) {
    if (std::optional<std::string> read = terminal.Read(0)) {
      line = std::move(*read);
      return true;
    }
    FrameLoop::Step(kFrame);
  }
  return false;
}

}  // namespace

void Turn(Vec2 degrees) {
  constexpr float kDegreesAFrame = 8;
  const int frames = std::max(1, static_cast<int>(degrees.Length() / kDegreesAFrame));
  if (Devices::HasTouchScreen()) return Swipe(degrees, frames);
  if (Devices::HasGamepad()) return TurnByStick(degrees, frames);
  const Vec2 counts = degrees / OptionsManager::MouseSens() / static_cast<float>(frames);
  Vec2 rest;
  for (int frame = 0; frame < frames; ++frame) {
    const Vec2 wanted = counts + rest, whole(std::round(wanted.x), std::round(wanted.y));
    rest = wanted - whole;
    Devices::SimulateMouse(Devices::MousePosition() + whole);
    FrameLoop::Step(kFrame);
  }
}

void StopTurning() {
  if (Devices::HasGamepad()) PushStick({});
  Lift(kThumbTouchId);
}

bool PlayInteractively(TourPlayer& player) {
  // Updates the interface without drawing it, so that new controls can be found.
  FrameLoop::OnDraw.Add(&Canvas::UpdateAll);
  SceneObject& tools = SceneObject::Create("DebugConsole");
  SceneObject::KeepAcrossScenes(tools);
  tools.AddComponent<DebugConsole>();
  tools.AddComponent<ProfileConsole>();
  tools.AddComponent<BattleConsole>();
  std::string line;
  for (int turn = 1; !FrameLoop::IsQuitting() && NextLine(player, line); ++turn) {
    for (size_t at = 0; at < line.size() && !FrameLoop::IsQuitting();) {
      const size_t end = std::min(line.find(';', at), line.size());
      const std::string_view command = Trim(std::string_view(line).substr(at, end - at));
      if (!command.empty() && !Do(command)) std::printf("? %s\n", std::string(command).c_str());
      at = end + 1;
    }
    std::printf("%d: %.1f s, %s\n", turn, Time::UnscaledNow(), player.Place().c_str());
    std::fflush(stdout);
  }
  return player.Complaints().empty();
}

}  // namespace tour
