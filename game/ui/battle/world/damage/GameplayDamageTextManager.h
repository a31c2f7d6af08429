#pragma once

#include "engine/base/Object.h"
#include "engine/storage/Resources.h"

class CombatUnitsInfoPanelsManager;
class DamageCanvasManager;
class IThirdLookBattlePlayer;
struct GameplayDamageTextEffectsAssetData;
namespace battle {
struct ShotTarget;
}

// Owns the canvas of one battle's damage numbers, and brings it the player's hits. Those that come before it has loaded
// are not shown.
class GameplayDamageTextManager : public engine::Object {
 public:
  static constexpr const char* kAsset = "GameplayDamageText/GameplayDamageTextEffectsAssetData";

  // The numbers stand over the victims' panels.
  explicit GameplayDamageTextManager(const CombatUnitsInfoPanelsManager& panels);
  ~GameplayDamageTextManager() override;

 private:
  void OnLoadAsset(GameplayDamageTextEffectsAssetData* asset);
  void ShowDamageText(const battle::ShotTarget& hit, IThirdLookBattlePlayer& victim);

  engine::Ref<const CombatUnitsInfoPanelsManager> _panels;
  engine::LoadHandle loadCancelToken;
  engine::Ref<DamageCanvasManager> damageCanvasManager;
};
