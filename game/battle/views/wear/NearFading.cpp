#include "game/battle/views/wear/NearFading.h"

#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "game/battle/views/wear/PlayerAppearance.h"

using namespace engine;

ENGINE_DESCRIBE(NearFading) {}

void NearFading::OnCreate() {
  _appearance = GetComponent<PlayerAppearance>();
  _fading = &Owner().AddComponent<Fading>();
}

void NearFading::OnLateFrame() {
  constexpr float kNear = 0.55f, kFar = 0.9f, kHeight = 2.1f;  // metres, from the middle of his body
  constexpr float kLeast = 0.15f;
  const Camera* const eye = Camera::Main();
  const Vec3 way = eye ? eye->Owner().Position() - Owner().Position() : Vec3::One() * kHeight;
  const bool isAtEye = !_appearance->isEnemy.value_or(true) && way.y > 0 && way.y < kHeight;
  _fading->opacity = isAtEye ? Clamp((Vec2{way.x, way.z}.Length() - kNear) / (kFar - kNear), kLeast, 1.0f) : 1;
}
