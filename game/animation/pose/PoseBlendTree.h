#pragma once

#include <string>
#include <vector>

#include "game/animation/pose/PoseData.h"

ENGINE_ENUM(PoseBlendTreeType, int32_t, OneD = 1, TwoD = 2);

struct PoseDataBlendChild {
  engine::Ref<PoseData> sourceData;  // null: the neutral pose
  float threshold = 0;
  engine::Vec2 position;
  static void Describe(engine::ClassBuilder<PoseDataBlendChild>& is);
};

// Blends poses that are either spread evenly along a line from 0 to 1, or placed on a plane. Several users may share
// one tree, because each calls SetBlendProgress directly before reading the pose.
class PoseBlendTree : public PoseProvider {
 public:
  std::vector<PoseDataBlendChild> Sources;
  PoseBlendTreeType BlendTreeType = PoseBlendTreeType::TwoD;
  std::string BlendParameterName, BlendParamaterY;

  engine::Vec2 BlendProgress() const { return _blendProgress; }
  void SetBlendProgress(engine::Vec2 progress);
  const RuntimePoseData& Data() const override { return _currentData; }

  // For poses along a line: the index of the last child before the current progress (-1 if there are no children), and
  // the blend factor to the next child.
  int mainProgressIndex() const;
  float fromSourceToSourceProgress() const;
  engine::Rect BlendBounds() const;  // the bounding rectangle of the children's positions
  // Returns the child that is nearest to `x` on the left. The first child is considered even if it is on the right.
  // Null if there are no children.
  const PoseDataBlendChild* GetHorizontalFromChild(float x) const;

  static void Describe(engine::ClassBuilder<PoseBlendTree>& is);

 private:
  void UpdateData();
  void UpdateData2D();

  engine::Vec2 _blendProgress;
  RuntimePoseData _currentData;
  std::vector<engine::Vec2> _points;  // positions of the poses; a member, so that blending allocates no memory
  std::vector<float> _weights;
};
