#include "game/battle/views/wear/WearMakers.h"

#include <map>

#include "engine/base/Format.h"
#include "engine/model/Model.h"
#include "engine/model/ModelInstance.h"
#include "engine/model/Script.h"
#include "engine/scene/Template.h"
#include "game/animation/rig/trailing/TailSolver.h"
#include "game/assets/AssetManager.h"
#include "game/battle/views/wear/AccessoryModels.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"

using namespace engine;

namespace {

std::string WearNameOf(std::string_view path) {
  return std::string(path.substr(path.rfind('/') + 1));
}

bool IsFirstLookPath(std::string_view path) {
  return path.starts_with("firstlook/");
}

// Returns the path of a wear item's model. Empty if there is no such file.
std::string WearModelOf(const std::string& wear) {
  const std::string path = "Models/Wears/" + wear;
  return !wear.empty() && Script::Load(path) ? path : "";
}

// Returns the path of a fighter's model. Empty if the file is not one. This must be checked, because the skin's name
// comes from a server, and the folder also has single pieces of fighters.
std::string FighterModelOf(std::string_view path) {
  const std::string file = FighterModelPath(path);
  const Model* const model = Script::Load(file) ? Model::Load(file) : nullptr;
  const bool isFighter = model && model->FindNode(IsFirstLookPath(path) ? "HandPelvis" : "CATRigPelvis") >= 0;
  return isFighter && model->TriangleCount() > 0 ? file : "";
}

// The asset of this class for the path. It is kept until the process ends.
template <class T>
T& FindOrCreateWearAsset(std::string_view path) {
  static auto& made = *new std::map<std::string, T, std::less<>>;
  T& asset = made[std::string(path)];
  asset.SetName(WearNameOf(path));
  return asset;
}

Object* MakeSkinMeshes(std::string_view path, const ClassInfo& type) {
  const std::string model = &type == &ClassOf<SkinAsset>() ? FighterModelOf(path) : "";
  if (model.empty()) return nullptr;
  MeshSetAsset& meshes = FindOrCreateWearAsset<MeshSetAsset>(path);
  meshes.model = model;
  SkinAsset& skin = FindOrCreateWearAsset<SkinAsset>(path);
  skin.attachments = {{SkinWearType::Shirts, &meshes}, {SkinWearType::Pants, &meshes}};
  return &skin;
}

// Returns the paints of a fighter's skin, or of a disguise, which consists only of paints. Null for any other asset.
Object* MakeSkinPaints(std::string_view path, const ClassInfo& type) {
  const std::string disguise = "Models/Disguises/" + WearNameOf(path);
  const bool isFighter = !FighterModelOf(path).empty();
  if (&type != &ClassOf<SkinMaterialAsset>() || (!isFighter && !Script::Load(disguise))) return nullptr;
  PaintsAsset& own = FindOrCreateWearAsset<PaintsAsset>(path);
  if (!isFighter) own.paints = disguise;
  SkinMaterialAsset& skin = FindOrCreateWearAsset<SkinMaterialAsset>(path);
  skin.attachments = {{SkinWearType::Shirts, &own}, {SkinWearType::Pants, &own}, {SkinWearType::Gloves, &own}};
  return &skin;
}

Object* MakeGlovesPaints(std::string_view path, const ClassInfo& type) {
  const std::string paints = WearModelOf(WearNameOf(path));
  if (&type != &ClassOf<SkinMaterialAsset>() || paints.empty()) return nullptr;
  PaintsAsset& material = FindOrCreateWearAsset<PaintsAsset>(path);
  material.paints = paints;
  SkinMaterialAsset& gloves = FindOrCreateWearAsset<SkinMaterialAsset>(path);
  gloves.attachments = {{SkinWearType::Gloves, &material}};
  return &gloves;
}

Object* MakeGlovesMeshes(std::string_view path) {
  SkinAsset& gloves = FindOrCreateWearAsset<SkinAsset>(path);
  gloves.attachments = {{SkinWearType::Gloves, &FindOrCreateWearAsset<MeshSetAsset>(path)}};
  return &gloves;
}

// Whether a pack or a vest is shown on fighters. A vest would hide the team's colours, so only models with straps are.
bool HasStraps(const std::string& model) {
  return !model.empty() && Model::Load(model)->FindNode("Straps") >= 0;
}

PhysicsAccessory& MakeDetachable(SceneObject& mask) {
  BoxCollider& box = mask.AddComponent<BoxCollider>();
  box.SetBox({0, -0.02f, 0.05f}, {0.17f, 0.16f, 0.14f});
  box.SetEnabled(false);
  Rigidbody& body = mask.AddComponent<Rigidbody>();
  body.mass = 14;  // kilograms; heavier than a real mask, because the impulse of a shot is meant for a body
  body.angularDrag = 0.4f;
  body.bounciness = 0.3f;
  body.interpolates = true;
  body.SetKinematic(true);
  PhysicsAccessory& physics = mask.AddComponent<PhysicsAccessory>();
  physics.SetFields(box, body);
  return physics;
}

// Makes an accessory's aerial flexible. The model's nodes Aerial1, Aerial2 and so on are the joints of the aerial.
void MakeAerialWhip(const ModelInstance& model) {
  std::vector<Ref<SceneObject>> joints;
  while (SceneObject* const joint = model.FindNode(Format("Aerial{0}", joints.size() + 1))) joints.emplace_back(joint);
  if (joints.size() < 2) return;
  TailSolver& whip = joints.front()->Parent()->AddComponent<TailSolver>();
  whip.joints = std::move(joints);
  whip.smoothing = 0.02f;
}

Object* MakeAccessory(std::string_view path, CCWearType type, const std::string& model) {
  const std::string made = Format("OfModels/Wears/{0}", path), name = WearNameOf(path);
  Templates::Define(made, [=](SceneObject& root) {
    SceneObject& seen = SceneObject::Create("Model", &root);
    seen.AddComponent<ModelInstance>().SetModel(model);
    MakeAerialWhip(*seen.GetComponent<ModelInstance>());
    root.AddComponent<BaseAccessoryModel>().FillModel(type == CCWearType::Masks ? &MakeDetachable(seen) : nullptr, name,
                                                      type);
  });
  return Templates::Load(made);
}

// Creates the asset of this class for a wear item, or returns null. `path` is such as "thirdlook/Masks/Mask_Visor".
Object* MakeWear(std::string_view path, const ClassInfo& type) {
  const std::string model = WearModelOf(WearNameOf(path));
  if (model.empty()) return nullptr;
  const auto isOf = [&](CCWearType wear) { return path.find(Format("/{0}/", wear)) != std::string_view::npos; };
  if (isOf(CCWearType::Gloves)) return &type == &ClassOf<SkinAsset>() ? MakeGlovesMeshes(path) : nullptr;
  if (&type != &ClassOf<SceneObject>()) return nullptr;
  if (isOf(CCWearType::Others) && !HasStraps(model)) return nullptr;
  const CCWearType made = isOf(CCWearType::Hats)    ? CCWearType::Hats
                          : isOf(CCWearType::Masks) ? CCWearType::Masks
                                                    : CCWearType::Backpacks;
  return MakeAccessory(path, made, model);
}

[[maybe_unused]] const bool areWearMakersKnown[] = {
    AssetManager::AddMaker(AssetGroupType::SkinPrefab, &MakeSkinMeshes),
    AssetManager::AddMaker(AssetGroupType::SkinMaterial, &MakeSkinPaints),
    AssetManager::AddMaker(AssetGroupType::WearPrefab, &MakeWear),
    AssetManager::AddMaker(AssetGroupType::WearMaterial, &MakeGlovesPaints)};

}  // namespace

const Wear* FindCatalogueWear(int itemID) {
  return FindItem(ShopManager::Instance().Wears, itemID);
}

bool IsSeenOnFighter(const Wear& wear) {
  using enum CCWearType;
  if (wear.WearType == Boots || wear.WearType == Heads) return false;
  return wear.WearType != Others || HasStraps(WearModelOf(wear.SystemName));
}

std::string FighterModelPath(std::string_view path) {
  return (IsFirstLookPath(path) ? "Models/Fighters/Arms/" : "Models/Fighters/") + WearNameOf(path);
}

void PrepareFighterModel(const std::string& skin, const std::string& gloves, BattleTeam team) {
  const std::string path = "Models/Fighters/" + skin;
  if (!Script::Load(path)) return;
  for (const std::string& paints : {std::string(), WearModelOf(gloves)}) {
    Model::Load(path, paints);
    Model::Load(path, PaintOver(paints, SidePaints(team, team == BattleTeam::Swat)));
  }
}

std::string SidePaints(BattleTeam team, bool isEnemy) {
  if (team == BattleTeam::None || isEnemy != (team == BattleTeam::Swat)) return "";
  return isEnemy ? "Models/Fighters/Paints/RedSide" : "Models/Fighters/Paints/BlueSide";
}

std::string SuitPaints(BattleTeam team, bool isEnemy) {
  return isEnemy || team == BattleTeam::None ? "" : "Models/Fighters/Paints/BlueSuit";
}

std::string PaintOver(const std::string& paints, const std::string& upper) {
  return paints.empty() || upper.empty() ? paints + upper : paints + "+" + upper;
}
