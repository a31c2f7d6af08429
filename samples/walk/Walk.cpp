/*
 * Sets up a walk on a map: first the walker, whose Effects the barrels use, then barrels, rows of
 * targets and patrols. BeginWalk does this at once; BeginWalkWithScene puts it off until the next
 * scene has loaded.
 */
#include "samples/walk/Walk.h"

#include "engine/effects/Outliner.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Resources.h"
#include "game/maps/MapPlaces.h"
#include "samples/walk/Effects.h"
#include "samples/walk/FuelBarrel.h"
#include "samples/walk/Patrol.h"
#include "samples/walk/TinTarget.h"
#include "samples/walk/Walker.h"

using namespace engine;

namespace samples {

namespace {

constexpr int kPatrols = 10;

void BeginInScene(const Scene& scene) {
  // Removed before anything else, so that later scene loads do not begin another walk.
  Scenes::OnLoaded.Remove(&BeginInScene);
  if (const MapPlaces* places = MapPlaces::Of(scene.name)) BeginWalk(*places);
}

void PutUpBarrel(const Vec3& near, Effects& effects) {
  if (const auto spot = Navigation::Sample(near, 2)) FuelBarrel::Create(*spot, effects);
}

// Three in a row across this way of looking, where there is room. The middle one stands out.
void PutUpTargets(const Vec3& middle, float heading) {
  const Quat turn = Quat::Euler(0, heading, 0);
  for (const float aside : {-1.4f, 0.0f, 1.4f}) {
    // The small search radius of 0.3 keeps the row in shape: a place without ground that near gets
    // no target.
    const auto spot = Navigation::Sample(middle + turn * Vec3::Right() * aside, 0.3f);
    if (!spot) continue;
    SceneObject& target = TinTarget::Create(*spot, turn).Owner();
    if (aside == 0) target.AddComponent<Outliner>().material = Resources::Load<Material>("ObjectOutline");
  }
}

}  // namespace

void BeginWalk(const MapPlaces& places) {
  // Comes before the walker is created, so that a camera of his would stay on. The loop runs over
  // a copy, as the list may change with each camera switched off.
  for (Camera* camera : std::vector(Camera::Active())) camera->Owner().SetActive(false);
  const MapPlace& start = places.Spawns.at(0);
  Effects& effects = *Walker::Create(start.Position, start.Heading).GetComponent<Effects>();
  PutUpBarrel(start.Position + Quat::Euler(0, start.Heading, 0) * Vec3{-3.2f, 0, 8}, effects);
  for (const MapPlace& site : places.BombSites) PutUpBarrel(site.Position + Vec3::Right() * 2, effects);
  PutUpTargets(start.Position + Quat::Euler(0, start.Heading, 0) * Vec3{0, 0, 9}, start.Heading);
  for (const auto* list : {&places.ControlPoints, &places.BombSites}) {
    for (const MapPlace& place : *list) PutUpTargets(place.Position, 90);
  }
  const std::vector<MapPlace> spawns = places.SpawnsOf(BattleTeam::None);
  // Spawns are shared in turn: with 4 of them, patrols 0, 4 and 8 start at the first. Without any,
  // there are no patrols.
  for (size_t i = 0; i < kPatrols && !spawns.empty(); ++i) {
    Patrol::Create(places, spawns[i % spawns.size()].Position, i % 2 == 0 ? BattleTeam::Swat : BattleTeam::Terror);
  }
}

bool BeginWalkWithScene(std::string_view name) {
  // Registers nothing for a scene without known places, so false tells the caller that no walk
  // will begin.
  if (!MapPlaces::Of(name)) return false;
  Scenes::OnLoaded.Add(&BeginInScene);
  return true;
}

}  // namespace samples
