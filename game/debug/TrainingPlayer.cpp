/*
 * Completes the tutorial with a simulated mouse and keyboard. A loop looks up the name of the
 * current step in a table, runs the matching lesson to its end, waits half a second and looks
 * again, so a lesson that has not completed its step is repeated. Where no lesson matches, the
 * loop presses return, except while the loading window of the battle is shown. The lessons are
 * built from the helpers at the end, of which Aim and WalkTo also give up when the step changes.
 * The loop stops once a battle is initialised.
 */
#include "game/debug/TrainingPlayer.h"

#include <algorithm>

#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/MainTutorialController.h"
#include "game/tutorial/battle/TutorialEnemies.h"
#include "game/tutorial/battle/TutorialSceneObjects.h"
#include "game/tutorial/battle/TutorialSteps.h"
#include "game/tutorial/menu/MenuTutorialControllerV2.h"

using namespace engine;

namespace {

Ref<TrainingPlayer> thePlayer;

// Looked up in each call instead of stored, because this object outlives scene changes and the
// objects of a scene do not.
IFirstLookBattlePlayer& Pupil() {
  return *Ref(Scenes::FindComponent<IFirstLookBattlePlayer>());
}
TutorialSceneObjects& Yard() {
  return *Ref(Scenes::FindComponent<TutorialSceneObjects>());
}
Vec3 CenterOf(const Component& enemy) {
  return Ref(Templates::FindPart(enemy.Owner(), TutorialConfiguration::ENEMY_WORLD_TARGET_CENTER_CHILD_NAME))
      ->Position();
}

// Battle() can be null, so that is tested first. Play ends as soon as this is true, so it has to
// stay false during the tutorial steps.
bool IsInBattle() {
  const BattleManager* const battle = BattleServerConnectionController::Instance().Battle();
  return battle && battle->IsInit();
}

}  // namespace

void TrainingPlayer::Begin() {
  SceneObject& object = SceneObject::Create("TrainingPlayer");
  SceneObject::KeepAcrossScenes(object);
  thePlayer = &object.AddComponent<TrainingPlayer>();
}

TrainingPlayer* TrainingPlayer::Instance() {
  return thePlayer.Get();
}

std::string TrainingPlayer::StepName() {
  const BaseTutorialStep* step = MainTutorialController::Instance().CurrentTutorialStep();
  // The menu controller takes precedence whenever it exists. If it has no step, the name is empty,
  // whatever the battle tutorial says.
  if (const auto* const menu = Scenes::FindComponent<MenuTutorialControllerV2>()) step = menu->CurrentStep();
  return step ? step->TypeName() : "";
}

Routine TrainingPlayer::Play() {
  using Self = TrainingPlayer;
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
    const auto lesson =
        std::ranges::find(kLessons, StepName(), &std::pair<std::string_view, Routine (Self::*)()>::first);
    if (lesson != std::end(kLessons)) {
      co_await (this->*lesson->second)();
    } else if (!Scenes::FindComponent<LoadingBattleWindowV2>()) {
      co_await Hold("return", 0.05f);  // what a screen wants most
    }
    // Lets the game move on before the name is read again. While the loading window is shown, this
    // is also the only wait in a pass; without it, the loop would never return control to the
    // game.
    co_await WaitSeconds{0.5f};
  }
  // The object was kept across scenes, so it has to remove itself.
  SceneObject::Destroy(&Owner());
}

// --- the steps

Routine TrainingPlayer::LookAround() {
  // The point is beside the camera, so this is a turn of 90 degrees: 15 frames at 6 degrees each.
  // It is computed once; a point that moved along with the view could never be reached.
  co_await Aim(Pupil().Camera()->Owner().Position() + Pupil().Camera()->Owner().Right() * 10);
}

Routine TrainingPlayer::WalkToFirstMark() {
  co_await WalkTo(Yard().MoveTargets()[0]->Owner().Position());
}

Routine TrainingPlayer::WalkToSecondMark() {
  constexpr Vec3 kGate{-23.6f, 0, -3};
  co_await WaitSeconds{1.5f};  // it swings open
  // WalkTo goes straight ahead, so the way is split at the gate.
  co_await WalkTo(kGate);
  co_await WalkTo(Yard().MoveTargets()[1]->Owner().Position());
}

Routine TrainingPlayer::ShootFirstTarget() {
  co_await Aim(CenterOf(Yard().FirstEnemy()));
  co_await Fire(1);
}

Routine TrainingPlayer::ShootSecondTarget() {
  // On the first call the target is still down and only the weapon changes. The step remains, so
  // Play calls again, and then the target is shot.
  if (Yard().SecondEnemy().IsDead()) {
    co_await Hold("2", 0.05f);  // the other weapon makes it rise
    co_return;
  }
  co_await Aim(CenterOf(Yard().SecondEnemy()));
  co_await Fire(1);
}

Routine TrainingPlayer::ThrowGrenade() {
  co_await WaitSeconds{0.5f};
  co_await Hold("g", 1);
  co_await WaitSeconds{3};
}

Routine TrainingPlayer::CallRockets() {
  co_await Hold("8", 0.05f);
  co_await WaitSeconds{1.5f};
}

Routine TrainingPlayer::ShootTank() {
  co_await Aim(CenterOf(Yard().ThirdTankEnemy()));
  co_await Fire(0.05f);
  co_await WaitSeconds{2};
}

// --- his hands

// Moves the mouse until the point is in the middle of his view, or the step is over.
Routine TrainingPlayer::Aim(Vec3 point) {
  constexpr float kExact = 0.3f, kFastest = 6;  // degrees, in a frame
  for (const std::string step = StepName(); step == StepName(); co_await NextFrame{}) {
    const SceneObject& eye = Pupil().Camera()->Owner();
    const Vec3 way = Quat::Look(point - eye.Position()).EulerAngles() - eye.EulerAngles();
    // Takes the shorter way round: from 350 to 10 degrees the difference is -340, which becomes
    // 20.
    const Vec2 off{std::remainder(way.y, 360.f), std::remainder(way.x, 360.f)};
    if (off.Length() < kExact) break;
    const Vec2 turn{Clamp(off.x, -kFastest, kFastest), Clamp(-off.y, -kFastest, kFastest)};
    // Dividing by the sensitivity makes the turn independent of that option.
    Devices::SimulateMouse(Devices::MousePosition() + turn / OptionsManager::MouseSens());
  }
}

// Looks where he wants to go, and holds the key.
Routine TrainingPlayer::WalkTo(Vec3 place) {
  constexpr float kArrived = 1.2f, kNear = 3;  // metres
  Devices::SimulateKey("w", true);
  for (const std::string step = StepName(); step == StepName(); co_await NextFrame{}) {
    const float left = Distance(Pupil().WorldPosition(), place);
    if (left < kArrived) break;
    // The key stays down during Aim, so he walks while he turns. From 3 m to 1.2 m he keeps his
    // direction, because the angle to a close point changes quickly.
    if (left > kNear) co_await Aim(place + Vec3::Up() * 1.5f);
  }
  // Reached on arrival and on a change of step alike, so the key does not stay down.
  Devices::SimulateKey("w", false);
}

Routine TrainingPlayer::Hold(std::string_view key, float seconds) {
  Devices::SimulateKey(key, true);
  co_await WaitSeconds{seconds};
  Devices::SimulateKey(key, false);
}

Routine TrainingPlayer::Fire(float seconds) {
  Devices::SimulateMouseButton(MouseButton::Left, true);
  co_await WaitSeconds{seconds};
  Devices::SimulateMouseButton(MouseButton::Left, false);
}
