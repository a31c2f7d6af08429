#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SkinnedMeshRenderer;
}

// Recorders that store the state of an object frame by frame. If the object has been destroyed, nothing is recorded.

struct LumenCurveContainer {
  std::string propertyName;  // for example "localPosition.x"
  engine::Curve animCurve;

  void AddValue(float time, float value) { animCurve.AddKey({time, value}); }
};

// A curve for each component of an object's local position, rotation and scale.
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

// Records an object's local position, rotation and scale as plain lists.
struct TransformTracker {
  engine::Ref<engine::SceneObject> targetTransform;
  bool recordPos = false, recordRot = false, recordScale = false;
  std::vector<engine::Vec3> posDataList, scaleDataList;
  std::vector<engine::Quat> rotDataList;

  void recordFrame();
};
