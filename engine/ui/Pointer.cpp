#include "engine/ui/Pointer.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Selectable.h"

namespace engine {

Event<> Pointer::OnCancel;
Event<> Pointer::OnLeftClick;

namespace {

constexpr int kMouse = -1;
constexpr float kDoubleClickSeconds = 0.4f;

// The drag threshold in pixels: a smaller movement is still a click. Touch needs a larger one that scales with the
// screen, because fingertips roll.
float DragThresholdPixels(int id) {
  constexpr float kMinPixels = 8, kHeightFraction = 0.022f;
  return id == kMouse ? kMinPixels : std::max(kMinPixels, kHeightFraction * static_cast<float>(Renderer::Height()));
}

// The state of the mouse or of one finger.
struct Hand {
  int id = kMouse;
  Vec2 position, pressPosition;
  bool isDown = false, isDragging = false, mayClick = false;
  Ref<SceneObject> target, pressed, pressReceiver, dragReceiver;
};

struct PointerState {
  std::vector<Hand> hands;
  std::vector<Ref<SceneObject>> hovered;  // the objects under the mouse, from the topmost widget to its root
  Ref<Selectable> focused;
  bool isOverUi = false;
  // The last click.
  Ref<SceneObject> clicked;  // null after it has been destroyed
  Vec2 clickPosition;
  float secondsSinceClick = kDoubleClickSeconds;
};
PointerState& ThePointer() {
  static PointerState state;
  return state;
}

// Calls all handlers of one type on the object. An exception in one handler is logged, and the others are still called.
template <class Handler, class Call>
void Send(SceneObject* object, Call call) {
  if (!object || !object->IsActive()) return;
  std::vector<Ref<Component>> components;
  for (const auto& component : object->Components()) components.emplace_back(component.get());
  for (const Ref<Component>& component : components) {
    Handler* const handler = dynamic_cast<Handler*>(component.Get());
    if (!handler || !component->IsActiveAndEnabled()) continue;
    Log::Guard(component->TypeName(), [&] { call(*handler); });
  }
}

template <class Handler>
SceneObject* HandlerFor(SceneObject* object) {
  for (; object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      if (component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component.get())) return object;
    }
  }
  return nullptr;
}

}  // namespace

bool Pointer::IsReached(const UiRect* rect, Vec2 point) {
  for (; rect; rect = rect->ParentRect()) {
    if (rect->_group && !rect->_group->BlocksPointer()) return false;
    if (rect->_mask && !rect->ContainsScreenPoint(point)) return false;
  }
  return true;
}

SceneObject* Pointer::ObjectAt(Vec2 screenPoint) {
  static std::vector<Canvas*> canvases;  // static to reuse its memory
  Canvas::GetLayers(canvases);
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
    if (!IsReached((*canvas)->Rectangle().ParentRect(), screenPoint)) continue;
    if (SceneObject* const found = (*canvas)->ObjectAt(screenPoint)) return found;
  }
  return nullptr;
}

bool Pointer::IsOverUi() {
  return ThePointer().isOverUi;
}

SceneObject* Pointer::Hovered() {
  const auto& hovered = ThePointer().hovered;
  return hovered.empty() ? nullptr : hovered.front().Get();
}

// --- focus and back key

Selectable* Pointer::Focused() {
  return ThePointer().focused.Get();
}

void Pointer::SetFocus(Selectable* control) {
  Ref<Selectable>& focused = ThePointer().focused;
  if (focused == control) return;
  const Ref<Selectable> old = std::exchange(focused, control);
  if (old) old->OnFocusChanged(false);
  if (control && focused == control) control->OnFocusChanged(true);
}

namespace {

bool OfferBackKey(const SceneObject& object) {
  for (int i = object.ChildCount() - 1; i >= 0; --i) {
    const SceneObject& child = object.Child(i);
    const Canvas* const canvas = child.GetComponent<Canvas>();
    const bool isOfferedSeparately = canvas && canvas->IsActiveAndEnabled() && canvas->HasOwnOrder();
    if (child.IsActiveSelf() && !isOfferedSeparately && OfferBackKey(child)) return true;
  }
  for (const auto& component : object.Components()) {
    BackHandler* const handler =
        component->IsActiveAndEnabled() ? dynamic_cast<BackHandler*>(component.get()) : nullptr;
    if (handler && handler->OnBack()) return true;
  }
  return false;
}

// Handles the back key and returns whether it was used. `hasAction`: the key is also bound to a game action, which
// takes precedence while the mouse is locked. Otherwise the screens come first.
bool TakeBackKey(bool hasAction) {
  if (hasAction && Devices::IsMouseLocked()) return false;
  BackHandler* const focused = dynamic_cast<BackHandler*>(Pointer::Focused());
  if (focused && focused->OnBack()) return true;
  const std::vector<Canvas*> canvases = Canvas::Layers();
  for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
    if (OfferBackKey((*canvas)->Owner())) return true;
  }
  if (!hasAction) Pointer::OnCancel();
  return false;
}

[[maybe_unused]] const bool isHooked = (Input::SetBackKeyTaker(&TakeBackKey), true);

// --- mouse and fingers

PointerEvent EventOf(const Hand& hand, Vec2 delta = {}) {
  return {.id = hand.id,
          .position = hand.position,
          .delta = delta,
          .pressPosition = hand.pressPosition,
          .target = hand.target.Get(),
          .pressed = hand.pressed.Get()};
}

// Updates the hovered objects. The parents of a hovered object are hovered, too.
void Hover(const Hand& hand) {
  std::vector<Ref<SceneObject>> now;
  for (SceneObject* object = hand.target.Get(); object; object = object->Parent()) now.emplace_back(object);
  const std::vector<Ref<SceneObject>> before = std::exchange(ThePointer().hovered, now);
  if (now == before) return;
  const auto holds = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& object) {
    return std::ranges::find(list, object) != list.end();
  };
  const PointerEvent event = EventOf(hand);
  for (const auto& object : before) {
    if (object && !holds(now, object)) Send<HoverHandler>(object.Get(), [&](auto& h) { h.OnPointerExit(event); });
  }
  for (const auto& object : now) {
    if (object && !holds(before, object)) Send<HoverHandler>(object.Get(), [&](auto& h) { h.OnPointerEnter(event); });
  }
}

// Whether this press is the second half of a double click whose first half closed or covered the clicked control. Such
// a press is ignored, because the player did not mean what is under the pointer now. It restarts the time limit, so a
// quick third press is ignored, too.
bool IsStrayDoubleClick(const Hand& hand) {
  constexpr float kMaxDistanceFactor = 3;  // large, because the second tap of a finger lands further away
  PointerState& last = ThePointer();
  if (last.secondsSinceClick >= kDoubleClickSeconds) return false;
  if (last.clicked && last.clicked == HandlerFor<ClickHandler>(Pointer::ObjectAt(last.clickPosition))) return false;
  if (Distance(hand.position, last.clickPosition) >= kMaxDistanceFactor * DragThresholdPixels(hand.id)) return false;
  last.secondsSinceClick = 0;
  return true;
}

void Press(Hand& hand) {
  hand.isDown = hand.mayClick = true;
  hand.isDragging = false;
  hand.pressPosition = hand.position;
  hand.pressed = IsStrayDoubleClick(hand) ? Ref<SceneObject>() : hand.target;
  hand.pressReceiver = HandlerFor<PressHandler>(hand.pressed.Get());
  hand.dragReceiver = HandlerFor<DragHandler>(hand.pressed.Get());
  const SceneObject* const control = HandlerFor<Selectable>(hand.pressed.Get());
  Pointer::SetFocus(control ? control->GetComponent<Selectable>() : nullptr);
  const PointerEvent event = EventOf(hand);
  Send<DragHandler>(hand.dragReceiver.Get(), [&](auto& h) { h.OnMayDrag(event); });
  Send<PressHandler>(hand.pressReceiver.Get(), [&](auto& h) { h.OnPointerDown(event); });
  Pointer::OnLeftClick();
}

void CancelPress(Hand& hand) {
  const PointerEvent event = EventOf(hand);
  Send<PressHandler>(hand.pressReceiver.Get(), [&](auto& h) { h.OnPointerUp(event); });
  hand.pressReceiver = nullptr;
}

void Drag(Hand& hand, Vec2 delta) {
  if (!hand.dragReceiver || delta == Vec2{}) return;
  const PointerEvent event = EventOf(hand, delta);
  if (!hand.isDragging) {
    if (Distance(hand.position, hand.pressPosition) < DragThresholdPixels(hand.id)) return;
    hand.isDragging = true;
    // Dragging a list by one of its buttons does not click the button.
    if (hand.dragReceiver != hand.pressReceiver) {
      hand.mayClick = false;
      CancelPress(hand);
    }
    Send<DragHandler>(hand.dragReceiver.Get(), [&](auto& h) { h.OnBeginDrag(event); });
  }
  Send<DragHandler>(hand.dragReceiver.Get(), [&](auto& h) { h.OnDrag(event); });
}

void Release(Hand& hand) {
  hand.isDown = false;
  CancelPress(hand);
  const PointerEvent event = EventOf(hand);
  SceneObject* const clicked = HandlerFor<ClickHandler>(hand.pressed.Get());
  if (hand.mayClick && clicked && clicked == HandlerFor<ClickHandler>(hand.target.Get())) {
    ThePointer().clicked = clicked;
    ThePointer().clickPosition = hand.position;
    ThePointer().secondsSinceClick = 0;
    Send<ClickHandler>(clicked, [&](auto& h) { h.OnPointerClick(event); });
  }
  if (hand.isDragging) Send<DragHandler>(hand.dragReceiver.Get(), [&](auto& h) { h.OnEndDrag(event); });
  hand.isDragging = false;
}

// Ends the pointer's input without a click, for example when a touch is cancelled.
void Leave(Hand& hand) {
  hand.target = nullptr;
  hand.mayClick = false;
  if (hand.isDown) Release(hand);
  if (hand.id == kMouse) Hover(hand);
}

void Follow(int id, Vec2 position, bool wasPressed, bool wasReleased) {
  std::vector<Hand>& hands = ThePointer().hands;
  auto hand = std::ranges::find(hands, id, &Hand::id);
  if (hand == hands.end()) hand = hands.insert(hands.end(), Hand{.id = id, .position = position});
  const Vec2 delta = position - hand->position;
  hand->position = position;
  hand->target = Pointer::ObjectAt(position);
  ThePointer().isOverUi |= static_cast<bool>(hand->target);
  // A copy, because handlers may add pointers to the list.
  Hand now = *hand;
  if (id == kMouse) Hover(now);
  if (wasPressed) Press(now);
  if (now.isDown) Drag(now, delta);
  if (wasReleased && now.isDown) Release(now);
  *std::ranges::find(hands, id, &Hand::id) = now;
}

}  // namespace

void Pointer::Update() {
  FocusNavigation::Update();
  ThePointer().isOverUi = false;
  // The frame after a click may take long, because a screen opens. It must not use up the time of a double click.
  constexpr float kMaxFrameSeconds = 0.1f;
  ThePointer().secondsSinceClick += std::min(Time::UnscaledDelta(), kMaxFrameSeconds);
  std::erase_if(ThePointer().hands, [](const Hand& hand) { return hand.id != kMouse && !hand.isDown; });
  for (const Touch& touch : std::vector(Devices::Touches())) {
    Follow(touch.id, touch.position, touch.phase == TouchPhase::Began, touch.phase == TouchPhase::Ended);
    if (touch.phase == TouchPhase::Canceled) Leave(*std::ranges::find(ThePointer().hands, touch.id, &Hand::id));
  }
  // The system also moves the mouse with the finger, so ignore the mouse during a touch.
  if (!Devices::Touches().empty()) return;
  if (Devices::IsMouseLocked()) {
    const auto mouse = std::ranges::find(ThePointer().hands, kMouse, &Hand::id);
    if (mouse != ThePointer().hands.end()) Leave(*mouse);
    return;
  }
  Follow(kMouse, Devices::MousePosition(), Devices::WasMousePressed(MouseButton::Left),
         Devices::WasMouseReleased(MouseButton::Left));
  const Vec2 wheel = Devices::MouseWheel();
  if (wheel == Vec2{}) return;
  PointerEvent event = EventOf(*std::ranges::find(ThePointer().hands, kMouse, &Hand::id));
  event.scroll = wheel;
  Send<ScrollHandler>(HandlerFor<ScrollHandler>(event.target), [&](auto& h) { h.OnScroll(event); });
}

}  // namespace engine
