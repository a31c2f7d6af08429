#include "game/battle/world/BaseEnterTrigger.h"

#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(BaseEnterTrigger) {}

// Until his first spawn, a fighter waits at the origin.
void BaseEnterTrigger::OnTriggerEnter(engine::Collider& other) {
  constexpr int kEnteredBase = 3;
  if (other.Owner().Tag() == "FighterCalculator" && other.Owner().Position().SqrLength() >= 1e-10f)
    OnEntered(kEnteredBase);
}
