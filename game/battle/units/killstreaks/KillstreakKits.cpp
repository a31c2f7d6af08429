#include "game/battle/units/killstreaks/KillstreakKits.h"

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/KillstreakViews.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

FirstLookBattleKillstreaksController::FirstLookBattleKillstreaksController(IBattlePlayer& owner, IBattle& battle,
                                                                           SceneObject* handsContainer)
    : BattleKillstreaksController(owner, battle), _handsContainer(handsContainer) {}

BaseItemViewController* FirstLookBattleKillstreaksController::LoadView(const BattleKillstreakBase& killstreak) {
  const LoadedKillstreakInfo loaded = PersonModelLoader::LoadKillstreakFirstLook(
      killstreak.SystemName, _handsContainer.Get(), LayersHelper::WEAPON_CAMERA);
  if (loaded.view) loaded.view->Hide();
  return loaded.view.Get();
}

void FirstLookBattleKillstreaksController::PoolView(BaseItemViewController& view, const std::string& systemName) {
  PoolWrapper::Instance().AddObjectToPool(GroupKey::FirstLookKillstreak, &view.Owner(), systemName, true);
}

void FirstLookBattleKillstreaksController::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  for (const BaseItemViewController* const view : Views()) {
    if (auto* const wear = view->GetComponent<WearSlotsControler>()) arms.push_back(wear);
  }
}

ThirdLookBattleKillstreaksController::ThirdLookBattleKillstreaksController(IBattlePlayer& owner, IBattle& battle,
                                                                           SceneObject* rightHand,
                                                                           SceneObject* leftHand)
    : BattleKillstreaksController(owner, battle), _rightHandContainer(rightHand), _leftHandContainer(leftHand) {}

BaseItemViewController* ThirdLookBattleKillstreaksController::LoadView(const BattleKillstreakBase& killstreak) {
  const LoadedKillstreakInfo loaded =
      PersonModelLoader::LoadKillstreak(killstreak.SystemName, nullptr, LayersHelper::IGNORE_PHYSICS);
  if (!loaded.view) return nullptr;
  if (auto* const tablet = dynamic_cast<ThirdLookTabletViewController*>(loaded.view.Get())) tablet->Adjust();
  loaded.object->SetParent((loaded.view->IsUseRightHand ? _rightHandContainer : _leftHandContainer).Get(), false);
  loaded.view->Hide();
  return loaded.view.Get();
}

void ThirdLookBattleKillstreaksController::PoolView(BaseItemViewController& view, const std::string& systemName) {
  PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookKillstreak, &view.Owner(), systemName, true);
}
