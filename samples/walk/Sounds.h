#pragma once

#include <string_view>

#include "engine/base/Math.h"

class FighterFigure;
namespace engine {
class AudioSource;
class SceneObject;
}  // namespace engine

namespace samples {

// Lets the figure's steps be heard, by the ground under the object.
void AddFootsteps(engine::SceneObject& feet, FighterFigure& figure);
// By its path below Sounds/, as loud as the player likes effects.
void PlaySound(engine::AudioSource& source, std::string_view name);
std::string_view HitSoundOf(std::string_view surfaceTag);

}  // namespace samples
