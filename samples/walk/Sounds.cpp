/*
 * Ties sounds to surfaces: the tag of the collider underfoot picks the step clip, and SurfaceOf
 * turns tags into the names that hit effects use. PlaySound plays a single clip at the player's
 * effect volume.
 */
#include "samples/walk/Sounds.h"

#include "engine/physics/Physics.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

namespace samples {

void AddFootsteps(SceneObject& feet, FighterFigure& figure) {
  SceneObject& object = SceneObject::Create("Steps", &feet);
  AudioSource& source = object.AddComponent<AudioSource>();
  source.isInWorld = true;
  source.minDistance = 2;
  FootstepAudioPlayer* const player = &object.AddComponent<FootstepAudioPlayer>();
  figure.OnStep.Add(player, [player](bool isLeft) {
    // The ray starts 0.4 above the object and is 0.8 long, so ground up to 0.4 below it counts.
    // Higher in the air, the step is silent.
    const RaycastHit ground = Physics::Raycast({player->Owner().Position() + Vec3::Up() * 0.4f, -Vec3::Up()}, 0.8f);
    if (ground) player->PlayClip(ground.Object()->Tag(), isLeft);
  });
}

void PlaySound(AudioSource& source, std::string_view name) {
  source.PlayOnce(Resources::Load<Sound>("Sounds/" + std::string(name)), OptionsManager::SoundVolumeEffect());
}

std::string_view SurfaceOf(std::string_view surfaceTag) {
  constexpr std::pair<std::string_view, std::string_view> kSurfaces[] = {{"HitZoneStone", "Stone"},
                                                                         {"HitZoneMetal", "Metal"},
                                                                         {"HitZoneWood", "Wood"},
                                                                         {"HitZoneGlass", "Glass"},
                                                                         {"PlayerCollider", "Body"}};
  const auto found = std::ranges::find_if(kSurfaces, [&](const auto& row) { return row.first == surfaceTag; });
  // Tags outside the table count as "Soft". The views point to string literals, so they stay valid
  // after the call.
  return found == std::end(kSurfaces) ? "Soft" : found->second;
}

}  // namespace samples
