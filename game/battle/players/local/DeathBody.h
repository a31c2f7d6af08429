#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

class IBattle;
class ThirdLookBattlePlayer;
namespace battle {
struct KitDC;
struct PlayerDataDataContract;
}  // namespace battle

// The figure that falls where the local player dies. Uses a body of the kind that shows other fighters, and keeps it
// for the whole battle. Without a body, all functions do nothing.
class DeathBody {
 public:
  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle);
  void Dress(const battle::KitDC& kit);
  void LoadOutfit(BattleTeam team);  // call before the body is shown, because loading the outfit takes some frames
  void Fall(const IBattlePlayer& victim, bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz,
            battle::KillerType kt);
  void Hide();
  void AddToPool();
  engine::SceneObject* Object() const;

 private:
  engine::Ref<ThirdLookBattlePlayer> _dummy;
};
