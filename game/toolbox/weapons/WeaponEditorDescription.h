/*
 * Names and paths that tie the code to the weapon assets: resource folders, the bones and
 * containers that hold a weapon, and the nodes inside its model. EffectPath keeps a folder in two
 * forms, relative to the project and on the disk, together with the extension of its files. The
 * functions at the end use these names to search a model, or build an EffectPath for an effect.
 * The strings must match the names in the assets exactly as they are spelled here, including
 * unusual spellings.
 */
#pragma once

#include <string>
#include <string_view>

#include "game/animation/states/AnimationEventData.h"
#include "game/core/types/ItemTypes.h"

// The location of an effect's files. `path()` begins with the name of the assets folder, and `fullPath` with the
// location of that folder on the disk.
class EffectPath {
 public:
  // Goes through SetPath, so `fullPath` is valid from the start.
  EffectPath(std::string path, std::string extension);

  const std::string& path() const { return _path; }
  void SetPath(std::string path);
  // Appends the text as it is, without a slash. This allows "Sounds/Sounds" and "Me/" to make
  // "Sounds/SoundsMe/", but a real subfolder needs its own slashes.
  void AddDirectory(std::string_view name) { SetPath(_path + std::string(name)); }
  // Takes the left side by value, so the original path is unchanged. The extension is kept.
  friend EffectPath operator+(EffectPath path, std::string_view name) {
    path.AddDirectory(name);
    return path;
  }

  // Derived from the path: SetPath and AddDirectory overwrite a value that is assigned here
  // directly.
  std::string fullPath;
  std::string extension;  // without the dot

 private:
  std::string _path;
};

namespace WeaponEditorDescription {

using Text = const std::string_view;

namespace EditorDescription {
inline constexpr Text Weapon_Editor_Scene_Path = "Assets/WeaponEditorMisc/";
inline constexpr Text Weapon_Editor_Scene_Name = "WeaponEditorScene";
}  // namespace EditorDescription

namespace WeaponDescription {

// --- folders
inline constexpr Text WeaponPart_Texture_Loading_Path = "WeaponParts/Textures/";
inline constexpr Text Accessories_Texture_Loading_Path = "Accessories/Textures/";
inline constexpr Text Weapon_Texture_Loading_Path = "Weapons/Textures/";
inline constexpr Text DynamicLoadingWeaponPartPath = "WeaponParts/";
inline constexpr Text DynamicLoadingGrenadePath = "Grenades/Prefabs/";
inline constexpr Text DynamicLoadingAccessoryPath = "Accessories/";
inline constexpr Text DynamicLoadingFirstLookWeaponPath = "Weapons/firstlook/";

// --- objects that hold a weapon
inline constexpr Text Right_Container_Name = "CATRigRWeapons", Left_Container_Name = "CATRigLWeapons";
inline constexpr Text Right_ContainerVYR_Name = "HandRArmPalm", Left_ContainerVYR_Name = "HandLArmPalm";
// The last part repeats Right_ContainerVYR_Name; if the bone is renamed, both have to change.
inline constexpr Text FirstLook_Path_to_Right_WeaponContainerVYR =
    "HandPelvis/HandRArmCollarbone/HandRArm1/HandRArm21/HandRArm22/HandRArmPalm";
inline constexpr Text FirstLook_Path_to_Left_WeaponContainerVYR =
    "HandPelvis/HandLArmCollarbone/HandLArm1/HandLArm21/HandLArm22/HandLArmPalm";
// A std::string, unlike the names above, because the longer paths below are joined from it with
// `+`. These paths must stay in this order, since each joined one reads an earlier one when it is
// initialised.
inline const std::string ThirdLook_Path_To_Right_WeaponVYR_Container =
    "CATRigPelvis/CATRigSpine0/CATRigSpine1/CATRigSpine2/CATRigRibcage/"
    "CATRigRArmCollarbone/CATRigRArm1/CATRigRArm2/CATRigRArmPalm";
inline const std::string ThirdLook_Path_To_Left_WeaponVYR_Container =
    "CATRigPelvis/CATRigSpine0/CATRigSpine1/CATRigSpine2/CATRigRibcage/"
    "CATRigLArmCollarbone/CATRigLArm1/CATRigLArm2/CATRigLArmPalm";
// Goes one level deeper than the path it extends, to the object called Right_Container_Name.
inline const std::string ThirdLook_Path_To_Right_Weapon_Container =
    ThirdLook_Path_To_Right_WeaponVYR_Container + "/CATRigRWeapons";
inline const std::string ThirdLook_Path_To_Left_Weapon_Container =
    ThirdLook_Path_To_Left_WeaponVYR_Container + "/CATRigLWeapons";
// Lies below the left weapon container, so a change to the left arm's path moves this one too.
inline const std::string ThirdLook_Path_To_Shield_Container_Container =
    ThirdLook_Path_To_Left_Weapon_Container + "/ShieldContainer";

// --- nodes of a weapon's model
inline constexpr Text Standart_Weapon_Helper_Prefix = "Dummy_";
inline constexpr Text Standart_Weapon_Target_Name = "Dummy_target", Standart_Side_Target_Name = "Dummy_side";
inline constexpr Text Standart_Weapon_Bullet_dummy_Name = "Dummy_bullet";
// Contains Standart_Weapon_Helper_Prefix written out; changing that constant does not change these
// names.
inline constexpr Text Optic_dummy_name = "Dummy_optical", FLLS_dummy_name = "Dummy_FLLS";
inline constexpr Text Suppressor_dummy_name = "Dummy_suppressor", Attachment_dummy_name = "Dummy_attachment";
inline constexpr Text Butt_dummy_name = "Dummy_butt";
inline constexpr Text DummyDefaultName = "Dummy_default", DummyAttachedName = "Dummy_attached";
inline constexpr Text Empty_Dummy_Delete_Name = "delete", Bullet_Dummy_Name = "bullet";
inline constexpr Text LOD0_Sufix = "lod0", LOD1_Sufix = "lod1", LOD2_Sufix = "lod2", optics_Sufix = "optical";
inline constexpr Text triggerPartName = "trigger", boltPartName = "bolt", magazinePartName = "magazine";

// Returns the first node whose name contains the name of the type's slot, or null. Logs an error if the type has no
// slot.
engine::SceneObject* FindSlotContainer(engine::SceneObject& weapon, WeaponPartType type);
// This and the next four are the searches behind FindSlotContainer, for callers that know the
// slot. They return null if the model has no such node.
engine::SceneObject* GetOptic(engine::SceneObject& weapon);
engine::SceneObject* GetSuppressor(engine::SceneObject& weapon);
engine::SceneObject* GetFLLS(engine::SceneObject& weapon);
engine::SceneObject* GetButt(engine::SceneObject& weapon);
engine::SceneObject* GetAttachment(engine::SceneObject& weapon);

// The folder depends on the effect and the look, and `startFolder` must end in "/". For example,
// "Assets/" with MuzzleEffect and ThirdLook gives "Assets/WeaponEffects/EffectsEnemy/" and
// "prefab". `defaultExtension` remains only for types other than bullet, muzzle and sound.
EffectPath GetPathToEffect(std::string startFolder, WeaponEffectType effectType, AnimationBindType bindType,
                           std::string defaultExtension);
// Returns an empty string for all types except sounds.
std::string BuildPathByEffectType(std::string_view partialPath, WeaponEffectType effectType);

}  // namespace WeaponDescription
}  // namespace WeaponEditorDescription
