#pragma once

#include "engine/base/Enum.h"

namespace backend {

// The server's judgement of an action. Fair: the action is accepted. Void: it has no effect, but an honest client may
// also send it, because it receives all events late. All later values are fouls, which an honest client never commits.
ENGINE_ENUM(Verdict, uint8_t, Fair, Void, NotFinite, NotInHand, NotHis, TooEarly, NoStrike, TooManyTargets, WrongOrigin,
            NobodyThere, OutOfReach, BehindWall, TooFast, ThroughWall, TooSudden);

constexpr bool IsFoul(Verdict verdict) {
  return verdict > Verdict::Void;
}

}  // namespace backend
