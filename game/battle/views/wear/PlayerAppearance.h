#pragma once

#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/types/HitZones.h"
#include "game/net/battle/state/KitRecords.h"

// Dresses a fighter whom others see, from the kit that the battle server sends.
class PlayerAppearance : public engine::Component {
 public:
  ThirdLookWearController& wearController() const { return *GetComponent<ThirdLookWearController>(); }
  const battle::KitWearsDC& CurrentWearDC() const { return _currentWearDC; }
  SkinLoadingInfo GetInitedSkin(BattleTeam team) const { return wearController().GetInitedSkin(team); }
  bool IsVisible() const { return wearController().IsVisible; }

  std::optional<bool> isEnemy;  // of the player who sees him, from the next spawn on

  // Accessories begin to load at once; the skin waits for the spawn, which says his team.
  void Init(const battle::KitWearsDC& wears);
  void Spawn(BattleTeam newTeam);
  void SetTeam(BattleTeam team);
  void Show();
  void Hide();
  // A shot in the head knocks his mask off.
  void Kill(PlayerHitZone hitZone, const engine::Vec3& shotImpulse);

  static void Describe(engine::ClassBuilder<PlayerAppearance>& is);

 private:
  battle::KitWearsDC _currentWearDC;
};
