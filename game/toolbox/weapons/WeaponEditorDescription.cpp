/*
 * Finds the nodes of a weapon model that hold its parts, and builds the folders in which effects
 * are stored. FindSlotContainer picks one of the Get functions by part type, and each of those
 * searches the model for one fixed name. The effect folders are made by appending text to an
 * EffectPath, which updates its location on the disk with each change.
 */
#include "game/toolbox/weapons/WeaponEditorDescription.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"
#include "game/core/utils/Utils.h"

using namespace engine;

EffectPath::EffectPath(std::string path, std::string extension) : extension(std::move(extension)) {
  SetPath(std::move(path));
}

void EffectPath::SetPath(std::string path) {
  _path = std::move(path);
  // The parent is used because `_path` already begins with the assets folder: with the root
  // "/game/Assets", the path "Assets/Sounds/" becomes "/game/Assets/Sounds/". An absolute `_path`
  // would replace the root entirely.
  fullPath = std::filesystem::path(Resources::Root()).parent_path() / _path;
}

namespace WeaponEditorDescription::WeaponDescription {

SceneObject* FindSlotContainer(SceneObject& weapon, WeaponPartType type) {
  using enum WeaponPartType;
  // A new slot type needs a row here; without one, its search ends in the error below.
  constexpr std::pair<WeaponPartType, SceneObject* (*)(SceneObject&)> kSearches[] = {{OPTIC, &GetOptic},
                                                                                     {MUZZLE, &GetSuppressor},
                                                                                     {UNDERBARREL, &GetFLLS},
                                                                                     {BUTT, &GetButt},
                                                                                     {TRINKET, &GetAttachment}};
  for (const auto& [slotType, search] : kSearches) {
    // Null if the model lacks the node; that case is not logged here.
    if (slotType == type) return search(weapon);
  }
  Log::Error("cant find transform for slot type: {0}", type);
  return nullptr;
}

SceneObject* GetOptic(SceneObject& weapon) {
  return Utils::FindTransformRecursively(weapon, Optic_dummy_name);
}
SceneObject* GetSuppressor(SceneObject& weapon) {
  return Utils::FindTransformRecursively(weapon, Suppressor_dummy_name);
}
SceneObject* GetFLLS(SceneObject& weapon) {
  return Utils::FindTransformRecursively(weapon, FLLS_dummy_name);
}
SceneObject* GetButt(SceneObject& weapon) {
  return Utils::FindTransformRecursively(weapon, Butt_dummy_name);
}
SceneObject* GetAttachment(SceneObject& weapon) {
  return Utils::FindTransformRecursively(weapon, Attachment_dummy_name);
}

EffectPath GetPathToEffect(std::string startFolder, WeaponEffectType effectType, AnimationBindType bindType,
                           std::string defaultExtension) {
  using enum WeaponEffectType;
  // Bullets have one folder for all looks, so `bindType` and `defaultExtension` have no effect on
  // them.
  if (effectType == BulletEffect) return {startFolder + "WeaponEffects/Bulets/", "prefab"};
  EffectPath path(std::move(startFolder), std::move(defaultExtension));
  // Has no slash at the end, because the look completes the folder name: "Effects" and "Enemy/"
  // become "EffectsEnemy/".
  if (effectType == MuzzleEffect) path = {path.path() + "WeaponEffects/Effects", "prefab"};
  if (effectType == SoundEffect) path = {path.path() + "Sounds/Sounds", "wav"};
  // Sounds use the "Me/" folder for the third look too, so both looks share "Sounds/SoundsMe/".
  if (bindType == AnimationBindType::ThirdLook) return path + (effectType == SoundEffect ? "Me/" : "Enemy/");
  return bindType == AnimationBindType::FirtsLook ? path + "Me/" : path;
}

std::string BuildPathByEffectType(std::string_view partialPath, WeaponEffectType effectType) {
  // The same sound folder that GetPathToEffect builds, but without a start folder.
  return effectType == WeaponEffectType::SoundEffect ? "Sounds/SoundsMe/" + std::string(partialPath) : "";
}

}  // namespace WeaponEditorDescription::WeaponDescription
