#pragma once

#include <vector>

#include "engine/storage/Asset.h"
#include "game/animation/rig/PositionAndRotationData.h"
#include "game/animation/states/Vector3AnimationCurve.h"

// The parts of a pose that a modifier moves.
ENGINE_ENUM(ModificationItemID, int32_t, LeftCollarbone, RightCollarbone, LeftEffector, RightEffector, LeftHint,
            RightHint, Head, Neck, Ribcage, Spine2, Spine1, ItemTransform);

// The movement of one part of a pose. A default-constructed one adds nothing.
struct ModifikationKey {
  explicit ModifikationKey(ModificationItemID itemID = {});

  ModificationItemID itemBindID;
  Vector3AnimationCurve positionBindCurve, rotationBindCurve;  // metres and degrees
  static void Describe(engine::ClassBuilder<ModifikationKey>& is);
};

// A movement that is added to a state's pose. Its time runs from 0 to 1 over the duration of the state.
class PoseModifierData : public engine::Asset {
 public:
  const ModifikationKey* FindModKey(ModificationItemID itemID) const;  // the first match, or null
  ModifikationKey& ModKey(ModificationItemID itemID);                  // creates the key if it does not exist
  void AddPositionKey(ModificationItemID itemID, float time, const engine::Vec3& position);
  void AddRotationKey(ModificationItemID itemID, float time, const engine::Vec3& degrees);

  // Zero if the part has no keys. `weight` is clamped to 0 to 1.
  engine::Vec3 GetPositionValue(ModificationItemID itemID, float time, float weight = 1) const;
  engine::Vec3 GetRotationValue(ModificationItemID itemID, float time, float weight = 1) const;
  engine::Quat GetRotationQuaternionValue(ModificationItemID itemID, float time, float weight = 1) const;
  PositionAndRotationData GetTransform(float time, ModificationItemID itemID, float weight = 1) const;

  static ModificationItemID GetSpineIDByIndex(int index);  // from the head down; throws std::out_of_range

  const std::vector<ModifikationKey>& Keys() const { return _modificationKeys; }
  static void Describe(engine::ClassBuilder<PoseModifierData>& is);

 private:
  std::vector<ModifikationKey> _modificationKeys;
};
