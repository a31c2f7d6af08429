#include "backend/battle/Guest.h"

namespace backend {

void Guest::Allowance::Count(BattleTime now) {
  constexpr int kSpanMSec = 2000;
  if (now.MSecSince(since) >= kSpanMSec) {
    since = now;
    used = 0;
  }
  if (++used > most) throw engine::WireError("too many operations");
}

}  // namespace backend
