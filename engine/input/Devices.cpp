#include "engine/input/Devices.h"

#include <SDL.h>

#include <array>
#include <bitset>
#include <cctype>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Input.h"
#include "engine/input/NativeDevices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

Event<> Devices::OnDevicesChanged;

namespace {

// The buttons of one device: which are down, and which have changed in this frame. A quick tap is both pressed and
// released.
template <size_t N>
struct Buttons {
  std::bitset<N> down, pressed, released, repeated;

  void BeginFrame() {
    pressed.reset();
    released.reset();
    repeated.reset();
  }
  void Change(size_t button, bool isDown) {
    if (isDown && down[button]) repeated.set(button);
    if (isDown && !down[button]) pressed.set(button);
    if (!isDown && down[button]) released.set(button);
    down.set(button, isDown);
  }
};

constexpr size_t kMouseButtons = 3;
constexpr int kMouseFinger = 100;  // id of the touch that the mouse simulates

// An event of a device, which the next frame processes.
struct DeviceEvent {
  enum class Kind { Key, Text, MouseMoved, MouseButton, Wheel, Touch, Gamepad, Axis, GamepadButton, Turn };
  Kind kind;
  int index = 0;  // of the key, button, axis or finger
  bool isDown = false;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position, delta;
  std::string text;
  Vec3 turnRate;
};
using Kind = DeviceEvent::Kind;

struct State {
  std::vector<DeviceEvent> next, now;

  Buttons<SDL_NUM_SCANCODES> keys;
  Buttons<kMouseButtons> mouse;
  Vec2 mousePosition, mouseDelta, wheel;
  std::vector<Touch> touches;
  bool isTouchInUse = false, isMouseFinger = false;
  std::string text;
  bool isTextOn = false;

  bool hasGamepad = false;
  Buttons<SDL_CONTROLLER_BUTTON_MAX> gamepad;
  std::array<float, SDL_CONTROLLER_AXIS_MAX> axes{};
  SDL_GameController* controller = nullptr;
  bool hasGyroscope = false, isGyroscopeUsed = false;
  Vec3 turnRate;
  std::unordered_map<SDL_FingerID, int> fingers;  // ids of the touches by the system's ids of the fingers

  bool isMouseLocked = false, isCursorShown = true;
  // Where MoveMouse has put the cursor, in window coordinates; -1 once the window has reported it. Other movements may
  // be reported before.
  int movedToX = -1, movedToY = -1;
} state;

// Returns the system's number for a name such as "left shift", or -1. An unknown name is logged once.
template <class Find>
int NumberOf(std::string_view name, std::unordered_map<std::string, int>& known, Find find) {
  const std::string text(name);
  const auto found = known.find(text);
  if (found != known.end()) return found->second;
  const int number = find(text.c_str());
  if (number < 0) Log::Error("[Devices] There is no '{0}'", name);
  return known[text] = number;
}

int KeyNumber(std::string_view name) {
  static std::unordered_map<std::string, int> known;
  return NumberOf(name, known, [](const char* text) {
    const int key = SDL_GetScancodeFromName(text);
    return key == SDL_SCANCODE_UNKNOWN ? -1 : key;
  });
}
int AxisNumber(std::string_view name) {
  static std::unordered_map<std::string, int> known;
  return NumberOf(name, known,
                  [](const char* text) { return static_cast<int>(SDL_GameControllerGetAxisFromString(text)); });
}
int ButtonNumber(std::string_view name) {
  static std::unordered_map<std::string, int> known;
  return NumberOf(name, known,
                  [](const char* text) { return static_cast<int>(SDL_GameControllerGetButtonFromString(text)); });
}

bool IsEnd(TouchPhase phase) {
  return phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
}

// Whether an event of a touch must wait for the next frame, because a frame reports either the beginning or the end of
// a touch. A finger may be lifted within the frame in which it has touched the screen. Or another finger may touch the
// screen within the frame in which the first was lifted, and get the same id.
bool MustWait(const DeviceEvent& what, TouchPhase reported) {
  const auto isOfSameTouch = [&](const DeviceEvent& other) {
    return other.kind == Kind::Touch && other.index == what.index;
  };
  return IsEnd(reported) || (reported == TouchPhase::Began && IsEnd(what.phase)) ||
         std::ranges::any_of(state.next, isOfSameTouch);
}

void SetTouchInUse(bool isInUse) {
  if (std::exchange(state.isTouchInUse, isInUse) != isInUse) Devices::OnDevicesChanged();
}

void TakeTouch(const DeviceEvent& what) {
  const auto touch = std::ranges::find(state.touches, what.index, &Touch::id);
  const bool isLeaving = IsEnd(what.phase);
  if (touch == state.touches.end()) {
    if (what.phase != TouchPhase::Began) return;
    state.touches.push_back({what.index, what.phase, what.position, {}, what.position});
    if (what.index != kMouseFinger) SetTouchInUse(true);
  } else if (MustWait(what, touch->phase)) {
    state.next.push_back(what);
    return;
  } else {
    touch->delta += what.position - touch->position;
    touch->position = what.position;
    if (touch->phase != TouchPhase::Began) touch->phase = what.phase;
  }
  if (what.index != state.touches.front().id) return;
  state.mouseDelta += what.phase == TouchPhase::Began ? Vec2() : what.position - state.mousePosition;
  state.mousePosition = what.position;
  state.mouse.Change(static_cast<size_t>(MouseButton::Left), !isLeaving);
}

void SetGamepad(bool isThere) {
  if (state.hasGamepad == isThere) return;
  state.hasGamepad = isThere;
  isThere ? Input::Gamepad().Add() : Input::Gamepad().Remove();
  state.gamepad = {};
  state.axes = {};
  state.turnRate = {};
  state.hasGyroscope = state.controller && SDL_GameControllerHasSensor(state.controller, SDL_SENSOR_GYRO);
  Devices::UseGyroscope(state.isGyroscopeUsed);
  Devices::OnDevicesChanged();
}

// Updates the state of a key. Also passes the change on to the input actions, unless the key repeats or types a text.
void TakeKey(int key, bool isDown) {
  const bool isRepeat = isDown && state.keys.down[key];
  state.keys.Change(key, isDown);
  const bool isTyped = isDown && state.isTextOn && key != SDL_SCANCODE_ESCAPE;
  if (!isRepeat && !isTyped) NativeDevices::Key(key, isDown);
}

void TakeMouseAsFinger(const DeviceEvent& what) {
  DeviceEvent touch{.kind = Kind::Touch, .index = kMouseFinger, .phase = TouchPhase::Moved, .position = what.position};
  if (what.kind == Kind::MouseButton) {
    if (what.index != static_cast<int>(MouseButton::Left)) return;
    touch.phase = what.isDown ? TouchPhase::Began : TouchPhase::Ended;
    touch.position = state.mousePosition;
  }
  TakeTouch(touch);
  state.mousePosition = touch.position;
}

void TakeVirtualMouse(const InputControl& control) {
  InputDevice& mouse = Input::VirtualMouse();
  static const InputControl position = mouse.Find("position"), scroll = mouse.Find("scroll"),
                            left = mouse.Find("leftButton"), right = mouse.Find("rightButton");
  const Vec2 value = control.Read();
  if (control == position) state.mousePosition = value;
  if (control == scroll) state.wheel += value;
  if (control == left) state.mouse.Change(static_cast<size_t>(MouseButton::Left), value.x > 0);
  if (control == right) state.mouse.Change(static_cast<size_t>(MouseButton::Right), value.x > 0);
}

// Releases the buttons of the virtual mouse when it is removed.
void OnDeviceChange(InputDevice& device, DeviceChange change) {
  if (&device != &Input::VirtualMouse() || change != DeviceChange::Removed) return;
  for (size_t button = 0; button < kMouseButtons; ++button) state.mouse.Change(button, false);
}

// Notices that the player has left the touch screen for another device.
void OnDeviceUsed(InputDevice& device) {
  const auto isOneOf = [&](auto&... others) { return ((&device == &others) || ...); };
  if (isOneOf(Input::Keyboard(), Input::Mouse(), Input::Gamepad())) SetTouchInUse(false);
}

void Take(const DeviceEvent& what) {
  const bool isOfMouse = what.kind == Kind::MouseMoved || what.kind == Kind::MouseButton;
  if (isOfMouse && state.isMouseFinger) return TakeMouseAsFinger(what);
  // Some systems also report a finger as a mouse: X11 does so while the mouse is locked. The release of a button still
  // counts, because the player may have pressed it before he touched the screen. If he has used a key since then, a
  // finger that still rests on the screen does not stop the mouse.
  const bool isRelease = what.kind == Kind::MouseButton && !what.isDown;
  if (isOfMouse && !isRelease && state.isTouchInUse && !state.touches.empty()) return;
  switch (what.kind) {
    case Kind::Key:
      TakeKey(what.index, what.isDown);
      break;
    case Kind::Text:
      if (state.isTextOn) state.text += what.text;
      break;
    case Kind::MouseMoved:
      state.mousePosition = what.position;
      state.mouseDelta += what.delta;
      NativeDevices::MouseMotion(what.position, what.delta);
      break;
    case Kind::MouseButton:
      state.mouse.Change(what.index, what.isDown);
      NativeDevices::MouseKey(static_cast<MouseButton>(what.index), what.isDown);
      break;
    case Kind::Wheel:
      state.wheel += what.delta;
      NativeDevices::MouseWheel(what.delta);
      break;
    case Kind::Touch:
      TakeTouch(what);
      break;
    case Kind::Gamepad:
      SetGamepad(what.isDown);
      break;
    case Kind::Axis:
      state.axes[what.index] = what.position.x;
      NativeDevices::GamepadAxis(what.index, state.axes.data());
      break;
    case Kind::GamepadButton:
      state.gamepad.Change(what.index, what.isDown);
      NativeDevices::GamepadKey(what.index, what.isDown);
      break;
    case Kind::Turn:
      state.hasGyroscope = true;
      state.turnRate = what.turnRate;
      break;
  }
}

void BeginFrame() {
  state.keys.BeginFrame();
  state.mouse.BeginFrame();
  state.gamepad.BeginFrame();
  state.mouseDelta = state.wheel = {};
  state.text.clear();
  std::erase_if(state.touches, [](const Touch& touch) { return IsEnd(touch.phase); });
  for (Touch& touch : state.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  // Moves the events out of `next` first, because events that handlers simulate during this frame belong to the next
  // one.
  state.now.clear();
  state.now.swap(state.next);
  for (const DeviceEvent& what : state.now) Take(what);
  Input::Update();
}

[[maybe_unused]] const bool isHooked = [] {
  FrameLoop::OnInput.Add(&BeginFrame);
  Input::Keyboard().Add();
  Input::Mouse().Add();
  Input::VirtualMouse().OnChanged.Add(&TakeVirtualMouse);
  Input::OnDeviceChange.Add(&OnDeviceChange);
  Input::OnDeviceUsed.Add(&OnDeviceUsed);
  return true;
}();

// Converts window coordinates with y from the top to pixels with y from the bottom.
Vec2 ToPixels(SDL_Window* window, float x, float y) {
  int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
  SDL_GetWindowSize(window, &width, &height);
  SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
  if (width <= 0 || height <= 0) return {};
  return {x * pixelWidth / width, (height - y) * pixelHeight / height};
}

// The reverse.
SDL_Point ToWindow(SDL_Window* window, Vec2 pixels) {
  int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
  SDL_GetWindowSize(window, &width, &height);
  SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
  if (pixelWidth <= 0 || pixelHeight <= 0) return {};
  return {RoundToInt(pixels.x * width / pixelWidth), height - RoundToInt(pixels.y * height / pixelHeight)};
}

void OpenFirstGamepad() {
  for (int i = 0; i < SDL_NumJoysticks() && !state.controller; ++i) {
    if (SDL_IsGameController(i)) state.controller = SDL_GameControllerOpen(i);
  }
  state.next.push_back({.kind = Kind::Gamepad, .isDown = state.controller != nullptr});
}

// Returns the id of a finger's touch. A new finger gets the lowest free one.
int FingerNumber(const SDL_TouchFingerEvent& event) {
  const auto known = state.fingers.find(event.fingerId);
  if (known != state.fingers.end()) return known->second;
  int number = 0;
  while (std::ranges::any_of(state.fingers, [&](const auto& finger) { return finger.second == number; })) ++number;
  return state.fingers[event.fingerId] = number;
}

void TakeFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
  SDL_Window* const window = SDL_GetWindowFromID(event.windowID);
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  state.next.push_back({.kind = Kind::Touch,
                        .index = FingerNumber(event),
                        .phase = phase,
                        .position = ToPixels(window, event.x * width, event.y * height)});
  if (phase == TouchPhase::Ended) state.fingers.erase(event.fingerId);
}

void TakeMouseMotion(const SDL_MouseMotionEvent& event) {
  SDL_Window* const window = SDL_GetWindowFromID(event.windowID);
  const Vec2 position = ToPixels(window, event.x, event.y);
  const Vec2 before = ToPixels(window, event.x - event.xrel, event.y - event.yrel);
  const bool isOwnMove = event.x == state.movedToX && event.y == state.movedToY;
  if (isOwnMove) state.movedToX = state.movedToY = -1;
  // A locked mouse reports counts, which do not depend on the screen's scale.
  const Vec2 moved = state.isMouseLocked ? Vec2(event.xrel, -event.yrel) : position - before;
  state.next.push_back({.kind = Kind::MouseMoved, .position = position, .delta = isOwnMove ? Vec2() : moved});
}

void TakeMouseButton(const SDL_MouseButtonEvent& event) {
  const MouseButton button = event.button == SDL_BUTTON_LEFT    ? MouseButton::Left
                             : event.button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                                : MouseButton::Middle;
  if (event.button > SDL_BUTTON_RIGHT) return;
  state.next.push_back(
      {.kind = Kind::MouseButton, .index = static_cast<int>(button), .isDown = event.type == SDL_MOUSEBUTTONDOWN});
}

// Releases all mouse buttons. While another window has the focus, the system does not report the release of a button
// that was pressed in a battle, and the fighter would not stop shooting.
void ReleaseMouseButtons() {
  for (int button = 0; button < static_cast<int>(kMouseButtons); ++button) {
    state.next.push_back({.kind = Kind::MouseButton, .index = button});
  }
}

// Whether the player has pressed F11 or Alt+Enter. These keys are handled here and not passed on to the game. This
// includes their repetitions, because the player may release Alt before Enter.
bool IsFullScreenKey(const SDL_Event& event) {
  static bool wasFullScreenKey = false;  // whether the last pressed key was one; only that key can repeat
  if (event.type != SDL_KEYDOWN) return false;
  if (event.key.repeat) return wasFullScreenKey;
  const SDL_Keysym& key = event.key.keysym;
  const bool isEnter = key.scancode == SDL_SCANCODE_RETURN || key.scancode == SDL_SCANCODE_KP_ENTER;
  wasFullScreenKey = key.scancode == SDL_SCANCODE_F11 || (isEnter && (key.mod & KMOD_ALT));
  return wasFullScreenKey;
}

void TakeEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      // Not in the menus, where a release would click what the player has pressed.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && state.isMouseLocked) ReleaseMouseButtons();
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      state.next.push_back(
          {.kind = Kind::Key, .index = event.key.keysym.scancode, .isDown = event.type == SDL_KEYDOWN});
      break;
    case SDL_TEXTINPUT:
      state.next.push_back({.kind = Kind::Text, .text = event.text.text});
      break;
    case SDL_MOUSEMOTION:
      TakeMouseMotion(event.motion);
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      TakeMouseButton(event.button);
      break;
    case SDL_MOUSEWHEEL:
      state.next.push_back({.kind = Kind::Wheel, .delta = {event.wheel.preciseX, event.wheel.preciseY}});
      break;
    case SDL_FINGERDOWN:
      TakeFinger(event.tfinger, TouchPhase::Began);
      break;
    case SDL_FINGERMOTION:
      TakeFinger(event.tfinger, TouchPhase::Moved);
      break;
    case SDL_FINGERUP:
      TakeFinger(event.tfinger, TouchPhase::Ended);
      break;
    case SDL_CONTROLLERDEVICEADDED:
      if (!state.controller) OpenFirstGamepad();
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      if (SDL_GameControllerFromInstanceID(event.cdevice.which) != state.controller) break;
      SDL_GameControllerClose(state.controller);
      state.controller = nullptr;
      OpenFirstGamepad();
      break;
    case SDL_CONTROLLERAXISMOTION:
      if (SDL_GameControllerFromInstanceID(event.caxis.which) != state.controller) break;
      state.next.push_back({.kind = Kind::Axis,
                            .index = event.caxis.axis,
                            .position = {std::max(event.caxis.value / 32767.0f, -1.0f), 0}});
      break;
    case SDL_CONTROLLERSENSORUPDATE:
      if (event.csensor.sensor != SDL_SENSOR_GYRO) break;
      state.next.push_back(
          {.kind = Kind::Turn, .turnRate = {event.csensor.data[0], event.csensor.data[1], event.csensor.data[2]}});
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      if (SDL_GameControllerFromInstanceID(event.cbutton.which) != state.controller) break;
      state.next.push_back({.kind = Kind::GamepadButton,
                            .index = event.cbutton.button,
                            .isDown = event.type == SDL_CONTROLLERBUTTONDOWN});
      break;
  }
}

bool HasWindow() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

// Returns whether to read the system's events in this frame. With a window or a gamepad, they are read in every frame.
// Otherwise the only event is a request to quit, and a quarter of a second is soon enough for that. Also looks for new
// gamepads. This is slow, so while there is none, it happens only four times a second.
bool MayHaveEvents() {
  constexpr double kCheckSeconds = 0.25;
  static double next = 0;
  const double now = Time::RealSinceStart();
  if (!state.controller && now < next) return HasWindow();
  next = now + kCheckSeconds;
  SDL_GameControllerUpdate();
  return true;
}

}  // namespace

bool Devices::IsKeyDown(std::string_view key) {
  const int number = KeyNumber(key);
  return number >= 0 && state.keys.down[number];
}
bool Devices::WasKeyPressed(std::string_view key) {
  const int number = KeyNumber(key);
  return number >= 0 && state.keys.pressed[number];
}
bool Devices::WasKeyReleased(std::string_view key) {
  const int number = KeyNumber(key);
  return number >= 0 && state.keys.released[number];
}
bool Devices::WasKeyTyped(std::string_view key) {
  const int number = KeyNumber(key);
  return number >= 0 && (state.keys.pressed[number] || state.keys.repeated[number]);
}

Vec2 Devices::MousePosition() {
  return state.mousePosition;
}
void Devices::MoveMouse(Vec2 position) {
  state.next.push_back({.kind = Kind::MouseMoved, .position = position});
  SDL_Window* const window = HasWindow() ? SDL_GetMouseFocus() : nullptr;
  if (!window) return;
  const SDL_Point place = ToWindow(window, position);
  state.movedToX = place.x;
  state.movedToY = place.y;
  SDL_WarpMouseInWindow(window, state.movedToX, state.movedToY);
}
Vec2 Devices::MouseDelta() {
  return state.mouseDelta;
}
Vec2 Devices::MouseWheel() {
  return state.wheel;
}
bool Devices::IsMouseDown(MouseButton button) {
  return state.mouse.down[static_cast<size_t>(button)];
}
bool Devices::WasMousePressed(MouseButton button) {
  return state.mouse.pressed[static_cast<size_t>(button)];
}
bool Devices::WasMouseReleased(MouseButton button) {
  return state.mouse.released[static_cast<size_t>(button)];
}

void Devices::LockMouse(bool locked) {
  state.isMouseLocked = locked;
  if (HasWindow()) SDL_SetRelativeMouseMode(locked && !state.isMouseFinger ? SDL_TRUE : SDL_FALSE);
}
bool Devices::IsMouseLocked() {
  return state.isMouseLocked;
}
void Devices::ShowCursor(bool shown) {
  state.isCursorShown = shown;
  if (HasWindow()) SDL_ShowCursor(shown || state.isMouseFinger ? SDL_ENABLE : SDL_DISABLE);
}
bool Devices::IsCursorShown() {
  return state.isCursorShown;
}

void Devices::SetCursorShape(CursorShape shape) {
  static constexpr SDL_SystemCursor kCursors[] = {
      SDL_SYSTEM_CURSOR_ARROW,   SDL_SYSTEM_CURSOR_HAND,   SDL_SYSTEM_CURSOR_IBEAM,  SDL_SYSTEM_CURSOR_WAIT,
      SDL_SYSTEM_CURSOR_SIZEALL, SDL_SYSTEM_CURSOR_SIZEWE, SDL_SYSTEM_CURSOR_SIZENS, SDL_SYSTEM_CURSOR_NO};
  static SDL_Cursor* made[std::size(kCursors)] = {};
  static CursorShape current = CursorShape::Arrow;
  if (!HasWindow() || shape == current) return;
  current = shape;
  SDL_Cursor*& cursor = made[static_cast<size_t>(shape)];
  if (!cursor) cursor = SDL_CreateSystemCursor(kCursors[static_cast<size_t>(shape)]);
  if (cursor) SDL_SetCursor(cursor);
}

bool Devices::HasTouchScreen() {
  return state.isTouchInUse || state.isMouseFinger;
}
void Devices::UseMouseAsFinger(bool isFinger) {
  if (std::exchange(state.isMouseFinger, isFinger) == isFinger) return;
  Input::Mouse().Reset();
  SimulateTouch(kMouseFinger, TouchPhase::Canceled, state.mousePosition);
  LockMouse(state.isMouseLocked);
  ShowCursor(state.isCursorShown);
  OnDevicesChanged();
}
const std::vector<Touch>& Devices::Touches() {
  return state.touches;
}

bool Devices::HasGamepad() {
  return state.hasGamepad;
}
float Devices::GamepadAxis(std::string_view axis) {
  const int number = AxisNumber(axis);
  return number >= 0 ? state.axes[number] : 0;
}
bool Devices::IsGamepadDown(std::string_view button) {
  const int number = ButtonNumber(button);
  return number >= 0 && state.gamepad.down[number];
}
bool Devices::WasGamepadPressed(std::string_view button) {
  const int number = ButtonNumber(button);
  return number >= 0 && state.gamepad.pressed[number];
}

bool Devices::HasGyroscope() {
  return state.hasGyroscope;
}
void Devices::UseGyroscope(bool isOn) {
  state.isGyroscopeUsed = isOn;
  if (state.controller)
    SDL_GameControllerSetSensorEnabled(state.controller, SDL_SENSOR_GYRO, isOn ? SDL_TRUE : SDL_FALSE);
}
const Vec3& Devices::TurnRate() {
  static constexpr Vec3 still;
  return state.isGyroscopeUsed ? state.turnRate : still;
}

const std::string& Devices::TypedText() {
  return state.text;
}
void Devices::StartText() {
  state.isTextOn = true;
  if (HasWindow()) SDL_StartTextInput();
}
void Devices::StopText() {
  state.isTextOn = false;
  state.text.clear();
  if (HasWindow()) SDL_StopTextInput();
}

void Devices::SetCaretArea(const Rect& pixels) {
  SDL_Window* const window = HasWindow() ? SDL_GetKeyboardFocus() : nullptr;
  if (!window) return;
  const SDL_Point top = ToWindow(window, {pixels.x, pixels.y + pixels.height});
  const SDL_Point bottom = ToWindow(window, {pixels.x + pixels.width, pixels.y});
  const SDL_Rect area{top.x, top.y, bottom.x - top.x, bottom.y - top.y};
  static SDL_Rect last;
  if (SDL_RectEquals(&area, &last)) return;
  last = area;
  SDL_SetTextInputRect(&area);
}

void Devices::SimulateKey(std::string_view key, bool isDown) {
  const int number = KeyNumber(key);
  if (number >= 0) state.next.push_back({.kind = Kind::Key, .index = number, .isDown = isDown});
}
void Devices::SimulateText(std::string_view text) {
  state.next.push_back({.kind = Kind::Text, .text = std::string(text)});
}
void Devices::SimulateMouse(Vec2 position) {
  // If several moves wait for the next frame, each starts where the previous one ended.
  const auto last = std::find_if(state.next.rbegin(), state.next.rend(),
                                 [](const DeviceEvent& what) { return what.kind == Kind::MouseMoved; });
  const Vec2 from = last != state.next.rend() ? last->position : state.mousePosition;
  state.next.push_back({.kind = Kind::MouseMoved, .position = position, .delta = position - from});
}
void Devices::SimulateMouseButton(MouseButton button, bool isDown) {
  state.next.push_back({.kind = Kind::MouseButton, .index = static_cast<int>(button), .isDown = isDown});
}
void Devices::SimulateWheel(Vec2 delta) {
  state.next.push_back({.kind = Kind::Wheel, .delta = delta});
}
void Devices::SimulateTouch(int id, TouchPhase phase, Vec2 position) {
  state.next.push_back({.kind = Kind::Touch, .index = id, .phase = phase, .position = position});
}
void Devices::SimulateGamepad(bool isConnected) {
  state.next.push_back({.kind = Kind::Gamepad, .isDown = isConnected});
}
void Devices::SimulateGamepadAxis(std::string_view axis, float value) {
  const int number = AxisNumber(axis);
  if (number >= 0) state.next.push_back({.kind = Kind::Axis, .index = number, .position = {value, 0}});
}
void Devices::SimulateGamepadButton(std::string_view button, bool isDown) {
  const int number = ButtonNumber(button);
  if (number >= 0) state.next.push_back({.kind = Kind::GamepadButton, .index = number, .isDown = isDown});
}

void Devices::SimulateGyroscope(const Vec3& turnRate) {
  state.next.push_back({.kind = Kind::Turn, .turnRate = turnRate});
}

bool Devices::Poll() {
  if (!SDL_WasInit(SDL_INIT_GAMECONTROLLER)) {
    // Disables the system's own simulation of a mouse by touch. TakeTouch moves the mouse instead, because that also
    // works for simulated touches.
    SDL_SetHintWithPriority(SDL_HINT_TOUCH_MOUSE_EVENTS, "0", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_AUTO_UPDATE_JOYSTICKS, "0");
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) {
      static const bool hasWarned = (Log::Warning("[Devices] No gamepads: {0}", SDL_GetError()), true);
      (void)hasWarned;
    }
  }
  if (!MayHaveEvents()) return true;
  bool isRunning = true;
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_QUIT) isRunning = false;
    if (!IsFullScreenKey(event)) {
      TakeEvent(event);
    } else if (!event.key.repeat) {
      Renderer::SetFullScreen(!Renderer::IsFullScreen());
    }
  }
  return isRunning;
}

}  // namespace engine
