#include "backend/battle/Guest.h"

namespace backend {

void Guest::CountRareOperation(BattleTime now) {
  constexpr int kSpan = 2000, kMost = 20;  // milliseconds, operations in them
  if (now.MSecSince(_countedSince) >= kSpan) {
    _countedSince = now;
    _rareOperations = 0;
  }
  if (++_rareOperations > kMost) throw engine::WireError("too many operations");
}

}  // namespace backend
