/*
 * Links the battle's damage event to the canvas that draws the numbers. The constructor starts the
 * load and subscribes to the event, OnLoadAsset creates the canvas, and ShowDamageText passes hits
 * on to it with the anchor of the victim's panel.
 */
#include "game/ui/battle/world/damage/GameplayDamageTextManager.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/ui/battle/world/damage/DamageCanvasManager.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"

using namespace engine;

GameplayDamageTextManager::GameplayDamageTextManager(const CombatUnitsInfoPanelsManager& panels) : _panels(&panels) {
  const IAssetLoader& effects = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  loadCancelToken =
      effects.LoadAsync<GameplayDamageTextEffectsAssetData>(kAsset, {this, &GameplayDamageTextManager::OnLoadAsset});
  BattleEffectsManager::OnShowDamageText.Add(this, &GameplayDamageTextManager::ShowDamageText);
}

GameplayDamageTextManager::~GameplayDamageTextManager() {
  // Cancels a load that is still running, because its callback points to this object.
  loadCancelToken.Cancel();
  if (damageCanvasManager) SceneObject::Destroy(&damageCanvasManager->Owner());
}

void GameplayDamageTextManager::OnLoadAsset(GameplayDamageTextEffectsAssetData* asset) {
  // After a failed load the canvas stays null, so ShowDamageText keeps dropping hits.
  if (!asset || !asset->canvasPrefab) return Log::Error("[GameplayDamageTextManager] OnLoadEffectAsset is null");
  SceneObject& canvas = SceneObject::Clone(*asset->canvasPrefab);
  canvas.SetName(asset->canvasPrefab->Name());
  damageCanvasManager = canvas.GetComponent<DamageCanvasManager>();
}

void GameplayDamageTextManager::ShowDamageText(const battle::ShotTarget& hit, IThirdLookBattlePlayer& victim) {
  // The cast to a reference throws if the victim is not a BaseThirdLookCombatUnit. A victim
  // without a panel gets no number, because there is no anchor.
  const ThirdLookCombatUnitInfoPanel* const panel = _panels->PanelOf(dynamic_cast<BaseThirdLookCombatUnit&>(victim));
  if (damageCanvasManager && panel) damageCanvasManager->SetDamage(panel->Anchor(), hit);
}
