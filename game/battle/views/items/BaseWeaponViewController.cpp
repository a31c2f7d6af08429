#include "game/battle/views/items/BaseWeaponViewController.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "game/animation/rig/trailing/GravitySwinger.h"
#include "game/assets/AssetManager.h"
#include "game/assets/RenderController.h"
#include "game/battle/views/items/parts/EmissionMaterialAsset.h"
#include "game/battle/views/items/parts/WeaponSkinDataAsset.h"
#include "game/battle/weapons/BattleWeaponParts.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/Utils.h"

using namespace engine;

void BaseWeaponViewController::SetWeaponInfo(const std::string& systemName, ::WeaponType weaponType) {
  SystemName = systemName;
  _context.weaponType = WeaponType = weaponType;
}

// Updates the context on each call, because parts may be attached before the model was ever active.
WeaponViewStateContext& BaseWeaponViewController::Context() {
  _context.IsfirstLook = PartsLook() == WeaponPartViewController::Look::kFirst;
  _context.correctionRotation = RotationCorrection;
  _context.containerTransform = _context.IsfirstLook ? &Owner() : nullptr;
  return _context;
}

// --- Slots

WeaponSlotController* BaseWeaponViewController::SlotsOrError() const {
  if (!slotController) Log::Error("Slot controller is null");
  return slotController.Get();
}

WeaponViewSlot* BaseWeaponViewController::Slot(WeaponPartType slotType) const {
  return SlotsOrError() ? slotController->TryGetSlotData(slotType) : nullptr;
}

WeaponPartViewController* BaseWeaponViewController::AttachedPart(WeaponPartType slotType) const {
  return SlotsOrError() ? slotController->TryGetAttachedPart(slotType) : nullptr;
}

bool BaseWeaponViewController::ImpliesSniperOverlay() const {
  const auto* const optic = dynamic_cast<OpticPartViewController*>(AttachedPart(WeaponPartType::OPTIC));
  return optic && optic->IsNeedGUIOverlay;
}

SceneObject* BaseWeaponViewController::ShotTarget() const {
  return SlotsOrError() ? slotController->ShotTarget() : nullptr;
}

SceneObject* BaseWeaponViewController::AimTarget() const {
  return SlotsOrError() ? slotController->AimTarget() : nullptr;
}

SceneObject* BaseWeaponViewController::BulletTarget() const {
  return SlotsOrError() ? slotController->BulletTarget() : nullptr;
}

// --- Parts

bool BaseWeaponViewController::ShowsPart(WeaponPartType type) const {
  return type != WeaponPartType::MAGAZINE && type != WeaponPartType::AMMO;
}

// Attaches a trinket so that it swings when the weapon moves.
static void AttachCharm(SceneObject& charm, SceneObject& from) {
  charm.SetLocalEulerAngles({0, 180, 0});
  auto* swinger = charm.GetComponent<GravitySwinger>();
  if (!swinger) swinger = &charm.AddComponent<GravitySwinger>();
  swinger->SetMainConnector(&from);
}

WeaponPartViewController* BaseWeaponViewController::Attach(const std::string& systemName, WeaponPartType type,
                                                           int layer) {
  if (!ShowsPart(type)) return nullptr;
  _context.UpdateAtachment(type, true);
  if (type == WeaponPartType::SKIN) {
    _currentWeaponSkinSystemName = systemName;
    RefreshView();
    return nullptr;
  }
  if (!slotController) {
    Log::Error("[BaseWeaponViewController.Attach] {0} slot controller is NULL", systemName);
    return nullptr;
  }
  WeaponViewSlot* const slot = slotController->TryGetSlotData(type);
  WeaponPartViewController* const part = slot && slot->slotContainer ? LoadPart(systemName, layer) : nullptr;
  if (!part) return nullptr;
  if (!FitRail(*slot, *part, layer)) {
    part->OnPartDetach();
    ReleaseWeaponPart(part->Owner(), systemName);
    return nullptr;
  }
  part->InitAdditionalEffects(Context());
  slot->Attach(*part, {this, &BaseWeaponViewController::ReleaseWeaponPart});
  if (type == WeaponPartType::TRINKET) AttachCharm(part->Owner(), *slot->slotContainer);
  OnPartsChanged();
  return part;
}

void BaseWeaponViewController::Attach(BattleWeaponPart& part, int layer) {
  part.weaponPartView = Attach(part.SystemName, part.PartType, layer);
}

WeaponPartViewController* BaseWeaponViewController::LoadPart(const std::string& systemName, int layer) {
  WeaponPartViewController* const part = WeaponPartViewController::Load(PartsLook(), systemName);
  if (!part) return nullptr;
  Paint(*part);
  if (Configuration::MaintainEquipmentLayers) Utils::SetLayerRecursively(part->Owner(), layer);
  part->OnPartAttach(_emissionAnimator);
  return part;
}

// Whether the part can be attached to this slot. On a lateral rail, a part that does not fit gets a holder.
bool BaseWeaponViewController::FitRail(WeaponViewSlot& slot, const WeaponPartViewController& part, int layer) {
  using enum WeaponPartBindingType;
  if (part.Compatibility == Any || slot.slotCompatibility == Any || part.Compatibility == slot.slotCompatibility) {
    return true;
  }
  if (slot.slotCompatibility != Lateral) return false;
  if (slot.IsExtended()) return true;
  const auto* const holder = dynamic_cast<ExtendPartViewController*>(LoadPart("SightHolder", layer));
  if (!holder || !holder->extendContainer) return false;
  holder->Owner().SetName("SightHolder");
  slot.ExtendSlot(holder->Owner(), WeaponViewSlot(*holder->extendContainer));
  return true;
}

void BaseWeaponViewController::ReleaseWeaponPart(SceneObject& obj, const std::string& systemName) {
  WeaponPartViewController::Release(PartsLook(), obj, systemName);
}

void BaseWeaponViewController::Dettach(WeaponPartType slotType) {
  _context.UpdateAtachment(slotType, false);
  if (slotType == WeaponPartType::SKIN) return _currentWeaponSkinSystemName.clear();
  if (!AttachedPart(slotType)) return;
  Slot(slotType)->Dettach({this, &BaseWeaponViewController::ReleaseWeaponPart});
  OnPartsChanged();
}

void BaseWeaponViewController::DettachAll() {
  Dettach(WeaponPartType::SKIN);
  if (!slotController) return;
  for (const WeaponViewSlotWrap& slot : slotController->weaponSlots) Dettach(slot.type);
}

void BaseWeaponViewController::AddToPool() {
  DettachAll();
  _disguise.clear();
  RefreshView();
}

// --- Skin: a paint file for the models of all weapons, or a material for this weapon

void BaseWeaponViewController::SetDisguise(const std::string& paints) {
  if (std::exchange(_disguise, paints) != paints) RefreshView();
}

void BaseWeaponViewController::RefreshView() {
  const std::string& skin = _currentWeaponSkinSystemName;
  _paints = !skin.empty() && Script::Load("Models/Skins/" + skin) ? "Models/Skins/" + skin : "";
  if (!_disguise.empty()) _paints = _disguise;
  _emissionAnimator.RemoveByRenderController(renderController.Get());
  for (const auto& [visual, material] : std::exchange(_coveredMaterials, {})) {
    if (visual) visual->SetSharedMaterial(material.Get());
  }
  PaintAll();
  OnPartsChanged();

  _skinLoad.Cancel();
  if (!_paints.empty()) return;
  const IAssetLoader& materials = *AssetManager::Instance().GetLoader(AssetGroupType::WeaponMaterial);
  _skinLoad = materials.LoadAsync<Asset>(SystemName + "/" + (skin.empty() ? SystemName : skin),
                                         {this, &BaseWeaponViewController::OnLoadWeaponSkin});
}

void BaseWeaponViewController::PaintAll() const {
  if (renderController) Paint(*renderController);
  if (!slotController) return;
  for (const WeaponViewSlotWrap& slot : slotController->weaponSlots) {
    if (WeaponPartViewController* const part = slot.slotData.CurrentAttachedPartView()) Paint(*part);
  }
}

// Applies the skin's paints to a model. Loading a model with other paints takes too long for a frame of the battle.
// Until it is done, the model keeps its current paints.
void BaseWeaponViewController::Paint(Component& on) const {
  ModelInstance* const model = on.Owner().GetComponentInChildren<ModelInstance>(true);
  if (!model || model->SkinPath() == _paints) return;
  const std::string& path = model->ModelPath();
  if (PartsLook() != WeaponPartViewController::Look::kMenu && !Model::IsLoaded(path, _paints)) {
    return Model::LoadAsync(path, _paints, {this, [this, path, paints = _paints] {
                                              if (_paints == paints && Model::Load(path, paints)) PaintAll();
                                            }});
  }
  model->SetSkin(_paints);
  // A model with other paints may have other renderers.
  if (RenderController* const renderers = on.GetComponent<RenderController>()) renderers->DoFind();
}

void BaseWeaponViewController::OnLoadWeaponSkin(Asset* asset) {
  if (!asset && _currentWeaponSkinSystemName.empty()) return;  // the model keeps its own paints
  if (!asset) {
    return Log::Error("[BaseWeaponViewController] OnLoadWeaponSkin obj is null _systemName:{0} skinName:{1} ",
                      SystemName, _currentWeaponSkinSystemName);
  }
  if (!renderController) return;
  for (const Ref<Visual>& visual : renderController->All()) {
    if (visual) _coveredMaterials.emplace_back(visual, visual->SharedMaterial());
  }
  if (const auto* const skin = dynamic_cast<WeaponSkinDataAsset*>(asset); skin && skin->material) {
    _paintedMaterial = std::make_shared<Material>(*skin->material);
    _paintedMaterial->SetMainTexture(skin->tiledTex.Get());
    if (skin->tiledSpec) _paintedMaterial->SetTexture("_SpeTex", skin->tiledSpec.Get());
    _paintedMaterial->SetMainTextureScale(skin->tilling);
    renderController->ApplyMaterial(skin->material.Get());
    renderController->ApplyMaterialNameFiltered(_paintedMaterial.get(), [](const Visual& visual) {
      return visual.Owner().Name().find("paintpart") != std::string::npos;
    });
  } else if (const auto* const glowing = dynamic_cast<EmissionMaterialAsset*>(asset)) {
    renderController->ApplyMaterial(glowing->material());
    if (glowing->emissionEnabled()) {
      _emissionAnimator.AddByRenderController(*renderController, glowing->emissionAnimatorData());
    }
  } else {
    renderController->ApplyMaterial(dynamic_cast<Material*>(asset));
  }
}

// --- Animator

// Sets the speed of the weapon's own running animation. It stays off if the server's config enables camera shake for a
// running weapon.
void BaseWeaponViewController::SetSpeed(float speed) {
  static const AnimatorName kSpeed = "Speed";
  Animator* const own = animator();
  if (own && own->Owner().IsActive() && Configuration::CameraWeaponRunShake < 0) own->SetFloat(kSpeed, speed);
}

bool BaseWeaponViewController::EventSystemState() const {
  return animator() && animator()->LayerWeight(0) > 0;
}

void BaseWeaponViewController::EnableEventSystem() {
  if (animator()) animator()->SetLayerWeight(0, 1);
}

ENGINE_DESCRIBE(BaseWeaponViewController) {
  using Self = BaseWeaponViewController;
  is.Fields<&Self::SystemName, &Self::WeaponType, &Self::isZoomEnabled, &Self::isAutoshotEnabled,
            &Self::needBoltAfterShot, &Self::RotationCorrection, &Self::CameraZoomOffset, &Self::renderController,
            &Self::slotController>();
}
