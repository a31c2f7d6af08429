#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

class IBattle;
class ThirdLookBattlePlayer;
namespace battle {
struct KitDC;
struct PlayerDataDataContract;
}  // namespace battle

// The whole figure that falls where the local player dies: one of those that show the other fighters, kept for the
// battle. Where the pool gives none, all this does nothing.
class DeathBody {
 public:
  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle);
  void Dress(const battle::KitDC& kit);
  void PutOnColours(BattleTeam team);  // before it is seen: an outfit comes some frames after it is asked for
  void Fall(const IBattlePlayer& victim, bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz,
            battle::KillerType kt);
  void Hide();
  void AddToPool();
  engine::SceneObject* Object() const;

 private:
  engine::Ref<ThirdLookBattlePlayer> _dummy;
};
