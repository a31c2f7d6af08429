/*
 * Computes the pose of a blend tree when its progress is set, and stores it for Data() to return.
 * Along a line, two neighbouring children are interpolated; on a plane, each child gets a weight
 * and the weighted poses are summed. A change to the children therefore shows only after the next
 * SetBlendProgress.
 */
#include "game/animation/pose/PoseBlendTree.h"

#include <algorithm>

#include "game/animation/pose/PoseDataUtil.h"
#include "game/animation/states/BlendingUtility.h"

using namespace engine;

void PoseBlendTree::SetBlendProgress(Vec2 progress) {
  _blendProgress = progress;
  BlendTreeType == PoseBlendTreeType::OneD ? UpdateData() : UpdateData2D();
}

// With 5 children, a progress of 0.6 gives 0.6 * 4 = 2.4 and so index 2. At 1 the index is that of
// the last child, which has no next one.
int PoseBlendTree::mainProgressIndex() const {
  const int last = static_cast<int>(Sources.size()) - 1;
  return last < 0 ? -1 : FloorToInt(Clamp01(_blendProgress.x) * static_cast<float>(last));
}

// The fraction that mainProgressIndex cuts off: 2.4 gives 0.4.
float PoseBlendTree::fromSourceToSourceProgress() const {
  return std::fmod(_blendProgress.x * (static_cast<float>(Sources.size()) - 1), 1.0f);
}

void PoseBlendTree::UpdateData() {
  const int index = mainProgressIndex();
  if (index < 0) return;
  const PoseData* const from = Sources[index].sourceData.Get();
  const PoseData* const to = index + 1 < std::ssize(Sources) ? Sources[index + 1].sourceData.Get() : nullptr;
  // A child without a pose counts as neutral when it is the start. As the end, it leaves the start
  // unblended, just as after the last child.
  _currentData =
      !from ? RuntimePoseData()
      : !to ? from->pose
            : PoseDataUtil::ProcessRuntimeBlend(from->pose, to->pose, fromSourceToSourceProgress(), nullptr, 1);
}

void PoseBlendTree::UpdateData2D() {
  _currentData = {};
  _points.clear();
  // Children without a pose get a point, too, so that `_weights[i]` belongs to `Sources[i]`.
  for (const PoseDataBlendChild& child : Sources) _points.push_back(child.position);
  _weights.resize(_points.size());
  BlendingUtility::Cartesian2D(_blendProgress, _points, _weights);
  bool isFirst = true;
  for (size_t i = 0; i < Sources.size(); ++i) {
    if (_weights[i] <= 0 || !Sources[i].sourceData) continue;
    const RuntimePoseData share = PoseDataUtil::CreateRuntimeData(Sources[i].sourceData->pose, nullptr, _weights[i]);
    // The first share is assigned, not added to the neutral pose, because a sum keeps the item
    // constraint of its left operand, and the neutral one would replace the child's.
    _currentData = std::exchange(isFirst, false) ? share : _currentData + share;
  }
}

Rect PoseBlendTree::BlendBounds() const {
  if (Sources.empty()) return {};
  // Starts from a real child, because starting from zero would always include the origin.
  Vec2 low = Sources.front().position, high = low;
  for (const PoseDataBlendChild& child : Sources) {
    low = {std::min(low.x, child.position.x), std::min(low.y, child.position.y)};
    high = {std::max(high.x, child.position.x), std::max(high.y, child.position.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

const PoseDataBlendChild* PoseBlendTree::GetHorizontalFromChild(float x) const {
  const PoseDataBlendChild* nearest = nullptr;
  for (const PoseDataBlendChild& child : Sources) {
    // With children at -1, 0 and 1 and x = 0.5, the search starts at -1, moves to 0 as the nearer
    // one, and rejects 1. A child exactly at x does not count as left of it.
    if (!nearest || (child.position.x < x && x - child.position.x < std::fabs(nearest->position.x - x)))
      nearest = &child;
  }
  return nearest;
}

ENGINE_DESCRIBE(PoseDataBlendChild) {
  is.Fields<&PoseDataBlendChild::sourceData, &PoseDataBlendChild::threshold, &PoseDataBlendChild::position>();
}
ENGINE_DESCRIBE(PoseBlendTree) {
  using Self = PoseBlendTree;
  is.Fields<&Self::Sources, &Self::BlendTreeType, &Self::BlendParameterName, &Self::BlendParamaterY>();
}
