#include "game/battle/views/wear/WearSlotsControler.h"

#include <algorithm>
#include <map>

#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/Visual.h"
#include "game/battle/views/wear/RespawnShaderAnimator.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/core/types/TeamUtils.h"

using namespace engine;

namespace {

// Returns a copy of the material with a rim light. The copies are never freed, like a model's own materials.
Material* WithRimLight(const Material& plain) {
  static auto& made = *new std::map<const Material*, Material>;
  const auto [entry, isNew] = made.try_emplace(&plain, plain);
  if (isNew) RimSettings::AddRim(entry->second);
  return &entry->second;
}

}  // namespace

// --- WearSlotsControler

WearSlot* WearSlotsControler::Find(SkinWearType type) {
  const auto slot = std::ranges::find(_wearSlots, type, &WearSlot::type);
  return slot != _wearSlots.end() ? &*slot : nullptr;
}

void WearSlotsControler::CleanSlots() {
  for (WearSlot& slot : _wearSlots) slot = {slot.type, slot.isOn};
  Refresh();
}

void WearSlotsControler::CleanSlot(SkinWearType type) {
  if (WearSlot* const slot = Find(type)) *slot = {slot->type, slot->isOn};
  Refresh();
}

void WearSlotsControler::SetSlotState(SkinWearType type, bool isOn) {
  if (WearSlot* const slot = Find(type)) slot->isOn = isOn;
  Refresh();
}

void WearSlotsControler::SetSlotsState(bool isOn) {
  for (WearSlot& slot : _wearSlots) slot.isOn = isOn;
  Refresh();
}

void WearSlotsControler::SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) {
  if (WearSlot* const slot = Find(Utils::GetSkinWearByTeam(enableSkinTeam))) slot->isOn = true;
  SetSlotState(Utils::GetSkinWearByTeam(disableSkinTeam), false);
}

void WearSlotsControler::ApplyMaterial(SkinWearType type, PaintsAsset* material) {
  if (WearSlot* const slot = Find(type); slot && material) slot->material = material;
  Refresh();
}

void WearSlotsControler::ApplyMesh(SkinWearType type, MeshSetAsset* meshSet) {
  if (WearSlot* const slot = Find(type); slot && meshSet) slot->meshSet = meshSet;
  Refresh();
}

void WearSlotsControler::RemoveMesh(SkinWearType type) {
  if (WearSlot* const slot = Find(type)) slot->meshSet = nullptr;
  Refresh();
}

void WearSlotsControler::SetCostume(Costume costume) {
  _costume = std::move(costume);
  Refresh();
}

void WearSlotsControler::Refresh() {
  const auto skin = std::ranges::find_if(
      _wearSlots, [](const WearSlot& slot) { return slot.isOn && Utils::IsSkinWearIsSkin(slot.type); });
  if (skin != _wearSlots.end()) Wear(*skin);
  for (Visual* visual : Visuals()) visual->SetEnabled(skin != _wearSlots.end());
}

void WearSlotsControler::Wear(const WearSlot& skin) {
  ModelInstance* const instance = GetComponent<ModelInstance>();
  if (!instance || !skin.meshSet) return;
  // Apply the gloves' paints even if their slot is inactive, because the model always has gloves, and must be rebuilt
  // for other paints.
  const auto paintsOf = [](const WearSlot& slot) { return slot.material ? slot.material->paints : std::string(); };
  std::string paints = paintsOf(*Find(SkinWearType::Gloves));
  if (paints.empty()) paints = paintsOf(skin);
  // A suit has its own gloves.
  paints = _costume.model.empty() ? PaintOver(paints, sidePaints) : suitPaints;
  if (!_costume.paints.empty()) paints = _costume.paints;
  const std::string& model = _costume.model.empty() ? skin.meshSet->model : _costume.model;
  if (model == instance->ModelPath() && paints == instance->SkinPath()) return;
  // Loading a costume takes too long for a frame of the battle. Until it is loaded, the appearance does not change.
  if (_costume != Costume() && !Model::IsLoaded(model, paints)) {
    return Model::LoadAsync(model, paints, {this, [this, model, paints] {
                                              if (Model::Load(model, paints)) Refresh();
                                            }});
  }

  const Visual* const before = GetComponent<Visual>();
  const bool castsShadow = !before || before->castsShadow, liesInFront = before && before->liesInFront;
  if (!instance->SetModel(model, paints)) return;
  for (Visual* visual : Visuals()) {
    visual->castsShadow &= castsShadow;
    visual->liesInFront = liesInFront;
  }
  FinishModel();
  OnModelChanged();
}

std::vector<Visual*> WearSlotsControler::Visuals() const {
  std::vector<Visual*> visuals;
  const ModelInstance* const instance = GetComponent<ModelInstance>();
  const Model* const model = instance ? Model::Load(instance->ModelPath(), instance->SkinPath()) : nullptr;
  if (!model) return visuals;
  for (const Model::Node& node : model->nodes) {
    if (node.looks.empty()) continue;
    const SceneObject* const object = node.parent < 0 ? &Owner() : instance->FindNode(node.name);
    if (object) std::ranges::copy(object->GetComponents<Visual>(), std::back_inserter(visuals));
  }
  return visuals;
}

ENGINE_DESCRIBE(WearSlotsControler) {}

ENGINE_DESCRIBE(FirstLookWearController) {
  is.Base<WearSlotsControler>();
}

// --- ThirdLookWearSlotsControler

void ThirdLookWearSlotsControler::InitHolders() {
  const ModelInstance& model = *GetComponent<ModelInstance>();
  headSlot = {CCWearType::Masks, &SceneObject::Create("HeadSlot", model.FindNode("Mask"))};
  hatSlot = {CCWearType::Hats, &SceneObject::Create("HatSlot", model.FindNode("Mask"))};
  backPackSlot = {CCWearType::Backpacks, &SceneObject::Create("BackpackSlot", model.FindNode("Backpack"))};
  FinishModel();
}

void ThirdLookWearSlotsControler::CleanSlots() {
  WearSlotsControler::CleanSlots();
  for (SkinSlot* slot : {&headSlot, &hatSlot, &backPackSlot}) {
    if (BaseAccessoryModel* const model = slot->Detach()) SceneObject::DestroyNow(&model->Owner());
  }
  ShowOwnFaceGear();
}

void ThirdLookWearSlotsControler::OLD_AttachHeadSlot(BaseAccessoryModel& model) {
  headSlot.Detach();
  headSlot.Attach(model);
  ShowOwnFaceGear();
}

void ThirdLookWearSlotsControler::OLD_DettachHeadSlot(bool destroyPart) {
  if (BaseAccessoryModel* const model = headSlot.Detach(); model && destroyPart) SceneObject::Destroy(&model->Owner());
  ShowOwnFaceGear();
}

void ThirdLookWearSlotsControler::AttachHat(BaseAccessoryModel& model) {
  hatSlot.Detach();
  hatSlot.Attach(model);
  ShowOwnFaceGear();
}

void ThirdLookWearSlotsControler::DetachHat() {
  hatSlot.Detach();
  ShowOwnFaceGear();
}

bool ThirdLookWearSlotsControler::OLD_GetHeadSlotState() const {
  return headSlot.mainSlotContainer && headSlot.mainSlotContainer->IsActiveSelf();
}

void ThirdLookWearSlotsControler::OLD_SetHeadSlotState(bool isOn) {
  for (const SkinSlot* slot : {&headSlot, &hatSlot}) {
    if (slot->mainSlotContainer) slot->mainSlotContainer->SetActive(isOn);
  }
  ShowOwnFaceGear();
}

void ThirdLookWearSlotsControler::SetBackpackOffset(const Vec3& offset) {
  if (backPackSlot.mainSlotContainer) backPackSlot.mainSlotContainer->SetLocalPosition(offset);
}

void ThirdLookWearSlotsControler::SetAttachmentState(CCWearType type, bool isShown) {
  for (const SkinSlot* slot : {&headSlot, &hatSlot, &backPackSlot}) {
    if (slot->type == type && slot->currentAttach) slot->currentAttach->Owner().SetActive(isShown);
  }
}

void ThirdLookWearSlotsControler::FinishModel() {
  ShowOwnFaceGear();
  if (!hasRimLight) return;
  for (Visual* visual : Visuals()) {
    for (int slot = 0; slot < visual->MaterialCount(); ++slot) {
      const Material* const material = visual->SharedMaterial(slot);
      if (material && !RimSettings::HasRim(*material)) visual->SetSharedMaterial(WithRimLight(*material), slot);
    }
  }
}

void ThirdLookWearSlotsControler::ShowOwnFaceGear() {
  for (const auto& [node, slot] : {std::pair("Face", &headSlot), std::pair("Cap", &hatSlot)}) {
    SceneObject* const gear = GetComponent<ModelInstance>()->FindNode(node);
    if (gear) gear->SetActive(!slot->currentAttach || !OLD_GetHeadSlotState());
  }
}

ENGINE_DESCRIBE(ThirdLookWearSlotsControler) {
  using Self = ThirdLookWearSlotsControler;
  is.Base<WearSlotsControler>();
  is.Fields<&Self::headSlot, &Self::hatSlot, &Self::backPackSlot, &Self::hasRimLight>();
}
