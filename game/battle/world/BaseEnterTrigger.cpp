#include "game/battle/world/BaseEnterTrigger.h"

#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(BaseEnterTrigger) {}

// Ignores a fighter at the origin, who is waiting for the first spawn.
void BaseEnterTrigger::OnTriggerEnter(engine::Collider& other) {
  constexpr int kEnteredBase = 3;
  if (other.Owner().Tag() == "FighterCalculator" && other.Owner().Position().SqrLength() >= 1e-10f)
    OnEntered(kEnteredBase);
}
