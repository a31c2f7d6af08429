#pragma once

#include <set>

#include "backend/battle/modes/RoundsFlow.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"

namespace backend {

struct KitsTuning {
  float MinDistToPickDroppedDefuseKit = 0;  // metres
  static void Describe(engine::ClassBuilder<KitsTuning>& is);
};

// A defuse kit halves the time for defusing. Players of Swat buy kits, drop them when they die, and can pick them up.
// Survivors of a round keep theirs until the teams change sides.
class DefuseKits : public ModePart {
 public:
  explicit DefuseKits(RoundsFlow& rounds);

  bool Has(const Fighter& fighter) const;
  void Give(Fighter& fighter);  // creates a kit; `fighter` must have none

  void OnState(GameModeState state) override;
  void OnSpawn(Fighter& fighter) override;
  void OnDying(Fighter& fighter) override;
  bool Serve(uint8_t client, const engine::OperationRequest& operation) override;

 private:
  using Result = battle::CS_ModeActionResult;
  Result ServePick(Fighter&, const battle::CS_PickDroppedDefuseKitRequest&, battle::CS_PickDroppedDefuseKitResponse&,
                   battle::CS_PickDefuseKitEvent&);

  struct Kit {
    int16_t unit = 0;
    uint8_t bearer = 0;  // actor number of the carrier; 0: the kit lies on the ground
    engine::Vec3 position;
  };
  RoundsFlow& _rounds;
  const KitsTuning _tuning;
  std::vector<Kit> _kits;
  std::set<uint8_t> _survivors;  // actor numbers of those who get their kit of the last round back when they spawn
  Grant _lastGrant;
};

}  // namespace backend
