#include "game/battle/views/wear/NearFading.h"

#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/views/wear/PlayerAppearance.h"

using namespace engine;

ENGINE_DESCRIBE(NearFading) {}

// Whether the camera shows a fighter's own view. Spectating cameras, such as the kill cam, do not.
static bool IsFightersEye(const Camera& eye) {
  return eye.Owner().GetComponentInParent<IFirstLookBattlePlayer>() != nullptr;
}

void NearFading::OnCreate() {
  _appearance = GetComponent<PlayerAppearance>();
  _fading = &Owner().AddComponent<Fading>();
}

void NearFading::OnLateFrame() {
  constexpr float kNear = 0.55f, kFar = 0.9f, kHeight = 2.1f;  // metres from the centre of the body
  constexpr float kMinOpacity = 0.15f;
  const Camera* const eye = Camera::Main();
  const Vec3 way = eye ? eye->Owner().Position() - Owner().Position() : Vec3::One() * kHeight;
  const float distance = Vec2{way.x, way.z}.Length();
  const bool isAtEye = way.y > 0 && way.y < kHeight && distance < kFar;
  const bool isSeenThrough = isAtEye && (!_appearance->isEnemy.value_or(true) || !IsFightersEye(*eye));
  _fading->opacity = isSeenThrough ? Clamp((distance - kNear) / (kFar - kNear), kMinOpacity, 1.0f) : 1;
}
