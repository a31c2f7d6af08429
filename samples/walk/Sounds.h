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
// What a collider of this tag is made of, as the sounds and effects of a hit are called.
std::string_view SurfaceOf(std::string_view surfaceTag);

}  // namespace samples
