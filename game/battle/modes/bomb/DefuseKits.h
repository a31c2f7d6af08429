#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"

class CS_DefuseKitBattleUnitUncontrollable;
class IBattle;
class IBattlePlayer;
namespace battle {
struct BaseGameModeUniqueEvent;
struct BattleUnitDataContract;
struct GameModeUniqueOperationResponse;
}  // namespace battle

// The kits with which Swat defuses in half the time. One buys his own, or takes the one that a dead man has dropped.
// How long a defuser needs is the server's to say.
class DefuseKits : public engine::Object {
 public:
  DefuseKits(IBattle& battle, float minDistToPickDroppedDefuseKit);

  // --- Driven by its mode
  void Join();                                                         // those that are older than the player's battle
  void CustomUpdate();                                                 // while a round is played
  bool ProcessUniqueEvent(const battle::BaseGameModeUniqueEvent& ev);  // these answer whether it was theirs
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& response);

  bool Has(const IBattlePlayer& fighter) const;
  engine::Event<IBattlePlayer&> OnDefuseKitHasBeenPickedEvent;
  engine::Event<> OnDefuseKitHasBeenDroppedEvent;

 private:
  using Kit = CS_DefuseKitBattleUnitUncontrollable;

  void Pick(Kit* kit, IBattlePlayer* bearer);
  Kit* Find(int16_t unitID) const;  // or null

  const engine::Ref<IBattle> _battle;
  const float _distToPick;
  std::vector<engine::Ref<Kit>> _kits;  // of this round
  const Kit* _asked = nullptr;          // once for each time that he comes to it
};
