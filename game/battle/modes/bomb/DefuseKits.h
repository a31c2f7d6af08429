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

// The defuse kits, with which Swat defuses in half the time. Players buy them, or pick those that dead players have
// dropped. The server decides how long a defuser needs.
class DefuseKits : public engine::Object {
 public:
  DefuseKits(IBattle& battle, float minDistToPickDroppedDefuseKit);

  // --- For the game mode
  void Join();          // finds the kits that existed before the player joined
  void CustomUpdate();  // requests a dropped kit when the local player walks over it
  // Both return false if the message is not about a defuse kit.
  bool ProcessUniqueEvent(const battle::BaseGameModeUniqueEvent& ev);
  bool ProcessResponse(const battle::GameModeUniqueOperationResponse& response);

  bool Has(const IBattlePlayer& fighter) const;
  engine::Event<IBattlePlayer&> OnDefuseKitHasBeenPickedEvent;
  engine::Event<> OnDefuseKitHasBeenDroppedEvent;

 private:
  using Kit = CS_DefuseKitBattleUnitUncontrollable;

  void Pick(Kit* kit, IBattlePlayer* bearer);
  Kit* Find(int16_t unitID) const;  // null if there is no such kit

  const engine::Ref<IBattle> _battle;
  const float _distToPick;
  std::vector<engine::Ref<Kit>> _kits;  // all kits of the current round
  const Kit* _requestedKit = nullptr;   // the kit within reach that has been requested already; null if there is none
};
