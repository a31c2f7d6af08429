#pragma once

#include <string>
#include <vector>

#include "game/animation/pose/PoseData.h"

ENGINE_ENUM(PoseBlendTreeType, int32_t, OneD = 1, TwoD = 2);

struct PoseDataBlendChild {
  engine::Ref<PoseData> sourceData;  // none: the neutral pose
  float threshold = 0;
  engine::Vec2 position;
  static void Describe(engine::ClassBuilder<PoseDataBlendChild>& is);
};

// Mixes poses: spread evenly along a line from 0 to 1, or by their positions on a plane. Many may share one tree, since
// each says where he stands right before he reads it.
class PoseBlendTree : public PoseProvider {
 public:
  std::vector<PoseDataBlendChild> Sources;
  PoseBlendTreeType BlendTreeType = PoseBlendTreeType::TwoD;
  std::string BlendParameterName, BlendParamaterY;

  engine::Vec2 BlendProgress() const { return _blendProgress; }
  void SetBlendProgress(engine::Vec2 progress);
  const RuntimePoseData& Data() const override { return _currentData; }

  // Along the line: the child before the progress, -1 without any, and the share of the way to the next.
  int mainProgressIndex() const;
  float fromSourceToSourceProgress() const;
  engine::Rect BlendBounds() const;  // around the children's positions
  // The nearest one left of x, unless the first is nearer. Null without any.
  const PoseDataBlendChild* GetHorizontalFromChild(float x) const;

  static void Describe(engine::ClassBuilder<PoseBlendTree>& is);

 private:
  void UpdateData();
  void UpdateData2D();

  engine::Vec2 _blendProgress;
  RuntimePoseData _currentData;
  std::vector<engine::Vec2> _points;  // kept, so that mixing allocates nothing
  std::vector<float> _weights;
};
