#pragma once

#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/types/HitZones.h"
#include "game/net/battle/state/KitRecords.h"

// Applies the skin and the accessories of the server's kit to a fighter that other players see.
class PlayerAppearance : public engine::Component {
 public:
  ThirdLookWearController& wearController() const { return *GetComponent<ThirdLookWearController>(); }
  const battle::KitWearsDC& CurrentWearDC() const { return _currentWearDC; }
  SkinLoadingInfo GetInitedSkin(BattleTeam team) const { return wearController().GetInitedSkin(team); }
  bool IsVisible() const { return wearController().IsVisible; }

  std::optional<bool> isEnemy;  // whether the fighter is the local player's enemy; takes effect at the next spawn

  // Starts loading the accessories. The skin is loaded at the spawn, because it depends on the team.
  void Init(const battle::KitWearsDC& wears);
  void Spawn(BattleTeam newTeam);
  void SetTeam(BattleTeam team);
  void Show();
  void Hide();
  // Called at the fighter's death. A headshot knocks the mask off.
  void Kill(PlayerHitZone hitZone, const engine::Vec3& shotImpulse);

  static void Describe(engine::ClassBuilder<PlayerAppearance>& is);

 private:
  battle::KitWearsDC _currentWearDC;
};
