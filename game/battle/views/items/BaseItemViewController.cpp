#include "game/battle/views/items/BaseItemViewController.h"

#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/items/FirstLookArms.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/utils/Utils.h"

using namespace engine;

Animator* BaseItemViewController::animator() const {
  return GetComponent<Animator>();
}

void BaseItemViewController::OnCreate() {
  if (!animator()) return;
  for (BaseStateHandler* handler : animator()->Behaviours<BaseStateHandler>()) {
    if (handler->StateName == StateHandleName()) handler->Subscribe({this, &BaseItemViewController::OnLaunchState});
  }
}

void BaseItemViewController::OnStart() {
  AssetManager::Instance()
      .GetLoader(MaterialGroup())
      ->LoadAsync<Asset>(GetLookFolder() + SystemName, {this, &BaseItemViewController::OnLoadMaterialComplete});
}

void BaseItemViewController::OnLoadMaterialComplete(Asset* material) {
  if (material && renderController) return renderController->ApplyMaterial(dynamic_cast<Material*>(material));
  if (material || GetComponent<ModelInstance>()) return;  // a model has its paints
  Log::Error("BaseItemViewController.OnLoadMaterialComplete error apply material for {0} loaded material does not exist",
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

// --- the arms

FirstLookWearController* BaseItemViewController::WearOrError() const {
  auto* const wear = GetComponent<FirstLookWearController>();
  if (!wear) Log::Error("item {0} wear controller is null", SystemName);
  return wear;
}

void BaseItemViewController::RefitArms() const {
  if (auto* const arms = GetComponent<FirstLookArms>()) arms->Refit();
}

void BaseItemViewController::SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) {
  FirstLookWearController* const wear = WearOrError();
  if (!wear) return;
  wear->SetSlotState(Utils::GetSkinWearByTeam(enableSkinTeam), true);
  wear->SetSlotState(Utils::GetSkinWearByTeam(disableSkinTeam), false);
  RefitArms();
}

void BaseItemViewController::ApplyMaterial(SkinWearType slotType, Asset* material) {
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMaterial(slotType, material);
  RefitArms();
}

void BaseItemViewController::ApplyMesh(SkinWearType slotType, Asset* meshSet) {
  if (FirstLookWearController* const wear = WearOrError()) wear->ApplyMesh(slotType, meshSet);
  RefitArms();
}

ENGINE_DESCRIBE(BaseItemViewController) {
  is.Fields<&BaseItemViewController::SystemName, &BaseItemViewController::IsUseRightHand,
            &BaseItemViewController::renderController>();
}
