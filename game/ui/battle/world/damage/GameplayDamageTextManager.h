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

// Owns the canvas of one battle's damage numbers, and shows the player's hits on it. Ignores hits until the canvas has
// loaded.
class GameplayDamageTextManager : public engine::Object {
 public:
  static constexpr const char* kAsset = "GameplayDamageText/GameplayDamageTextEffectsAssetData";

  // `panels` gives the numbers their positions.
  explicit GameplayDamageTextManager(const CombatUnitsInfoPanelsManager& panels);
  ~GameplayDamageTextManager() override;

 private:
  void OnLoadAsset(GameplayDamageTextEffectsAssetData* asset);
  void ShowDamageText(const battle::ShotTarget& hit, IThirdLookBattlePlayer& victim);

  engine::Ref<const CombatUnitsInfoPanelsManager> _panels;
  engine::LoadHandle loadCancelToken;
  engine::Ref<DamageCanvasManager> damageCanvasManager;
};
