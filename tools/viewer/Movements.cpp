/*
 * Plays a fighter's movements in fixed time steps and takes a row of pictures of each one asked
 * for. A table pairs names and durations with functions: `motion` gives the battle fighter's state
 * at a time, `act` triggers an action at time 0, and `show` starts a movement of the menu's
 * fighter. Draw makes a new fighter for each row, lets it settle through negative times, triggers
 * the action, steps from picture to picture and destroys the fighter. The player's own view
 * branches off at once to DrawOwnView.
 */
#include "tools/viewer/Movements.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/players/menu/MvpDisplayAnimationManager.h"
#include "tools/viewer/Probes.h"
#include "tools/viewer/Puppet.h"

using namespace engine;

namespace {

constexpr float kFrameSeconds = 1.0f / 60, kSettlingSeconds = 0.8f;
using Motion = Puppet::Motion;

struct Movement {
  std::string name;
  float seconds;
  float yaw = 55;  // degrees; the angle from which the movement is seen best
  // How the fighter moves at this time. Times before the first picture are negative: the fighter is getting into his
  // pose.
  std::function<Motion(float seconds)> motion = [](float) { return Motion(); };
  std::function<void(Puppet&)> act = [](Puppet&) {};
  // Starts a movement of the menu's fighter. If set, that fighter is shown instead of the battle's, and `act` is not
  // used.
  std::function<void(MenuCharacter&, WeaponType)> show;
};

// The yaw is chosen 80 or 90 degrees off the line of movement, so that the camera looks roughly
// across the path: directions 0 and 180 get 90, 90 and 270 get 10, 45 and 225 get -45, 135 and 315
// get 45.
Movement Going(const std::string& gait, int degrees, float speed, float seconds, bool isCrouching = false) {
  const Vec3 velocity = Quat::Euler(0, static_cast<float>(degrees), 0) * Vec3::Forward() * speed;
  const float yaw = degrees % 180 == 0 ? 90 : degrees % 90 == 0 ? 10 : degrees % 180 == 45 ? -45 : 45;
  // With 8 pictures the spacing is an eighth of `seconds`. A walk of 0.84 s has pictures every
  // 0.105 s, the last at 0.735 s; one at 0.84 s would repeat the first if `seconds` is a full
  // cycle of the gait.
  return {Format("{0}{1}", gait, degrees), seconds * 7 / 8, yaw, [=](float) { return Motion{velocity, isCrouching}; }};
}

Movement InMenu(const std::string& name, float seconds, const char* state) {
  return {.name = name, .seconds = seconds, .yaw = 15, .show = [=](MenuCharacter& character, WeaponType) {
            character.GetComponent<Animator>()->Play(state, 0, 0);
          }};
}

Movement Inspecting(CCWearType wear, float yaw) {
  return {
      .name = Format("inspect{0}", wear), .seconds = 5, .yaw = yaw, .show = [=](MenuCharacter& character, WeaponType) {
        character.SetPosePlayed(false);
        character.PlayInspectMode(wear);
      }};
}

// `place` counts from 0 but the name from 1, so place 0 becomes "podium1", which Draw compares
// with when it picks the framing.
Movement OnPodium(int place, float seconds) {
  return {.name = Format("podium{0}", place + 1),
          .seconds = seconds,
          .yaw = 10,
          .show = [=](MenuCharacter& character, WeaponType type) {
            MvpDisplayAnimationManager(character.animationPlayer()).ApplyImmidiate({}, type, place);
            // Zero time is passed because Draw takes the first picture right after `show`, without
            // a frame in between.
            character.GetComponent<Animator>()->Update(0);
          }};
}

std::vector<Movement> AllMovements() {
  const auto still = [](float) { return Motion(); };
  // The motions must also make sense for negative times, when the fighter settles. In "aim" the
  // pitch waits at -75 degrees, passes 0 at 1 s and reaches 75 at 2 s. In "turn" the heading
  // reaches 90 degrees at 0.225 s and stays there.
  std::vector<Movement> all = {
      {"idle", 3.5f},
      {"start", 0.6f, 90,
       [](float t) {
         return Motion{{0, 0, t > 0 ? 4.5f : 0}};
       }},
      {"stop", 0.4f, 90,
       [](float t) {
         // He runs through the whole settling time, so that the row starts at full speed.
         return Motion{{0, 0, t > 0 ? 0 : 4.5f}};
       }},
      {"crouch", 0.3f, 70, [](float t) { return Motion{.isCrouching = t > 0}; }},
      {"jump", 1.15f, 75,
       [](float t) {
         // The upward speed falls from 4 by 10 per second: he is highest at 0.4 s, about 0.8 up,
         // and back near the ground at 0.8 s, when the default motion takes over.
         return t > 0 && t < 0.8f ? Motion{{0, 4 - 10 * t, 0}, false, false} : Motion();
       }},
      {"aim", 2, 90, [](float t) { return Motion{.pitch = std::max(t, 0.0f) * 75 - 75, .isAiming = true}; }},
      {"sights", 0.2f, 55, [](float t) { return Motion{.isAiming = t > 0}; }},
      {"turn", 1.2f, 20, [](float t) { return Motion{.heading = Clamp(t * 400, 0.0f, 90.0f)}; }},
      {"shoot", 0.28f, 80, still, &Puppet::Shoot},
      {"bolt", 1.05f, -50, still, &Puppet::Shoot},
      {"reload", 2.05f, -35, still, &Puppet::Reload},
      {"strike", 0.7f, 35, still, &Puppet::Strike},
      {"heal", 1.4f, -30, still, &Puppet::Heal},
      {"throw", 1.3f, 60, still, &Puppet::Throw},
      {"detonate", 0.8f, -30, still, &Puppet::Detonate},
      {"tap", 1.1f, -30, still, &Puppet::Tap},
      {"whistle", 1.1f, 30, still, &Puppet::Whistle},
      {"plant", 1.6f, -30, still, &Puppet::Plant},
      {"change", 0.6f, 55, still, &Puppet::Change},
      {"hit", 0.35f, 75, still, &Puppet::Hit},
      {"death", 1.3f, 65, still, &Puppet::Die},
      InMenu("menu", 3.5f, "MENU_CHARACTER_IDLE"),
      InMenu("menu0", 6, "IDLE_0"),
      InMenu("menu1", 5, "IDLE_1"),
      InMenu("menu2", 3.5f, "IDLE_2"),
      Inspecting(CCWearType::Masks, 15),
      Inspecting(CCWearType::Gloves, 15),
      Inspecting(CCWearType::Backpacks, 160),
      OnPodium(0, 2.1f),
      OnPodium(1, 3.5f),
      OnPodium(2, 3.5f)};
  for (int degrees = 0; degrees < 360; degrees += 45) all.push_back(Going("walk", degrees, 1.5f, 0.84f));
  for (int degrees = 0; degrees < 360; degrees += 45) all.push_back(Going("run", degrees, 6, 0.58f));
  for (int degrees = 0; degrees < 360; degrees += 90) all.push_back(Going("jog", degrees, 3.3f, 0.68f));
  for (int degrees = 0; degrees < 360; degrees += 90) all.push_back(Going("sneak", degrees, 1.3f, 0.76f, true));
  return all;
}

void Advance(Puppet* puppet, const Movement& movement, float& now, float until) {
  while (now < until - 1e-4f) {
    const float step = std::min(kFrameSeconds, until - now);
    now += step;
    // Must come before the step, because Puppet::OnFrame reads the motion during it.
    if (puppet) puppet->motion = movement.motion(now);
    FrameLoop::Step(step);
  }
}

}  // namespace

bool Movements::Draw(Studio& studio) const {
  if (isFirstLook) return DrawOwnView(studio);
  SceneObject::Create("Ground").AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {100, 1, 100});
  bool hasDrawn = false;
  for (const Movement& movement : AllMovements()) {
    // A prefix can select several rows: "menu" also selects "menu0", "menu1" and "menu2", and
    // "walk" selects eight directions.
    const auto isAsked = [&](const std::string& name) { return name == "all" || movement.name.starts_with(name); };
    if (std::ranges::none_of(names, isAsked)) continue;
    MenuCharacter* const character = movement.show ? equipment.OnMenuCharacter(skin) : nullptr;
    Puppet* const puppet = movement.show ? nullptr : equipment.OnPuppet(skin);
    // A fighter that cannot be made ends the whole drawing, even if earlier rows have succeeded.
    if (!character && !puppet) return false;
    SceneObject& root = puppet ? puppet->Owner() : character->Owner();
    Log::Info("[Look] {0}", movement.name);

    float now = -kSettlingSeconds;
    if (showsBones) BoneProbe::AddTo(root, studio);
    // The probe starts at the same negative time as the row, so that 0 in its log is the moment of
    // the action.
    if (isTraced) root.AddComponent<StateProbe>().seconds = now;
    Advance(puppet, movement, now, 0);
    puppet ? movement.act(*puppet) : movement.show(*character, Puppet::TypeByName(equipment.weapon));
    studio.BeginRow();
    for (int i = 0; i < pictures; ++i) {
      // The pictures span the movement from 0 to its end: "idle" with 8 pictures has one every 0.5
      // s. The divisor is at least 1, so a single picture is taken at time 0 instead of dividing
      // by zero.
      Advance(puppet, movement, now,
              movement.seconds * static_cast<float>(i) / static_cast<float>(std::max(pictures - 1, 1)));
      // Repeated for each picture, because an action can put a new item in the fighter's hand in
      // the middle of a row.
      for (LodGroup* group : root.GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
      // The camera follows him over the ground but not upwards, so a jump shows as a rise within
      // the picture.
      const Vec3 feet{root.Position().x, 0, root.Position().z};
      const Vec2 angles = view.value_or(Vec2{movement.yaw, 8});
      // `high` raises the framed box and makes it taller. `behind` shifts it back and deepens it,
      // since Puppet::Die throws the body backwards.
      const float high = movement.name == "jump" || movement.name == "podium1" ? 1.3f : 0.92f,
                  behind = movement.name == "death" ? 0.5f : 0;
      studio.Frame({feet + Vec3{0, high, 0.1f - behind}, {0.3f, high, 0.45f + behind}}, angles.x, angles.y);
      studio.TakePicture();
    }
    SceneObject::DestroyNow(&root);
    hasDrawn = true;
  }
  return hasDrawn;
}

std::string Movements::AllNames() {
  std::string names;
  for (const Movement& movement : AllMovements()) names += " " + movement.name;
  return names + "\nOf his own view:" + OwnViewNames();
}
