/*
 * Completes the tutorial through simulated input, and chooses between touches and mouse with
 * keyboard wherever it acts. Play maps the name of the current step to a lesson and repeats that
 * lesson until the name changes; with no lesson to run, it presses the main button of the screen.
 * Lessons combine Aim, WalkTo, Hold and Fire. Turning is spread over frames: TurnTowards computes
 * a limited turn, and Turn sends it as mouse movement or as a drag of the looking finger, whose
 * position is kept between calls until LiftFingers ends the touch.
 */
#include "game/debug/TutorialAutoPlayer.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FocusNavigation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/hud/EnhancedTouchController.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/MainTutorialController.h"
#include "game/tutorial/battle/TutorialEnemies.h"
#include "game/tutorial/battle/TutorialSceneObjects.h"
#include "game/tutorial/battle/TutorialSteps.h"
#include "game/tutorial/menu/MenuTutorialControllerV2.h"
#include "game/uikit/MainSceneGui.h"

using namespace engine;

namespace {

// Not reset here when the object is destroyed: Instance relies on the Ref to give null from then
// on.
Ref<TutorialAutoPlayer> thePlayer;

IFirstLookBattlePlayer& TutorialPlayer() {
  return *Ref(Scenes::FindComponent<IFirstLookBattlePlayer>());
}
TutorialSceneObjects& Yard() {
  return *Ref(Scenes::FindComponent<TutorialSceneObjects>());
}
Vec3 CenterOf(const Component& enemy) {
  return Ref(Templates::FindPart(enemy.Owner(), TutorialConfiguration::ENEMY_WORLD_TARGET_CENTER_CHILD_NAME))
      ->Position();
}

bool UsesTouch() {
  return EnhancedTouchController::Instance().HasTouchscreen();
}
// Returns the centre of a part of the HUD, in pixels.
Vec2 HudPartCenter(std::string_view part) {
  // Gives (0, 0) if the HUD has no part of this name.
  const SceneObject* const found = Templates::FindPart(MainSceneGui::Instance()->HUDContainer(), part);
  return found ? UiRect::Find(*found)->ScreenRect().Center() : Vec2{};
}

// Returns the default button on the screen, or else the first one.
Button* MainButton() {
  Button* first = nullptr;
  for (const Canvas* canvas : Canvas::Layers()) {
    // A default button on a later layer wins over an ordinary one on an earlier layer, so the
    // search goes on after the first hit. The result is null if no button is reachable.
    for (Button* const button : canvas->Owner().GetComponentsInChildren<Button>()) {
      if (!FocusNavigation::IsReachable(*button)) continue;
      if (button->IsDefault()) return button;
      if (!first) first = button;
    }
  }
  return first;
}

bool IsInBattle() {
  const BattleManager* const battle = BattleServerConnectionController::Instance().Battle();
  return battle && battle->IsInit();
}

}  // namespace

void TutorialAutoPlayer::Begin() {
  SceneObject& object = SceneObject::Create("TutorialAutoPlayer");
  // Menu and battle are different scenes; the object and its running routine have to survive the
  // change between them.
  SceneObject::KeepAcrossScenes(object);
  thePlayer = &object.AddComponent<TutorialAutoPlayer>();
}

TutorialAutoPlayer* TutorialAutoPlayer::Instance() {
  return thePlayer.Get();
}

std::string TutorialAutoPlayer::StepName() {
  const BaseTutorialStep* step = MainTutorialController::Instance().CurrentTutorialStep();
  // If a menu controller exists, its step replaces that of the battle tutorial, even if it is null
  // and the name becomes empty.
  if (const auto* const menu = Scenes::FindComponent<MenuTutorialControllerV2>()) step = menu->CurrentStep();
  return step ? step->TypeName() : "";
}

Routine TutorialAutoPlayer::Play() {
  using Self = TutorialAutoPlayer;
  constexpr std::pair<std::string_view, Routine (Self::*)()> kLessons[] = {
      {"OverlookTutorialStep", &Self::LookAround},
      {"PlayerMoveTutorialStep", &Self::WalkToFirstMark},
      {"ShotWithMainWeaponTutorialStep", &Self::ShootFirstTarget},
      {"ChangeWeaponTutorialStep", &Self::ShootSecondTarget},
      {"GrenadeTutorialStep", &Self::ThrowGrenade},
      {"PlayerMoveTutorialStep_2", &Self::WalkToSecondMark},
      {"LaunchRocketLauncherKillstreakTutorialStep", &Self::CallRockets},
      {"ShotWithRocketLauncherTutorialStep", &Self::ShootTank}};
  while (!IsInBattle()) {
    // Compares whole names, so PlayerMoveTutorialStep does not match PlayerMoveTutorialStep_2. An
    // empty or unknown name gives the end of the table.
    const auto lesson =
        std::ranges::find(kLessons, StepName(), &std::pair<std::string_view, Routine (Self::*)()>::first);
    if (lesson != std::end(kLessons)) {
      co_await (this->*lesson->second)();
    } else if (!Scenes::FindComponent<LoadingBattleWindowV2>()) {
      co_await PressMainButton();
    }
    // Every pass must wait at least once. During loading nothing else in the loop does, and it
    // would block the frame.
    co_await WaitSeconds{0.5f};
  }
  SceneObject::Destroy(&Owner());
}

// --- steps

Routine TutorialAutoPlayer::LookAround() {
  // A fixed point to the right of the first view, so the camera turns by 90 degrees. Aim gets the
  // position by value, and it does not move along with the camera.
  co_await Aim(TutorialPlayer().Camera()->Owner().Position() + TutorialPlayer().Camera()->Owner().Right() * 10);
}

Routine TutorialAutoPlayer::WalkToFirstMark() {
  co_await WalkTo(Yard().MoveTargets()[0]->Owner().Position());
}

Routine TutorialAutoPlayer::WalkToSecondMark() {
  constexpr Vec3 kGate{-23.6f, 0, -3};
  co_await WaitSeconds{1.5f};  // the gate opens during this time
  co_await WalkTo(kGate);
  co_await WalkTo(Yard().MoveTargets()[1]->Owner().Position());
}

Routine TutorialAutoPlayer::ShootFirstTarget() {
  co_await Aim(CenterOf(Yard().FirstEnemy()));
  co_await Fire(1);
}

Routine TutorialAutoPlayer::ShootSecondTarget() {
  // Needs two calls: the first changes the weapon and returns, the next one, at least half a
  // second later, finds the target alive and shoots.
  if (Yard().SecondEnemy().IsDead()) {
    co_await Hold({"2", "WeaponItem"}, 0.05f);  // the second target appears after the weapon change
    co_return;
  }
  co_await Aim(CenterOf(Yard().SecondEnemy()));
  co_await Fire(1);
}

Routine TutorialAutoPlayer::ThrowGrenade() {
  // With the pause in Play, a new throw starts 5 seconds after the last one: 0.5 + 1 + 3 + 0.5.
  // The long wait lets a grenade take effect before another is thrown.
  co_await WaitSeconds{0.5f};
  co_await Hold({"g", "ExplosiveGrenadeBtn/Button"}, 1);
  co_await WaitSeconds{3};
}

Routine TutorialAutoPlayer::CallRockets() {
  co_await Hold({"8", "Killstreaks/First"}, 0.05f);
  co_await WaitSeconds{1.5f};
}

Routine TutorialAutoPlayer::ShootTank() {
  co_await Aim(CenterOf(Yard().ThirdTankEnemy()));
  co_await Fire(0.05f);
  co_await WaitSeconds{2};
}

// --- basic actions

// Turns until `point` is in the centre of the view, or the step is completed.
Routine TutorialAutoPlayer::Aim(Vec3 point) {
  // TurnTowards does the work inside the condition, once per frame. The step is compared first, so
  // no turn is sent after the step has changed.
  for (const std::string step = StepName(); step == StepName() && !TurnTowards(point);) co_await NextFrame{};
  LiftFingers();
}

bool TutorialAutoPlayer::TurnTowards(const Vec3& point) {
  constexpr float kAimToleranceDegrees = 0.3f, kMaxTurnSpeed = 360;  // degrees, and degrees per second
  const SceneObject& eye = TutorialPlayer().Camera()->Owner();
  const Vec3 way = Quat::Look(point - eye.Position()).EulerAngles() - eye.EulerAngles();
  // The remainder is between -180 and 180, so the view never turns the long way: 340 degrees
  // becomes -20. The pitch changes its sign here, to fit the directions of mouse and finger.
  const Vec2 off{std::remainder(way.y, 360.f), -std::remainder(way.x, 360.f)};
  if (off.Length() < kAimToleranceDegrees) return true;
  // Scaled by the frame time to keep the speed the same at any frame rate: 6 degrees in a frame at
  // 60 frames per second, 12 at 30.
  const float maxTurn = kMaxTurnSpeed * Time::Delta();
  Turn({Clamp(off.x, -maxTurn, maxTurn), Clamp(off.y, -maxTurn, maxTurn)});
  return false;
}

void TutorialAutoPlayer::Turn(Vec2 degrees) {
  if (!UsesTouch()) {
    return Devices::SimulateMouse(Devices::MousePosition() + degrees / OptionsManager::MouseSens());
  }
  constexpr float kPixelsADegree = 2;
  // The area at the lower right where the looking finger may drag. On a screen of 1920 x 1080 it
  // begins at (1056, 594) and is 768 x 378 pixels large, with its centre at (1440, 783).
  const Rect free{Renderer::Width() * 0.55f, Renderer::Height() * 0.55f, Renderer::Width() * 0.4f,
                  Renderer::Height() * 0.35f};
  // A finger that has left the area is lifted, and this call does not turn. The next one puts it
  // down in the centre again, so a long turn consists of several drags.
  if (_lookFingerPosition && !free.Contains(*_lookFingerPosition)) return LiftFingers();
  const bool isNew = !_lookFingerPosition;
  // A new touch only sets the starting point, and its `degrees` are dropped. That costs a frame
  // but no accuracy, since TurnTowards measures the remaining angle again each time.
  _lookFingerPosition = isNew ? free.Center() : *_lookFingerPosition + degrees * kPixelsADegree;
  Devices::SimulateTouch(kLooking, isNew ? TouchPhase::Began : TouchPhase::Moved, *_lookFingerPosition);
}

void TutorialAutoPlayer::LiftFingers() {
  // Does nothing if the finger is already up, so callers need not check.
  if (_lookFingerPosition) Devices::SimulateTouch(kLooking, TouchPhase::Ended, *_lookFingerPosition);
  _lookFingerPosition.reset();
}

// Turns towards the place, and walks ahead.
Routine TutorialAutoPlayer::WalkTo(Vec3 place) {
  constexpr float kArrivalMetres = 1.2f, kMinTurningMetres = 3;
  const Vec2 stick = UsesTouch() ? HudPartCenter("MoveJoystick") : Vec2(), ahead = stick + Vec2{0, 100};
  if (UsesTouch()) {
    Devices::SimulateTouch(kThumb, TouchPhase::Began, stick);
    // The touch has to begin on the joystick in one frame and move in a later one, so that it is a
    // drag from the centre.
    co_await NextFrame{};
    Devices::SimulateTouch(kThumb, TouchPhase::Moved, ahead);
  } else {
    Devices::SimulateKey("w", true);
  }
  for (const std::string step = StepName(); step == StepName(); co_await NextFrame{}) {
    const float left = Distance(TutorialPlayer().WorldPosition(), place);
    if (left < kArrivalMetres) break;
    // Calls TurnTowards instead of Aim, because Aim would hold up the check of the distance and
    // lift the finger after each turn. Closer than 3 m, the direction is kept, because small steps
    // change the angle to a near point a lot.
    if (left > kMinTurningMetres) TurnTowards(place + Vec3::Up() * 1.5f);
  }
  // TurnTowards leaves the looking finger down between frames, so it is lifted here, however the
  // loop ended.
  LiftFingers();
  if (UsesTouch()) {
    Devices::SimulateTouch(kThumb, TouchPhase::Ended, ahead);
  } else {
    Devices::SimulateKey("w", false);
  }
  // Lets one frame pass with everything released before the next action.
  co_await NextFrame{};
}

// Only the member for the current kind of input is read; the other may be null, as in the calls
// from Fire and PressMainButton.
Routine TutorialAutoPlayer::Hold(Control control, float seconds) {
  // Found once before the press, so the finger is lifted where it was put down, even if the HUD
  // changes during the wait.
  const Vec2 place = UsesTouch() ? HudPartCenter(control.button) : Vec2();
  for (const bool isDown : {true, false}) {
    if (UsesTouch()) {
      Devices::SimulateTouch(kPressing, isDown ? TouchPhase::Began : TouchPhase::Ended, place);
    } else {
      Devices::SimulateKey(control.key, isDown);
    }
    if (isDown) co_await WaitSeconds{seconds};
  }
}

Routine TutorialAutoPlayer::Fire(float seconds) {
  if (UsesTouch()) {
    co_await Hold({nullptr, "FireBtn"}, seconds);
    co_return;
  }
  Devices::SimulateMouseButton(MouseButton::Left, true);
  co_await WaitSeconds{seconds};
  Devices::SimulateMouseButton(MouseButton::Left, false);
}

Routine TutorialAutoPlayer::PressMainButton() {
  if (!UsesTouch()) {
    // If no button is found on a touch screen, nothing is pressed, and Play tries again in its
    // next pass.
    co_await Hold({"return", nullptr}, 0.05f);
  } else if (Button* const button = MainButton()) {
    // The position is copied before the wait, because the press may remove the button; `button` is
    // not used afterwards.
    const Vec2 place = button->Rectangle().ScreenRect().Center();
    Devices::SimulateTouch(kPressing, TouchPhase::Began, place);
    co_await WaitSeconds{0.05f};
    Devices::SimulateTouch(kPressing, TouchPhase::Ended, place);
  }
}
