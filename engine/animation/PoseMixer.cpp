/*
 * Mixes sampled clips into weighted sums and then writes these to a pose. BoundClip resolves the
 * tracks to slots once, three for a bone; Add collects values in the shared _sums and lists the
 * slots it used in _touched. BlendInto or AddTo then finishes the mix and empties the sums, so one
 * of them has to follow the Add calls before another mixer starts.
 */
#include "engine/animation/PoseMixer.h"

#include <span>

namespace engine {

namespace {

constexpr int kSlotsPerBone = 3, kPositionSlot = 0, kRotationSlot = 1;
constexpr float kMinWeight = 1e-4f;

float WeightIn(const BoneMask& mask, const Pose& pose, int bone) {
  for (; bone >= 0; bone = pose.Parent(bone)) {
    if (const auto named = mask.find(pose.Name(bone)); named != mask.end()) return named->second;
  }
  return 0;
}

}  // namespace

BoundClip::BoundClip(AnimationClip& clip, Pose& pose, const BoneMask& mask)
    : _clip(&clip), _version(clip.Version()), _played(&clip.Sampled()) {
  for (size_t i = 0; i < _played->tracks.size(); ++i) {
    const PlayedTracks::Track& track = _played->tracks[i];
    const bool isValue = track.property == AnimatedProperty::Value;
    const int bone = isValue ? pose.FindValue(track.path) : pose.Find(track.path);
    const float weight = bone < 0 ? 0 : isValue || mask.empty() ? 1 : WeightIn(mask, pose, bone);
    // A masked-out track is dropped before Drive, so it does not make the pose take the bone over
    // from the scene.
    if (weight < kMinWeight) continue;
    pose.Drive(bone, track.property);
    const int slot = bone * kSlotsPerBone + (isValue ? kPositionSlot : static_cast<int>(track.property));
    _targets.push_back({static_cast<uint16_t>(i), static_cast<uint16_t>(slot), weight});
  }
  // Counted after the loop, because Find and FindValue may have added bones.
  _slotCount = pose.Count() * kSlotsPerBone;
}

void PoseMixer::Add(const BoundClip& clip, float progress, float weight) {
  if (weight < kMinWeight || !clip.Clip() || !clip.IsFresh()) return;
  if (std::ssize(_sums) < clip._slotCount) {
    _sums.resize(clip._slotCount);
    _touched.resize(clip._slotCount);
  }
  const PlayedTracks& played = *clip._played;
  const float at = (progress > 0 ? std::min(progress, 1.0f) : 0) * static_cast<float>(played.lastFrame);
  // Stops one frame early so that now[step] exists at the end: with lastFrame = 30, progress 1
  // gives frame 29 and between 1.
  const int frame = std::min(static_cast<int>(at), played.lastFrame - 1);
  const float between = at - static_cast<float>(frame);
  const ptrdiff_t step = std::ssize(played.tracks) - played.stillCount;
  // Still tracks come first and are stored once; the others repeat every `step` values. With 10
  // tracks, 4 of them still, track 5 in frame 2 is at 2 * 6 + 5 = 17.
  const Vec4 *const still = played.values.data(), *const moving = still + frame * step;
  for (const BoundClip::Target& target : clip._targets) {
    const Vec4* const now = moving + target.track;
    const Vec4 v = target.track < played.stillCount ? still[target.track] : now[0] + (now[step] - now[0]) * between;
    Sum& sum = _sums[target.slot];
    if (sum.weight == 0) _touched[_touchedCount++] = target.slot;
    const float share = weight * target.weight;
    const bool isRotation = target.slot % kSlotsPerBone == kRotationSlot;
    // A quaternion and its negative are the same rotation, but would cancel out in the sum.
    const bool isOpposite =
        isRotation && v.x * sum.value.x + v.y * sum.value.y + v.z * sum.value.z + v.w * sum.value.w < 0;
    sum.value = sum.value + v * (isOpposite ? -share : share);
    sum.weight += share;
  }
}

Vec3 PoseMixer::Complete(const Sum& sum, const Vec3& rest) {
  return Vec3{sum.value.x, sum.value.y, sum.value.z} + rest * (1 - sum.weight);
}

Quat PoseMixer::Complete(const Sum& sum, const Quat& rest) {
  const Vec4& v = sum.value;
  const float share = Dot(Quat{v.x, v.y, v.z, v.w}, rest) < 0 ? sum.weight - 1 : 1 - sum.weight;
  return Quat{v.x + rest.x * share, v.y + rest.y * share, v.z + rest.z * share, v.w + rest.w * share}.Normalized();
}

void PoseMixer::BlendInto(Pose& pose) {
  for (const int slot : std::span(_touched).first(std::exchange(_touchedCount, 0))) {
    // Clearing the sum lets the next mix recognise the slot as unused by its zero weight.
    const Sum sum = std::exchange(_sums[slot], {});
    BonePose& bone = pose[slot / kSlotsPerBone];
    if (slot % kSlotsPerBone == kRotationSlot) {
      bone.rotation = Complete(sum, bone.rotation);
    } else {
      Vec3& vector = slot % kSlotsPerBone == kPositionSlot ? bone.position : bone.scale;
      vector = Complete(sum, vector);
    }
  }
}

void PoseMixer::AddTo(Pose& pose) {
  for (const int slot : std::span(_touched).first(std::exchange(_touchedCount, 0))) {
    const Sum sum = std::exchange(_sums[slot], {});
    BonePose& bone = pose[slot / kSlotsPerBone];
    const BonePose& rest = pose.Rest(slot / kSlotsPerBone);
    if (slot % kSlotsPerBone == kRotationSlot) {
      // Applies the turn from the rest pose to the mix on top of the bone's rotation. Because
      // Complete fills up with the rest pose here, a lower weight gives a smaller turn.
      bone.rotation = bone.rotation * rest.rotation.Inverse() * Complete(sum, rest.rotation);
    } else if (slot % kSlotsPerBone == kPositionSlot) {
      bone.position += Complete(sum, rest.position) - rest.position;
    } else {
      bone.scale += Complete(sum, rest.scale) - rest.scale;
    }
  }
}

}  // namespace engine
