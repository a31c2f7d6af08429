#include "game/battle/views/WeaponFitting.h"

#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/render/Visual.h"
#include "game/profile/items/WeaponPartSlot.h"

using namespace engine;
using enum WeaponPartType;

namespace WeaponFitting {

namespace {

constexpr std::pair<WeaponPartType, const char*> kSlots[] = {
    {OPTIC, "Dummy_optical"},     {MUZZLE, "Dummy_suppressor"}, {UNDERBARREL, "Dummy_FLLS"},
    {MAGAZINE, "Dummy_magazine"}, {BUTT, "Dummy_butt"},         {TRINKET, "Dummy_attachment"}};
// The places of a weapon that a part may bring along.
constexpr const char* kMovedPlaces[] = {"Sight", "Dummy_target", "Grip_Left"};
constexpr char kPartObject[] = "Part";

SceneObject* SlotOf(const ModelInstance& weapon, WeaponPartType type) {
  const auto slot = std::ranges::find(kSlots, type, &std::pair<WeaponPartType, const char*>::first);
  return slot != std::end(kSlots) ? weapon.FindNode(slot->second) : nullptr;
}

ModelInstance* PartIn(const SceneObject* slot) {
  const SceneObject* const part = slot ? slot->Find(kPartObject) : nullptr;
  return part ? part->GetComponent<ModelInstance>() : nullptr;
}

std::string PathIfThere(std::string_view folder, std::string_view systemName) {
  const std::string path = std::string(folder) + std::string(systemName);
  return !systemName.empty() && Script::Load(path) ? path : "";
}

void MovePlaces(const ModelInstance& weapon) {
  const Model* const bare = Model::Load(weapon.ModelPath(), weapon.SkinPath());
  for (const char* name : kMovedPlaces) {
    SceneObject* const place = weapon.FindNode(name);
    const int node = bare ? bare->FindNode(name) : -1;  // a weapon that sleeps may be older than its file
    if (!place || node < 0) continue;
    const Model::Node& own = bare->nodes[node];
    place->SetLocalPosition(own.position);
    place->SetLocalRotation(own.rotation);
    for (const auto& [type, slot] : kSlots) {
      const ModelInstance* const part = PartIn(weapon.FindNode(slot));
      const SceneObject* const brought = part ? part->FindNode(name) : nullptr;
      if (brought) place->SetPositionAndRotation(brought->Position(), brought->Rotation());
    }
  }
}

bool Paint(ModelInstance& weapon, const std::string& skin) {
  if (!weapon.SetSkin(skin)) return false;
  for (const auto& [type, slot] : kSlots) {
    if (ModelInstance* const part = PartIn(weapon.FindNode(slot))) part->SetSkin(skin);
  }
  return !skin.empty();
}

bool Mount(const ModelInstance& weapon, SceneObject& slot, const std::string& path) {
  SceneObject::DestroyNow(slot.Find(kPartObject));
  const bool isThere = !path.empty() && Model::Load(path, weapon.SkinPath());
  if (SceneObject* const replaced = slot.Find("Dummy_default")) replaced->SetActive(!isThere);
  if (!isThere) return false;
  const Visual* const body = weapon.Owner().GetComponentInChildren<Visual>(true);
  SceneObject& part = SceneObject::Create(kPartObject, &slot);
  part.SetLayer(slot.Layer());
  part.AddComponent<ModelInstance>().SetModel(path, weapon.SkinPath());
  for (Visual* visual : part.GetComponentsInChildren<Visual>(true)) visual->castsShadow &= !body || body->castsShadow;
  return true;
}

}  // namespace

bool Attach(SceneObject& weapon, WeaponPartType type, std::string_view systemName) {
  ModelInstance* const model = weapon.GetComponentInChildren<ModelInstance>(true);
  if (!model) return false;
  SceneObject* const slot = SlotOf(*model, type);
  const bool isSeen = type == SKIN ? Paint(*model, PathIfThere("Models/Skins/", systemName))
                                   : slot && Mount(*model, *slot, PathIfThere("Models/WeaponParts/", systemName));
  MovePlaces(*model);
  return isSeen;
}

void Detach(SceneObject& weapon, WeaponPartType type) {
  Attach(weapon, type, {});
}

void Fit(SceneObject& weapon, const WeaponPartSlot& parts) {
  for (int number = 1; number <= WeaponPartSlot::SlotsCount; ++number) {
    const auto type = static_cast<WeaponPartType>(number);
    const std::string wanted = parts[type] ? parts[type]->SystemName : "";
    if (Attached(weapon, type) != wanted) Attach(weapon, type, wanted);
  }
}

std::string Attached(const SceneObject& weapon, WeaponPartType type) {
  const ModelInstance* const model = weapon.GetComponentInChildren<ModelInstance>(true);
  if (!model) return {};
  const ModelInstance* const part = PartIn(SlotOf(*model, type));
  const std::string path = type == SKIN ? model->SkinPath() : part ? part->ModelPath() : "";
  return path.substr(path.rfind('/') + 1);
}

}  // namespace WeaponFitting
