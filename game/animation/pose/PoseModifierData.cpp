/*
 * Keeps a pair of curves for the parts of a pose and samples them at a given time. Adding keys
 * goes through ModKey, which creates the entry on first use. Reading goes through FindModKey,
 * which leaves the data unchanged, and a part without an entry yields zero. GetTransform combines
 * the position and the rotation, both scaled by the same weight.
 */
#include "game/animation/pose/PoseModifierData.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Format.h"
#include "game/animation/pose/PoseDataUtil.h"

using namespace engine;

// Zero keys at both ends make a new entry neutral. A single key added at 0.5 then describes a
// movement that leaves from zero and returns to it.
ModifikationKey::ModifikationKey(ModificationItemID itemID) : itemBindID(itemID) {
  for (const float time : {0.0f, 1.0f}) {
    positionBindCurve.AddKey(time, {});
    rotationBindCurve.AddKey(time, {});
  }
}

const ModifikationKey* PoseModifierData::FindModKey(ModificationItemID itemID) const {
  for (const ModifikationKey& key : _modificationKeys) {
    if (key.itemBindID == itemID) return &key;
  }
  return nullptr;
}

// The reference points into the vector, so a later call that appends another entry can invalidate
// it. Use it at once, as the Add methods do.
ModifikationKey& PoseModifierData::ModKey(ModificationItemID itemID) {
  const auto found = std::ranges::find(_modificationKeys, itemID, &ModifikationKey::itemBindID);
  return found != _modificationKeys.end() ? *found : _modificationKeys.emplace_back(itemID);
}

void PoseModifierData::AddPositionKey(ModificationItemID itemID, float time, const Vec3& position) {
  ModKey(itemID).positionBindCurve.AddKey(time, position);
}

void PoseModifierData::AddRotationKey(ModificationItemID itemID, float time, const Vec3& degrees) {
  ModKey(itemID).rotationBindCurve.AddKey(time, degrees);
}

Vec3 PoseModifierData::GetPositionValue(ModificationItemID itemID, float time, float weight) const {
  const ModifikationKey* const key = FindModKey(itemID);
  return key ? key->positionBindCurve.GetValue(time) * Clamp01(weight) : Vec3();
}

Vec3 PoseModifierData::GetRotationValue(ModificationItemID itemID, float time, float weight) const {
  const ModifikationKey* const key = FindModKey(itemID);
  return key ? key->rotationBindCurve.GetValue(time) * Clamp01(weight) : Vec3();
}

Quat PoseModifierData::GetRotationQuaternionValue(ModificationItemID itemID, float time, float weight) const {
  // The angles are sampled at the default weight of 1, because the weight is applied to the
  // quaternion. Passing it to both calls would apply it twice.
  return PoseDataUtil::WeightQuaternion(Quat::Euler(GetRotationValue(itemID, time)), weight);
}

PositionAndRotationData PoseModifierData::GetTransform(float time, ModificationItemID itemID, float weight) const {
  return {GetPositionValue(itemID, time, weight), GetRotationQuaternionValue(itemID, time, weight)};
}

ModificationItemID PoseModifierData::GetSpineIDByIndex(int index) {
  if (index < 0 || index >= kSpineCount) throw std::out_of_range(Format("Invalid spine index {0}", index));
  // Relies on the spine parts following Head without gaps in the enum: index 0 gives Head and
  // index 2 gives Ribcage.
  return static_cast<ModificationItemID>(static_cast<int>(ModificationItemID::Head) + index);
}

ENGINE_DESCRIBE(ModifikationKey) {
  is.Fields<&ModifikationKey::itemBindID, &ModifikationKey::positionBindCurve, &ModifikationKey::rotationBindCurve>();
}
ENGINE_DESCRIBE(PoseModifierData) {
  is.Fields<&PoseModifierData::_modificationKeys>();
}
