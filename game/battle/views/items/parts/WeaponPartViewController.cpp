/*
 * Takes weapon parts from a pool or clones them from prefabs, and ties an attached part to its
 * weapon. Load resets the part and sets its SystemName, which then selects the material that
 * OnPartAttach loads asynchronously. OnLoadMaterial applies the result, while
 * InitAdditionalEffects subscribes the part to the weapon's zoom event. OnPartDetach undoes these
 * links and must come before Release, so that a pooled part no longer follows its former weapon.
 * Derived classes add a rail holder, a laser sight and the zoom behaviour of optics.
 */
#include "game/battle/views/items/parts/WeaponPartViewController.h"

#include "engine/base/Log.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/LodGroup.h"
#include "game/assets/AssetManager.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/items/parts/EmissionAnimator.h"
#include "game/battle/views/items/parts/EmissionMaterialAsset.h"
#include "game/battle/views/items/parts/LaserSightEffectController.h"
#include "game/core/config/Configuration.h"

using namespace engine;

namespace {

using PartLook = WeaponPartViewController::Look;

// There is no key for kMenu, which would end up with the third-person one, so Load and Release
// handle that look before they call this.
GroupKey PoolOfParts(PartLook look) {
  return look == PartLook::kFirst ? GroupKey::FirstLookWeaponPart : GroupKey::ThirdLookWeaponPart;
}

SceneObject* MakePart(PartLook look, const std::string& systemName) {
  // Indexed by the value of Look, so both must keep the same order: kThird is 1 and gives
  // "thirdlook/" plus the name.
  constexpr const char* kFolders[] = {"firstlook/", "thirdlook/", "menu/"};
  const std::string name = kFolders[static_cast<int>(look)] + systemName;
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::WeaponPartPrefab);
  if (const SceneObject* const prefab = loader.Load<SceneObject>(name)) return &SceneObject::Clone(*prefab);
  Log::Error("Cant find prefab: {0} {1}", name, loader.TypeName());
  return nullptr;
}

}  // namespace

WeaponPartViewController* WeaponPartViewController::Load(Look look, const std::string& systemName) {
  SceneObject* object =
      look == Look::kMenu ? nullptr : PoolWrapper::Instance().GetFromPool(PoolOfParts(look), systemName, true);
  if (!object) object = MakePart(look, systemName);
  WeaponPartViewController* const view = object ? object->GetComponent<WeaponPartViewController>() : nullptr;
  if (!view) {
    SceneObject::DestroyNow(object);
    return nullptr;
  }
  view->SystemName = systemName;
  // A new clone needs the same reset as a pooled part, so both go through OnPop.
  view->OnPop();
  return view;
}

void WeaponPartViewController::Release(Look look, SceneObject& object, const std::string& systemName) {
  if (look == Look::kMenu) return SceneObject::DestroyNow(&object);
  object.SetActive(false);
  PoolWrapper::Instance().AddObjectToPool(PoolOfParts(look), &object, systemName, true);
}

SceneObject* WeaponPartViewController::Target() const {
  if (!_target) Log::Error("{0} [WeaponPartViewController.get_Target] _target is NULL", SystemName);
  return _target.Get();
}

LodGroup* WeaponPartViewController::ActiveLODGroup() const {
  return Owner().GetComponentInChildren<LodGroup>(true);
}

void WeaponPartViewController::OnPartAttach(EmissionAnimator& emissionAnimator) {
  _emissionAnimator = &emissionAnimator;
  // A result still pending from an earlier attachment must not arrive after this one.
  _materialLoad.Cancel();
  const IAssetLoader& materials = *AssetManager::Instance().GetLoader(AssetGroupType::WeaponPartMaterial);
  _materialLoad = materials.LoadAsync<Asset>(SystemName, {this, &WeaponPartViewController::OnLoadMaterial});
}

void WeaponPartViewController::OnLoadMaterial(Asset* asset) {
  if (!asset && GetComponent<ModelInstance>()) return;  // a ModelInstance has its own materials
  if (!renderController) {
    return Log::Error("[WeaponPartViewController] OnLoadMaterial renderController is null _systemName:{0}", SystemName);
  }
  if (!asset) {
    return Log::Error("[WeaponPartViewController] OnLoadMaterial Default material for weapon part{0} not found",
                      SystemName);
  }
  if (auto* const material = dynamic_cast<Material*>(asset)) return renderController->ApplyMaterial(material);
  const auto* const glowing = dynamic_cast<EmissionMaterialAsset*>(asset);
  if (!glowing) return;
  if (glowing->material()) renderController->ApplyMaterial(glowing->material());
  if (glowing->emissionEnabled() && _emissionAnimator) {
    _emissionAnimator->AddByRenderController(*renderController, glowing->emissionAnimatorData());
  }
}

void WeaponPartViewController::InitAdditionalEffects(WeaponViewStateContext& context) {
  // A second call without a detach would otherwise leave the part listening to the former context
  // as well.
  if (_context) _context->OnUpdateWeaponContextZoomStateValue.RemoveReceiver(*this);
  _context = &context;
  // The call through this pointer is virtual, so an optic's own OnUpdateZoomState runs without a
  // subscription of its own.
  context.OnUpdateWeaponContextZoomStateValue.Add(this, &WeaponPartViewController::OnUpdateZoomState);
}

void WeaponPartViewController::OnPartDetach() {
  _materialLoad.Cancel();
  // Each reference is cleared as it is read, so a second detach finds nothing left to undo.
  if (const auto animator = std::exchange(_emissionAnimator, nullptr)) {
    animator->RemoveByRenderController(renderController.Get());
  }
  if (const auto context = std::exchange(_context, nullptr)) {
    context->OnUpdateWeaponContextZoomStateValue.RemoveReceiver(*this);
    // Puts the part back into its unaimed state: an optic shows its lens again, and so does not go
    // to the pool with the lens hidden.
    OnUpdateZoomState(context->zoomState(), ZoomState::ZoomedOut);
  }
}

void WeaponPartViewController::OnPop() {
  Owner().SetActive(true);
  Owner().SetLocalRotation({});
  Owner().SetLocalScale(Vec3::One());
  Owner().SetLocalPosition({});
}

// Leaves out the context, the animator and the pending load, which belong to a single attachment.
ENGINE_DESCRIBE(WeaponPartViewController) {
  is.Fields<&WeaponPartViewController::SystemName, &WeaponPartViewController::Compatibility,
            &WeaponPartViewController::renderController, &WeaponPartViewController::_target>();
}

// --- Derived classes

ENGINE_DESCRIBE(ExtendPartViewController) {
  is.Base<WeaponPartViewController>();
  is.Fields<&ExtendPartViewController::extendContainer>();
}

void UnderbarrelPartViewController::InitAdditionalEffects(WeaponViewStateContext& context) {
  WeaponPartViewController::InitAdditionalEffects(context);
  if (laserSightEffectController) laserSightEffectController->Init(context);
}

void UnderbarrelPartViewController::OnLateFrame() {
  if (laserSightEffectController) laserSightEffectController->UpdateEffect();
}

ENGINE_DESCRIBE(UnderbarrelPartViewController) {
  is.Base<WeaponPartViewController>();
  is.Fields<&UnderbarrelPartViewController::laserSightEffectController>();
}

void OpticPartViewController::SetZoomState(bool zoomed) {
  using enum ZoomState;
  zoomed ? OnUpdateZoomState(ZoomedOut, ZoomedIn) : OnUpdateZoomState(ZoomedIn, ZoomedOut);
}

// Only the new state counts. ZoomedIn hides the lens and selects queue 1990, and ZoomedOut shows
// it and selects 3000. Another state, such as ZoomIn, also hides the lens but selects 3000.
void OpticPartViewController::OnUpdateZoomState(ZoomState, ZoomState newZoomValue) {
  if (lensObj) lensObj->SetActive(newZoomValue == ZoomState::ZoomedOut);
  if (dotMeshRenderer && Configuration::EnableOpticsCutOffRenderQueue) {
    dotMeshRenderer->OwnMaterial().SetQueue(GetRenderQueueForZoomState(newZoomValue));
  }
}

ENGINE_DESCRIBE(OpticPartViewController) {
  is.Base<WeaponPartViewController>();
  is.Fields<&OpticPartViewController::IsNeedGUIOverlay, &OpticPartViewController::dotMeshRenderer,
            &OpticPartViewController::lensObj>();
}
