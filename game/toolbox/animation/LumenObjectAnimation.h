#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SkinnedMeshRenderer;
}

// Recorders that note down, frame by frame, how something stands. One whose subject is gone adds nothing.

struct LumenCurveContainer {
  std::string propertyName;  // "localPosition.x"
  engine::Curve animCurve;

  void AddValue(float time, float value) { animCurve.AddKey({time, value}); }
};

// A curve for each number of an object's position, rotation and scale within its parent.
class LumenObjectAnimation {
 public:
  LumenObjectAnimation(std::string hierarchyPath, engine::SceneObject& transform);
  void AddFrame(float time);

  std::string pathName;
  std::vector<LumenCurveContainer> curves;

 private:
  engine::Ref<engine::SceneObject> _transform;
};

// A curve for each blend shape of a mesh.
class LumenBlendShapeAnimation {
 public:
  LumenBlendShapeAnimation(std::string hierarchyPath, engine::SkinnedMeshRenderer& renderer);
  void AddFrame(float time);

  std::string pathName;
  std::vector<LumenCurveContainer> curves;

 private:
  engine::Ref<engine::SkinnedMeshRenderer> _skinMeshObj;
};

// Plain lists of what it is asked to record.
struct TransformTracker {
  engine::Ref<engine::SceneObject> targetTransform;
  bool recordPos = false, recordRot = false, recordScale = false;
  std::vector<engine::Vec3> posDataList, scaleDataList;
  std::vector<engine::Quat> rotDataList;

  void recordFrame();
};
