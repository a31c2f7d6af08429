#include "engine/ui/FocusNavigation.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/input/Devices.h"
#include "engine/input/Input.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

constexpr float kFirstRepeatSeconds = 0.4f, kRepeatSeconds = 0.11f;
constexpr float kDoublePressSeconds = 0.4f;
constexpr float kStickThreshold = 0.6f;
constexpr float kFrameGap = 5;  // canvas units around the control
constexpr float kWheelStepsASecond = 12;
constexpr int kFrameOrder = 10000;
constexpr size_t kMaxCovered = 8;

// The frame around the focused control, drawn above all screens.
class FocusFrame : public Component {
 public:
  static FocusFrame& Make() {
    SceneObject& canvas = widgets::AddCanvas("Focus", kFrameOrder).Owner();
    SceneObject::KeepAcrossScenes(canvas);
    Image& image = widgets::AddImage(canvas, "Frame", Shape::Frame, Theme::Current().focus);
    image.SetPointerTarget(false);
    return image.Owner().AddComponent<FocusFrame>();
  }
  void OnLateFrame() override {
    const Selectable* const control = FocusNavigation::IsShown() ? Pointer::Focused() : nullptr;
    Image& image = *GetComponent<Image>();
    const Canvas& screen = *image.Rectangle().RootCanvas();
    const Rect area = control ? control->Rectangle().ScreenRect() : Rect();
    // Not shown around a control that fills the screen, because only its corners would be visible.
    const bool isSeen = control && area.Size() != screen.Rectangle().ScreenRect().Size();
    image.SetRendererAlpha(isSeen ? 0.85f + 0.15f * std::sin(Time::UnscaledNow() * 6) : 0);
    if (!isSeen) return;
    const float scale = screen.ScaleFactor();
    const Vec2 gap{kFrameGap, kFrameGap};
    image.Rectangle().Place({0, 0}, Vec2{area.x, area.y} / scale - gap, area.Size() / scale + gap * 2);
  }
};

struct FocusState {
  Ref<FocusFrame> frame;  // null while the focus is not visible
  Vec2 held, mouse;
  float repeatsIn = 0;
  bool isGamepadPointing = false, awaitsDefaultControl = false;
  Ref<Selectable> confirmed;  // the control that was pressed last
  float secondsSinceConfirm = kDoublePressSeconds;
  // The controls that lost the focus when a popup covered them; the latest is last.
  std::vector<Ref<Selectable>> covered;
};
FocusState state;

bool IsTyping() {
  return dynamic_cast<InputField*>(Pointer::Focused());
}

// The held direction (up, down, left or right) as a unit vector with y up, or zero.
Vec2 HeldDirection() {
  const auto isDown = [](const char* key, const char* button) {
    return Devices::IsKeyDown(key) || Devices::WasKeyPressed(key) || Devices::IsGamepadDown(button);
  };
  const Vec2 stick =
      Input::VirtualMouse().IsAdded() ? Vec2{} : Vec2{Devices::GamepadAxis("leftx"), -Devices::GamepadAxis("lefty")};
  if (isDown("up", "dpup") || stick.y > kStickThreshold) return {0, 1};
  if (isDown("down", "dpdown") || stick.y < -kStickThreshold) return {0, -1};
  if (IsTyping() && (Devices::IsKeyDown("left") || Devices::IsKeyDown("right"))) return {};
  if (isDown("left", "dpleft") || stick.x < -kStickThreshold) return {-1, 0};
  if (isDown("right", "dpright") || stick.x > kStickThreshold) return {1, 0};
  return {};
}

// Returns the direction in which to move the focus in this frame, or zero. While a key is held, the focus moves once
// immediately, and then repeatedly.
Vec2 TakeStep() {
  const Vec2 held = HeldDirection();
  const bool isNew = std::exchange(state.held, held) != held;
  state.repeatsIn -= Time::UnscaledDelta();
  if (!isNew && state.repeatsIn > 0) return {};
  state.repeatsIn = isNew ? kFirstRepeatSeconds : kRepeatSeconds;
  return held;
}

bool WasConfirmed() {
  if (Devices::WasGamepadPressed("a") && !state.isGamepadPointing) return true;
  return !IsTyping() && (Devices::WasKeyPressed("return") || Devices::WasKeyPressed("keypad enter"));
}

// Whether this press is the second half of a double press whose first half opened or closed a screen. Such a press is
// ignored, because the player did not mean the control that has the focus now.
bool IsStrayDoublePress() {
  return state.secondsSinceConfirm < kDoublePressSeconds && state.confirmed != Pointer::Focused();
}

bool CanPointAt(SceneObject& object) {
  const UiRect& rect = UiRect::Of(object);
  const Vec2 center = rect.ScreenRect().Center();
  // A control outside the screen cannot be reached, for example in a closed panel.
  const Canvas* const root = rect.RootCanvas();
  if (!root || !root->Rectangle().ScreenRect().Contains(center)) return false;
  const SceneObject* const hit = Pointer::ObjectAt(center);
  return hit && hit->IsChildOf(object);
}

template <class T>
std::vector<T*> AllOf() {
  std::vector<T*> all;
  for (const Canvas* canvas : Canvas::Layers()) {
    if (canvas->Rectangle().RootCanvas() == canvas)
      std::ranges::copy(canvas->Owner().GetComponentsInChildren<T>(), std::back_inserter(all));
  }
  return all;
}

std::vector<Selectable*> ReachableControls() {
  std::vector<Selectable*> controls = AllOf<Selectable>();
  std::erase_if(controls, [](const Selectable* control) { return !FocusNavigation::IsReachable(*control); });
  return controls;
}

Selectable* FindDefaultControl() {
  for (Selectable* control : AllOf<Selectable>()) {
    if (control->IsDefault() && FocusNavigation::IsReachable(*control)) return control;
  }
  return nullptr;
}

bool ComesLast(const Selectable* control) {
  return control->Owner().GetComponentInParent<FocusLast>();
}

// The control that had the focus before a popup covered it, else the default control of the screen, else its first
// control.
Selectable* FirstControl() {
  const std::vector<Selectable*> controls = ReachableControls();
  for (auto known = state.covered.rbegin(); known != state.covered.rend(); ++known) {
    if (std::ranges::find(controls, known->Get()) != controls.end()) return known->Get();
  }
  if (Selectable* const main = FindDefaultControl()) return main;
  state.awaitsDefaultControl = true;
  const auto first = std::ranges::find_if_not(controls, &ComesLast);
  if (first != controls.end()) return *first;
  return controls.empty() ? nullptr : controls.front();
}

// Returns the nearest control in this direction, or null. Controls in line with `from` are preferred to nearer ones
// beside it. A step to the side never leads to the top bar or to controls above or below.
Selectable* Neighbour(const Selectable& from, Vec2 direction) {
  const Rect own = from.Rectangle().ScreenRect();
  const Vec2 along{std::abs(direction.x), std::abs(direction.y)}, across{along.y, along.x};
  Selectable* best = nullptr;
  float bestCost = 0;
  for (Selectable* control : ReachableControls()) {
    const Rect other = control->Rectangle().ScreenRect();
    const Vec2 way = other.Center() - own.Center(), touching = (own.Size() + other.Size()) / 2;
    const float ahead = Dot(way, direction), aside = std::abs(Dot(way, across));
    if (ahead < Dot(touching, along) / 2) continue;
    const float gap = aside - Dot(touching, across);
    const bool isInTopBar = direction.x != 0 && ComesLast(control) && !ComesLast(&from);
    if (gap >= 0 && (isInTopBar || ahead < Dot(touching, along))) continue;
    const float detour = gap < 0 ? 0 : 3 * gap + 2 * Dot(touching, along);
    const float cost = ahead - Dot(touching, along) + detour + aside / 8;
    if (best && cost >= bestCost) continue;
    best = control;
    bestCost = cost;
  }
  return best;
}

void Focus(Selectable* control) {
  Pointer::SetFocus(control);
  if (!control) return;
  std::erase_if(state.covered, [&](const Ref<Selectable>& known) { return !known || known == control; });
  if (ScrollView* const list = control->Owner().GetComponentInParent<ScrollView>()) list->Reveal(control->Rectangle());
}

// Moves the focus if its control cannot be reached any more. Returns whether it has moved.
bool KeepFocusInReach() {
  Selectable* const focused = Pointer::Focused();
  if (focused && FocusNavigation::IsReachable(*focused)) return false;
  state.awaitsDefaultControl = false;
  Focus(FirstControl());
  // Do not remember a back button or the like, because the focus should not return to it.
  if (!focused || ComesLast(focused)) return true;
  if (state.covered.size() == kMaxCovered) state.covered.erase(state.covered.begin());
  state.covered.emplace_back(focused);
  return true;
}

void Move(Selectable& from, Vec2 step) {
  if (from.OnStep(step)) return;
  if (Selectable* const next = Neighbour(from, step)) {
    Focus(next);
    Theme::OnSound("hover", *next);
  }
}

// Moves the caret to the next text field of the screen, and from the last one to the first.
void FocusNextField() {
  std::vector<InputField*> fields = AllOf<InputField>();
  std::erase_if(fields, [](const InputField* field) { return !FocusNavigation::IsReachable(*field); });
  const auto own = std::ranges::find(fields, Pointer::Focused());
  if (own != fields.end()) Focus(own + 1 == fields.end() ? fields.front() : own[1]);
}

// Scrolls the list that contains the focused control, or else the first reachable list.
void ScrollByStick() {
  const float input = Devices::GamepadAxis("righty") +
                      static_cast<float>(Devices::IsKeyDown("pagedown") - Devices::IsKeyDown("pageup"));
  if (std::abs(input) < 0.25f) return;
  std::vector<ScrollView*> lists = AllOf<ScrollView>();
  if (const Selectable* const focused = Pointer::Focused())
    lists.insert(lists.begin(), focused->Owner().GetComponentInParent<ScrollView>());
  const auto list =
      std::ranges::find_if(lists, [](const ScrollView* view) { return view && CanPointAt(view->Owner()); });
  if (list != lists.end()) (*list)->OnScroll({.scroll = {0, -input * kWheelStepsASecond * Time::UnscaledDelta()}});
}

void Use(Selectable* control) {
  ClickHandler* const handler = dynamic_cast<ClickHandler*>(control);
  if (!handler) return;
  state.confirmed = control;
  state.secondsSinceConfirm = 0;
  Log::Guard(control->TypeName(), [&] { handler->OnPointerClick({}); });
}

void HideFrame() {
  if (state.frame) SceneObject::DestroyNow(&state.frame->Owner().Root());
}

}  // namespace

ENGINE_DESCRIBE(FocusLast) {
  is.Base<Component>();
}

void FocusNavigation::SetGamepadPointing(bool isPointing) {
  state.isGamepadPointing = isPointing;
  if (isPointing) HideFrame();
}

bool FocusNavigation::IsGamepadPointing() {
  return state.isGamepadPointing;
}

bool FocusNavigation::IsShown() {
  return static_cast<bool>(state.frame);
}

void FocusNavigation::Select(Selectable& control) {
  if (!state.frame) state.frame = &FocusFrame::Make();
  Focus(&control);
}

bool FocusNavigation::IsReachable(const Selectable& control) {
  if (!control.IsUsable() || !control.TakesFocus()) return false;
  const ScrollView* const list = control.Owner().GetComponentInParent<ScrollView>();
  return CanPointAt(list ? list->Owner() : control.Owner());
}

void FocusNavigation::Update() {
  // The frame after a press may take long, because a screen opens. It must not use up the time of a double press.
  constexpr float kMaxFrameSeconds = 0.1f;
  state.secondsSinceConfirm += std::min(Time::UnscaledDelta(), kMaxFrameSeconds);
  const bool isPointing =
      Distance(std::exchange(state.mouse, Devices::MousePosition()), Devices::MousePosition()) > 2 ||
      Devices::WasMousePressed(MouseButton::Left);
  if (isPointing || Devices::IsMouseLocked() || Console::IsOpen()) return HideFrame();
  if (Devices::WasKeyPressed("tab")) FocusNextField();
  if (!state.isGamepadPointing) ScrollByStick();
  const Vec2 step = TakeStep();
  // If the player has moved the focus since the last press, this press is no accident.
  if (step != Vec2{}) state.secondsSinceConfirm = kDoublePressSeconds;
  const bool isConfirmed = WasConfirmed() && !IsStrayDoublePress();
  if (!IsShown()) {
    if (step == Vec2{} && !isConfirmed) return;
    // The first arrow key only shows the focus, but the confirm button presses the default control at once.
    state.frame = &FocusFrame::Make();
    Selectable* const main = isConfirmed && !IsTyping() ? FindDefaultControl() : nullptr;
    if (main) Focus(main);
    KeepFocusInReach();
    return Use(main);
  }
  if (KeepFocusInReach()) return;
  // If the default control appears late, it gets the focus unless the player has pressed a key in the meantime.
  if (step != Vec2{} || isConfirmed) state.awaitsDefaultControl = false;
  if (Selectable* const main = state.awaitsDefaultControl ? FindDefaultControl() : nullptr) {
    state.awaitsDefaultControl = false;
    return Focus(main);
  }
  if (step != Vec2{}) Move(*Pointer::Focused(), step);
  if (isConfirmed) Use(Pointer::Focused());
}

}  // namespace engine
