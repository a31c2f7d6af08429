#include "tools/viewer/Movements.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/FrameLoop.h"
#include "game/animation/fighter/FighterFigure.h"

using namespace engine;

namespace {

constexpr float kFrameSeconds = 1.0f / 60, kSettling = 0.8f;
using Motion = FighterFigure::Motion;

struct Movement {
  std::string name;
  float seconds;
  float yaw = 55;  // from where it is seen best
  // Also asked for the times below 0, in which he settles.
  std::function<Motion(float seconds)> motion = [](float) { return Motion(); };
  std::function<void(FighterFigure&)> act = [](FighterFigure&) {};
};

Movement Going(const std::string& gait, int degrees, float speed, float seconds, bool isCrouching = false) {
  const Vec3 velocity = Quat::Euler(0, static_cast<float>(degrees), 0) * Vec3::Forward() * speed;
  const float yaw = degrees % 180 == 0 ? 90 : degrees % 90 == 0 ? 10 : degrees % 180 == 45 ? -45 : 45;
  return {Format("{0}{1}", gait, degrees), seconds * 7 / 8, yaw, [=](float) { return Motion{velocity, isCrouching}; }};
}

std::vector<Movement> AllMovements() {
  const auto still = [](float) { return Motion(); };
  std::vector<Movement> all = {
      {"menu", 7, 15, still, [](FighterFigure& f) { f.SetRelaxed(true); }},
      {"idle", 3.5f},
      {"start", 0.6f, 90,
       [](float t) {
         return Motion{{0, 0, t > 0 ? 4.5f : 0}};
       }},
      {"stop", 0.4f, 90,
       [](float t) {
         return Motion{{0, 0, t > 0 ? 0 : 4.5f}};
       }},
      {"crouch", 0.3f, 70, [](float t) { return Motion{.isCrouching = t > 0}; }},
      {"jump", 1.15f, 75,
       [](float t) {
         return t > 0 && t < 0.8f ? Motion{{0, 4 - 10 * t, 0}, false, false} : Motion();
       }},
      {"aim", 2, 90, [](float t) { return Motion{.pitch = std::max(t, 0.0f) * 75 - 75, .isAiming = true}; }},
      {"sights", 0.2f, 55, [](float t) { return Motion{.isAiming = t > 0}; }},
      {"shoot", 0.28f, 80, still, &FighterFigure::Shoot},
      {"bolt", 1.05f, -50, still, &FighterFigure::Shoot},
      {"reload", 2.05f, -35, still, [](FighterFigure& f) { f.Reload(); }},
      {"throw", 0.85f, -60, still, [](FighterFigure& f) { f.Throw("Models/Grenades/Frag"); }},
      {"strike", 0.5f, 35, still, &FighterFigure::Strike},
      {"change", 0.6f, 55, still, [](FighterFigure& f) { f.Hold("MG_Badger"); }},
      {"hit", 0.35f, 75, still, &FighterFigure::Hit},
      {"death", 1.3f, 65, still, &FighterFigure::Die}};
  for (int degrees = 0; degrees < 360; degrees += 45) all.push_back(Going("walk", degrees, 1.5f, 0.84f));
  for (int degrees = 0; degrees < 360; degrees += 45) all.push_back(Going("run", degrees, 6, 0.58f));
  for (int degrees = 0; degrees < 360; degrees += 90) all.push_back(Going("jog", degrees, 3.3f, 0.68f));
  for (int degrees = 0; degrees < 360; degrees += 90) all.push_back(Going("sneak", degrees, 1.3f, 0.76f, true));
  return all;
}

// He really goes, so that a foot that slides can be seen against the paving.
void Advance(FighterFigure& figure, const Movement& movement, float& now, float until) {
  while (now < until - 1e-4f) {
    const float step = std::min(kFrameSeconds, until - now);
    now += step;
    const Motion motion = movement.motion(now);
    SceneObject& root = figure.Owner().Root();
    const Vec3 position = root.Position() + motion.velocity * step;
    root.SetPosition({position.x, motion.isGrounded ? 0 : position.y, position.z});
    figure.SetMotion(motion);
    FrameLoop::Step(step);
  }
}

}  // namespace

bool Movements::Draw(Studio& studio) const {
  if (isFirstLook) return DrawOwnView(studio);
  bool hasDrawn = false;
  for (const Movement& movement : AllMovements()) {
    const auto isAsked = [&](const std::string& name) { return name == "all" || movement.name.starts_with(name); };
    if (std::ranges::none_of(names, isAsked)) continue;
    SceneObject& root = SceneObject::Create("Fighter");
    FighterFigure* const figure = FighterFigure::Create(skin, &root);
    if (!figure) return false;
    figure->SetRelaxed(movement.name == "menu");
    if (!equipment.GiveTo(*figure)) return false;
    Log::Info("[Look] {0}", movement.name);

    float now = -kSettling;
    Advance(*figure, movement, now, 0);
    movement.act(*figure);
    studio.BeginRow();
    for (int i = 0; i < pictures; ++i) {
      Advance(*figure, movement, now,
              movement.seconds * static_cast<float>(i) / static_cast<float>(std::max(pictures - 1, 1)));
      for (LodGroup* group : root.GetComponentsInChildren<LodGroup>()) group->forcedLevel = 0;
      const Vec3 feet{root.Position().x, 0, root.Position().z};
      const Vec2 angles = view.value_or(Vec2{movement.yaw, 8});
      const float high = movement.name == "jump" ? 1.3f : 0.92f, behind = movement.name == "death" ? 0.5f : 0;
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
