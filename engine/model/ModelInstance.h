#pragma once

#include <string>
#include <vector>

#include "engine/model/HumanBone.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Model;
class Visual;

// Makes its object a model: the nodes are objects below it, with renderers and colliders. It is the root of every
// template "Models/...", and follows the model's files when they change.
//
// When the model or its skin changes, nodes that keep their name and parent stay the objects that they were, with
// whatever was put on them.
class ModelInstance : public Component {
 public:
  // False, and no change, when it cannot be read.
  bool SetModel(std::string path, std::string skin = {});
  bool SetSkin(std::string skin) { return SetModel(_model, std::move(skin)); }  // empty: its own paints
  const std::string& ModelPath() const { return _model; }
  const std::string& SkinPath() const { return _skin; }

  // The first node of this name, however deep, or null. What was put on the model is not searched.
  SceneObject* FindNode(std::string_view name) const;
  SceneObject* FindBone(HumanBone bone) const;
  // Lets the bones of this name in another model bend this one: gloves on a body.
  void WearOn(SceneObject& skeleton);
  // 1 is the whole blend shape, in every level of detail.
  void SetShapeWeight(std::string_view shape, float weight);
  // Around all that it shows, at rest.
  Bounds WorldBounds() const;

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(ClassBuilder<ModelInstance>& is);

 private:
  void Refresh();
  void Build(const Model& model);
  void BuildNodes(const Model& model);
  void BuildLooks(const Model& model);
  void BuildBodies(const Model& model);

  std::string _model, _skin;
  int _builtVersion = 0;
  std::vector<Ref<SceneObject>> _nodes, _bodies;  // as the model counts them
  std::vector<Ref<Visual>> _visuals;
  std::vector<Vec3> _builtPositions;  // of the nodes: one that the model leaves where it was is not put back
  std::vector<int> _humanBones;       // for each node
  Ref<SceneObject> _wornOn;
};

}  // namespace engine
