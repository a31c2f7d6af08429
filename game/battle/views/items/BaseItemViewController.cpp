#include "game/battle/views/items/BaseItemViewController.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/wear/WearSlotsControler.h"

using namespace engine;

Animator* BaseItemViewController::animator() const {
  return GetComponent<Animator>();
}

void BaseItemViewController::OnCreate() {
  if (!animator()) return;
  for (BaseStateHandler* handler : animator()->Behaviours<BaseStateHandler>()) {
    if (handler->StateName == StateHandleName()) handler->Subscribe(this, &BaseItemViewController::OnLaunchState);
  }
}

void BaseItemViewController::OnStart() {
  AssetManager::Instance()
      .GetLoader(MaterialGroup())
      ->LoadAsync<Asset>(GetLookFolder() + SystemName, {this, &BaseItemViewController::OnLoadMaterialComplete});
}

void BaseItemViewController::OnLoadMaterialComplete(Asset* material) {
  if (material && renderController) return renderController->ApplyMaterial(dynamic_cast<Material*>(material));
  // Items with a ModelInstance do not need this material, because the model has its own materials.
  if (material || Owner().GetComponentInChildren<ModelInstance>(true)) return;
  Log::Error(
      "BaseItemViewController.OnLoadMaterialComplete error apply material for {0} loaded material does not exist",
      SystemName);
}

void BaseItemViewController::Launch(Done onComplete, float) {
  Show();
  _onComplete = std::move(onComplete);
}

void BaseItemViewController::OnLaunchState(StateEventType type) {
  if (type != StateEventType::End || !_onComplete) return;
  _onComplete();
  Hide();
}

// --- Arms

FirstLookWearController* BaseItemViewController::WearOrError() const {
  auto* const wear = GetComponent<FirstLookWearController>();
  if (!wear) Log::Error("item {0} wear controller is null", SystemName);
  return wear;
}

void BaseItemViewController::SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) {
  if (FirstLookWearController* const wear = WearOrError()) wear->SetActiveSkin(enableSkinTeam, disableSkinTeam);
}

void BaseItemViewController::ApplyMaterial(SkinWearType slotType, PaintsAsset* material) {
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMaterial(slotType, material);
}

void BaseItemViewController::ApplyMesh(SkinWearType slotType, MeshSetAsset* meshSet) {
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMesh(slotType, meshSet);
}

ENGINE_DESCRIBE(BaseItemViewController) {
  is.Fields<&BaseItemViewController::SystemName, &BaseItemViewController::IsUseRightHand,
            &BaseItemViewController::renderController>();
}
