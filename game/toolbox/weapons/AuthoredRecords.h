/*
 * Defines the records for authored weapon data. Two classes extend the common event data of clips,
 * one asset holds the recoil of a weapon, and another holds the placement of weapons in a viewer.
 * The shake data stores the flat box and radius types, which CameraShakeParameters converts with
 * SetSpotVector and SetRadiusVector.
 */
#pragma once

#include <map>
#include <string>

#include "game/animation/states/AnimationEventData.h"
#include "game/animation/states/TargetAnimationCurve.h"
#include "game/core/types/ItemTypes.h"
#include "game/toolbox/weapons/CameraShakeParameters.h"

// --- data of clip events

class GlobalEventData : public BaseEventData {
 public:
  AnimationEventCustomParameter parameter;
  static void Describe(engine::ClassBuilder<GlobalEventData>& is);
};

class SwitcherEventData : public BaseEventData {
 public:
  bool state = false;
  static void Describe(engine::ClassBuilder<SwitcherEventData>& is);
};

// --- camera shake of a shot

struct DefaultWeaponCameraShotShakeData {
  float ShakeReturn = 0;
  bool LimitReturn = false, Random = false, Additive = false;
  // The box and the radius below are both stored whatever the type is. With None,
  // CameraShakeParameters chooses no offset.
  ShakeSettingType ShakeType = ShakeSettingType::None;
  WeaponCameraShakeSpot WeaponSpreadSpot;
  WeaponCameraShakeRadius WeaponSpreadRadius;
  static void Describe(engine::ClassBuilder<DefaultWeaponCameraShotShakeData>& is);
};

class WeaponRecoilData : public engine::Asset {
 public:
  // There are separate curves for aiming with and without an optic.
  TargetAnimationCurve zoomRecoilCurve, zoomRecoilWithOpticCurve;
  DefaultWeaponCameraShotShakeData defualtShotSpreadData;
  static void Describe(engine::ClassBuilder<WeaponRecoilData>& is);
};

// --- position of an item in a viewer

struct TransformSerialization {
  // Only the rotation around the y axis is stored, while GrenadeSettingSerialization has offsets
  // for three axes.
  engine::Vec3 position;
  float yRotation = 0;  // degrees
  // The neutral scale is 1, because 0 would make the item vanish.
  engine::Vec3 scale{1, 1, 1};
  static void Describe(engine::ClassBuilder<TransformSerialization>& is);
};

struct GrenadeSettingSerialization {
  engine::Vec3 positionOffset, rotationOffset;
  // A factor for all axes, in contrast to the scale per axis in TransformSerialization.
  float scaleMult = 1;
  static void Describe(engine::ClassBuilder<GrenadeSettingSerialization>& is);
};

using WeaponModsSerializedDictionary = std::map<WeaponPartType, TransformSerialization>;

struct WeaponSettingSerialization {
  TransformSerialization defaultContainerTransformSettings;
  float mainScaleMultiplier = 1;
  // The default is 0, which is not a usable angle of view, so a real value has to come from the
  // data.
  float mainFov = 0;
  // Holds at most one placement per part type. A type without an entry has no placement of its own
  // here.
  WeaponModsSerializedDictionary containerMods;  // by part type: position while such a part is displayed
  static void Describe(engine::ClassBuilder<WeaponSettingSerialization>& is);
};

using WeaponShopSettingsSerializedDictionary = std::map<std::string, WeaponSettingSerialization>;

class WeaponShopSettings : public engine::Asset {
 public:
  // A lookup needs the exact system name, since std::map compares strings by case.
  WeaponShopSettingsSerializedDictionary data;  // by the weapon's system name
  static void Describe(engine::ClassBuilder<WeaponShopSettings>& is);
};
