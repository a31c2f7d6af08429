#pragma once

#include "engine/base/Enum.h"

namespace backend {

// What the server makes of an act. A void one has no effect, but an honest client may ask for it, since it hears of
// everything late. All that follow are fouls: no honest client does that.
ENGINE_ENUM(Verdict, uint8_t, Fair, Void, NotFinite, NotInHand, NotHis, TooEarly, NoStrike, TooManyTargets, WrongOrigin,
            NobodyThere, OutOfReach, BehindWall, TooFast, ThroughWall, TooSudden);

constexpr bool IsFoul(Verdict verdict) {
  return verdict > Verdict::Void;
}

}  // namespace backend
